/*
 * Hands links, pictures and invitations to the Parlo and Sennet apps through ORBXFriend and routes
 * the SDK's answers back. The four Send methods that name a platform first pass Begin, which
 * checks that the app is installed and stores the caller's callback in shareEvent_. The answer
 * arrives later as a friend event, and ShareCallBack gives its code to that callback or, without
 * one, tells the player of a failure. Init has to run before the first share, or the answers reach
 * nobody. There is one callback slot, so a newer callback replaces one that still waits.
 */
#include "login/update/share_service.h"

#include "engine/literals.h"
#include "engine/text/json.h"
#include "foundation/endpoints.h"
#include "foundation/log.h"
#include "login/nimbo_manager.h"
#include "platform/account_sdk/tarn/union_adapter_api.h"
#include "ui/ui_manager.h"

using Nimbo::ORBX::ORBXFriend;
using TARN::TARNErrorCode;

namespace {

const QString kParlo = u"Parlo"_s, kSennet = u"Sennet"_s;
const QString kSennetJson = u"{\"isFriendInGame\":false,\"game_data\":\"游戏自定义数据\"}"_s;

QString IconAddress() {
  return Endpoints::Text(Endpoint::DownloadHost) + u"/push_icon.png"_s;
}

Nimbo::ORBX::ORBXFriendReqInfo LinkRequest(int type, const QString& title, const QString& desc,
                                           const QString& link) {
  Nimbo::ORBX::ORBXFriendReqInfo request;
  request.Type = type;
  request.Title = title;
  request.Desc = desc;
  request.Link = link;
  request.ThumbPath = IconAddress();
  return request;
}

}  // namespace

void ShareService::Init() {
  auto& events = TARN::UnionAdapterAPI::GetFriendService().FriendBaseEvents;
  // Removing first keeps a second Init from registering the handler twice, which would handle each
  // answer twice.
  events.Remove(this);
  events.Add(this, [this](const TARN::TARNBaseResult& result) { ShareCallBack(result); });
}

// The handler captures this, so it must be gone from the SDK's event before the object is.
ShareService::~ShareService() {
  TARN::UnionAdapterAPI::GetFriendService().FriendBaseEvents.Remove(this);
}

bool ShareService::CheckPlatform(const QString& platform) {
  // An unknown platform name counts as a missing app and brings the same tip.
  const bool there = platform == kParlo    ? NimboCommon::IsParloInstalled()
                     : platform == kSennet ? NimboCommon::IsXJInstalled()
                                           : false;
  if (!there)
    UIManager::Inst().ShowCommonTipSmall({.content = u"未检测到可分享平台"_s, .actionCommit = [] {
                                            UIManager::Inst().HideUI(UIType::UIInviteGame);
                                          }});
  return there;
}

bool ShareService::CheckSharePlatform() {
  return NimboCommon::IsParloInstalled() || NimboCommon::IsXJInstalled();
}

// A share that doesn't go out must not leave its callback for the next answer.
bool ShareService::Begin(const QString& platform, ShareDelegate callback) {
  if (!CheckPlatform(platform)) return false;
  CheckIsNull(std::move(callback));
  return true;
}

// An empty callback leaves the stored one untouched, so it can't be used to clear the slot.
void ShareService::CheckIsNull(ShareDelegate callback) {
  if (callback) shareEvent_ = std::move(callback);
}

void ShareService::test() {
  constexpr int kTestCode = 8;
  if (!shareEvent_) return;
  // The slot is emptied before the call, so a callback that starts another share can store a new
  // one without losing it.
  std::exchange(shareEvent_, nullptr)(kTestCode);
  UIManager::Inst().HideUI(UIType::UIShare);
}

// This goes round Begin: no app is checked and no callback stored.
void ShareService::SendURL() {
  const Request nothing;
  ORBXFriend::Share(&nothing, u""_s);
}

void ShareService::SendToMessage(const ShareData& data, const QString& platform, ShareDelegate callback) {
  if (!Begin(platform, std::move(callback))) return;
  Request request = LinkRequest(TARN::Friend_REQ_LINK, data.title, data.desc, data.url);
  if (platform == kSennet) request.ExtraJson = kSennetJson;
  ORBXFriend::SendMessage(&request, platform);
}

void ShareService::SendToZone(const ShareData& data, const QString& platform, ShareDelegate callback) {
  if (!Begin(platform, std::move(callback))) return;
  const Request request = LinkRequest(TARN::Friend_REQ_LINK, data.title, data.desc, data.url);
  ORBXFriend::Share(&request, platform);
}

void ShareService::SendToIMG(const QString& imagePath, const QString& platform, bool toFriend,
                             ShareDelegate callback) {
  if (!Begin(platform, std::move(callback))) return;
  Request request;
  request.Type = TARN::Friend_REQ_IMG;
  request.ImagePath = imagePath;
  if (platform == kSennet) request.ExtraJson = kSennetJson;
  Log::Info("SendToIMG " + imagePath);
  toFriend ? ORBXFriend::SendMessage(&request, platform) : ORBXFriend::Share(&request, platform);
}

void ShareService::SendToGameInvite(const QString& title, const QString& content, const QString& link,
                                    const QString& extraJson, const QString& platform,
                                    ShareDelegate callback) {
  if (!Begin(platform, std::move(callback))) return;
  const bool isSennet = platform == kSennet;
  // Sennet gets the invitation as a plain link with the game's data in ExtraJson; for Parlo the
  // invite type is used and extraJson is not sent.
  Request request =
      LinkRequest(isSennet ? TARN::Friend_REQ_LINK : TARN::Friend_REQ_INVITE, title, content, link);
  // extraJson goes in as a string value, so its own quotes are escaped: {"a":1} becomes
  // "{\"a\":1}" under game_data.
  if (isSennet)
    request.ExtraJson =
        QString::fromUtf8(Json::MakeMap({{"isFriendInGame", false}, {"game_data", extraJson}}).Write());
  ORBXFriend::SendMessage(&request, platform);
}

void ShareService::ShareCallBack(const TARN::TARNBaseResult& result) {
  const int code = result.RetCode;
  // Success, cancelling and the login codes, both ends of the range included, bring no tip. A
  // callback still receives them.
  const bool isQuiet =
      code == TARNErrorCode::SUCCESS || code == TARNErrorCode::CANCEL ||
      (code >= TARNErrorCode::LOGIN_NEED_LOGIN && code <= TARNErrorCode::LOGIN_ACCOUNT_REFRESH);
  if (const auto callback = std::exchange(shareEvent_, nullptr))
    callback(code);
  else if (!isQuiet)
    UIManager::Inst().ShowCommonTipSmall({.content = code == TARNErrorCode::THIRD_ERROR
                                                         ? u"分享超时，请稍后重试"_s
                                                         : u"分享失败，错误码：  %1"_s.arg(code)});
  UIManager::Inst().HideUI(UIType::UIShare);
}
