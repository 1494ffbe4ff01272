/*
 * Answers questions about the machine and the application from Qt and from Linux's files under
 * /sys and /proc. Most answers are worked out anew at each call and have a fallback for a fact the
 * system doesn't give, such as an empty string, 0 or -1. What lasts between calls is the loaded
 * network backend, the page last opened in the browser and the orientation, whose changes are
 * signalled.
 */
#include "platform/device.h"

#include <QCoreApplication>
#include <QCryptographicHash>
#include <QDeadlineTimer>
#include <QDesktopServices>
#include <QDir>
#include <QGuiApplication>
#include <QLocale>
#include <QNetworkInformation>
#include <QNetworkInterface>
#include <QStyleHints>
#include <QSysInfo>
#include <QUrl>

#include "engine/literals.h"
#include "engine/storage/files.h"

QString Device::Version() {
  const QString version = QCoreApplication::applicationVersion();
  return version.isEmpty() ? u"1.0.0"_s : version;
}

QString Device::ProductName() {
  return QCoreApplication::applicationName();
}

QString Device::Model() {
  // The product name that the firmware reports through Linux; where it is empty, the name of the
  // system stands in.
  const QString model = QString::fromUtf8(ReadWholeFile("/sys/class/dmi/id/product_name")).trimmed();
  return model.isEmpty() ? QSysInfo::prettyProductName() : model;
}

QString Device::Name() {
  return QSysInfo::machineHostName();
}
QString Device::OperatingSystem() {
  return QSysInfo::prettyProductName();
}

// The value of the first "name : value" line of one of the system's lists.
static QString SystemFact(const QString& file, const QByteArray& name) {
  // The first match wins, so of many processors the first is described. Only the start of a line
  // is compared: "model" would also match "model name".
  for (const QByteArray& line : ReadWholeFile(file).split('\n'))
    if (line.startsWith(name)) return QString::fromUtf8(line.mid(line.indexOf(':') + 1)).trimmed();
  return {};
}

QString Device::Processor() {
  return SystemFact("/proc/cpuinfo", "model name");
}
int Device::MemoryMb() {
  // The value has its unit behind it: "16384000 kB" is cut to 16384000 and gives 16000. A missing
  // line gives 0.
  return SystemFact("/proc/meminfo", "MemTotal").section(' ', 0, 0).toInt() / 1024;
}

QString Device::UniqueId() {
  const QByteArray machine = QSysInfo::machineUniqueId();
  // Without this, all machines that have no id would share the digest of the bare product name.
  if (machine.isEmpty()) return {};
  // The machine's own id is confidential: only a digest of it leaves the machine.
  return QString::fromLatin1(
      QCryptographicHash::hash(machine + ProductName().toUtf8(), QCryptographicHash::Sha256)
          .toHex()
          .left(32));
}

QString Device::MacAddress() {
  QString first;
  for (const QNetworkInterface& link : QNetworkInterface::allInterfaces()) {
    const bool loopback = link.flags() & QNetworkInterface::IsLoopBack;
    if (link.humanReadableName() == u"en0") return link.hardwareAddress();
    // Keeps the first address but goes on looking, since "en0" may come later in the list and
    // takes precedence. An interface without an address leaves `first` empty for the next.
    if (first.isEmpty() && !loopback) first = link.hardwareAddress();
  }
  return first;
}

QString Device::IpAddress() {
  for (const QHostAddress& address : QNetworkInterface::allAddresses())
    if (address.protocol() == QAbstractSocket::IPv4Protocol && !address.isLoopback())
      return address.toString();
  return {};
}

int Device::SystemLanguage() {
  const QLocale locale = QLocale::system();
  switch (locale.language()) {
    case QLocale::English:
      return English;
    case QLocale::Japanese:
      return Japanese;
    case QLocale::Chinese:
      // Chinese in any script but the traditional one counts as simplified.
      return locale.script() == QLocale::TraditionalHanScript ? ChineseTraditional : ChineseSimplified;
    default:
      return UnknownLanguage;
  }
}

int Device::Reachability() {
  // Static, so the backend is loaded at the first call only and its success remembered.
  static const bool known =
      QNetworkInformation::loadBackendByFeatures(QNetworkInformation::Feature::Reachability);
  const auto* network = known ? QNetworkInformation::instance() : nullptr;
  // When nothing is known, the network counts as present and not mobile, so callers don't take the
  // machine to be offline.
  if (!network) return 2;
  if (network->reachability() == QNetworkInformation::Reachability::Disconnected) return 0;
  return network->transportMedium() == QNetworkInformation::TransportMedium::Cellular ? 1 : 2;
}

double Device::BatteryLevel() {
  const QString folder = u"/sys/class/power_supply/"_s;
  for (const QString& supply : QDir(folder).entryList({"BAT*"})) {
    // Tells a battery at 0 from a file without a number; the latter passes the turn to the next
    // battery.
    bool read = false;
    const int percent = ReadWholeFile(folder + supply + "/capacity").trimmed().toInt(&read);
    if (read) return percent / 100.0;
  }
  return -1;
}

bool Device::OpenInBrowser(const QString& url) {
  const QUrl address(url);
  const bool web = address.scheme() == u"http" || address.scheme() == u"https";
  if (!web || address.host().isEmpty()) return false;
  static QUrl last;
  // A timer made this way has already expired, so the first call gets through.
  static QDeadlineTimer again;
  // Two addresses that differ only after the "?" count as the same page here, but the full address
  // is what gets opened.
  const QUrl page = address.adjusted(QUrl::RemoveQuery);  // that may tell the time
  if (!again.hasExpired() && page == last) return true;   // the second half of a double click
  last = page;
  // Set only when a page is opened: ignored clicks don't prolong the wait.
  again.setRemainingTime(QGuiApplication::styleHints()->mouseDoubleClickInterval());
  return QDesktopServices::openUrl(address);
}

void Device::SetOrientation(Orientation orientation) {
  if (orientation == orientation_) return;
  // Stored before the signal, so that slots asking GetOrientation get the new value.
  orientation_ = orientation;
  emit OrientationChanged();
}
