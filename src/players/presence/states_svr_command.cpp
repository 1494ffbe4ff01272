/*
 * Builds the reports that tell the states server who is playing and on what device, and sends them
 * through ChannelMgr. A full report joins the uid with one log record, filled first with the
 * account and player data and then with the device's; the heartbeat carries the uid alone. The
 * player's data is read afresh from UserInfoData and Session for each report, while the graphics
 * facts are found once and kept.
 */
#include "players/presence/states_svr_command.h"

#include <QGuiApplication>
#include <QOffscreenSurface>
#include <QOpenGLContext>
#include <QOpenGLFunctions>
#include <QQuickWindow>
#include <QScreen>

#include "engine/literals.h"
#include "foundation/config/game_define.h"
#include "foundation/config/outside_facts.h"
#include "foundation/session.h"
#include "foundation/tools/utility_tools.h"
#include "net/gateway/channel_mgr.h"
#include "net/messages/constcfg.pb.h"
#include "platform/device.h"
#include "platform/profile.h"
#include "players/messages/states.pb.h"
#include "state/user_info_data.h"

namespace {

// Asks OpenGL for its renderer and version through a context of its own, which is gone when the
// constructor ends. On an early return the name stays "software" and the version empty.
struct GraphicsDevice {
  std::string name = "software", version;

  GraphicsDevice() {
    // When Qt Quick draws by software or through another graphics API, no OpenGL context is tried.
    if (QQuickWindow::sceneGraphBackend() == "software" ||
        QQuickWindow::graphicsApi() != QSGRendererInterface::OpenGL)
      return;
    QOffscreenSurface surface;
    QOpenGLContext context;
    surface.create();
    // glGetString answers only for a current context, so this has to succeed before `text` is
    // used.
    if (!context.create() || !context.makeCurrent(&surface)) return;
    const auto text = [&](GLenum fact) {
      const GLubyte* value = context.functions()->glGetString(fact);
      // glGetString may return null, from which a std::string must not be built.
      return value ? std::string(reinterpret_cast<const char*>(value)) : std::string();
    };
    name = text(GL_RENDERER);
    version = text(GL_VERSION);
  }
};

void DescribeDevice(proto::qelog::PlayerLogin& record) {
  // Built at the first report and reused by later ones, so the context is made only once in a run.
  static const GraphicsDevice graphics;
  const QScreen* screen = QGuiApplication::primaryScreen();
  // QScreen gives its size in device-independent pixels: 1280x720 at a ratio of 1.5 is reported as
  // 1920x1080. Without a screen QSize() gives -1 for both sides.
  const QSize pixels = screen ? screen->size() * screen->devicePixelRatio() : QSize();
  record.set_client_version(UtilityTools::CurVersion().toStdString());
  record.set_system_software(Device::OperatingSystem().toStdString());
  record.set_system_hardware(Device::Name().toStdString());
  record.set_network(StatesSvrCommand::NetworkKind().toStdString());
  record.set_screen_width(pixels.width());
  record.set_screen_hight(pixels.height());
  record.set_density(AppRoot::AndroidDeviceDPI());
  record.set_login_channel(OutsideFacts::Inst().channelId().toInt());
  record.set_cpu_hardware(Device::Processor().toStdString());
  record.set_memory(Device::MemoryMb());
  record.set_gl_render(graphics.name);
  record.set_gl_version(graphics.version);
  record.set_device_id(Device::UniqueId().toStdString());
}

void DescribePlayer(proto::qelog::PlayerLogin& record) {
  const User& self = *UserInfoData::Inst().Self;
  const LoginInfo& account = Session::Inst().info;
  record.set_game_app_id(std::to_string(GameDefine::GameId));
  record.set_game_id(GameDefine::GameId);
  record.set_plat_id(1);
  record.set_open_id(account.OpenId.toStdString());
  record.set_account_type(account.AccountType);
  record.set_client_type(account.ClientType);
  record.set_uin(self.uid);
  record.set_level(self.grade_old);
  record.set_user_sex(self.gender);
  record.set_reserved1(self.avatarid);
  record.set_reserved2(self.avatar_md5);
}

}  // namespace

QString StatesSvrCommand::NetworkKind() {
  static constexpr const char* kKinds[] = {"None", "DataNet", "WIFI"};
  const int kind = Device::Reachability();
  // The kind is an index into the table, so 2 gives "WIFI"; a value outside 0 to 2 gives an empty
  // text.
  return kind >= 0 && kind < 3 ? QString::fromLatin1(kKinds[kind]) : u""_s;
}

void StatesSvrCommand::ReportPlayerStates() {
  proto::states::ReportOnlineStatesRequest request;
  request.mutable_online_info()->set_uid(UserInfoData::Inst().Self->uid);
  // Both calls fill the same submessage but set different fields, so neither overwrites the other.
  DescribePlayer(*request.mutable_qelog_data());
  DescribeDevice(*request.mutable_qelog_data());
  SendMsgToStatesSvr(proto::states::MTID_REPORT_PLAYER_STATES_REQUEST, request);
}

void StatesSvrCommand::ReportPlayerStatesHeartBeat() {
  proto::states::HeartBeatRequest request;
  request.mutable_states_info()->set_uid(UserInfoData::Inst().Self->uid);
  SendMsgToStatesSvr(proto::states::MTID_HEARTBEAT_PLAYER_STATES_REQUEST, request);
}

void StatesSvrCommand::SendMsgToStatesSvr(int messageId, const google::protobuf::MessageLite& request) {
  ChannelMgr::Inst().SendFGWChannelMsg(messageId, request, ConstCfg::STATES_SVR);
}

void StatesSvrCommand::SendMsgToStatesSvr(int messageId) {
  ChannelMgr::Inst().SendFGWChannelMsg(messageId, ConstCfg::STATES_SVR);
}
