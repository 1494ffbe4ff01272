// Counting by photograph, from the main page to a recommendation, and what is said when it fails.
#include <gtest/gtest.h>

#include <QTemporaryDir>

#include "engine/storage/files.h"
#include "platform/board_reader/picture.h"
#include "platform/board_reader/tools/film.h"
#include "tests/driven_client.h"

namespace {

// Plays counting by photograph through one client: a picture is chosen or taken, the service reads
// it, and the result page shows the stones, the count and, on request, a recommendation. Open
// comes first in each test, for it starts the service and the client and leaves the photograph
// page showing. The boards are drawn by the tests themselves, so the stones on the result page can
// be compared with a known position.
const QString kTake = "UIPhotoRecognition.takePhotoRoot.", kScan = "UIPhotoRecognition.photoRoot.",
              kResult = "UIPhotoRecognition.resultRoot.";

class Photo : public testing::Test {
 protected:
  void Open(const QStringList& options = {}) {
    ASSERT_TRUE(service_.Listen());
    // The daily allowance is checked, 30 uses at the start and 29 later, so midnight must not fall
    // in between.
    StayWithinTheDay();
    client_.emplace(service_, Path("client"), options);
    client_->SignIn("moon");
    client_->Wait("UIMainPage");
    client_->PressDoor("BtnTakePhoto");
    client_->Wait(kTake + "remainLabel.text", "今天剩余使用次数：30次");
  }
  QString Path(const QString& name) const { return folder_.filePath(name); }

  // Draws a game in progress into board.jpg, and returns its stones row by row.
  QString DrawBoard() {
    board_reader::Scene scene;
    scene.look = 7;
    scene.cell = 40;
    scene.position = board_reader::Position(19);
    for (const board_reader::Move& move : board_reader::FightingGame(30, 1)) scene.position.Play(move);
    board_reader::ToImage(Paint(scene).picture).save(Path("board.jpg"));
    QString stones;
    // One digit per point, row by row, 19 x 19 = 361 in all; 0 is an empty point and 2 a white
    // stone.
    for (board_reader::Stone stone : scene.position.stones) stones += QChar('0' + static_cast<int>(stone));
    return stones;
  }
  void Choose(const QString& name) {
    client_->Press(kTake + "_OpenGallereyBtn");
    client_->Type("UIFileDialog.inputName", Path(name));
    client_->Press("UIFileDialog.btnCommit");
  }
  void ExpectPrompt(const QString& name, const QString& prompt) {
    Choose(name);
    client_->Press(kTake + "cropper.btnConfirm");
    client_->Wait(kResult + "shown", "true", 60);
    EXPECT_EQ(client_->Get(kResult + "resultFail.visible"), "true");
    EXPECT_EQ(client_->Get(kResult + "failPromptLabel.text").toStdString(), prompt.toStdString());
    // Leads back to the page for taking a picture, where the next call of Choose begins.
    client_->Press(kResult + "failPhotoButton");
  }
  QString Stones() { return client_->Get(kResult + "_ChessBoard.stones"); }

