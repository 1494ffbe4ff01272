#include "login/download_config_service.h"

#include <QFile>

#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "engine/storage/files.h"
#include "engine/storage/resources.h"
#include "foundation/config/common_info_url_manager.h"
#include "foundation/config/config_files.h"
#include "foundation/config/game_config_mgr.h"
#include "foundation/config/game_url_config_manager.h"
#include "foundation/config/show_type_manager.h"
#include "foundation/log.h"
#include "foundation/msgs.h"
#include "foundation/session.h"
#include "foundation/settings/app_data.h"
#include "foundation/tools/file_manager.h"
#include "foundation/tools/utility_tools.h"
#include "http/cgi/cgi_maker.h"
#include "http/core/http_request.h"
#include "login/login_event.h"
#include "login/login_hooks.h"
#include "login/update/game_halt_manager.h"
#include "state/user_info_data.h"

namespace {

constexpr char kShopConfigFailed[] = "<color=purple>商城配置加载异常</color>";

QString PathOf(const char* file) {
  return FileManager::GetDownLoadConfigFilePath(QString::fromLatin1(file));
}
QString Md5Of(const char* file) {
  return FileMD5Helper::GenerateStringMD5(ReadWholeFile(PathOf(file)), false);
}

QByteArray FromBase64(const Json& reply, const char* key) {
  const auto bytes = QByteArray::fromBase64Encoding(CGIMaker::GetJsonString(reply, key).toUtf8(),
                                                    QByteArray::AbortOnBase64DecodingErrors);
  if (!bytes) throw std::runtime_error(std::string(key) + " is no Base64");
  return *bytes;
}

// A full disk keeps nobody from playing: the file only comes again next time.
bool SaveConfigFile(const char* file, const QByteArray& bytes) {
  const bool saved = WriteFileSafely(PathOf(file), bytes);
  if (!saved) Log::Error(QString::fromLatin1(file) + " can't be stored");
  return saved;
}

}  // namespace

void DownloadConfigService::Create() {
  Msgs::Inst().Reg(eEventType::CONFIG_FILE_DOWLOAD_FINISHED_COMMONINFO, this, [this](const Args&) {
    Log::Info("DownladConfigService UpdateConfigFile ConfigFilePath:  " + PathOf(file_CommonInfo));
    if (!LoadCommInfoFromFile(PathOf(file_CommonInfo))) UseLocalConfig();
  });
}

void DownloadConfigService::Start() {
  PlanPullConfig();
  FrameLoop::Inst().After(this, 60, [this] {
    PlanPullConfig();
    FrameLoop::Inst().Every(this, 3600, [this] { PlanPullConfig(); });
  });
}

void DownloadConfigService::Destroy() {
  Msgs::Inst().UnReg(eEventType::CONFIG_FILE_DOWLOAD_FINISHED_COMMONINFO, this);
}

void DownloadConfigService::PlanPullConfig() {
  FetchCommonInfoConfig();
  FetchShopXmlConfig();
  FetchGameLdvsCfgRequest();
}

// --- Common info and main-page buttons ---

void DownloadConfigService::FetchCommonInfoConfig(std::function<void(bool)> callback) {
  Log::Debug(MT::Login, "<color=green>LoginMangaer FetchConfig</color>");
  const QString commonMd5 = Md5Of(file_CommonInfo), buttonsMd5 = Md5Of(file_MainPageFuncBtns);
  const UserPtr self = UserInfoData::Inst().Self;
  const Json request = Json::MakeMap({{"uin", self->uid},
                                      {"client_type", self->ClientType},
                                      {"version", UtilityTools::CurVersion()},
                                      {"session", Session::Inst().sign},
                                      {"common_info_md5", commonMd5},
                                      {"main_page_button_info_md5", buttonsMd5}});
  const auto answer = [callback = std::move(callback)](bool finished) {
    if (callback) callback(finished);
  };
  HttpRequest::Inst().Request(HttpRequest::Post, GameUrlConfigManager::Inst().FetchCfgUrl, request, this,
                              [=, this](const QString& text) {
                                bool finished = false;
                                try {
                                  const Json reply = CGIMaker::ReadObject(text);
                                  if (reply.IsNull()) throw std::runtime_error("no reply");
                                  TakeCommonInfo(reply, commonMd5);
                                  TakeButtons(reply, buttonsMd5);
                                  if (IsHalted(CGIMaker::GetJsonLong(reply, "server_time"))) return;
                                  finished = true;
                                } catch (const std::exception& failure) {
                                  Log::Error("Exception: FetchConfig" + QString::fromUtf8(failure.what()));
                                }
                                answer(finished);
                              });
}

