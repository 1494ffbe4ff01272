#pragma once

#include <QObject>
#include <QString>

#include <memory>

#include "engine/args.h"
#include "engine/singleton.h"
#include "engine/text/json.h"

// The version service's answer.
struct FetchVersionUpdateResponse {
  int result = 0, update_type = 0;
  QString channel_id, target_version, install_url;
  int in_review = 0;
  QString update_content;
};
using VersionAnswerPtr = std::shared_ptr<const FetchVersionUpdateResponse>;
Q_DECLARE_METATYPE(VersionAnswerPtr)

// Asks at start-up whether this version must or may be updated. With an update the view UIVersionCheck opens
// and gets the answer, otherwise (also when the service can't be reached) the login page.
class VersionControlMgr : public QObject, public SingletonBase<VersionControlMgr> {
  Q_OBJECT

 public:
  enum VersionUpdateType { NoNeedUpdate = 0, OptionalUpdate = 1, ForceUpdate = 2 };

  void Init();
  void CheckVersionUpdate();
  static int RequestVersionControlInfo() { return 0; }  // the check itself asks the server
  void OnResponeVersionControlInfo(int code, const QString& reply);
  bool ShowVersionUpdateDialog();  // with the stored answer; false when there is nothing to update
  void DoNotNeedShowUpdateDialog(const Args& args = {});

  static QString GetDeviceID();
  static Json GetVersionUpdateRequestData();
  static FetchVersionUpdateResponse ParseVersionUpdateInfo(const QString& reply);
  static bool ShowStand();                             // marks the first installation, once
  static QString GetChannelString(const QString& id);  // the store's name; empty for others

  bool ThisVersionInReview = true;  // by a store; until an answer says otherwise
  FetchVersionUpdateResponse VersionControlInfo;

 private:
  void DisturbueVersionUpdateInfo();
  void DisturbueVersionControlInfo(bool inReview);
};
