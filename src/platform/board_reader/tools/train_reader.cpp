// Makes and judges the reader's weights; ../weights/README.md says how the committed ones were made.
#include <QCommandLineParser>
#include <QCoreApplication>
#include <QSaveFile>
#include <cstdio>
#include <ctime>
#include <fstream>
#include <iterator>
#include <regex>

#include "platform/board_reader/board_reader.h"
#include "platform/board_reader/lattice.h"
#include "platform/board_reader/tools/photographs.h"
#include "platform/board_reader/tools/training.h"

namespace board_reader {
namespace {

using Photographs = std::map<std::string, LabelledPicture>;

// A file that can't be opened reads as an empty string, so Network::Load alone decides whether the
// weights are usable. RunTrainer takes false as the sign to start from random weights.
bool LoadWeights(Network& network, const std::filesystem::path& file) {
  std::ifstream in(file, std::ios::binary);
  return network.Load(std::string(std::istreambuf_iterator<char>(in), {}));
}

// QSaveFile writes to a temporary file, and commit() puts it in the place of the old one. If any
// step fails, the earlier weights stay as they were, which matters because training saves over the
// same file again and again.
bool SaveWeights(const Network& network, const std::filesystem::path& path) {
  QSaveFile file(QString::fromStdString(path));
  return file.open(QIODevice::WriteOnly) && file.write(QByteArray::fromStdString(network.Save())) > 0 &&
         file.commit();
}

// Corners set by hand are too rough to learn from, so the reader as it is so far makes the grids exact.
std::vector<LabelledPicture> PrepareForLessons(const Photographs& photographs, const BoardReader& reader) {
  std::vector<LabelledPicture> prepared;
  // Taken by value: the picture and grid are changed below, while the caller's photographs stay
  // untouched.
  for (auto [name, photograph] : photographs) {
    const auto grid = reader.Settle(photograph.picture, photograph.grid);
    if (!grid || CornerDistance(*grid, photograph.grid) > 0.7) {
      std::printf("%s is left out: its grid is not where its corners say\n", name.c_str());
      continue;
    }
    // Brings large cells down to 30 pixels and never enlarges: a cell of 60 gives the factor 0.5,
    // a cell of 20 keeps 1.
    const ScaledPicture scaled(photograph.picture, std::min(1.0, 30 / grid->cell()));
    photograph.picture = scaled.picture;
    // The grid has to go through the same map as the picture, or the labels would no longer lie on
    // their crossings.
    photograph.grid = grid->Transformed(scaled.map);
    prepared.push_back(photograph);
  }
  return prepared;
}

// Sums up how a reader did on a set of pictures; Add also prints each picture that went wrong.
struct Tally {
  void Add(const BoardReader& reader, const std::string& name, const cv::Mat& picture,
           const Position& truth) {
    // std::clock counts the processor time of the process, so time spent waiting isn't part of it.
    const std::clock_t start = std::clock();
    const auto read = reader.Read(picture, truth.size);
    slowest = std::max(slowest, 1.0 * (std::clock() - start) / CLOCKS_PER_SEC);
    // -1 stands for a picture without a found board, to keep it apart from a faultless reading
    // with 0.
    const int errors = read ? CountErrors(read->position, truth) : -1;
    ++pictures;
    faultless += errors == 0;
    // `read` has to be asked too, since -1 is also at most 2. A reading with 0 errors counts as
    // faultless and nearly, one with 2 only as nearly, one with 3 as neither.
    nearly += read && errors <= 2;
    if (!read) std::printf("  %s: no board\n", name.c_str());
    if (errors > 0) std::printf("  %s: %d wrong\n", name.c_str(), errors);
  }
  void Print(const char* what) const {
    std::printf("%s: %d, without an error %d, with at most two %d; the slowest took %.2f s\n", what, pictures,
                faultless, nearly, slowest);
  }