void DownloadConfigService::TakeCommonInfo(const Json& reply, const QString& storedMd5) {
  const QString md5 = CGIMaker::GetJsonString(reply, "common_info_md5");
  Log::Info("common_info_md5" + md5);
  if (md5 == storedMd5) return LoadCommonInfoConfig();
  const QByteArray document = FromBase64(reply, "common_info");
  if (document.isEmpty()) return;
  XmlDocument read;
  if (!XmlDocument::Parse(document, &read)) {
    Log::Error("the downloaded CommonInfo.xml is no XML and is not taken");
    return LoadCommonInfoConfig();
  }
  if (!SaveConfigFile(file_CommonInfo, document)) return Feed(read, {}, 1, document);
  Msgs::Inst().Fire(eEventType::CONFIG_FILE_DOWLOAD_FINISHED_COMMONINFO);
}

void DownloadConfigService::TakeButtons(const Json& reply, const QString& storedMd5) {
  const QString md5 = CGIMaker::GetJsonString(reply, "main_page_button_info_md5");
  if (md5.isEmpty() || md5 == storedMd5) return ShowTypeManager::Inst().InitMainFuncBtnDict();
  const QByteArray table = FromBase64(reply, "main_page_button_info");
  if (table.isEmpty()) return;
  Log::Debug(MT::Login, "<color=green>buttonJsonStr=" + QString::fromUtf8(table) + "</color>");
  if (!Json::Parse(table).IsMap())
    return Log::Error("the downloaded main-page buttons are no JSON and are not taken");
  if (!SaveConfigFile(file_MainPageFuncBtns, table)) return ShowTypeManager::Inst().InitMainFuncBtnDict();
  Msgs::Inst().Fire(eEventType::CONFIG_FIILE_DOWNLOAD_FINISHED_MAIN_PAGE_FUNC_BTN);
}

bool DownloadConfigService::IsHalted(qint64 serverTime) {
  GameHaltManager& halt = GameHaltManager::Inst();
  if (halt.IsHalt && serverTime >= halt.haltTime) {
    halt.isLogin = false;
    halt.Limit = 1;
    ++halt.LoginCount;
    Log::Info("授权后发现正在停服中，暂停登陆");
    // A log-out closes every tip, so the notice follows it; who is out already keeps the one that is open.
    const bool wasIn = Session::Inst().IsSignedIn();
    if (wasIn) Msgs::Inst().Fire(LoginEvent::GAME_LOGOUT);
    if (halt.AccreditSceneLimit++ == 0 || wasIn) halt.ShowHaltNotify();
    return true;
  }
  if (!halt.IsHalt) Log::Info("授权后发现停服结束，正常登陆");
  halt.isLogin = true;  // also when the next halt has been announced already
  halt.Limit = 0;
  ++halt.LoginCount;
  halt.AccreditSceneLimit = 0;
  return false;
}

void DownloadConfigService::LoadCommonInfoConfig() {
  const QString path = PathOf(file_CommonInfo);
  if (!QFile::exists(path) || !LoadCommInfoFromFile(path)) return UseLocalConfig();
  Log::Info("File.Exists LoadCommonInfoConfig ConfigFilePath: " + path);
}

bool DownloadConfigService::LoadCommInfoFromFile(const QString& path) {
  XmlDocument document;
  if (!XmlDocument::Parse(ReadWholeFile(path), &document)) {
    Log::Error("responseDownloadCommonInfo  Commoninfo download::exception: the stored file is no XML");
    return false;
  }
  Log::Info("responseDownloadCommonInfo CommonInfo.xml is load");
  Feed(document, path, 0, {});
  Log::Info("responseDownloadCommonInfo CommonInfo.xml is downlad");
  return true;
}