  QTemporaryDir folder_;
  Service service_{ServiceOptions{0, 0, 0, folder_.filePath("service")}};
  std::optional<DrivenClient> client_;
};

TEST_F(Photo, AChosenPictureIsCountedTriedAndAdvised) {
  Open();
  const QString stones = DrawBoard();
  Choose("board.jpg");
  client_->Ask({"do", kTake + "cropper.zoom", "Drag", "1.1"});
  client_->Ask({"do", kTake + "cropper", "MoveBy", "0.01", "0"});
  client_->Press(kTake + "cropper.btnConfirm");
  client_->Wait(kResult + "shown", "true", 60);
  ASSERT_EQ(Stones().toStdString(), stones.toStdString());
  client_->Wait(kResult + "black_Result_text.text", "[0-9.]+");
  client_->Wait(kResult + "leadLabel.text", "[黑白]领先 .+ 子（黑贴3又3/4子）");

  client_->Ask({"do", kResult + "_ChessBoard", "Tap", "15", "14"});
  client_->Press(kResult + "whiteFirstButton");
  // Column 15 of row 14 is digit 14 * 19 + 15 = 281. The tap is repeated until the white stone
  // stands there.
  ASSERT_TRUE(Until([&] {
    client_->Ask({"do", kResult + "_ChessBoard", "Tap", "15", "14"});
    return Stones()[14 * 19 + 15] == '2';
  }));
  const QString tried = Stones();

  client_->Press(kResult + "kairoTuiJianBtn");
  client_->Wait(kResult + "kairoLabel.text", R"(澄弈推荐-白方胜率：[0-9.]+%\(.*目\))", 60);
  client_->Wait(kResult + "kairoCountLabel.text", ".*1/20.*");
  const QString advised = Stones();
  EXPECT_NE(advised, tried);
  // Ending the trial returns to the position before the advice, and the change button brings the
  // advice back.
  client_->Press(kResult + "_bookPlayer.btnEndTry");
  EXPECT_EQ(Stones(), tried);
  client_->Press(kResult + "checkChangeButton");
  EXPECT_EQ(Stones(), advised);

  // Holds the second recommendation back so that a stone can be put on the board meanwhile, at the
  // last empty point of the advised position.
  service_.Misbehave("late=2000");
  client_->Press(kResult + "kairoTuiJianBtn");
  const int point = static_cast<int>(advised.lastIndexOf('0'));
  ASSERT_TRUE(Until([&] {
    client_->Ask(
        {"do", kResult + "_ChessBoard", "Tap", QString::number(point % 19), QString::number(point / 19)});
    return Stones()[point] != '0';
  }));
  const QString goneOn = Stones();
  client_->Wait(kResult + "kairoCountLabel.text", ".*2/20.*", 60);
  EXPECT_EQ(Stones(), goneOn) << "what was tried while the answer was on its way stays";
  service_.Misbehave("");

  client_->Press(kResult + "topPhotoButton");
  // One picture costs one use, and the two recommendations, which have their own count of 20, cost
  // none.
  client_->Wait(kTake + "remainLabel.text", "今天剩余使用次数：29次");
  client_->Quit();
}

TEST_F(Photo, APhonesCameraTakesThePicture) {
  qputenv("HOME", Path("home").toUtf8());  // a copy goes into the pictures folder
  Open({"--layout", "phone"});
  // Closed and opened again, so that the page starts with the camera's picture already set.
  client_->Press(kTake + "_CloseBtn");
  const QString stones = DrawBoard();
  client_->Ask({"camera", Path("board.jpg")});
  client_->PressDoor("BtnTakePhoto");
  client_->Wait(kTake + "_CapturePhotoBtn.interactable", "true");
  client_->Press(kTake + "_CapturePhotoBtn");
  client_->Wait(kResult + "shown", "true", 60);
  EXPECT_EQ(Stones().toStdString(), stones.toStdString());
  client_->Press(kResult + "closeBtn");
  client_->WaitGone("UIPhotoRecognition");
  client_->Quit();
}

TEST_F(Photo, EachFailureGetsItsTip) {
  Open();
  WriteFileSafely(Path("letter.jpg"), "Dear reader,");
  Choose("letter.jpg");
  client_->AnswerTip(".*不是可以读取的图片.*");

  QImage wall(640, 480, QImage::Format_RGB32);
  wall.fill(Qt::darkYellow);
  wall.save(Path("wall.png"));
  ExpectPrompt("wall.png", "请对着棋盘拍照");

  const QString address = "/eagle/cgi-bin/CommonMobileCGI/KOBA_AutoRecognitionGo";
  int polls = 0;
  // Each submit is accepted. The first get has an answer that makes the client ask again, the
  // second a page instead of the expected JSON, so exactly 2 polls show that it gives up there.
  service_.Web(address, [&polls](const WebCall& call) -> WebReply {
    if (call.Field("cmd") == "submit") return Json::MakeMap({{"result", 0}, {"Reserve", "r"}});
    if (call.Field("cmd") == "get" && ++polls == 1) return Json::MakeMap({{"result", 100012}});
    return WebReply::Page("Maintenance", "");
  });
  ExpectPrompt("wall.png", "系统繁忙，请稍后重试");
  EXPECT_EQ(polls, 2);

  // The handler drops its callback, so the request stays unanswered until the client stops
  // waiting.
  service_.WebLater(address, [](const WebCall&, const auto&) {});
  ExpectPrompt("wall.png", "请检查网络信号，确认良好后重拍");
  client_->Quit();
}

}  // namespace
