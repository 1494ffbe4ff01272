/*
 * Runs a real service on a local port and sends it painted photographs over HTTP, as a client
 * would. Submit wraps a picture and its checksum into Ask, and Outcome keeps asking with the token
 * from the receipt until there is a result. The tests compare what comes back with the painted
 * position, with the judgement that another address gives of the same stones, and with the result
 * codes, written as plain numbers. They also follow how many pictures the player has left, partly
 * by changing the table photo_uses directly.
 */
#include <gtest/gtest.h>

#include <QBuffer>
#include <QCryptographicHash>
#include <QDateTime>
#include <QNetworkAccessManager>
#include <QNetworkReply>
#include <QTemporaryDir>

#include "board/model/board_types.h"
#include "platform/board_reader/picture.h"
#include "platform/board_reader/tools/scene.h"
#include "service/test_player.h"

namespace {

QByteArray Jpeg(const QImage& picture) {
  QBuffer file;
  picture.save(&file, "JPEG", 85);
  return file.data();
}

// Paint is found through the namespace of its argument, so it needs no prefix.
QByteArray Photograph(const board_reader::Position& position) {
  board_reader::Scene scene;
  scene.look = 2;
  scene.position = position;
  return Jpeg(board_reader::ToImage(Paint(scene).picture));
}

// Black has the four columns on the left, white the other five.
QByteArray FinishedGame() {
  board_reader::Position position(9);
  // Two walls from edge to edge leave no point open: black owns columns 0 to 3, 4 * 9 = 36 points,
  // and white the other 45.
  for (int row = 0; row < 9; ++row) {
    position.at(3, row) = board_reader::Stone::kBlack;
    position.at(4, row) = board_reader::Stone::kWhite;
  }
  return Photograph(position);
}

class PhotoService : public testing::Test {
 protected:
  PhotoService() : service_(ServiceOptions{0, 0, 0, folder_.path()}) {
    // An ASSERT can't stand here, since it returns from the function, which a constructor doesn't
    // allow.
    EXPECT_TRUE(service_.Listen());
    uid_ = service_.players().Add({}).uid;
    sign_ = service_.players().NewSign(uid_);
  }

  // The picture's part is sent with each command, empty for "query" and "get". `query` is put into
  // the address as it stands, so it has to be written as name=value pairs.
  Json Ask(const QString& command, const QString& query = {}, const QByteArray& picture = {}) {
    QNetworkRequest request(
        u"http://127.0.0.1:%1/eagle/cgi-bin/CommonMobileCGI/KOBA_AutoRecognitionGo?cmd=%2&uid=%3&"_s
            .arg(service_.WebPort())
            .arg(command)
            .arg(uid_) +
        query);
    request.setRawHeader("Authorization", "Bearer " + sign_.toLatin1());
    request.setRawHeader("Content-Type", "multipart/form-data; boundary=between");
    const std::unique_ptr<QNetworkReply> reply(network_.post(
        request,
        "--between\r\nContent-Disposition: form-data; name=\"picture\"; filename=\"cropping.jpg\"\r\n\r\n" +
            picture + "\r\n--between--\r\n"));
    TestPlayer::Until([&] { return reply->isFinished(); });
    return Json::Parse(reply->readAll());
  }
  // The checksum is taken from the very bytes sent, so it matches even for a file that is no
  // picture. A test that wants a wrong one calls Ask itself.
  Json Submit(const QByteArray& picture, int kind) {
    return Ask("submit",
               u"qipan=%1&zgpicmd5="_s.arg(kind) +
                   QCryptographicHash::hash(picture, QCryptographicHash::Md5).toHex(),
               picture);
  }
  // A refusal comes back as it is, for it has no token to ask with. If the waiting runs out, the
  // last answer is still 100012 and the caller's expectation fails.
  Json Outcome(const Json& receipt) {
    Json answer = receipt;
    if (receipt["result"].ToInt() != 0) return answer;
    TestPlayer::Until(
        [&] {
          answer = Ask("get", "reserve=" + receipt["Reserve"].ToText());
          return answer["result"].ToInt() != 100012;
        },
        60000);
    return answer;
  }
  // -1 stands for an answer without the number, which is how a refused query shows.
  int Remaining() { return Ask("query")["RemainNum"].ToInt(-1); }

