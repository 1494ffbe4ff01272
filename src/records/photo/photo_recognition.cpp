/*
 * Builds the requests that ask for the remaining uses, upload a picture and poll for its result,
 * and turns answers and menu texts into values. Submit sends a multipart form with the picture,
 * while Query and Poll post plain forms. All three read the account from Session when they are
 * called, so a request keeps the account it was built with. Nothing is sent here: the caller gets
 * the request with its headers set and can read the outcome through ReplyOf.
 */
#include "records/photo/photo_recognition.h"

#include <QCryptographicHash>

#include "engine/clock.h"
#include "engine/literals.h"
#include "foundation/config/game_define.h"
#include "foundation/config/game_url_config_manager.h"
#include "foundation/endpoints.h"
#include "foundation/log.h"
#include "foundation/session.h"
#include "http/cgi/cgi_parts.h"
#include "http/core/ip_manager.h"
#include "state/user_info_data.h"

// The macro makes one case per enumerator and returns its own name. A value without a case, such
// as a new service code, falls out of the switch and comes back as digits, so 100005 gives
// "100005".
QString NameOf(RecognitionResult result) {
  switch (result) {
#define RESULT_NAME(name)       \
  case RecognitionResult::name: \
    return QStringLiteral(#name);
    RESULT_NAME(Success)
    RESULT_NAME(RemainingNumberZero)
    RESULT_NAME(RecognitionFileParseFailed)
    RESULT_NAME(NoPhotoBoard)
    RESULT_NAME(CurlTimeout)
    RESULT_NAME(FrequencyExceed)
    RESULT_NAME(ServerOverload)
    RESULT_NAME(ServerFileNotExist)
    RESULT_NAME(UploadPictureFailed)
    RESULT_NAME(UploadPictureTimeout)
    RESULT_NAME(ServerProcessingFailed)
    RESULT_NAME(ServerProcessingTimeout)
#undef RESULT_NAME
  }
  return QString::number(static_cast<int>(result));
}

namespace PhotoRecognition {
namespace {

using cgi::N;

QString OwnGameUin() {
  const auto& self = UserInfoData::Inst().Self;
  // Without the user's own info the field is still sent, as 0.
  return N(self ? self->gameuin : 0);
}

// The uin is a parameter because the callers differ: Submit passes the game's number, Poll the
// session uid.
WebForm AccountFields(const QString& uin) {
  const Session& session = Session::Inst();
  return {{u"uid"_s, N(session.uid)},
          {u"uin"_s, uin},
          {u"webskey"_s, session.szWebsKey},
          {u"gameid"_s, N(GameDefine::GameId)},
          {u"accounttype"_s, N(session.info.AccountType)},
          {u"clienttype"_s, N(session.info.ClientType)}};
}

WebRequestPtr WithHeaders(WebRequestPtr request) {
  request->SetHeader("referer", Endpoints::Text(Endpoint::BrandPortalHost).toUtf8());
  // The web key comes from the native adapter and proves nothing to a service that didn't issue it.
  request->SetHeader("Authorization", "Bearer " + Session::Inst().sign.toLatin1());
  return request;
}

}  // namespace

WebRequestPtr Query() {
  const Session& session = Session::Inst();
  const WebForm form = {{u"accounttype"_s, N(session.info.AccountType)},
                        {u"clienttype"_s, N(session.info.ClientType)},
                        {u"gameid"_s, N(GameDefine::GameId)},
                        {u"uid"_s, N(session.uid)},
                        {u"uin"_s, OwnGameUin()},
                        {u"webskey"_s, session.szWebsKey},
                        {u"cmd"_s, u"query"_s},
                        {u"t"_s, N(Clock::Inst().NowSeconds())}};
  return WithHeaders(WebRequest::PostForm(GameUrlConfigManager::Inst().PhotoRecognitionUrl, form));
}

WebRequestPtr Submit(const QByteArray& picture, int uploadParameter) {
  const Session& session = Session::Inst();
  // The digest covers the same bytes that go out as the picture section, so the picture must not
  // be changed between here and there.
  const QString digest =
      QString::fromLatin1(QCryptographicHash::hash(picture, QCryptographicHash::Md5).toHex());
  const QString url =
      cgi::Fill(GameUrlConfigManager::Inst().PhotoRecognitionUrl_Test.toUtf8().constData(),
                {cgi::Typed(session.info.OpenId), N(session.uid), N(Clock::Inst().NowSeconds()),
                 IPManager::GetIP(ADDRESSFAM::IPv4), digest, N(session.uid)});
  // The query names the account.
  Log::Info(u"PhotoRecognitionView generateRequestUrl: "_s + url.section(u'?', 0, 0), MT::PHOTO_RECOGNITION);
  std::vector<WebSection> sections = {{u"cmd"_s, "submit", {}, {}},
                                      {u"qipan"_s, QByteArray::number(uploadParameter), {}, {}}};
  // A multipart body has no form fields of its own, so each account field becomes a text section
  // without file name or type.
  for (const auto& [name, value] : AccountFields(OwnGameUin()))
    sections.push_back({name, value.toUtf8(), {}, {}});
  sections.push_back({u"picture"_s, picture, u"cropping.jpg"_s, u"image/jpg"_s});
  return WithHeaders(WebRequest::PostMultipart(url, std::move(sections)));
}

WebRequestPtr Poll(const QString& reserve) {
  WebForm form = AccountFields(N(Session::Inst().uid));
  // The command goes in front of the account fields, the reserve string behind them.
  form.insert(form.begin(), {u"cmd"_s, u"get"_s});
  form.emplace_back(u"reserve"_s, reserve);
  return WithHeaders(WebRequest::PostForm(GameUrlConfigManager::Inst().PhotoRecognitionUrl, form));
}

std::optional<Json> ReplyOf(const WebRequest& request) {
  const Json reply = Json::Parse(request.Data());
  // Both conditions count: a readable body is dropped when the request reports an error, and a
  // JSON list or number is dropped without one.
  return request.Error().isEmpty() && reply.IsMap() ? std::optional(reply) : std::nullopt;
}

// The text must match a menu entry exactly. A problem on part of the board gives 20, which is no
// board size, and one on the whole board gives 19 like a full count; other texts give none.
std::optional<int> UploadParameterOf(const QString& type) {
  const std::pair<QStringView, int> types[] = {
      {u"9路数子", 9}, {u"13路数子", 13}, {u"19路数子", 19}, {u"局部题目", kPartOfBoard}, {u"全局题目", 19}};
  for (const auto& [text, parameter] : types)
    if (text == type) return parameter;
  return std::nullopt;
}

QString RemainText(int count) {
  // Only exactly 10000 reads as unlimited; 9999 is shown as a number.
  return u"今天剩余使用次数：%1次"_s.arg(count == kUnlimited ? u"无限"_s : N(count));
}

}  // namespace PhotoRecognition
