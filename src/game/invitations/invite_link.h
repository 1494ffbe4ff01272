#pragma once

#include <QString>
#include <QStringList>

#include <optional>

#include "platform/adapter/nexa_payloads.h"

// An invitation that travels outside the game, in a link. Games of Go and battles with problems share the
// form and differ in the version.
namespace InviteLink {

using Record = NEXAMessage::MsgCGIInvite;
constexpr int kGameVersion = 2000, kBattleVersion = 3000;

QByteArray DateId(qint64 session);  // a session's number as the record holds it
qint64 SessionOf(const Record& record);

QString Text(const Record& record);    // the version, a colon and the record as JSON
QString Encoded(const QString& text);  // as the extra data of a share
QString Address(const QString& form, const QStringList& values);  // "{0}" and so on, each value escaped

// What the account SDK hands over when the client was woken by an invitation. Anybody can write it.
std::optional<Record> PaserInviteCgi(const QString& extraJson);
QString TrimGameData(const QString& text);  // without the version in front
// The same for a link that was given to the client in place of a wake-up; empty when it holds no invitation.
QString ExtraOf(const QString& link);

}  // namespace InviteLink
