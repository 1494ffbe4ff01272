// The web service that reads a board from a photograph and counts it: "query" tells how many pictures are
// left today, "submit" takes one, and "get" fetches what became of it.
#include <QBuffer>
#include <QCryptographicHash>
#include <QDateTime>
#include <QThreadPool>
#include <QUuid>

#include <algorithm>
#include <cmath>
#include <map>
#include <optional>

#include "engine/literals.h"
#include "platform/board_reader/board_reader.h"
#include "platform/board_reader/picture.h"
#include "service/game/estimates.h"
#include "service/game/game_server.h"

namespace {

// The client reads these as "result". In this file the refusals and kPhotoNotReady carry nothing
// else; further fields come with 0.
enum PhotoCode {
  kPhotoDone = 0,
  kPhotoBadRequest = 100001,
  kPhotoNotSignedIn = 100002,
  kPhotoNoneLeft = 100004,
  kPhotoUnreadable = 100006,
  kPhotoNoBoard = 100009,
  kPhotoNotReady = 100012,
  kPhotoTooOften = 100014,
  kPhotoOverloaded = 100016,
  kPhotoUnknown = 100017,
};

constexpr double kEvenKomi = 7.5;  // points; the client tells the lead so

Json PhotoAnswer(PhotoCode code) {
  return Json::MakeMap({{"result", static_cast<int>(code)}});
}

// A picture goes from Submit to Read on a reader's thread, from there to Count, and the score
// comes back through callbacks into the job that Fetch looks up. jobs_ has no lock, so Read itself
// keeps away from it and posts its finding through mailbox_.
class PhotoDesk {
 public:
  static constexpr int kPerDay = 30, kForMembers = 10000;  // the latter means no limit
  // It comes in the same field as a board size, so it has to stay a number that is no board size.
  static constexpr int kPartOfBoard = 20;
  static constexpr int kMostWaiting = 8, kLargestFile = 8 << 20;

  explicit PhotoDesk(Service& service) : service_(service) {
    // A row stands for one player on one day. A new day starts without a row, so nothing has to
    // reset the count.
    service.store().Define("photo_uses (uid INTEGER, day INTEGER, used INTEGER, PRIMARY KEY (uid, day))");
    readers_.setMaxThreadCount(2);
  }

  Json Answer(const WebCall& call) {
    // Drops the scheme before the sign: "Bearer abc" leaves "abc".
    const qint64 uid = service_.players().UidOfSign(
        QString::fromLatin1(call.headers.value("authorization")).section(u' ', 1));
    // An unknown sign gives 0, and so does a missing uid field. Without the first test those two
    // would match, and a caller without a sign would get in.
    if (!uid || uid != call.Field(u"uid"_s).toLongLong()) return PhotoAnswer(kPhotoNotSignedIn);
    const QString command = call.Field(u"cmd"_s);
    if (command == u"query") return PhotoAnswer(kPhotoDone).Set(u"RemainNum"_s, Remaining(uid));
    if (command == u"submit") return Submit(uid, call);
    if (command == u"get") return Fetch(uid, call.Field(u"reserve"_s));
    return PhotoAnswer(kPhotoBadRequest);
  }

 private:
  // A player's last picture.
  struct Job {
    QString token;
    std::optional<Json> answer;
  };

  static qint64 Today() { return QDate::currentDate().toJulianDay(); }

  int Remaining(qint64 uid) {
    const Player* player = service_.players().Find(uid);
    if (player && player->memberUntil > QDateTime::currentSecsSinceEpoch()) return kForMembers;
    // Submit compares with 0, so the number mustn't fall below it. Members' pictures are counted
    // too: one who used 40 and whose membership ends the same day would otherwise have 30 - 40 =
    // -10 left and be let through.
    return std::max<qint64>(
        kPerDay -
            service_.store().Number("SELECT used FROM photo_uses WHERE uid = ? AND day = ?", {uid, Today()}),
        0);
  }

