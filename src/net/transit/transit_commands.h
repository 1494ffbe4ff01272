#pragma once

#include <google/protobuf/message_lite.h>

#include <QByteArray>
#include <QString>

// The sending side of the transit link; the features' command classes derive from it. While there is no link,
// what is sent is dropped.
class TransitCommands {
 public:
  // `logicalId` is a LegacyVespra::MsgTypeID.
  static void sendLogicalPackage(int logicalId, const google::protobuf::MessageLite& message);
  static void SelectLobbyRequest();
  static void LoginBeforeBet();

 protected:
  static qint64 getUid();
  static QByteArray getCiphertext();  // the login's sign, as bytes
  static QString getLocalName();
  static QString getForeignName();
  static int getClientType();
  static int getUserGrade();  // on the old scale
  static int getUserVipFlag();
  static int getOccupation();
  static int getCountry();

 private:
  static void Send(int frameType, const google::protobuf::MessageLite& message);
};

// For requests that belong to no feature's command class.
class TransitOtherCommands : public TransitCommands {
 public:
  static void Request(int logicalId, const google::protobuf::MessageLite& message) {
    sendLogicalPackage(logicalId, message);
  }
};