void DownloadConfigService::UseLocalConfig() {
  Log::Info("FetchConfig UseLocalConfig");
  Log::Info("UseLocalConfig Config error UseLocalConfig ");
  const QByteArray text = Resources::ReadText(u"Config/CommonInfo_wai"_s);
  XmlDocument document;
  if (!XmlDocument::Parse(text, &document)) return Log::Error("GameUrlConfig init error localConfig is null");
  Feed(document, {}, 1, text);
  Log::Info("UseLocalConfig.xml is downlad");
}

void DownloadConfigService::Feed(const XmlDocument& document, const QString& path, int type,
                                 const QByteArray& text) {
  xmldocument = document;
  GameHaltManager::Inst().Init(document);
  CommonInfoUrlManager::Inst().Init(path, document, type, text);
  GameUrlConfigManager::Inst().Init(document);
  ShowTypeManager::Inst().Init(document);
  GameConfigMgr::Inst().Init(path, type, text);
  GameHaltManager::Inst().InitNotify();
}

Json DownloadConfigService::LoadJsonDict(const QString& fileName) {
  const Json table = LoadConfigTable(fileName);
  return table.IsMap() ? table : Json::MakeMap();
}

Json DownloadConfigService::ReadDict(const QString& path) {
  Log::Info(QFile::exists(path) ? u"已加载Path="_s + path : u"不存在输入的路径【%1】"_s.arg(path));
  return ReadDictByTextAsset(ReadWholeFile(path));
}

Json DownloadConfigService::ReadDictByTextAsset(const QByteArray& text) {
  const Json table = Json::Parse(text);
  return table.IsMap() ? table : Json::MakeMap();
}

// --- Shop and versus entry ---

void DownloadConfigService::FetchShopXmlConfig() {
  Log::Info("FetchShopXmlConfig");
  const bool isStored = QFile::exists(PathOf(file_ShopConfig));
  LoginHooks::Inst().loadShopConfig(isStored ? PathOf(file_ShopConfig) : QString());
  const QString sign = Session::Inst().sign;
  if (sign.isEmpty()) return;
  const UserPtr self = UserInfoData::Inst().Self;
  // The service knows the key "pay_version " with its blank.
  const Json request = Json::MakeMap({{"uid", self->uid},
                                      {"client_type", self->ClientType},
                                      {"version", AppData::Inst().version},
                                      {"session", sign},
                                      {"pay_version ", "1"},
                                      {"pay_info_md5", Md5Of(file_ShopConfig)}});
  HttpRequest::Inst().Request(
      HttpRequest::Post, GameUrlConfigManager::Inst().FetchNewShopCfgUrl, request, this,
      [](const QString& text) {
        const Json reply = CGIMaker::ReadObject(text);
        if (reply.IsNull()) return;
        Log::Info("FetchPayCfgResponse op_code: " + CGIMaker::GetJsonString(reply, "op_code"));
        try {
          const QByteArray document = FromBase64(reply, "pay_info");
          XmlDocument read;
          if (document.isEmpty()) return Log::Debug(MT::Shop, kShopConfigFailed);
          if (!XmlDocument::Parse(document, &read)) throw std::runtime_error("no XML");
          SaveConfigFile(file_ShopConfig, document);
        } catch (const std::exception& failure) {
          Log::Debug(MT::Shop, kShopConfigFailed);
          Log::Error("Exception: FetchShopXmlConfig" + QString::fromUtf8(failure.what()));
        }
      });
}

void DownloadConfigService::FetchGameLdvsCfgRequest() {
  const UserPtr self = UserInfoData::Inst().Self;
  const Json request = Json::MakeMap({{"uid", self->uid},
                                      {"client_type", self->ClientType},
                                      {"session", Session::Inst().sign},
                                      {"version", AppData::Inst().version}});
  HttpRequest::Inst().Request(
      HttpRequest::Post, GameUrlConfigManager::Inst().FetchGameLdvsCfgUrl, request, this,
      [](const QString& text) {
        const Json reply = CGIMaker::ReadObject(text);
        if (reply.IsNull()) return;
        Log::Info("FetchGameLdvsCfgResponse op_code: " + CGIMaker::GetJsonString(reply, "op_code"));
        const QString shown = CGIMaker::GetJsonString(reply, "is_display").trimmed().toLower();
        if (shown != u"true" && shown != u"false") return Log::Error("is_display is no boolean: " + shown);
        AppData::Inst().isShowLADEntry = shown == u"true";
      });
}