  // Declared before service_, which keeps its data there: the folder exists first and is removed
  // last.
  QTemporaryDir folder_;
  Service service_;
  QNetworkAccessManager network_;
  qint64 uid_ = 0;
  QString sign_;
};

TEST_F(PhotoService, ReadsCountsAndChargesForAPicture) {
  const int before = Remaining();
  const Json answer = Outcome(Submit(FinishedGame(), 9));
  // Columns 0 to 2 are empty (27 points), column 3 is black, column 4 white, and columns 5 to 8
  // are empty (36).
  EXPECT_EQ(answer["QiChuan"].ToText(),
            QString(27, '0') + QString(9, '1') + QString(9, '2') + QString(36, '0'));
  EXPECT_EQ(answer["BlackGo"].ToText(), "36");
  EXPECT_EQ(Remaining(), before - 1);

  // Uses up the day. The picture above made the only row, so no player has to be named. Moving
  // that row to yesterday then gives the full number back.
  service_.store().Run("UPDATE photo_uses SET used = ?", {before});
  EXPECT_EQ(Submit(FinishedGame(), 9)["result"].ToInt(), 100004);
  service_.store().Run("UPDATE photo_uses SET day = day - 1");
  EXPECT_EQ(Remaining(), before);
  service_.players().Find(uid_)->memberUntil = QDateTime::currentSecsSinceEpoch() + 3600;
  EXPECT_EQ(Remaining(), 10000);
}

TEST_F(PhotoService, AnOpenGameCountsAsItIsJudged) {
  board_reader::Position position(9);
  // Four stones settle nothing, so the desk has to take its way through the estimate.
  position.at(2, 2) = position.at(6, 3) = position.at(4, 6) = board_reader::Stone::kBlack;
  position.at(6, 6) = board_reader::Stone::kWhite;
  const Json photo = Outcome(Submit(Photograph(position), 9));

  QString cells(BS_CELLS_MAX, u'0');
  for (const auto& [x, y] : {std::pair(2, 2), std::pair(6, 3), std::pair(4, 6)}) cells[y * BS_MAX + x] = u'1';
  cells[6 * BS_MAX + 6] = u'2';
  // Asks for the same stones by the address for running games, whose number the photograph has to
  // match.
  const Json question = Json::MakeMap(
      {{"uid", uid_},
       {"token", sign_},
       {"pos_judge_req", Json::MakeMap({{"boardsize", 9}, {"komi", 375}, {"statusstring", cells}})}});
  const std::unique_ptr<QNetworkReply> reply(
      network_.post(QNetworkRequest(u"http://127.0.0.1:%1/cgi/PositionalJudgement"_s.arg(service_.WebPort())),
                    question.Write()));
  ASSERT_TRUE(TestPlayer::Until([&] { return reply->isFinished(); }, 60000));
  const QString judged = Json::Parse(reply->readAll())["pos_judge_rsp"]["ShuZi"].ToText();
  // Without this, two missing numbers would be equal and the test would pass.
  EXPECT_FALSE(judged.isEmpty());
  EXPECT_EQ(photo["BlackGo"].ToText(), judged);
}

TEST_F(PhotoService, SaysWhatIsWrongAndChargesNothing) {
  const int before = Remaining();
  QImage wall(300, 300, QImage::Format_RGB32);
  wall.fill(Qt::gray);
  // The wall can be decoded but shows no board. The next file has a matching checksum and fails
  // only at decoding.
  EXPECT_EQ(Outcome(Submit(Jpeg(wall), 19))["result"].ToInt(), 100009);
  EXPECT_EQ(Outcome(Submit("no picture", 19))["result"].ToInt(), 100006);
  // Here the picture is good and the checksum wrong, so it is refused before a job is made.
  EXPECT_EQ(Ask("submit", "qipan=9&zgpicmd5=0", FinishedGame())["result"].ToInt(), 100006);
  EXPECT_EQ(Submit(FinishedGame(), 100000)["result"].ToInt(), 100001);
  EXPECT_EQ(Ask("get", "reserve=guessed")["result"].ToInt(), 100017);
  EXPECT_EQ(Remaining(), before);
  // The address still names uid_, so the sign and the uid no longer belong together.
  sign_ = service_.players().NewSign(service_.players().Add({}).uid);
  EXPECT_EQ(Remaining(), -1) << "with another player's sign";
}

}  // namespace
