// Lets signed-in players in, takes the reports of their presence, and keeps whether they hide their records.
#include "players/messages/online_state.pb.h"
#include "players/messages/states.pb.h"
#include "players/messages/user_info_panel_svr.pb.h"
#include "service/handlers.h"

// A player is asked about his record once it says something, until he has chosen. The house has.
static bool IsAskedAboutRecord(Store& store, const Player& player) {
  constexpr int kTellingGames = 10;
  // Six wins, three losses and a draw make ten and bring the question; nine games don't. The store
  // is asked only once the count is reached.
  return player.won + player.lost + player.drawn >= kTellingGames &&
         !store.One("SELECT 1 FROM record_choices WHERE uid = ?", {player.uid});
}

void AddPresence(Service& service) {
  service.store().Define("record_choices (uid INTEGER PRIMARY KEY)");
  // This fills the table only while it is empty: whoever is in players by then counts as having
  // chosen, and later starts add nothing once a row is there. It reads players, so that table must
  // exist before this runs.
  service.store().Run(
      "INSERT INTO record_choices SELECT uid FROM players WHERE NOT EXISTS (SELECT 1 FROM record_choices)");

  using namespace proto::online_state;
  service.On<LoginRequest, LoginResponse>(
      ConstCfg::ONLINE_STATE_SVR, LOGIN_REQUEST,
      [&](const Call& call, const LoginRequest&, LoginResponse& response) {
        // To be let in, the caller's uid has to belong to a known player.
        response.set_result(service.players().Find(call.uid) ? 0 : 1);
      });
  // The report is acknowledged and not kept, as are the two kinds of message below.
  service.On<StateReportRequest, StateReportResponse>(
      ConstCfg::ONLINE_STATE_SVR, STATE_REPORT_REQUEST,
      [](const Call&, const StateReportRequest&, StateReportResponse& response) { response.set_result(0); });

  using namespace proto::states;
  service.On<ReportOnlineStatesRequest, ReportOnlineStatesResponse>(
      ConstCfg::STATES_SVR, MTID_REPORT_PLAYER_STATES_REQUEST,
      [](const Call&, const ReportOnlineStatesRequest&, ReportOnlineStatesResponse& response) {
        response.set_result(0);
      });
  service.On<HeartBeatRequest, HeartBeatResponse>(
      ConstCfg::STATES_SVR, MTID_HEARTBEAT_PLAYER_STATES_REQUEST,
      [](const Call&, const HeartBeatRequest&, HeartBeatResponse& response) { response.set_result(0); });

  using namespace user_info_panel_svr;
  service.On<GetPrivacyConfigRequest, GetPrivacyConfigResponse>(
      ConstCfg::SVR_TYPE_USER_INFO_PANEL_SVR, MTID_GET_PRIVACY_CONFIG,
      [&](const Call& call, const GetPrivacyConfigRequest& request, GetPrivacyConfigResponse& response) {
        const Player* player = service.players().Find(call.uid);
        response.set_result(player ? 0 : 1);
        response.set_hide_game_record(player && player->hideRecords);
        constexpr int kMainScene = 1;
        // The prompt needs a known player, a request from the main scene, and a record that
        // IsAskedAboutRecord wants a choice on. The player is tested first because the last test
        // dereferences him.
        response.set_hide_game_record_prompt(player && request.client_trans().source() == kMainScene &&
                                             IsAskedAboutRecord(service.store(), *player));
        *response.mutable_client_trans() = request.client_trans();
      });
  service.On<SetPrivacyConfigRequest, SetPrivacyConfigResponse>(
      ConstCfg::SVR_TYPE_USER_INFO_PANEL_SVR, MTID_SET_PRIVACY_CONFIG,
      [&](const Call& call, const SetPrivacyConfigRequest& request, SetPrivacyConfigResponse& response) {
        Player* player = service.players().Find(call.uid);
        response.set_result(player ? 0 : 1);
        if (player) {
          player->hideRecords = request.hide_game_record();
          service.players().Save(*player);
          // A choice either way ends the prompt, also that of leaving the records visible. A
          // second choice finds its row and is ignored here, while hideRecords above takes the new
          // value.
          service.store().Run("INSERT OR IGNORE INTO record_choices VALUES (?)", {call.uid});
        }
        response.set_hide_game_record(request.hide_game_record());
      });
}
