// The real client goes through every door to every screen and back. See tour/README.md.
#include <gtest/gtest.h>

#include <QDir>
#include <QElapsedTimer>

#include "tests/tour_runner.h"

namespace {

const QDir kScripts(u"" TESTS_FOLDER "/tour"_s);

class WholeTour : public testing::TestWithParam<std::tuple<const char*, const char*>> {};

TEST_P(WholeTour, Goes) {
  Tour::Options options{.layout = std::get<0>(GetParam()),
                        .role = std::get<1>(GetParam()),
                        .size = qEnvironmentVariable("TOUR_SIZE"),
                        .style = qEnvironmentVariable("TOUR_STYLE"),
                        .language = qEnvironmentVariable("TOUR_LANGUAGE"),
                        .pictures = qEnvironmentVariable("PICTURES")};
  if (const int patience = qEnvironmentVariableIntValue("TOUR_PATIENCE")) options.patience = patience;
  const QStringList chosen = qEnvironmentVariable("TOUR").split(u',', Qt::SkipEmptyParts);
  QStringList files = chosen.isEmpty() ? kScripts.entryList({u"*.tour"_s}) : QStringList();
  for (const QString& name : chosen) files += name + u".tour"_s;

  Tour tour(options);
  tour.Except(Tour::Script::Read(kScripts.filePath(u"exceptions"_s)));
  for (int round = 1; round <= std::max(1, qEnvironmentVariableIntValue("TOUR_ROUNDS")); ++round) {
    for (const QString& file : files) {
      ASSERT_TRUE(kScripts.exists(file)) << qUtf8Printable(file);
      QElapsedTimer timer;
      timer.start();
      tour.Run(Tour::Script::Read(kScripts.filePath(file)), round);
      printf("%s: %.1f s\n", qUtf8Printable(file), timer.elapsed() / 1000.0);
    }
    printf("memory after round %d: %.1f MB\n", round, tour.Memory());
  }
  if (chosen.isEmpty()) tour.ExpectAllViewsSeen();
  tour.End();
}

INSTANTIATE_TEST_SUITE_P(Tour, WholeTour,
                         testing::Combine(testing::Values("desktop", "phone"),
                                          testing::Values("player", "moderator")),
                         [](const auto& info) {
                           return std::get<0>(info.param) + std::string("_") + std::get<1>(info.param);
                         });

}  // namespace
