#pragma once

#include <functional>
#include <optional>

#include "engine/singleton_mono.h"
#include "engine/text/json.h"
#include "engine/text/xml.h"

// Keeps the downloaded configuration current: the common-info document that feeds the configuration stores,
// the buttons of the main page, the shop. A file comes only when its MD5 differs from the stored one; without
// a stored file that can be read the built-in copy serves. It pulls at start, after a minute and then every
// hour; the login pulls too and waits for the answer.
class DownloadConfigService : public SingletonMono<DownloadConfigService> {
 public:
  static constexpr char file_CommonInfo[] = "CommonInfo.xml";
  static constexpr char file_MainPageFuncBtns[] = "MainPageFuncButtonConfig.json";
  static constexpr char file_ShopConfig[] = "ShopConfig.xml";

  void PlanPullConfig();
  // The callback tells whether the login may go on; during a halt of the servers it isn't called, the player
  // is logged out instead.
  void FetchCommonInfoConfig(std::function<void(bool)> callback = {});
  void FetchShopXmlConfig();
  void FetchGameLdvsCfgRequest();

  void LoadCommonInfoConfig();  // the stored document, else the built-in one
  void UseLocalConfig();

  // Tables in JSON: by name (the downloaded file, else the built-in one), from a file, from a text. What
  // can't be read gives an empty table.
  static Json LoadJsonDict(const QString& fileName);
  static Json ReadDict(const QString& path);
  static Json ReadDictByTextAsset(const QByteArray& text);

  std::optional<XmlDocument> xmldocument;  // the one that the stores were fed from; none after a halt began

 protected:
  void Create() override;
  void Start() override;
  void Destroy() override;

 private:
  bool LoadCommInfoFromFile(const QString& path);
  void Feed(const XmlDocument& document, const QString& path, int type, const QByteArray& text);
  void TakeCommonInfo(const Json& reply, const QString& storedMd5);
  void TakeButtons(const Json& reply, const QString& storedMd5);
  bool IsHalted(qint64 serverTime);
};
