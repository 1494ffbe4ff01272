/*
 * Sends this installation's version data to the version service and decides which page follows.
 * CheckVersionUpdate posts the request, and its success, HTTP error and network error paths all
 * meet in OnResponeVersionControlInfo. From there the stored VersionControlInfo sets the review
 * flag and then opens either the update view or the login page. The update view leads back to the
 * login page through HIDE_VERSION_UPDATE_UI_DIALOG, which Init must have registered before.
 */
#include "login/update/version_control_mgr.h"

#include <QPointer>
#include <QVersionNumber>

#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "engine/storage/persisted_keys.h"
#include "foundation/config/game_url_config_manager.h"
#include "foundation/log.h"
#include "foundation/msgs.h"
#include "foundation/settings/app_data.h"
#include "foundation/tools/utility_tools.h"
#include "http/cgi/cgi_maker.h"
#include "http/core/vanta_web_request_mgr.h"
#include "login/account_service.h"
#include "platform/device.h"
#include "state/game_manager.h"
#include "state/user_info_data.h"
#include "ui/ui_manager.h"

namespace {
constexpr double kNoticeableWait = 0.5, kLongestCheck = 30;
const QString kCheckRing = u"ring"_s;
}  // namespace

void VersionControlMgr::Init() {
  Msgs::Inst().Reg(eEventType::HIDE_VERSION_UPDATE_UI_DIALOG, this,
                   &VersionControlMgr::DoNotNeedShowUpdateDialog);
}

QString VersionControlMgr::GetDeviceID() {
  return Device::UniqueId();
}

Json VersionControlMgr::GetVersionUpdateRequestData() {
  const LoginInfo info = AccountService::GetLoginInfo();
  return Json::MakeMap({{"channel_id", UtilityTools::CurChannelId()},
                        {"version", UtilityTools::CurVersion()},
                        {"device_id", GetDeviceID()},
                        {"uid", UserInfoData::Inst().Self->uid},
                        {"client_type", info.ClientType},
                        {"account_type", info.AccountType}});
}

// The ring appears only if no answer has come within 0.5 seconds, so a quick check doesn't
// flicker. The tag kCheckRing lets the answer cancel the waiting call.
void VersionControlMgr::CheckVersionUpdate() {
  constexpr int kHttpError = -10001, kNetworkError = -10002;
  const QString body = QString::fromUtf8(GetVersionUpdateRequestData().Write());
  Log::Info(MT::VersionControl, "CheckVersionUpdate " + body);
  // The window is empty until the answer comes.
  FrameLoop::Inst().After(
      this, kNoticeableWait, [] { UIManager::Inst().ShowLoadRing(kLongestCheck); }, kCheckRing);
  // The request can outlast this object, so both handlers hold a QPointer and do nothing once it
  // is null.
  const QPointer<VersionControlMgr> self = this;
  const auto finished = [self](const WebRequestPtr& request) {
    if (!self || !request) return;
    const bool failed = !request->Error().isEmpty();
    self->OnResponeVersionControlInfo(failed ? kHttpError : 0, failed ? QString() : request->Text());
  };
  const auto broken = [self](const WebRequestPtr& request, VantaWebRequestTask*) {
    if (self) self->OnResponeVersionControlInfo(kNetworkError, request ? request->Text() : QString());
  };
  VantaWebRequestMgr::Inst().AddTask(
      std::make_shared<VantaWebRequestTask>(GameUrlConfigManager::Inst().FetchVersionUpdateUrl,
                                            DownLoadType::PUT, body, finished, nullptr, broken));
}

FetchVersionUpdateResponse VersionControlMgr::ParseVersionUpdateInfo(const QString& reply) {
  const Json map = CGIMaker::ReadObject(reply);
  FetchVersionUpdateResponse answer;
  answer.result = CGIMaker::GetJsonInt(map, "result");
  answer.update_type = CGIMaker::GetJsonInt(map, "update_type");
  answer.channel_id = CGIMaker::GetJsonString(map, "channel_id");
  answer.target_version = CGIMaker::GetJsonString(map, "target_version");
  // A missing or undecodable value becomes an empty string, so the caller still gets a complete
  // record.
  answer.install_url = CGIMaker::GetJsonBase64String(map, "install_url").value_or(QString());
  answer.in_review = CGIMaker::GetJsonInt(map, "in_review");
  answer.update_content = CGIMaker::GetJsonBase64String(map, "update_content").value_or(QString());
  return answer;
}

