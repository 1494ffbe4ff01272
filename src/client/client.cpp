#include "client/client.h"

#include <QCommandLineParser>
#include <QDir>
#include <QElapsedTimer>
#include <QFileInfo>
#include <QGuiApplication>
#include <QIcon>
#include <QRegularExpression>
#include <QStandardPaths>

#include <malloc.h>
#include <unistd.h>

#include "app/log_listener.h"
#include "client/single_client.h"
#include "client/start_up.h"
#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "engine/singleton.h"
#include "engine/storage/files.h"
#include "foundation/endpoints.h"
#include "foundation/settings/xml_setting.h"
#include "foundation/tools/utility_tools.h"
#include "game/invitations/invite_link.h"
#include "game_view/board/board_painter.h"
#include "login/account_service.h"
#include "platform/account_sdk/native/account_stand_in.h"
#include "platform/profile.h"
#include "platform/restart.h"
#include "ui/shell/screen_resolution.h"
#include "ui/ui_root.h"

namespace {

struct Options {
  bool phone = false, gallery = false;
  QString data, service, link;
  QString hallLaunch;  // the command line, when the messenger's game hall started us
};

Options ReadOptions(const QCoreApplication& app) {
  QCommandLineParser line;
  line.setApplicationDescription(u"A client for online Go."_s);
  line.addHelpOption();
  line.addVersionOption();
  line.addOptions({
      {u"layout"_s, u"desktop or phone."_s, u"layout"_s, u"desktop"_s},
      {u"data"_s, u"Folder for everything the client keeps."_s, u"folder"_s},
      {u"service"_s,
       u"File with the servers' addresses; by default that of the local "
       "service."_s,
       u"file"_s},
      {u"gallery"_s, u"Show every shared control, tip and dialog."_s},
  });
  line.addPositionalArgument(u"link"_s, u"An invitation that a friend has shared."_s, u"[link]"_s);
  QCommandLineOption popup(u"popupwindow"_s);
  popup.setFlags(QCommandLineOption::HiddenFromHelp);
  line.addOption(popup);
  line.setSingleDashWordOptionMode(QCommandLineParser::ParseAsLongOptions);
  line.process(app);
  Options options;
  const QRegularExpression ofHall(u"^(ID|LAUNCHPARA)="_s);
  if (line.isSet(popup) || !line.positionalArguments().filter(ofHall).isEmpty())
    options.hallLaunch = QCoreApplication::arguments().join(u' ');
  options.phone = line.value(u"layout"_s) == QLatin1String("phone");
  options.gallery = line.isSet(u"gallery"_s);
  options.data = line.value(u"data"_s);
  options.service = line.value(u"service"_s);
  options.link = line.positionalArguments().join(u' ');
  return options;
}

// The local service leaves its addresses and the public key of the sign-in in its own folder.
QString LocalService() {
  const QString data = QStandardPaths::writableLocation(QStandardPaths::GenericDataLocation);
  return data + u"/goservice/endpoints.json"_s;
}

// In place of the messenger that wakes the client; the login hands it on once the main page is there.
void TakeUp(const QString& invitation) {
  AccountStandIn::WakeUp({}, {}, 0, invitation);
}

int ShowAlreadyOpen() {
  qWarning("A client is open already on %s", qPrintable(DataFolder()));
  UiRoot::ShowAlreadyOpen();
  QGuiApplication::exec();
  UiRoot::Close();
  Services::DropAll();
  return 1;
}

int Run(int& argc, char** argv, const std::function<void()>& started) {
  // Pictures get pages of their own, which go back to the system with them, and Qt's threads share our heap.
  // Left to itself the C library lets the process grow about twice as fast.
  mallopt(M_MMAP_THRESHOLD, 256 * 1024);
  mallopt(M_ARENA_MAX, 1);

  QGuiApplication app(argc, argv);
  QCoreApplication::setApplicationName(u"goclient"_s);
  QCoreApplication::setApplicationVersion(u"1.0.0"_s);
  QGuiApplication::setWindowIcon(QIcon(u":/Board/black.svg"_s));

  const Options options = ReadOptions(app);
  if (!options.data.isEmpty()) SetDataFolder(QDir(options.data).absolutePath());
  const QString invitation = InviteLink::ExtraOf(options.link);
  SingleClient client;  // before anything in the folder is read
  const bool isFirst = client.TakeFolder([](const QString& handedOver) {
    if (!handedOver.isEmpty()) TakeUp(handedOver);
    ScreenResolution::Inst().ComeToFront();
  });
  if (!isFirst) {
    if (!SingleClient::HandOver(invitation)) return ShowAlreadyOpen();
    qInfo("The client that is open comes to the front. For another account name a folder with --data.");
    return 0;
  }

  const QString service = options.service.isEmpty() ? LocalService() : options.service;
  if (!Endpoints::Load(service) && !options.service.isEmpty())
    qWarning("%s can't be read: the built-in addresses are used", qPrintable(service));
  AppRoot::SetProfile(options.phone ? PlatformProfile::Phone() : PlatformProfile::Desktop());
  AppRoot::SetPCUI(XmlSetting::Inst().m_screenDir);
  UtilityTools::SetScreenAutoOrientation(XmlSetting::Inst().m_screenDir);

  FrameLoop::Inst().Start();
  if (options.gallery) {
    UiRoot::Show();
    UiRoot::ShowGallery();
  } else {
    BoardPainter::DrawWoodAhead();
    AppContext::Inst();
    if (!options.hallLaunch.isEmpty()) AccountService::Inst().SetParloSupportLogin(options.hallLaunch);
    if (!invitation.isEmpty()) TakeUp(invitation);
  }
  if (started) started();
  const int code = QGuiApplication::exec();

  FrameLoop::Inst().Stop();
  UiRoot::Close();
  Services::DropAll();
  LogListener::UnRegisterLogCallBack();
  if (code == kRestart) client.KeepForRestart();
  return code;
}

// In the same process, so that who started the client goes on waiting for it. An invitation was taken up
// before.
void StartAnew(std::vector<char*> command) {
  std::erase_if(
      command, [](const char* word) { return !InviteLink::ExtraOf(QString::fromLocal8Bit(word)).isEmpty(); });
  command.push_back(nullptr);
  execvp(command[0], command.data());
  qWarning("The client could not start again: %s", strerror(errno));
}

}  // namespace

int RunClient(int argc, char** argv, const std::function<void()>& started) {
  const std::vector<char*> command(argv, argv + argc);  // Qt takes its own options out
  const int code = Run(argc, argv, started);
  if (code == kRestart) StartAnew(command);
  return code;
}
