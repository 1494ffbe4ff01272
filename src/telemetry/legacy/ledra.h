#pragma once

#include <QObject>

#include <map>
#include <memory>
#include <optional>

#include "engine/singleton.h"
#include "telemetry/legacy/t_buffer.h"

// The binding of the analytics library; main thread only. Null bytes are no bytes.
namespace RALK {

struct CustomInfo : TBufferBase {
  explicit CustomInfo(std::map<QString, QString> values = {}) : KVInfo(std::move(values)) {}
  void WriteTo(TBufferWriter& writer) const override { writer.Write(KVInfo); }
  void ReadFrom(TBufferReader& reader) override { reader.Read(KVInfo); }

  std::map<QString, QString> KVInfo;
};

enum class UserGender { Unknow, Male, Female, Other };

struct UserInfo : TBufferBase {
  void WriteTo(TBufferWriter& writer) const override;
  void ReadFrom(TBufferReader& reader) override;

  QString UserID, NickName, Region;
  qint32 AccountType = 0;
  UserGender Gender = UserGender::Unknow;
  qint32 Age = 0, Level = 0;
};

struct ILedraObserver {
  virtual ~ILedraObserver() = default;
  virtual void OnFileNotify(int srcID, const QString& eventName, const QString& fileName, int result) = 0;
};
using LedraObserverPtr = std::shared_ptr<ILedraObserver>;

class Ledra : public SingletonBase<Ledra> {
 public:
  static constexpr char LibName[] = "Ledra";
  static Ledra& Instance() { return Inst(); }

  bool Initialize(const QString& appId, const QString& channel, bool test);
  void ReleaseInstance();
  void EnableReport(bool enable);
  void EnableDeviceInfo(bool enable);
  void EnableHTTPProxy(bool enable);
  void SetLogLevel(int level);  // 0 debug, 1 info, 2 warning, 3 error, 4 none
  int LogLevel() const { return logLevel_; }
  void SetRouterAddress(bool test, const QString& address);
  QString GetRALKUID();
  QString GetSessionID();
  QString GetSDKVersion();

  // Those with a result give -1 when there is nothing to report. What can't be sent at once is always kept
  // for later, whatever `goOffline` says.
  void ReportEvent(int srcID, const QString& eventName, TBufferBase* data);
  int RealTimeReportEvent(int srcID, const QString& eventName, TBufferBase* data, bool goOffline);
  void ReportBinary(int srcID, const QString& eventName, const QByteArray& bytes);
  int RealTimeReportBinary(int srcID, const QString& eventName, const QByteArray& bytes, bool goOffline);
  void ReportAppleASAEvent();
  void ReportLogin(int platform, const QString& openId);
  void ReportLoginV2(int platform, const QString& openId, TBufferBase* data);

  void UploadFile(int srcID, const QString& eventName, const QByteArray& bytes, const QString& name,
                  bool force);
  // 0: under way, and the observer will hear the end; else -1.
  int UploadFileByZOBS(int srcID, const QString& eventName, const QString& fileName, const QString& filePath,
                       LedraObserverPtr observer);
  int UploadBinaryByZOBS(int srcID, const QString& eventName, const QString& fileName,
                         const QByteArray& bytes, LedraObserverPtr observer);
  static std::optional<QString> GetUploadFileResult();

  QString GetStringDeviceInfo(const QString& key);
  qint64 GetLongDeviceInfo(const QString& key);
  bool GetBoolDeviceInfo(const QString& key);
  int SetStringDeviceInfo(const QString& key, const QString& value);
  int SetStringDeviceInfo(const QString& key, qint64 value);
  int SetStringDeviceInfo(const QString& key, bool value);
  int SetUserAgentInfo(const QString& value);
  int EnableDeviceInfoCollect(const QString& key, bool enable);

 private:
  QByteArray Encoded(TBufferBase* data);  // empty without a record

  TBufferWriter mWriter;
  int logLevel_ = 0;
};
using ILedra = Ledra;  // there is only the one binding

// The uploads under way. While there are any, and for a minute after the last result, it asks the library
// for results once a second.
class LedraOberverManager : public QObject, public SingletonBase<LedraOberverManager> {
 public:
  void Add(int srcID, const QString& eventName, const QString& fileName, LedraObserverPtr observer);
  // 0 when such an upload was under way, else -1.
  int NotifyUploadResult(int srcID, const QString& eventName, const QString& fileName, int result);
  void PostNotifyUploadResult(const QString& json);
  bool IsRunning() const { return mIsRunning; }

 private:
  struct ZOBSFileData {
    int mSrcID;
    QString mEventName, mFileName;
    LedraObserverPtr mCallback;
  };
  void DoRun();

  std::vector<ZOBSFileData> mObserverSet;
  bool mIsRunning = false;
  int idlePolls_ = 0;
};

}  // namespace RALK
