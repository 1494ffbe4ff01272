/*
 * Runs the manager, the library and the events together: corners, starts and frames go in, and
 * named reports come out. The fixture notes each report it hears, and the tests turn the frame
 * loop by hand because the manager delivers its queue from there. Covered are the order of
 * delivery, a painted board that gains a stone, refused starts and the perspective matrix.
 */
#include <gtest/gtest.h>

#include <QCoreApplication>
#include <QDeadlineTimer>
#include <QTemporaryDir>
#include <QThread>

#include <thread>

#include "engine/storage/files.h"
#include "platform/board_reader/picture.h"
#include "platform/board_reader/tools/scene.h"
#include "records/camera/camera_feed.h"
#include "records/camera/rurovezu_manager.h"

namespace RURovezuSDK {
namespace {

class Bridge : public testing::Test {
 protected:
  // The manager is called up last, when the data folder is set and the listeners are in place.
  Bridge() {
    SetDataFolder(folder_.path());
    RURovezuEvent& events = RURovezuEvent::Inst();
    Hear(events.FirstDetectSuccessEvent, "started");
    Hear(events.ReceivedValidChessBoardEvent, "moves");
    Hear(events.ReceivedAdjustedQuadPosEvent, "corners");
    Hear(events.InitializeFailedEvent, "refused");
    Hear(events.ProcessDetectWarningEvent, "warning");
    RURovezuManager::Inst();
  }
  // The filmed picture and the services live outside the fixture, so they are cleared for the next
  // test. This body runs before the members are destroyed, so the folder and `owner_` still exist
  // while the services go.
  ~Bridge() override {
    CameraFeed::FilmPicture({});
    Services::DropAll();
  }

  // Code 0 is noted as the bare name, another code is joined to it, as in "started1" or
  // "refused-10003". `texts_` keeps just the latest text under each name.
  void Hear(RURovezuEvent::Event& event, const QString& name) {
    event.Add(&owner_, {}, [this, name](int code, const QString& text) {
      heard_.append(code ? name + QString::number(code) : name);
      texts_[name] = text;
    });
  }
  // Waits up to 30 seconds, running Qt's events for the camera and the frame loop for the manager,
  // with short sleeps that leave time to other threads. A report heard earlier in the test counts
  // at once. Entries are compared whole, so "started" matches only code 0, and another code has to
  // be part of `name`.
  bool Comes(const QString& name) {
    for (const QDeadlineTimer until(30000); !heard_.contains(name) && !until.hasExpired();
         QThread::msleep(2)) {
      QCoreApplication::processEvents();
      FrameLoop::Inst().Tick();
    }
    return heard_.contains(name);
  }

