/*
 * Turns the command line into service options, claims the data folder for this process, and then
 * runs the service in Qt's event loop. The claim comes before the service is built, so a second
 * process on the same folder ends without starting one. Exit code 3 means that a service runs
 * there already, and 1 that it couldn't listen or didn't accept the misbehave switches.
 */
#include <QCommandLineParser>
#include <QCoreApplication>
#include <QDir>
#include <QStandardPaths>

#include "engine/literals.h"
#include "engine/storage/process_lock.h"
#include "service/handlers.h"

int main(int argc, char** argv) {
  QCoreApplication app(argc, argv);
  QCoreApplication::setApplicationName(u"goservice"_s);

  ServiceOptions options;
  // Qt builds this path from the application's name, so the name has to be set before.
  const QString folder = QStandardPaths::writableLocation(QStandardPaths::AppDataLocation);
  QCommandLineParser line;
  line.setApplicationDescription(u"The local servers for the Go client, on loopback only."_s);
  line.addHelpOption();
  line.addOptions({
      {u"gateway-port"_s, u"Port of the gateway."_s, u"port"_s, QString::number(options.gatewayPort)},
      {u"transit-port"_s, u"Port of the transit link."_s, u"port"_s, QString::number(options.transitPort)},
      {u"web-port"_s, u"Port of the web services."_s, u"port"_s, QString::number(options.webPort)},
      {u"data"_s, u"Folder for the store, the sign-in key and the client's configuration."_s, u"folder"_s,
       folder},
      {u"house-after"_s, u"Let the house play with someone who waits alone for that long; 0: never."_s,
       u"seconds"_s, QString::number(options.houseAfter)},
      {u"controls"_s, u"Take orders at the addresses below /control/, for tests."_s},
      {u"misbehave"_s,
       u"Go wrong, for tests: delay=MS, late=MS, drop[=TYPE[:ID]], lose[=TYPE[:ID]], split, stale, refuse, "_s
       u"restart=SECONDS."_s,
       u"switches"_s},
  });
  // Ends the process itself on --help or an unknown option. Numbers aren't checked: the
  // conversions below turn unreadable text into 0.
  line.process(app);
  options.gatewayPort = line.value(u"gateway-port"_s).toInt();
  options.transitPort = line.value(u"transit-port"_s).toInt();
  options.webPort = line.value(u"web-port"_s).toInt();
  options.houseAfter = line.value(u"house-after"_s).toDouble();
  options.dataFolder = line.value(u"data"_s);

  options.controls = line.isSet(u"controls"_s);

  // Two services on one store would each overwrite what the other has changed.
  constexpr int kRunsAlready = 3;
  // The lock file lies in this folder, which may not exist on a first start.
  QDir().mkpath(options.dataFolder);
  ProcessLock lock(options.dataFolder + u"/service.lock"_s);
  if (!lock.Take()) {
    qCritical("A service is running on %s already.", qUtf8Printable(options.dataFolder));
    return kRunsAlready;
  }

  // Declared after the lock, so it is destroyed first and the folder stays claimed until the
  // service is gone.
  Service service(options);
  if (!service.Listen()) return 1;
  if (!service.Misbehave(line.value(u"misbehave"_s))) line.showHelp(1);
  qInfo("gateway %d, transit %d, web %d; client configuration: %s", service.GatewayPort(),
        service.TransitPort(), service.WebPort(), qPrintable(service.ClientConfiguration()));
  return QCoreApplication::exec();
}
