#include <QCommandLineParser>
#include <QCoreApplication>
#include <QStandardPaths>

#include "service/handlers.h"

int main(int argc, char** argv) {
  QCoreApplication app(argc, argv);
  QCoreApplication::setApplicationName(QStringLiteral("goservice"));

  ServiceOptions options;
  const QString folder = QStandardPaths::writableLocation(QStandardPaths::AppDataLocation);
  QCommandLineParser line;
  line.setApplicationDescription(QStringLiteral("The local servers for the Go client, on loopback only."));
  line.addHelpOption();
  line.addOptions({
      {QStringLiteral("gateway-port"), QStringLiteral("Port of the gateway."), QStringLiteral("port"),
       QString::number(options.gatewayPort)},
      {QStringLiteral("transit-port"), QStringLiteral("Port of the transit link."), QStringLiteral("port"),
       QString::number(options.transitPort)},
      {QStringLiteral("web-port"), QStringLiteral("Port of the web services."), QStringLiteral("port"),
       QString::number(options.webPort)},
      {QStringLiteral("data"), QStringLiteral("Folder for the sign-in key and the client's configuration."),
       QStringLiteral("folder"), folder},
      {QStringLiteral("house-after"),
       QStringLiteral("Let the house play with someone who waits alone for that long; 0: never."),
       QStringLiteral("seconds"), QString::number(options.houseAfter)},
      {QStringLiteral("misbehave"),
       QStringLiteral(
           "Go wrong, for tests: delay=MS, drop[=TYPE[:ID]], split, stale, refuse, restart=SECONDS."),
       QStringLiteral("switches")},
  });
  line.process(app);
  options.gatewayPort = line.value(QStringLiteral("gateway-port")).toInt();
  options.transitPort = line.value(QStringLiteral("transit-port")).toInt();
  options.webPort = line.value(QStringLiteral("web-port")).toInt();
  options.houseAfter = line.value(QStringLiteral("house-after")).toDouble();
  options.dataFolder = line.value(QStringLiteral("data"));

  Service service(options);
  if (!service.Listen()) return 1;
  if (!service.Misbehave(line.value(QStringLiteral("misbehave")))) line.showHelp(1);
  qInfo("gateway %d, transit %d, web %d; client configuration: %s", service.GatewayPort(),
        service.TransitPort(), service.WebPort(), qPrintable(service.ClientConfiguration()));
  return QCoreApplication::exec();
}
