// The real client goes through every door to every screen and back. See tour/README.md.
#include <gtest/gtest-spi.h>
#include <gtest/gtest.h>

#include <QDir>
#include <QElapsedTimer>

#include "net/messages/common.pb.h"
#include "service/chat/notices.h"
#include "tests/tour_runner.h"

namespace {

// The empty u"" makes the whole joined literal UTF-16, so that _s applies to all of it.
const QDir kScripts(u"" TESTS_FOLDER "/tour"_s);

// The parameters are the layout and the role, in this order.
class WholeTour : public testing::TestWithParam<std::tuple<const char*, const char*>> {};

TEST_P(WholeTour, Goes) {
  // Shows each script's time as it ends, also when the output goes into a pipe.
  setlinebuf(stdout);
  Tour::Options options{.layout = std::get<0>(GetParam()),
                        .role = std::get<1>(GetParam()),
                        .size = qEnvironmentVariable("TOUR_SIZE"),
                        .style = qEnvironmentVariable("TOUR_STYLE"),
                        .language = qEnvironmentVariable("TOUR_LANGUAGE"),
                        .pictures = qEnvironmentVariable("PICTURES")};
  // Unset, zero or not a number all read as 0 and keep the default.
  if (const int patience = qEnvironmentVariableIntValue("TOUR_PATIENCE")) options.patience = patience;
  // "shop,mail" runs shop.tour and then mail.tour; without a choice all .tour files run. The
  // exceptions have no such ending and so aren't run as a script.
  const QStringList chosen = qEnvironmentVariable("TOUR").split(u',', Qt::SkipEmptyParts);
  QStringList files = chosen.isEmpty() ? kScripts.entryList({u"*.tour"_s}) : QStringList();
  for (const QString& name : chosen) files += name + u".tour"_s;

  Tour tour(options);
  // Before the first script, so that its patterns already hold there.
  tour.Except(Tour::Script::Read(kScripts.filePath(u"exceptions"_s)));
  const int rounds = std::max(1, qEnvironmentVariableIntValue("TOUR_ROUNDS"));
  for (int round = 1; round <= rounds; ++round) {
    for (const QString& file : files) {
      ASSERT_TRUE(kScripts.exists(file)) << qUtf8Printable(file);
      QElapsedTimer timer;
      timer.start();
      tour.Run(Tour::Script::Read(kScripts.filePath(file)), round);
      printf("%s: %.1f s\n", qUtf8Printable(file), timer.elapsed() / 1000.0);
    }
    // Its own share, as at the start. That changes with the other Qt programs that run, so measure it alone.
    if (rounds > 1)
      printf("memory after round %d: %.1f MB, %.1f MB of it no files\n", round, tour.Memory("Pss"),
             tour.Memory("Anonymous"));
  }
  // A chosen few scripts can't be expected to see every view.
  if (chosen.isEmpty()) tour.ExpectAllViewsSeen();
  tour.End();
}

INSTANTIATE_TEST_SUITE_P(Tour, WholeTour,
                         testing::Combine(testing::Values("desktop", "phone"),
                                          testing::Values("player", "moderator")),
                         [](const auto& info) {
                           return std::get<0>(info.param) + std::string("_") + std::get<1>(info.param);
                         });

// Each check of the tour can fail.
TEST(TourRunner, TellsWhatIsWrong) {
  Tour tour({.patience = 90});
  tour.Except(Tour::Script::Read(kScripts.filePath(u"exceptions"_s)));
  // An empty script still starts the client and signs it in, so that there is someone to push to.
  tour.Run({"start", {}});
  // Runs the mistake with its failures caught instead of counted, then looks for the complaint in
  // their joined messages. The catcher ends with the inner block, so that the final check reaches
  // the real test.
  const auto expect = [](const char* complaint, const std::function<void()>& mistake) {
    testing::TestPartResultArray failures;
    {
      const testing::ScopedFakeTestPartResultReporter catcher(&failures);
      mistake();
    }
    std::string told;
    for (int i = 0; i < failures.size(); ++i) told += failures.GetTestPartResult(i).message();
    EXPECT_NE(told.find(complaint), std::string::npos) << complaint << " is not in:\n" << told;
  };
  const auto run = [&](const QStringList& lines) { return [&tour, lines] { tour.Run({"mistake", lines}); }; };
  Service& service = tour.service();
  const qint64 uid = service.players().FindByOpenId("moon")->uid;

  service.Push(uid, ConstCfg::GAME_SVR, 9999, Common::FGWHead());
  PushDialog(service, uid, {"No_Such_Text", PushedDialog::kConfirm});
  // The missing text is tolerated here, so that it isn't remembered as reported. The next run no
  // longer tolerates it and must complain.
  expect("a reply without a handler: message 9999", run({"tolerate No_Such_Text", "tip No_Such_Text"}));
  PushDialog(service, uid, {"No_Such_Text", PushedDialog::kConfirm});
  expect("a missing text: No_Such_Text", run({"tip No_Such_Text"}));
  expect("UINothing", run({"show UINothing"}));
  expect("a request without an answer",
         run({u"control misbehave switches=drop=%1"_s.arg(ConstCfg::SVR_TYPE_FRIEND_SVR), "door BtnConcern",
              u"wait window.awaited \"(.* )?%1:.*\""_s.arg(ConstCfg::SVR_TYPE_FRIEND_SVR),
              "wait UIConcern.loopView.loading false", "close UIConcern"}));
  service.Web("/gray/FetchGameLdvsCfg", [](const WebCall&) { return WebReply::Status(404); });
  // Snow has no client yet, so "start" launches one, and the request is made while it comes up.
  expect("a request without an answer: /gray/FetchGameLdvsCfg", run({"@snow start"}));
  expect("UIShop", [&] { tour.ExpectAllViewsSeen(); });
  expect("mistake.tour:2", run({"# the next line fails", "get UIMainPage.]"}));
}

}  // namespace
