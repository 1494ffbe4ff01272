#pragma once

#include <gtest/gtest.h>

#include <QTemporaryDir>

#include "app/global_context.h"
#include "engine/singleton.h"
#include "engine/storage/files.h"
#include "engine/storage/persisted_keys.h"
#include "foundation/endpoints.h"
#include "foundation/msgs.h"
#include "game/game_services.h"
#include "http/cgi/cgi_maker.h"
#include "login/account_service.h"
#include "login/login_event.h"
#include "login/login_services.h"
#include "net/native/nexa_service.h"
#include "platform/account_sdk/native/account_stand_in.h"
#include "players/players_services.h"
#include "service/handlers.h"
#include "state/user_info_data.h"

// For tests of a feature against the real local service, in this process: the client's services up to the
// players', in a data folder of their own. Base is testing::Test or testing::TestWithParam<…>.
template <class Base>
class ClientWithService : public Base {
 protected:
  void SetUp() override {
    SetDataFolder(folder_.path() + "/client");
    PersistedKeys::Reload();
    ASSERT_TRUE(service_.Listen());
    ASSERT_TRUE(Endpoints::Load(service_.ClientConfiguration()));
    UserInfoData::Inst();
    NEXAService::Inst().CallInitNEXA();
    StartGameServices();
    StartLoginServices();
    StartPlayersServices();
    GlobalRoot::Inst();
  }
  void TearDown() override {
    AccountStandIn::SetChooser(nullptr);
    CGIMaker::SetReplyHandler({});
    Endpoints::Reset();
    Services::DropAll();
  }

  // Begins the sign-in; a new account's name leads to the registration.
  static void BeginSignIn(const QString& account) {
    AccountStandIn::SetChooser(
        [account](const AccountStandIn::Question& question) { question.done(account); });
    Msgs::Inst().Fire(LoginEvent::GAME_LOGIN, MakeArgs(AccountService::LoginType::Parlo));
  }

  QTemporaryDir folder_;
  Service service_{ServiceOptions{0, 0, 0, folder_.path() + "/service"}};
};
