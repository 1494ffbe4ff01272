#pragma once

#include <QObject>

#include <functional>

#include "engine/args.h"
#include "engine/singleton.h"
#include "engine/text/json.h"
#include "state/user.h"

// How a player is looked up: by player id, game account number, user name, or as the account that is signed
// in.
enum class DstEnum { uid, uin, name, opndId };

// Players' profiles from the web service. It fills UserInfoData: `Self` when the reply is about the signed-in
// player, and `Another`, the player asked for last.
//   ProfileService::Inst().ShowUserInfoPanel(QString::number(uid), DstEnum::uid);
class ProfileService : public QObject, public SingletonBase<ProfileService> {
  Q_OBJECT
 public:
  static constexpr int kNoAnswer = -10001;
  using RawCallBack = std::function<void(int code, const QString& reply)>;
  using UserCallBack = std::function<void(const UserPtr& player)>;

  // The reply as it comes; without one, kNoAnswer and an empty text.
  void GetUserInfo(const QString& searchKey, DstEnum kind, QObject* owner, RawCallBack callback);
  // A record of its own; UserInfoData stays as it is. A player who can't be found calls nobody.
  void GetUserInfo(const QString& searchKey, DstEnum kind, QObject* owner, UserCallBack callback);
  // Gives UserInfoData::Another as it is now; the reply takes its place later.
  UserPtr GetUserInfoAvatar(const QString& searchKey, DstEnum kind);

  // Opens the profile view, or tells why not. The callback runs once it is open. Only the last call counts.
  void ShowUserInfoPanel(const QString& searchKey, DstEnum kind, UserCallBack callback = {});

  // Refresh Self; UserInfoData::OnSelfInfoUpdate tells when. The first also fires USER_GOLD_DIAMOND_UPDATE,
  // and asks until it is answered.
  void RequestUpdateSelfInfo();
  void UpdateSelfInfo();

  // Fills the record, or a new one; null unless the reply says success.
  static UserPtr ParseUserInfo(const Json& reply, UserPtr player = nullptr);
  static UserPtr ReadUserInfo(const QString& reply);
  static QString GetHeadUrl(int faceId, qint64 uid, const QString& platformUrl);

  // Reports after each sign-in: grade and device, and that the player's region may have changed.
  void RepeortGradeWithDevice();
  void UpdateSelfIPRequest();

 private:
  static QString Query(const QString& searchKey, DstEnum kind, bool forPanel);
  void Get(const QString& query, QObject* owner, RawCallBack callback);
  void ShowUserInfo(int code, const QString& text, const UserCallBack& callback);
  void GetPersonInfo(const Args& args);
  static UserPtr TakeProfile(const Json& reply);

  int panelsAsked_ = 0;
};
