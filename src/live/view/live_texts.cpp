/*
 * Puts a broadcast room into words from two sources, the game with its players and rule, and the
 * room's entry in the list. Versus joins the two names for the tab and the descriptions; the
 * room's name is stripped of its explanation before it is shared. Nothing is stored, so each call
 * words the present state, and both sources must outlive the object.
 */
#include "live/view/live_texts.h"

#include <QUrl>

#include "board/rooms/game.h"
#include "engine/literals.h"
#include "foundation/config/game_url_config_manager.h"
#include "foundation/display/ui_helper.h"
#include "foundation/log.h"
#include "foundation/session.h"
#include "live/broadcast/live_info_mgr.h"
#include "platform/profile.h"
#include "state/user_info_data.h"
#include "ui/tips/talk.h"

QString LiveTexts::Versus(bool withGrades, const QString& between, bool blackFirst) const {
  const auto player = [withGrades](const proto::game::GameUserInfo& info) {
    const QString name = UIHelper::GetNickOrUserName(
        info.country(), QString::fromStdString(info.globalname()), QString::fromStdString(info.nickname()));
    const QString grade = UIHelper::GetGradeString(info.grade());
    const bool hasGrade = !grade.startsWith(u'-');  // names without an account have none
    return withGrades && hasGrade ? u"%1[%2]"_s.arg(name, grade) : name;
  };
  const QString white = player(*game_.GetWhitePlayer()), black = player(*game_.GetBlackPlayer());
  return blackFirst ? black + between + white : white + between + black;
}

// A tab has room for one name, and the user knows his own.
QString LiveTexts::TabName() const {
  // The opponent goes first: black when the user plays white, otherwise white. A watcher thus sees
  // white first, and the ending tells a game of one's own from a watched one.
  const StoneColor own = game_.GetPlayerColor(UserInfoData::Inst().Self->uid);
  return Versus(false, u" vs "_s, own == StoneColor::SC_WHITE) + u" - "_s +
         (own == StoneColor::SC_NONE ? GameText("Live_Title") : u"对局"_s);
}

// --- The rule ---

QString LiveTexts::RuleLabels() const {
  // The three lines stand beside those of RuleValues, so order and number must agree in both.
  return QStringList{GameText("Gaming_Rule_Room_ID"), GameText("Gaming_Rule_Room_Rule"),
                     GameText(game_.rule().IsChinaRule() ? "Gaming_Rule_Tiezi_8" : "Gaming_Rule_Tiezi_9")}
      .join(u'\n');
}

QString LiveTexts::RuleValues(int roomId) const {
  const GameRule& rule = game_.rule();
  // Komi is kept in hundredths: 650 becomes 6.5.
  const double komi = rule.komi() / 100.0;
  QStringList lines = {QString::number(roomId), GetHandStr(rule.handicap()),
                       rule.IsChinaRule() ? UIHelper::GetChineseKomi(komi) : QString::number(komi)};
  // Each line gets its own colour tag before they are joined, so no tag runs across a line break.
  for (QString& line : lines) line = u"<color=#fffc9f>%1</color>"_s.arg(line);
  return lines.join(u'\n');
}

QString LiveTexts::GetHandStr(int hand) {
  return hand == 0 ? u"分先"_s : hand == 1 ? u"让先"_s : u"让%1子"_s.arg(hand);
}

// --- Sharing ---

QString LiveTexts::ShareTitle() const {
  const QString name = MakeShareRoomName();
  return MakeLivePCShareType() + (name.isEmpty() || AppRoot::IsMobilePlat() ? name : u'-' + name);
}

QString LiveTexts::MakePCShareDesc() const {
  // Types outside the range get a blank, which is not empty: H5shareMaker, given it as a
  // description, would keep it and not make one up.
  const int type = room_.IShowType;
  const QString players = type < 1 || type > LiveInfoStruct::kWithoutGrades
                              ? u" "_s
                              : Versus(type != LiveInfoStruct::kWithoutGrades, u" VS "_s);
  return AppRoot::IsMobilePlat() ? players : players + u'-' + GameText("Live_Title");
}

QString LiveTexts::MakeLivePCShareType() const {
  const QString type = room_.IsHasGuide() ? u"大赛直播"_s : u"网络对局"_s;
  return (AppRoot::IsMobilePlat() ? u"【%1】"_s : u"【科翎围棋】%1"_s).arg(type);
}

// "Cup<Final>" becomes "Cup", but "Cup<>" and "Cup<Final" stay whole, as GetExplain finds nothing
// in them. One particular name counts as none, and ShareTitle then drops its dash too.
QString LiveTexts::MakeShareRoomName() const {
  const QString name =
      GetExplain(room_.RoomName).isEmpty() ? room_.RoomName : GetPureRoomName(room_.RoomName);
  return name == u"升降级" ? QString() : name;
}

// In "Cup<Final>" the brackets are at 3 and 9, so 5 characters from 4 on are taken. Without both
// brackets the result is empty; in the wrong order, the whole text comes back.
QString LiveTexts::GetExplain(const QString& text) {
  const qsizetype first = text.indexOf(u'<'), end = text.indexOf(u'>');
  if (first < 0 || end < 0) return {};
  if (first < end) return text.mid(first + 1, end - first - 1);
  Log::Error(MT::Live, u"getExplain error: first: %1 end: %2"_s.arg(first).arg(end));
  return text;
}

QString LiveTexts::H5shareMaker(const proto::game::RoomKey& key, const QString& title,
                                const QString& desc) const {
  // Names may hold characters such as & or #, which would break up the address. The encoded form
  // is plain ASCII, so Latin-1 loses nothing.
  const auto escaped = [](const QString& value) {
    return QString::fromLatin1(QUrl::toPercentEncoding(value));
  };
  Log::Info(MT::Live, u"LIVESHARE"_s + room_.ChessID);
  // The values fill the template by position, so their order belongs to the configured address.
  return FillPlaceholders(
      GameUrlConfigManager::Inst().UniH5LiveShareURL,
      MakeArgs(key.server_id(), key.server_type(), key.room_id(), qint64(key.create_time()),
               escaped(room_.ChessID), room_.BoardSize, 0, "4.0.0",
               escaped(title.isEmpty() ? MakeLiveH5ShareType() + MakeShareRoomName() : title),
               escaped(desc.isEmpty() ? MakeShareDesc() : desc), room_.IShowType, 1,
               Session::Inst().info.ClientType));
}

QString LiveTexts::MakeLiveH5ShareType() const {
  switch (room_.IShowType) {
    case LiveInfoStruct::kTournament:
      return u"【大赛直播】"_s;
    case LiveInfoStruct::kOnline:
      return u"【网络对局】"_s;
    case LiveInfoStruct::kByPlayer:
      return u"【玩家直播】"_s;
    default:
      return u"【科翎围棋】"_s;
  }
}

// Grades are left out for kByPlayer here, whereas MakePCShareDesc leaves them out for
// kWithoutGrades.
QString LiveTexts::MakeShareDesc() const {
  return Versus(room_.IShowType != LiveInfoStruct::kByPlayer, u" VS "_s);
}
