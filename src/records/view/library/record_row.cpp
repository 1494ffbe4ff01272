/*
 * Turns a stored record into the map that a list row displays. RecordRow calls RecordRowSide once
 * for each colour, and blackIsLeft decides which of them goes left and how the result reads from
 * there.
 */
#include "records/view/library/record_row.h"

#include "engine/literals.h"
#include "foundation/config/game_config_mgr.h"
#include "foundation/display/ui_helper.h"
#include "game/game_end_dto.h"
#include "players/profile/player_nick_manager.h"
#include "records/library/chess_book_header.h"

static QVariantMap RecordRowSide(const PCChessBook& book, bool black) {
  const int country = black ? book.blackCountry : book.whiteCountry,
            grade = black ? book.blackGrade : book.whiteGrade;
  const qint64 uid = black ? book.black_uid : book.white_uid;
  const bool byHand = book.gameType == PCChessBookType::JiPu;
  const QString name = black ? book.blackNickname : book.whiteNickname;
  const QString badge = UIHelper::GetAttestationSprite(black ? book.blackocc : book.whiteocc, grade, 0,
                                                       black ? book.blackgender : book.whitegender, 0);
  const bool graded = !byHand && (uid != 0 || grade != 0);  // old games may name no rank
  const bool flagged = country != 0 && !GameConfigMgr::Inst().CloseCountryAndShare();
  // For a record kept by hand the stored name stands; otherwise a name known to PlayerNickManager
  // takes its place. An empty badge stays empty, so that no bare folder path is passed on as a
  // picture.
  return {{u"name"_s, byHand ? name : PlayerNickManager::Inst().nickNameDict.value(uid, name)},
          {u"grade"_s, graded ? UIHelper::GetGradeString(grade) : QString()},
          {u"black"_s, black},
          {u"badge"_s, badge.isEmpty() ? badge : u"Badges/"_s + badge},
          {u"flag"_s, flagged ? u"Flags/national_flag_%1"_s.arg(country) : QString()}};
}

QVariantMap RecordRow(const PCChessBook& book, bool blackIsLeft) {
  // Winner 1 is black and 2 is white. With white on the left, winner 2 gives kRowWon and winner 1
  // kRowLost; other values count as drawn.
  const int state = book.winner != 1 && book.winner != 2 ? kRowDrawn
                    : (book.winner == 1) == blackIsLeft  ? kRowWon
                                                         : kRowLost;
  return {{u"id"_s, QString::number(book.id)},
          {u"Text_MatchName"_s, ChessBookTitle(book)},
          {u"Text_Date"_s, book.date},
          {u"left"_s, RecordRowSide(book, blackIsLeft)},
          {u"right"_s, RecordRowSide(book, !blackIsLeft)},
          {u"Text_Reason"_s, IsVoidGame(book.winner, book.reason) ? u"无效"_s : QString()},
          {u"state"_s, state}};
}
