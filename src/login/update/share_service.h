#pragma once

#include <QObject>
#include <QString>

#include <functional>

#include "engine/singleton.h"
#include "platform/account_sdk/orbx/orbx_friend_records.h"
#include "platform/account_sdk/tarn/tarn_base_result.h"

struct ShareData {
  QString title, desc, url;
  bool isShowChessBook = false;  // the share view shows the record's picture
};

// Shares links, pictures and invitations to the messenger ("Parlo") and the chat app ("Sennet"). The callback
// gets the SDK's result code; without one the player is told of a failure.
class ShareService : public QObject, public SingletonBase<ShareService> {
  Q_OBJECT

 public:
  using ShareDelegate = std::function<void(int code)>;

  void Init();
  ~ShareService() override;

  void SendToMessage(const ShareData& data, const QString& platform,
                     ShareDelegate callback = {});  // to a friend
  void SendToZone(const ShareData& data, const QString& platform,
                  ShareDelegate callback = {});  // for everybody
  void SendToIMG(const QString& imagePath, const QString& platform, bool toFriend,
                 ShareDelegate callback = {});
  void SendToGameInvite(const QString& title, const QString& content, const QString& link,
                        const QString& extraJson, const QString& platform, ShareDelegate callback = {});
  static bool CheckPlatform(const QString& platform);  // tells the player when the app is missing
  static bool CheckSharePlatform();                    // either app is there

  void CheckIsNull(ShareDelegate callback);  // a callback that is given hears the next result
  static int ConvertToTARNFriendReqType() { return 10000; }
  void test();            // ends the share in progress with a fixed code
  static void SendURL();  // an empty share

 private:
  using Request = Nimbo::ORBX::ORBXFriendReqInfo;
  bool Begin(const QString& platform, ShareDelegate callback);
  void ShareCallBack(const TARN::TARNBaseResult& result);

  ShareDelegate shareEvent_;
};