  Json Submit(qint64 uid, const WebCall& call) {
    const int kind = call.Field(u"qipan"_s).toInt();
    const QByteArray file = call.files.value(u"picture"_s);
    if (kind != kPartOfBoard && !proto::game::BoardSize_IsValid(kind)) return PhotoAnswer(kPhotoBadRequest);
    if (Remaining(uid) == 0) return PhotoAnswer(kPhotoNoneLeft);
    // The size is tested before the hash, so an oversized file costs no hashing. toHex writes
    // small letters, and a checksum in capitals doesn't match.
    if (file.isEmpty() || file.size() > kLargestFile ||
        call.Field(u"zgpicmd5"_s).toLatin1() !=
            QCryptographicHash::hash(file, QCryptographicHash::Md5).toHex())
      return PhotoAnswer(kPhotoUnreadable);
    // One unanswered picture per player. The charge is made together with the answer, so a player
    // with one picture left can't send a second before the first has been paid for.
    if (const auto job = jobs_.find(uid); job != jobs_.end() && !job->second.answer)
      return PhotoAnswer(kPhotoTooOften);
    // This counts the unanswered pictures of all players, those that the engine is still counting
    // as well as those waiting for a reader.
    if (std::ranges::count_if(jobs_, [](const auto& job) { return !job.second.answer; }) >= kMostWaiting)
      return PhotoAnswer(kPhotoOverloaded);

    // Replaces the player's former job, so from here on the old token is unknown to Fetch. The
    // reference stays good, as a std::map doesn't move its entries.
    const Job& job = jobs_[uid] = {QUuid::createUuid().toString(QUuid::Id128), std::nullopt};
    readers_.start([this, uid, kind, file] { Read(uid, kind, file); });
    return PhotoAnswer(kPhotoDone).Set(u"Reserve"_s, job.token).Set(u"ReRequest"_s, 1);
  }

  Json Fetch(qint64 uid, const QString& token) const {
    const auto job = jobs_.find(uid);
    // An answer stays until the player's next picture, so it can be fetched more than once.
    if (job == jobs_.end() || job->second.token != token) return PhotoAnswer(kPhotoUnknown);
    return job->second.answer.value_or(PhotoAnswer(kPhotoNotReady));
  }

  // On a reader's thread.
  void Read(qint64 uid, int kind, QByteArray file) {
    QBuffer source(&file);
    const cv::Mat picture = board_reader::ToMat(board_reader::DecodePicture(source));
    std::optional<board_reader::Reading> reading;
    // A failure must not leave this thread: it ends as an empty reading, and the job still gets an
    // answer.
    try {
      const auto& reader = board_reader::BoardReader::Trained();
      reading = kind == kPartOfBoard ? reader.ReadPart(picture) : reader.Read(picture, kind);
    } catch (const std::exception& failure) {
      qWarning("A photograph couldn't be read: %s", failure.what());
    }
    // Runs the rest on the thread that mailbox_ belongs to. Without a reading, the code tells a
    // file that gave no picture from a picture in which no board was found.
    QMetaObject::invokeMethod(
        &mailbox_, [this, uid, kind, reading, code = picture.empty() ? kPhotoUnreadable : kPhotoNoBoard] {
          if (reading) return Count(uid, *reading, kind == kPartOfBoard);
          jobs_[uid].answer = PhotoAnswer(code);
        });
  }

  // A photograph may show stones without a liberty, which no engine takes: they count as captured.
  static GoPosition LegalPosition(const board_reader::Position& seen) {
    // Puts the stones down one by one on an empty board. By the rules of Go a legal position comes
    // out unchanged: while it grows, each group still touches a point that is empty so far.
    board_reader::Position legal(seen.size);
    for (int y = 0; y < seen.size; ++y)
      for (int x = 0; x < seen.size; ++x)
        if (seen.at(x, y) != board_reader::Stone::kNone) legal.Play({x, y, seen.at(x, y)});
    // Rows are BS_MAX apart whatever the board's size, unlike the columns in Described, which
    // follow each other without a gap.
    QString cells(BS_CELLS_MAX, u'0');
    for (int y = 0; y < seen.size; ++y)
      for (int x = 0; x < seen.size; ++x)
        cells[y * BS_MAX + x] = QChar(u'0' + static_cast<int>(legal.at(x, y)));
    return GoPosition::FromCells(cells, seen.size, StoneColor::SC_BLACK);
  }

