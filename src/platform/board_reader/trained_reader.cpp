#include <QFile>

#include "platform/board_reader/board_reader.h"

namespace board_reader {
namespace {

void LoadBuiltIn(Network& network, const char* path) {
  QFile file(QString::fromLatin1(path));
  if (!file.open(QIODevice::ReadOnly) || !network.Load(file.readAll().toStdString())) {
    qFatal("%s doesn't fit its network: train it anew", path);
  }
}

}  // namespace

const BoardReader& BoardReader::Trained() {
  static const BoardReader reader = [] {
    // The reader's callers have their own thread; OpenCV's pool would only compete with the window for the
    // cores.
    cv::setNumThreads(0);
    Models models;
    LoadBuiltIn(models.spotter, ":/board_reader/weights/spotter.weights");
    LoadBuiltIn(models.classifier, ":/board_reader/weights/classifier.weights");
    return BoardReader(std::move(models));
  }();
  return reader;
}

}  // namespace board_reader
