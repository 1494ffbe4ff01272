#pragma once

#include <QString>
#include <QStringList>

#include <optional>

#include "engine/singleton.h"
#include "engine/text/xml.h"

// A planned halt of the servers, as the configuration announces it. When it comes, the player is logged out
// with the notice, the client turns to the other set of servers, and nobody signs in until a configuration
// without a halt.
class GameHaltManager : public SingletonBase<GameHaltManager> {
 public:
  static GameHaltManager& Instance() { return Inst(); }

  using SingletonBase::Init;
  void Init(const XmlDocument& document) { xml = document; }
  void InitNotify();  // reads halt time and announcement again
  // Two attributes of the last element at `path`; "1" and "2" when there is none. Index 1 notes in IsHalt
  // whether there was one, any other in IsNewNotify.
  QStringList GetGameHaltInfo(const char* path, const char* first, const char* second, int index);

  void OnServerTime(qint64 seconds);  // with every heartbeat of the gateway
  void CheckTime();
  bool IsLoginBlocked() const { return !isLogin && IsHalt && Limit == 1 && LoginCount > 0; }
  void ShowHaltNotify();
  void ShowNewNotifl();

  std::optional<XmlDocument> xml;
  qint64 nowTime = 0, haltTime = 0;  // seconds since 1970, by the servers' clock
  QString haltNotify, notify;
  bool IsHalt = false;  // a halt with a time is announced
  bool IsNewNotify = false, IsShow = false;
  bool isLogin = true;  // signing in is allowed
  int Limit = 0;        // 1 while a halt blocks it
  int LoginCount = 0, AccreditSceneLimit = 0;
  qint64 uid = 0;

 private:
  void GetHaltTime();
  void GetNewNotify();
  static void Show(const QString& text);

  qint64 handledHalt_ = 0;  // the halt that was acted on
};
