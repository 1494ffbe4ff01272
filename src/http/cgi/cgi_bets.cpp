/*
 * Builds the web requests for betting history, the first-bet award and the summaries of two
 * players, and takes the summaries apart. Most requests are returned as a NativeRecord from Relay,
 * while WWWMyBetHistoryRequest sends its own; both history requests share HistoryAddress and so
 * carry the same kind of token. Addresses from the configuration win over the built-in ones, which
 * serve when the configured text is empty. In the other direction, ParserResponse2PlayerInfo picks
 * the two fields from a reply and leaves their inner format to CBetPlayerMatchInfo::ParseFrom.
 */
#include "foundation/config/game_define.h"
#include "foundation/config/game_url_config_manager.h"
#include "foundation/settings/app_data.h"
#include "foundation/tools/common_tool.h"
#include "foundation/tools/file_manager.h"
#include "http/cgi/cgi_parts.h"
#include "state/user_info_data.h"

using namespace cgi;

namespace {

// "id,time,digest": proves to the history service that the client asks.
QString HistoryToken(const QString& uid) {
  if (uid.isEmpty()) return {};
  const QString now = N(CommonTool::DataTimeToUnixNow());
  // The digest runs over uid, time and salt without separators, while the token has commas: uid 12
  // at time 1000 hashes "121000" plus the salt and gives "12,1000,digest". Both must use the same
  // now, or they would not match.
  const QString digest =
      FileMD5Helper::GenerateStringMD5(uid + now + Endpoints::Text(Endpoint::BetHistorySalt), false);
  return uid + ',' + now + ',' + digest;
}

QString HistoryAddress(const QString& uid, int pageNumber) {
  QString form = GameUrlConfigManager::GetInstance().GuessHistoryUrl;
  // A configured address needs the same places: {0} for the token and {1} for the page.
  if (form.isEmpty()) form = Endpoints::Text(Endpoint::RecordsHost) + "/mobile/myguess2/uid/{0}/p/{1}";
  return Fill(form.toUtf8(), {HistoryToken(uid), N(pageNumber)});
}

}  // namespace

void CBetPlayerMatchInfo::ParseFrom(const QString& text) {
  const QStringList parts = text.split('^');
  // Four parts are needed, since parts[3] is read below. "7^3*2^++-*x^1" gives uid 7, 3 won, 2
  // lost, 2 and 1 in the recent games, and 1 win against the other player.
  if (parts.size() <= 3) return;
  m_uid = parts[0].toLongLong();
  const QStringList games = parts[1].split('*'), recent = parts[2].split('*');
  // A part without its '*' is skipped on its own: those fields keep their values while the others
  // are still read.
  if (games.size() >= 2) {
    m_nWin = games[0].toInt();
    m_nLose = games[1].toInt();
  }
  if (recent.size() >= 2) {
    // Counts within the first 20 characters only; a character other than '+' or '-' takes up a
    // place but adds to neither side.
    const QString last = recent[0].left(20);
    m_nGradeWin = static_cast<int>(last.count('+'));
    m_nGradeLose = static_cast<int>(last.count('-'));
  }
  m_nOtherPlayerWin = parts[3].toInt();
}

bool CBetPlayerMatchGameInfo::ParseFrom(const QString& text) {
  const QStringList parts = text.split('*');
  if (parts.size() < 6) return false;
  m_strAddTime = parts[0];
  m_strWinUserName = parts[1];
  m_nWinGrade = parts[2].toInt();
  m_nResultType = parts[3].toInt();
  m_nResultValue = parts[4].toInt();
  m_nTurnCount = parts[5].toInt();
  // The seventh part is optional. Without it the call still succeeds and m_strCode keeps what it
  // held.
  if (parts.size() > 6) m_strCode = parts[6];
  return true;
}

NativeRecord CGIMaker::Request2PlayerInfoMake(const QString& roomID, const QString& whiteID,
                                              const QString& blackID) {
  Log::Info(Fill("Request2PlayerInfoMake roomID:{0}, whiteID:{1}, blackID:{2}", {roomID, whiteID, blackID}));
  return Relay(
      VantaToNEXA::CGIRequest2PlayerInfo,
      Endpoints::Text(Endpoint::RecordsHost) +
          Fill("/newqipu/getPlayerInfo?room_no={0}&white_id={1}&black_id={2}", {roomID, whiteID, blackID}),
      Encoding::Utf8, {}, HttpRequestType::GET);
}

void CGIMaker::ParserResponse2PlayerInfo(const ReplyText& reply, CBetPlayerMatchInfo& white,
                                         CBetPlayerMatchInfo& black) {
  // Cleared first because ParseFrom changes nothing on a short text: if a field is missing from
  // the reply, that player shows zeros instead of the previous match's numbers.
  white = black = {};
  const QMap<QString, QString> fields = TryDeserialize(reply.text);
  white.ParseFrom(fields["whiteinfo"]);
  black.ParseFrom(fields["blackinfo"]);
}

void CGIMaker::WWWMyBetHistoryRequest(const QString& uid, int pageNumber) {
  Send(HttpRequest::Get, VantaToNEXA::CGIRequestBetHistory, "WWWMyBetHistoryRequest",
       HistoryAddress(uid, pageNumber));
}

NativeRecord CGIMaker::MyBetHistoryRequest(const QString& uid, int pageNumber) {
  Log::Info("MyBetHistoryRequest uid:" + uid);
  return Relay(VantaToNEXA::CGIRequestBetHistory, HistoryAddress(uid, pageNumber), Encoding::Utf8, {},
               HttpRequestType::GET);
}

NativeRecord CGIMaker::MobileBetAwardFirstTimeRequest() {
  QString address = GameUrlConfigManager::GetInstance().FirstTimeGuessAwardUrl;
  if (address.isEmpty()) address = Endpoints::Text(Endpoint::BetRewardHost) + "/guess/presentgold";
  const LoginInfo& login = Login();
  return Relay(VantaToNEXA::CGIRequestMobileBetAwardFirstTime,
               urlMake(address, {{"uid", N(AppData::Inst().PCUid())},
                                 {"uin", N(UserInfoData::Inst().Self->uid)},
                                 {"accounttype", N(login.AccountType)},
                                 {"clienttype", N(login.ClientType)},
                                 {"gameid", N(GameDefine::GameId)},
                                 {"openid", login.OpenId}}),
               Encoding::Utf8, {}, HttpRequestType::GET);
}