  void Count(qint64 uid, const board_reader::Reading& reading, bool isPart) {
    GoPosition position = LegalPosition(reading.position);
    position.komi = kEvenKomi;
    // Called after Count has returned, hence the copies of reading and position. It sets only the
    // answer, so the token that the client holds stays valid.
    const auto tell = [this, uid, reading, position, isPart](const GnuGo::Judgement& judgement, bool isOpen) {
      BoardData board;
      position.Replay(&board);
      // An open game is scored with the lead that was estimated, any other from the owners of the
      // points alone.
      const GoScore score =
          isOpen ? GoScore(board, judgement.owners, judgement.lead) : GoScore(board, judgement.owners);
      const QString remark = isPart                  ? QString()
                             : judgement.IsSettled() ? u"死活由程序判断，仅供参考。"_s
                                                     : u"棋局还未定型，子数只是估计。"_s;
      jobs_[uid].answer = Described(reading, score, remark);
      // Only a picture that gave a result is charged for.
      service_.store().Run(
          "INSERT INTO photo_uses VALUES (?, ?, 1) ON CONFLICT (uid, day) DO UPDATE SET used = used + 1",
          {uid, Today()});
    };
    GameServer::Of(service_).Engine().Count(
        position, [this, position, isPart, tell](const std::optional<GnuGo::Judgement>& judgement) {
          // A part of a board is counted even when unsettled. A whole board that is neither drawn
          // nor settled, or for which the engine has no judgement, goes on to the estimate.
          if (judgement && (judgement->isDrawn || judgement->IsSettled() || isPart))
            return tell(*judgement, false);
          // There is nothing to count yet: it is told as any running game is.
          Estimates::Of(service_).Judge(position, position.moves.size(),
                                        [tell](const GnuGo::Judgement& estimate) { tell(estimate, true); });
        });
  }

  static Json Described(const board_reader::Reading& reading, const GoScore& score, const QString& remark) {
    const board_reader::Position& seen = reading.position;
    QString columns;
    // Column by column: the point (x, y) is at x * size + y, which is how SharedPosition reads it
    // back.
    for (int x = 0; x < seen.size; ++x)
      for (int y = 0; y < seen.size; ++y) columns += QChar(u'0' + static_cast<int>(seen.at(x, y)));
    // The share becomes a whole percentage, rounded down: 80 sure points of 81 give 8000 / 81 =
    // 98.
    const auto sure =
        std::ranges::count_if(reading.certainty, [](float certainty) { return certainty > 0.9; });
    const QString line =
        u"盘上有黑子 %1 颗、白子 %2 颗。"_s.arg(columns.count(u'1')).arg(columns.count(u'2')) + remark;
    return Json::MakeMap({{"result", 0},
                          {"Recognition", 0},
                          {"QiChuan", columns},
                          {"BlackGo", score.black.area},
                          {"Accuracy", 100 * sure / columns.size()},
                          {"ShowStr", line}});
  }

  Service& service_;
  std::map<qint64, Job> jobs_;  // by player
  // Lives on the thread that made the desk. What is still posted to it when it ends is dropped, so
  // no reading reaches jobs_ after that.
  QObject mailbox_;
  QThreadPool readers_;  // last: its end waits for the readers, who post to the mailbox
};

// Where a shared result leads. The link holds the position, column by column.
WebReply SharedPosition(const WebRequest& request) {
  const QString columns = request.Field(u"chess"_s);
  // The size follows from the length: 81 characters give 9. With 80 the root rounds to 9 as well,
  // but 9 * 9 isn't 80, so the link is refused, as is an empty one.
  const int size = qRound(std::sqrt(columns.size()));
  if (size < 2 || size > 19 || size * size != columns.size()) return WebReply::Status(400);
  QString lines, stones;
  for (int x = 0; x < size; ++x) {
    // One line down and one across for each step: x = 2 on a 9x9 board gives "M2 0v8M0 2h8".
    lines += u"M%1 0v%2M0 %1h%2"_s.arg(x).arg(size - 1);
    for (int y = 0; y < size; ++y)
      if (const QChar stone = columns[x * size + y]; stone == u'1' || stone == u'2')
        stones += u"<circle cx='%1' cy='%2' r='.47' fill='%3'/>"_s.arg(x).arg(y).arg(stone == u'1' ? u"#111"
                                                                                                   : u"#fff");
  }
  WebReply page = WebReply::Page(u"科翎围棋-拍照数子"_s, u"来自好友的棋局。"_s);
  page.body +=
      u"<svg viewBox='-1 -1 %1 %1' style='max-width:600px;background:#e0b56c' stroke='#432' "
      u"stroke-width='.03'>"
      "<path d='%2'/>%3</svg>"_s.arg(QString::number(size + 1), lines, stones)
          .toUtf8();
  return page;
}

}  // namespace

void AddPhotoRecognition(Service& service) {
  service.Web(u"/act/a20170110zg/index-photo.html"_s, SharedPosition);
  // The handler owns the desk. It is shared because a handler may be copied, while a desk with its
  // QObject and thread pool can't be.
  service.Web(
      u"/eagle/cgi-bin/CommonMobileCGI/KOBA_AutoRecognitionGo"_s,
      [desk = std::make_shared<PhotoDesk>(service)](const WebCall& call) { return desk->Answer(call); });
}
