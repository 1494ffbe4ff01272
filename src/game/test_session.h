/*
 * Gives the game's tests a signed-in client whose server is played by the test. SetUp moves the
 * data folder to a temporary one, puts up the fake gateway, signs in and then starts the game
 * services. A test speaks as the server through FromGame and Answer, and looks at the gateway, the
 * tips or a Heard for what came of it. Views, services and the clock outlive a single test, so
 * TearDown clears them for the next one.
 */
#pragma once

#include <gtest/gtest.h>

#include <QTemporaryDir>

#include "engine/clock.h"
#include "engine/frame_loop.h"
#include "engine/storage/files.h"
#include "foundation/session.h"
#include "game/game_services.h"
#include "game/session/handlers.h"
#include "net/gateway/fake_gateway.h"
#include "net/messages/constcfg.pb.h"
#include "state/game_svr_mgr.h"
#include "ui/tips/ui_common_tip_view.h"

// What was fired on the bus, as "name" or "name 1 true", in order.
class Heard : public QObject {
 public:
  explicit Heard(const QStringList& keys) {
    for (const QString& key : keys)
      Msgs::Inst().Reg(key, this, [this, key](const Args& args) {
        QString line = key;
        // An argument that can't become a QString is left out without a gap.
        for (const QVariant& arg : args)
          if (arg.canConvert<QString>()) line += ' ' + arg.toString();
        events += line;
      });
  }
  // Empties the list as it hands it over, so the next call gives just what was fired since.
  QStringList Take() { return std::exchange(events, {}); }
  QStringList events;
};

// Player 1 (this client) and player 2 with a play room, behind a gateway that the test speaks for.
class SessionTest : public testing::Test {
 protected:
  static constexpr int kMe = 1, kOther = 2;

  void SetUp() override {
    SetDataFolder(folder.path());
    gateway = std::make_unique<FakeGateway>();
    UIManager::Inst().RegisterView<UIBase>(UIType::UIGamingNormal);
    Session::Inst().SignIn(kMe, {}, "sign");
    UserInfoData::Inst().Self->uid = kMe;
    StartGameServices();
    GameSvrMgr::Inst().SetGameInfo(ConstCfg::GAME_SVR, 1, 0);
  }
  void TearDown() override {
    gateway.reset();
    UIManager::Inst().DestroyAllViews();
    Services::DropAll();
    Clock::Inst().SetNow({});
  }

  void FromGame(int id, const google::protobuf::MessageLite& message) {
    gateway->Reply(ConstCfg::GAME_SVR, id, message);
  }
  // To the last request of that kind.
  void Answer(int id, const google::protobuf::MessageLite& message) {
    gateway->Answer(ConstCfg::GAME_SVR, id, message);
  }
  void AnswerNothing(int id) {
    gateway->Answer(ConstCfg::GAME_SVR, id, proto::game::GameRoomOpErrorCode(), FgwNetEvents::OverTime);
  }
  static QString LastTip() {
    const auto& tips = UIManager::Inst().CommonTips();
    // From the back, so the open tip that is latest in the list counts; with none open the null
    // string returned equals "".
    for (auto tip = tips.rbegin(); tip != tips.rend(); ++tip)
      if ((*tip)->IsUsing) return (*tip)->curTipData.content;
    return {};
  }
  static void AnswerTip(bool yes) {
    // Goes from the front and leaves with the first press, so the list isn't walked on after a
    // button may have changed it.
    for (UICommonTipView* tip : UIManager::Inst().CommonTips())
      if (tip->IsUsing) return yes ? tip->buttonCommit->Press() : tip->buttonCancel->Press();
    ADD_FAILURE() << "no tip is open";
  }

  QTemporaryDir folder;
  std::unique_ptr<FakeGateway> gateway;
};
