/*
 * Links and unlinks an account through the adaptor service, asks whether it is linked, and builds
 * the address for cancelling it. Operate() sends the change; if no code comes back it waits and
 * lets FetchInfo() find out whether the change took effect. AskAdaptor() carries both requests and
 * reports a lost reply as kNoAnswer, so callers handle one kind of failure. Outcomes reach the
 * caller through `done`.
 */
#include "hall/settings/account_linking.h"

#include <QUrl>

#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "engine/storage/persisted_keys.h"
#include "foundation/config/game_define.h"
#include "foundation/config/game_url_config_manager.h"
#include "foundation/endpoints.h"
#include "foundation/language/language_manager.h"
#include "foundation/log.h"
#include "foundation/msgs.h"
#include "foundation/session.h"
#include "foundation/tools/utility_tools.h"
#include "http/cgi/cgi_maker.h"
#include "http/core/http_request.h"
#include "login/login_event.h"
#include "platform/device.h"
#include "platform/web_address.h"
#include "state/user_info_data.h"

namespace {

// A reply that has no code is no answer, whatever else it holds.
void AskAdaptor(const QString& name, const QString& path, const Json& request, QObject* owner,
                std::function<void(int code, const Json& reply)> done) {
  const auto onReply = [name, done = std::move(done)](const QString& text) {
    const Json reply = CGIMaker::ReadObject(text);
    const int code = reply["op_code"].ToInt(AccountLinking::kNoAnswer);
    if (reply.IsNull())
      Log::Error(name + u" request respone is null"_s);
    else if (code != 0)
      Log::Error(name + u" fail, result: %1"_s.arg(code));
    done(code, reply);
  };
  const QString url = Endpoints::Text(Endpoint::AdaptorHost) + path;
  // A refused address takes the path of an empty reply. `done` then runs before this function
  // returns, so callers must be ready for that.
  if (!IsSafeAddress(url)) return onReply({});
  HttpRequest::Inst().Request(HttpRequest::Post, url, request, owner, onReply);
}

}  // namespace

void AccountLinking::FetchInfo(QObject* owner, std::function<void(std::optional<bool> isLinked)> done) {
  AskAdaptor(u"FetchQUVAccountInfo"_s, u"/AdptCgi/FetchQUVAccountInfo"_s,
             Json::MakeMap({{"openid", Session::Inst().info.OpenId}}), owner,
             [done = std::move(done)](int code, const Json& reply) {
               // A code of 0 with quv_uid "0" counts as linked, and any other text as not linked.
               // A code other than 0 gives nullopt, which says that the state is unknown, not that
               // it is unlinked.
               done(code == 0 ? std::optional(reply["quv_uid"].ToText() == u"0") : std::nullopt);
             });
}

void AccountLinking::Operate(BindQUVOpType operation, const QString& nickName, const QString& password,
                             QObject* owner, std::function<void(int code)> done) {
  // The password is sent as its MD5 digest. An empty one stays empty, as hashing it would give a
  // digest that looks like a password.
  const Json request =
      Json::MakeMap({{"op_type", static_cast<int>(operation)},
                     {"session", Session::Inst().sign},
                     {"openid", Session::Inst().info.OpenId},
                     {"quv_account", nickName},
                     {"quv_psw", password.isEmpty() ? u""_s : UtilityTools::MD5_32(password)}});
  // Compares the state with what the operation wanted: linked after a bind gives 0, linked after
  // an unbind gives kNotDone. The callbacks are copied, because this runs after Operate() has
  // returned.
  const auto look = [owner, done, links = operation == BIND_QUV_OP_TYPE_BIND] {
    FetchInfo(owner, [done, links](std::optional<bool> isLinked) {
      done(!isLinked ? kNoAnswer : *isLinked == links ? 0 : kNotDone);
    });
  };
  AskAdaptor(u"BindAccount"_s, u"/AdptCgi/BindQUVAccountInfo"_s, request, owner, [=](int code, const Json&) {
    // A code from the service is final, even an error. Without one the change may still have been
    // made, so the state is asked for and the operation isn't repeated.
    if (code != kNoAnswer) return done(code);
    FrameLoop::Inst().After(owner, 1, look);  // what broke may need a moment
  });
}

QString AccountLinking::CancellationPage() {
  const LoginInfo& account = Session::Inst().info;
  // The order of the values decides which placeholder each one fills, so none may be moved or left
  // out. The zeros hold places, and the account type and access token are needed twice.
  Args values = MakeArgs(account.OpenId, account.accessToken, qint64(UserInfoData::Inst().Self->gameuin), 0,
                         Session::Inst().szWebsKey, account.AccountType, account.Pf, account.PfKey,
                         account.PayToken, account.ClientType, 0, GameDefine::GameId, 0, 0, Device::Version(),
                         account.AccountType, account.accessToken);
  // Encoding comes before filling: "x+y/=" becomes "x%2By%2F%3D", and braces are encoded too, so a
  // value such as "{1}" isn't taken for a placeholder. The result is plain ASCII, so fromLatin1
  // loses nothing.
  for (QVariant& value : values) value = QString::fromLatin1(QUrl::toPercentEncoding(value.toString()));
  return FillPlaceholders(GameUrlConfigManager::Inst().LogOutAccountUrlFormat, values);
}

void AccountLinking::SignOutForGood() {
  // Written before the event is fired, so its listeners already find the flag reset.
  PersistedKeys::SetInt(u"PrivateServiceRead"_s, 0);
  Msgs::Inst().Fire(LoginEvent::GAME_LOGOUT);
}