void VersionControlMgr::OnResponeVersionControlInfo(int code, const QString& reply) {
  // The delayed call is cancelled before the ring is hidden; otherwise an answer after 0.2 seconds
  // would be followed by a ring at 0.5 that nobody takes away.
  FrameLoop::Inst().Cancel(this, kCheckRing);
  UIManager::Inst().HideLoadRing();
  // On an error the stored record stays as it was. At the first check that is the default one with
  // update_type 0, so the player goes on to the login page.
  if (code == 0) VersionControlInfo = ParseVersionUpdateInfo(reply);
  DisturbueVersionUpdateInfo();
  Log::Info(MT::VersionControl, u"OnResponeVersionControlInfo %1 %2"_s.arg(code).arg(reply));
}

void VersionControlMgr::DisturbueVersionUpdateInfo() {
  ThisVersionInReview = VersionControlInfo.in_review != 0;
  DisturbueVersionControlInfo(ThisVersionInReview);
}

void VersionControlMgr::DisturbueVersionControlInfo(bool inReview) {
  AppData::Inst().SetIOSreviewInvisible(inReview);
  // False also means that the update view could not be opened; the login page then keeps the
  // player from facing an empty window.
  if (!ShowVersionUpdateDialog()) DoNotNeedShowUpdateDialog();
  Msgs::Inst().Fire(eEventType::VERSION_CONTRORL_INFO_UPDATED);
}

bool VersionControlMgr::ShowVersionUpdateDialog() {
  if (VersionControlInfo.update_type == NoNeedUpdate) {
    ShowStand();
    return false;
  }
  // The view gets its own constant copy, which a later answer can't change under it.
  const VersionAnswerPtr answer = std::make_shared<const FetchVersionUpdateResponse>(VersionControlInfo);
  return UIManager::Inst().ShowUI(UIType::UIVersionCheck, MakeArgs(answer)) != nullptr;
}

void VersionControlMgr::DoNotNeedShowUpdateDialog(const Args&) {
  UIManager::Inst().ShowUI(UIType::UILogin);
  GameManager::Inst().SetGameState(GameStateDef::Login);
}

// Both keys must be absent: a stored consent, even a refused one with value 0, shows that the game
// ran here before. Versions compare number by number, so 4.10.0 passes and 4.9.0 doesn't.
bool VersionControlMgr::ShowStand() {
  constexpr int kAbsent = -1;
  const int shown = PersistedKeys::GetInt(u"IsStandShow"_s, kAbsent);
  const int agreed = PersistedKeys::GetInt(u"PrivateServiceRead"_s, kAbsent);
  const auto version = QVersionNumber::fromString(UtilityTools::CurVersion());
  if (shown != kAbsent || agreed != kAbsent || version < QVersionNumber(4, 9, 1)) return false;
  PersistedKeys::SetInt(u"IsStandShow"_s, 0);
  PersistedKeys::SetString(u"StandShowVersion"_s, u""_s);
  return true;
}

// The id must match exactly: "10003392" gives "VIVO". The names are read as UTF-8 because some are
// Chinese.
QString VersionControlMgr::GetChannelString(const QString& id) {
  static const std::pair<const char*, const char*> kStores[] = {
      {"10003392", "VIVO"},
      {"10018084", "华为"},
      {"10017385", "OPPO"},
      {"10003898", "小米"},
      {"10027723", "gameturbo游戏模式（小米）"},
      {"10027724", "浏览器（小米）"},
      {"10033159", "黑鲨（小米）"},
      {"10159208", "小米应用商店（小米）"},
  };
  for (const auto& [channel, store] : kStores)
    if (id == QLatin1String(channel)) return QString::fromUtf8(store);
  return {};
}
