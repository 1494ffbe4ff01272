#pragma once

#include "game/messages/game_clocks.pb.h"
#include "game/session/game_result_data.h"
#include "game/session/player_mgr.h"
#include "game/test_session.h"
#include "game_view/end/ui_gaming_end.h"
#include "game_view/screens/ui_gaming_normal_view.h"

// A game between this client (black) and another player, spoken by the test in place of the game server.
class TestGame : public SessionTest {
 protected:
  struct Rule {
    int size = 19;
    bool isChina = true;
    int type = 2;  // friendly
    int mainTime = 900;
    int handicap = 0;
    int komi = 375;
  };

  void SetUp() override {
    SessionTest::SetUp();
    UIManager& ui = UIManager::Inst();
    ui.RegisterView<UIGamingNormalView>(UIType::UIGamingNormal);
    ui.RegisterView<UIGamingEnd>(UIType::UIGamingEnd);
  }

  void StartGame(const Rule& game) {
    proto::game::StartSetPieceNotify notify;
    notify.set_result(0);
    notify.set_server_type(ConstCfg::GAME_SVR);
    notify.set_room_id(7);
    notify.set_room_create_time(1);
    notify.set_invite_type(proto::game::InviteType(1));
    auto* rule = notify.mutable_rule();
    rule->set_boardsize(game.size);
    rule->set_playing_type(game.type);
    rule->set_handicap(game.handicap);
    rule->set_komi(game.komi);
    rule->set_chess_rule(game.isChina ? 1 : 2);
    rule->set_black_uid(kMe);
    rule->set_jushi_time(game.mainTime);
    rule->set_dumiao_time(30);
    rule->set_dumiao_num(3);
    rule->set_allow_retract(true);
    rule->set_allow_draw(true);
    rule->set_offline_timeout_time(120);
    const auto add = [&notify](int uid, const char* name, int color) {
      auto* user = notify.add_game_users();
      user->set_uid(uid);
      user->set_nickname(name);
      user->set_grade(20);
      user->set_stone_color(color);
    };
    add(kMe, "林间一石", 1);
    add(kOther, "听雨", 2);
    FromGame(proto::game::GC_START_SET_PIECE_NOTIFY, notify);
    seq_ = 0;
  }

  void Clocks(int black, int white) {
    proto::game::FetchGameCountdownResponse reply;
    reply.set_result(0);
    for (const auto& [uid, left] : {std::pair{kMe, black}, std::pair{kOther, white}})
      SetClock(reply.add_countdowns(), uid, left);
    FromGame(proto::game::GC_FETCH_GAME_COUNTDOWN_REQUEST, reply);
  }

  static void SetClock(proto::game::GameCountdownNotify* clock, int uid, int left) {
    clock->set_uid(uid);
    clock->set_remaining_jushi_time(left);
    clock->set_remaining_dumiao_time(30);
    clock->set_remaining_dumiao_num(3);
    clock->set_remaining_offline_time(120);
  }

  // Moves as pairs of letters, column and row, black and white in turn.
  void Play(const char* moves) {
    for (const char* at = moves; at[0] && at[1]; at += 2) {
      const bool isBlack = ++seq_ % 2 == 1;
      proto::game::SetPieceNotify notify;
      notify.set_x(at[0] - 'a');
      notify.set_y(at[1] - 'a');
      notify.set_color(isBlack ? proto::game::BLACK : proto::game::WHITE);
      notify.set_uid(isBlack ? kMe : kOther);
      const PlayerTimerInfo& clock = OurClocks().Timer(isBlack ? 1 : 2);
      SetClock(notify.mutable_countdown(), isBlack ? kMe : kOther, static_cast<int>(clock.juShi));
      notify.mutable_check_syn()->set_syn_seq_id(seq_);
      FromGame(proto::game::GC_SET_PIECE_NOTIFY, notify);
    }
  }

  static UIGamingNormalView& Screen() {
    return *UIManager::Inst().GetExistUIView<UIGamingNormalView>(UIType::UIGamingNormal);
  }
  static QString FloatTip() {  // the one on show
    for (const PoolElement* tip : UIManager::Inst().FloatTips()->ItemPool()->Elements())
      if (tip->IsActive()) return static_cast<const FloatOnTipItem*>(tip)->Text();
    return {};
  }

 private:
  int seq_ = 0;
};