  int pictures = 0, faultless = 0, nearly = 0;
  double slowest = 0;
};

// Judges the photographs as they are first, then `copies` variations of each against the same
// truth.
void Judge(const BoardReader& reader, const Photographs& photographs, int copies) {
  Tally taken, varied;
  for (const auto& [name, photograph] : photographs)
    taken.Add(reader, name, photograph.picture, photograph.position);
  taken.Print("Photographs");
  // The seed is fixed and the map is walked in the order of names, so runs with the same
  // photographs and number of copies start from the same dice and can be compared. Another choice
  // of photographs shifts the draws.
  Dice dice(1);
  for (const auto& [name, photograph] : photographs) {
    for (int i = 0; i < copies; ++i) varied.Add(reader, name, Vary(photograph, dice), photograph.position);
  }
  varied.Print("Warped, relit and cropped copies");
}

int RunTrainer(const QStringList& arguments) {
  QCommandLineParser parser;
  parser.addHelpOption();
  parser.addPositionalArgument("task",
                               "spotter or classifier (goes on from the weights that are there), or judge");
  parser.addPositionalArgument("weights", "The folder of spotter.weights and classifier.weights");
  parser.addOptions({{"photographs", "Labelled photographs, for the classifier and for judge.", "folder"},
                     {"only", "Takes the photographs whose names match.", "pattern", ".*"},
                     {"seconds", "How long to train.", "number", "900"},
                     {"threads", "How many train.", "number", "3"},
                     {"rate", "The learning rate.", "number", "0.002"},
                     {"seed", "Decides what is drawn.", "number", "1"},
                     {"copies", "Varied copies of each photograph to judge.", "number", "4"}});
  parser.process(arguments);
  // value() gives an empty string for an argument that wasn't given, so the check below catches
  // missing ones too.
  const std::string task = parser.positionalArguments().value(0).toStdString();
  const std::filesystem::path folder = parser.positionalArguments().value(1).toStdString();
  // showHelp ends the process with exit code 1; nothing below runs with a wrong task or without a
  // folder.
  if (folder.empty() || (task != "spotter" && task != "classifier" && task != "judge")) parser.showHelp(1);

  Models models;
  cv::RNG random(parser.value("seed").toInt());
  // Weights that don't load are replaced by random ones, which is how a network is trained from
  // nothing.
  if (!LoadWeights(models.spotter, folder / "spotter.weights")) models.spotter.Randomise(random);
  if (!LoadWeights(models.classifier, folder / "classifier.weights")) models.classifier.Randomise(random);
  Photographs photographs = LoadPhotographs(parser.value("photographs").toStdString());
  const std::regex only(parser.value("only").toStdString());
  // regex_search is content with a match anywhere in the name; a pattern for the whole name needs
  // ^ and $.
  std::erase_if(photographs, [&](const auto& entry) { return !std::regex_search(entry.first, only); });
  if (task == "judge") {
    Judge(BoardReader(models), photographs, parser.value("copies").toInt());
    return 0;
  }

  // The truth of a photograph doesn't say where exactly each stone lies, which is what the spotter learns.
  const bool spotter = task == "spotter";
  // The reader here has the weights from before this training, so the grids are settled once and
  // stay the same throughout the course.
  const auto prepared = PrepareForLessons(spotter ? Photographs() : photographs, BoardReader(models));
  // Each report sets this anew, and Train reports once more at its end, so the exit code tells
  // whether the final weights were written.
  bool saved = false;
  Train(spotter ? models.spotter : models.classifier,
        {.lesson = spotter ? SpotterLesson : ClassifierLesson,
         .photographs = prepared,
         .duration = std::chrono::seconds(parser.value("seconds").toInt()),
         .rate = parser.value("rate").toDouble(),
         .threads = parser.value("threads").toInt(),
         .seed = parser.value("seed").toULongLong(),
         .report = [&](const Network& network, int steps, double loss) {
           // Saving at every report means that a run broken off halfway loses only what it learnt
           // since the last one.
           saved = SaveWeights(network, folder / (task + ".weights"));
           std::printf("%d steps, loss %.4f%s\n", steps, loss, saved ? "" : "; the weights can't be written");
           // Output to a file or pipe is held back in a buffer; without this the progress would
           // show up late.
           std::fflush(stdout);
         }});
  return saved ? 0 : 1;
}

}  // namespace
}  // namespace board_reader

int main(int count, char** arguments) {
  const QCoreApplication application(count, arguments);
  // Turns off OpenCV's own threads, as the trainer already runs as many as --threads asks for.
  cv::setNumThreads(0);
  return board_reader::RunTrainer(application.arguments());
}
