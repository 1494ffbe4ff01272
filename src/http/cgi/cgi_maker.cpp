#include "http/cgi/cgi_maker.h"

#include "engine/clock.h"
#include "engine/storage/persisted_keys.h"
#include "foundation/config/game_define.h"
#include "http/cgi/cgi_parts.h"
#include "state/player_login_data_mgr.h"
#include "state/user_info_data.h"

using namespace cgi;

namespace {

std::function<void()>& StatesReport() {
  static std::function<void()> report;
  return report;
}

QString Version() {
  return PlayerLoginDataMgr::Inst().GetVersion();
}
QString WebsKey() {
  return PlayerLoginDataMgr::Inst().GetWebsKey();
}

}  // namespace

QString CGIMaker::GetBaseParam() {
  const LoginInfo& login = Login();
  return Fill("openid={0}&openkey={1}&pfkey={2}&pf={3}&paytoken={4}&gameid={5}&clienttype={6}",
              {Typed(login.OpenId), login.OpenKey, login.PfKey, login.Pf, login.PayToken,
               N(GameDefine::GameId), N(login.ClientType)});
}

QString CGIMaker::ActivityCgiMake() {
  const LoginInfo& login = Login();
  const User& self = *UserInfoData::Inst().Self;
  return Fill(
      "accesstoken={0}&accounttype={1}&appid={2}&channelid={3}&clientip={4}&clienttype={5}&gameid={6}"
      "&openid={7}&skey={8}&systemversion={9}&uin={10}&webskey={11}&nick={12}&ablum={13}&grade={14}",
      {Typed(login.accessToken), N(login.AccountType), AppId(), "", "", N(login.ClientType),
       N(GameDefine::GameId), Typed(login.OpenId), "", Version(), N(self.uid), WebsKey(),
       UrlEncode(self.userName), N(self.avatarid), N(self.grade_old)});
}

// The same keys as above, but not all with the same values.
Json CGIMaker::ActivityJsonMake() {
  const LoginInfo& login = Login();
  const User& self = *UserInfoData::Inst().Self;
  return Json::MakeMap({{"accesstoken", login.accessToken},
                        {"accounttype", login.AccountType},
                        {"appid", AppId()},
                        {"channelid", ""},
                        {"clientip", ""},
                        {"clienttype", login.ClientType},
                        {"gameid", GameDefine::GameId},
                        {"openid", login.OpenId},
                        {"skey", ""},
                        {"systemversion", Version()},
                        {"uin", self.gameuin},
                        {"webskey", WebsKey()},
                        {"nick", self.userName},
                        {"ablum", self.avatarid},
                        {"grade", self.grade}});
}

QString CGIMaker::GetBaseFriendMake() {
  const LoginInfo& login = Login();
  return Fill(
      "&openid={0}&accesstoken={1}&uin={2}&skey={3}&webskey={4}&accounttype={5}&clienttype={6}&clientip={7}"
      "&gameid={8}&appid={9}&channelid={10}&systemversion={11}",
      {Typed(login.OpenId), login.accessToken, N(UserInfoData::Inst().Self->uid), WebsKey(), WebsKey(),
       N(login.AccountType), N(login.ClientType), "", N(GameDefine::GameId), AppId(), "", Version()});
}

QString CGIMaker::GameQualityReport() {
  return Endpoints::Text(Endpoint::CasualCgiHost) + "/cgi-bin/CommonMobileCGI/GameQualityReport";
}

QString CGIMaker::UrlEncode(const QString& text) {
  QString encoded;
  for (const char c : text.toUtf8()) encoded += '%' + QString::number(static_cast<quint8>(c), 16);
  return encoded;
}

std::optional<QString> CGIMaker::UrlDecode(const QString& text) {
  if (!text.isEmpty() && text[0] != '%') return text;
  const QStringList pieces = text.split('%', Qt::SkipEmptyParts);
  if (pieces.size() > 1024) return std::nullopt;
  QByteArray bytes;
  for (const QString& piece : pieces) {
    bool read = false;
    const uint value = piece.toUInt(&read, 16);
    if (!read || value > 255) return std::nullopt;
    bytes += static_cast<char>(value);
  }
  return "" + QString::fromUtf8(bytes);
}

QString CGIMaker::ChessBookToBase64StringForUrl(const QByteArray& bytes) {
  return QString::fromLatin1(bytes.toBase64()).replace('+', "%2B");
}

QString CGIMaker::ToBase64StringForUrl(const QByteArray& bytes) {
  return QString::fromLatin1(bytes.toBase64()).replace('+', '*').replace('/', '-').replace('=', '.');
}

QString CGIMaker::FromUrlToBase64String(const QString& text) {
  return QString(text).replace('*', '+').replace('-', '/').replace('.', '=').remove(' ');
}

QString CGIMaker::urlMake(const QString& host, const std::vector<std::pair<QString, QString>>& params) {
  QString url = host;
  for (const auto& [key, value] : params)
    url += (&key == &params.front().first ? '?' : '&') + key + '=' + value;
  return url;
}

QMap<QString, QString> CGIMaker::TryDeserialize(const QString& text) {
  QMap<QString, QString> map;
  for (const QString& piece : text.split('&')) {
    const QStringList parts = piece.split('=');
    if (parts.size() == 2) map[parts[0]] = parts[1];
  }
  return map;
}

void CGIMaker::SetStatesReporter(std::function<void()> report) {
  StatesReport() = std::move(report);
}

void CGIMaker::IsSameDay(const QDateTime& now) {
  const auto last = static_cast<qint64>(PersistedKeys::GetFloat("lastDay"));
  if (ConvertLongToDateTime(last).date() == now.date()) return Log::Info("今天已登录");
  ConvertDateTimeToLong(Clock::Inst().Now());
  Log::Info("今天未登录");
  if (StatesReport()) StatesReport()();
}

QDateTime CGIMaker::ConvertLongToDateTime(qint64 seconds) {
  return QDateTime::fromSecsSinceEpoch(seconds, Clock::Inst().Zone());
}

void CGIMaker::ConvertDateTimeToLong(const QDateTime& time) {
  Log::Info("记录本次登录时间:" + time.toString(Qt::ISODate));
  PersistedKeys::SetFloat("lastDay", static_cast<double>(time.toSecsSinceEpoch()));
}