  QTemporaryDir folder_;
  QObject owner_;
  QStringList heard_;
  std::map<QString, QString> texts_;
};

// The second listener throws to show that later reports still come through. The two reports with
// an empty or null text and the one with the unknown event 3 must leave no trace, so three of the
// six are heard.
TEST_F(Bridge, DeliversOneReportATickInOrder) {
  RURovezuEvent::Inst().FirstDetectSuccessEvent.Add(
      &owner_, {}, [](int, const QString&) { throw std::runtime_error("x"); });
  // Joined before the first tick, so all the reports are waiting by then and the tick has to
  // choose just one.
  std::thread([] {
    RURovezuManager::MessageConsumer(0, 1, "a");
    RURovezuManager::MessageConsumer(1, 2, "");
    RURovezuManager::MessageConsumer(1, 3, nullptr);
    RURovezuManager::MessageConsumer(6, 4, "b");
    RURovezuManager::MessageConsumer(3, 5, "no such event");
    RURovezuManager::MessageConsumer(1, 6, "c");
  }).join();
  FrameLoop::Inst().Tick();
  EXPECT_EQ(heard_.join(' '), "started1");
  FrameLoop::Inst().Tick(5);
  EXPECT_EQ(heard_.join(' '), "started1 warning4 moves6");
}

TEST_F(Bridge, FollowsWhatTheCameraFilms) {
  board_reader::Scene scene;
  scene.look = 7;
  scene.position = board_reader::Position(19);
  scene.position.at(3, 15) = board_reader::Stone::kBlack;
  const board_reader::LabelledPicture start = Paint(scene);
  CameraFeed::FilmPicture(board_reader::ToImage(start.picture));
  RURovezuManager& manager = RURovezuManager::Inst();
  // Frames reach the manager as soon as the camera opens; those that come before StartDetect are
  // dropped there.
  CameraFeed camera;
  QObject::connect(&camera, &CameraFeed::frameArrived,
                   [&] { manager.TickImgFrame(camera.Frame().constBits(), camera.Frame().sizeInBytes()); });
  ASSERT_TRUE(camera.Open({1024, 1024}, 12));

  // The corners are left where they are at first, far from the board's.
  manager.ApplyChessBoardVertex(0.05, 0.05, 0.95, 0.05, 0.95, 0.95, 0.05, 0.95);
  // The history names the same black stone that is painted at 3, 15, so record and board agree at
  // the start.
  manager.StartDetect(ImagePixelFormat::RBGA, start.picture.cols, start.picture.rows, {""}, "甲 VS 乙",
                      ToJson({{"black", {3, 15}}}));
  ASSERT_TRUE(Comes("started"));
  // There is no wait for the corners: their report must have been delivered by the time "started"
  // is heard.
  const auto corners = RURovezuQuadEntity::FromJson(texts_["corners"]);
  ASSERT_TRUE(corners);
  // quad[2] is the x of the right-top corner as a part of the width. It was given as 0.95 and must
  // now lie within 4 pixels of the painted corner.
  EXPECT_NEAR(corners->quad[2] * start.picture.cols, start.grid.corners()[1].x, 4);

  scene.position.at(16, 2) = board_reader::Stone::kWhite;
  CameraFeed::FilmPicture(board_reader::ToImage(Paint(scene).picture));
  ASSERT_TRUE(Comes("moves"));
  const auto moves = RURovezuMoveEntity::FromJson(texts_["moves"]);
  ASSERT_TRUE(moves);
  // Only the new stone is reported, not the black one from the history.
  EXPECT_EQ(ToJson(moves->data.moves), R"([{"color":"white","pos":[16,2]}])");
  manager.StopDetect();
}

// The refusals arrive in the order of the starts. The 0 by 0 picture gives -10004, and the 64 by
// 48 one gives -10001, which InitializeFailureText words as a board that is too small.
TEST_F(Bridge, ARefusedStartSaysWhy) {
  RURovezuManager& manager = RURovezuManager::Inst();
  manager.ApplyChessBoardVertex(0.05, 0.05, 0.95, 0.05, 0.95, 0.95, 0.05, 0.95);
  manager.StartDetect(ImagePixelFormat::RBGA, 640, 480, {}, "", ToJson({}));
  manager.StartDetect(ImagePixelFormat::RBGA, 0, 0, {}, "a game", ToJson({}));
  manager.StartDetect(ImagePixelFormat::RBGA, 64, 48, {}, "a game", ToJson({}));
  const std::vector<uint8_t> frame(64 * 48 * 4);
  manager.TickImgFrame(frame.data(), frame.size());
  // Reports keep their order, so waiting for the last is enough before the whole list is compared.
  EXPECT_TRUE(Comes("refused-10001"));
  EXPECT_EQ(heard_.join(' '), "refused-10003 refused-10004 refused-10001");
}

TEST_F(Bridge, TheMatrixLeadsBackToTheCornersOrStaysAsItWas) {
  std::array<QVector3D, 3> rows;
  RURovezuManager::Inst().CalcInvPerspectiveMatrix(1024, 512, {200, 100, 700, 120, 900, 800, 50, 760}, rows);
  RURovezuManager::Inst().CalcInvPerspectiveMatrix(1024, 512, {0, 0, 9, 9, 9, 0, 0, 9},
                                                   rows);  // crossed over
  // Takes the pixel 1024, 512 as a homogeneous point, hence the division by the third row. It must
  // land on 900, 800, the right-bottom corner of the first call, which shows that the crossed
  // corners of the second call left the rows alone.
  const auto along = [&](int row) { return QVector3D::dotProduct(rows[row], {1024, 512, 1}); };
  EXPECT_NEAR(along(0) / along(2), 900, 0.01);
  EXPECT_NEAR(along(1) / along(2), 800, 0.01);
}

}  // namespace
}  // namespace RURovezuSDK
