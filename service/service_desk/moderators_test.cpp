/*
 * Runs a whole service on a temporary folder and talks to it through test clients, checking what
 * moderators may do and what others are refused. The fixture starts the service anew for each
 * test, and a test can call Start again to see what survives a restart. Most checks send a request
 * and compare its result code, while some read the store, the players or a room directly. Kicks
 * and the end of punishments come in their own time, so the tests wait for these instead of
 * checking at once.
 */
#include <gtest/gtest.h>

#include <QCryptographicHash>
#include <QDateTime>
#include <QTemporaryDir>

#include "analysis/messages/kairo.pb.h"
#include "chat/messages/system_notice.pb.h"
#include "players/messages/userinfo.pb.h"
#include "service/game/game_server.h"
#include "service/service_desk/moderators.h"
#include "service/service_desk/punishments.h"
#include "service/test_player.h"
#include "service_desk/messages/gm.pb.h"
#include "service_desk/messages/uploadsvr.pb.h"

using namespace proto::gm;

namespace {

class Moderators : public testing::Test {
 protected:
  void SetUp() override { Start(); }
  void Start() {
    // The old service has to be gone before a new one opens the same folder, so assigning over it
    // would not do: the new one would be built first.
    service_.reset();
    service_ = std::make_unique<Service>(ServiceOptions{0, 0, 0, folder_.path(), 0});
    ASSERT_TRUE(service_->Listen());
  }
  // The account must be one that the service knows, as the player found is used without a check.
  qint64 Uid(const char* account) { return service_->players().FindByOpenId(account)->uid; }
  // Every answer has its result first.
  static int Result(TestPlayer& player, int id, const google::protobuf::MessageLite& request) {
    // Protobuf finds fields by number, so one response type can read the result of the others. The
    // -1 keeps an answer without a result from passing for a success.
    const auto answer = player.Ask<GmDelComplaintResponse>(ConstCfg::GM_SVR, id, request);
    return answer.has_result() ? answer.result() : -1;
  }
  // Serves any request type with a uid field; `fill` sets whatever else the type needs.
  template <class Request>
  static Request About(qint64 uid, std::function<void(Request&)> fill = {}) {
    Request request;
    request.set_uid(uid);
    if (fill) fill(request);
    return request;
  }
  static GmPunishJinYanRequest Mute(qint64 uid, int seconds) {
    GmPunishJinYanRequest request;
    request.set_pn_uid(uid);
    request.set_pn_time_sec(seconds);
    // The log test at the end of the punishments looks for this very text.
    request.set_reason("骂人");
    return request;
  }
  static GmForbidLoginRequest Ban(qint64 uid) {
    GmForbidLoginRequest request;
    request.set_forbid_uid(uid);
    request.set_forbid_time_s(600);
    return request;
  }

  // Declared before the service and therefore destroyed after it, so the folder isn't removed
  // while the store is in use.
  QTemporaryDir folder_;
  std::unique_ptr<Service> service_;
};

TEST_F(Moderators, AnOrdinaryPlayerIsRefusedEverythingAndChangesNothing) {
  using proto::kairo::UpdateKairoScoreRequest;
  using proto::system_notice::SysPresentMoneyMsgRequest;
  using proto::userinfo::ModifyUserInfoByUidRequest;
  const qint64 target = Uid("snow"), moderator = Uid("moderator");
  TestPlayer player(*service_, Uid("moon"));
  ASSERT_TRUE(player.Connect());
  // SQLite counts here the rows changed since its connection was opened. The number is taken after
  // the player has connected, so that signing in doesn't count, and must be the same at the end.
  const qint64 changes = service_->store().Number("SELECT total_changes()");
  const auto refused = [&](int id, const google::protobuf::MessageLite& request) {
    EXPECT_EQ(Result(player, id, request), kNoPrivilege) << id;
  };
  refused(MTID_GM_JINYAN, Mute(target, 600));
  refused(MTID_GM_FORBID_LOGIN, Ban(target));
  // One request type serves several messages, because the refusal comes before a handler looks at
  // the content.
  for (const int id : {MTID_GM_FORBID_MODIFY_SIGNATURE, MTID_GM_FORBID_MODIFY_AVATAR, MTID_GM_FORBID_CALL_GM})
    refused(id, About<GmForbidCallGmRequest>(target, [](auto& r) { r.set_duration(600); }));
  for (const int id :
       {MTID_GM_RELIEVE_JINYAN, MTID_GM_UNFORBID_LOGIN, MTID_GM_UNFORBID_MODIFY_SIGNATURE,
        MTID_GM_UNFORBID_MODIFY_AVATAR, MTID_GM_UNFORBID_CALL_GM, MTID_GM_DEL_COMPLAINT, MTID_GM_GET_OP_LOG})
    refused(id, About<GmUnForbidCallGmRequest>(target));
  for (const int id : {MTID_GM_JUDGE_GAME, MTID_GM_PUNISH_NOTIFY_REQUEST, MTID_GM_GET_ROOM_LOG_REQUEST,
                       MTID_GM_GET_COMPLAINT_LIST})
    refused(id, GmGetComplaintListRequest());
  // The request names a moderator as its requester, but the player who sends it is an ordinary
  // one. The refusal shows that the sender decides.
  refused(MTID_GM_MODIFY_USER_INFO, About<ModifyUserInfoByUidRequest>(target, [&](auto& r) {
            r.set_requester(moderator);
            r.mutable_game_info()->set_grade(1);
          }));
  // Here the target is the sender himself: giving oneself money or points is refused as well.
  refused(MTID_GM_ADD_MONEY,
          About<SysPresentMoneyMsgRequest>(player.uid, [](auto& r) { r.set_money_amount(9); }));
  refused(MTID_GM_ADD_KAIRO_SCORE,
          About<UpdateKairoScoreRequest>(player.uid, [](auto& r) { r.set_change_score(9); }));
  refused(MTID_GM_MODIFY_AVATAR, About<GmModifyAvatarRequest>(target, [](auto& r) { r.set_avatar_id(2); }));
  refused(MTID_GM_MODIFY_SIGN, About<GmModifySignRequest>(target, [](auto& r) { r.set_sign("x"); }));
  EXPECT_EQ(service_->store().Number("SELECT total_changes()"), changes);
}

TEST_F(Moderators, SupportFilesAndMessagesAreTheirPlayersAndTheModerators) {
  using namespace UploadSvr;
  constexpr int kMedia = 30067;
  TestPlayer owner(*service_, Uid("snow")), other(*service_, Uid("moon")),
      moderator(*service_, Uid("moderator"));
  ASSERT_TRUE(owner.Connect() && other.Connect() && moderator.Connect());
  const auto upload = [&](const char* ending, int count) {
    UploadVideoRequest request;
    request.set_client_file_md5(
        QCryptographicHash::hash("bytes", QCryptographicHash::Md5).toHex().toStdString());
    VideoData& data = *request.mutable_video_data();
    // Index and count are equal, so what is sent is the last package, and with a count of 1 the
    // whole file.
    data.set_package_count(count);
    data.set_package_index(count);
    data.set_file_content("bytes");
    data.set_file_ext(ending);
    data.set_md5(request.client_file_md5());
    return owner.Ask<UploadVideoResponse>(kMedia, MTID_UPLOAD_VIDEO, request).server_file_name();
  };
  // An ending that contains a path and an absurd number of packages are both turned down, which
  // shows as an empty file name.
  EXPECT_EQ(upload("png/../../x", 1), "");
  EXPECT_EQ(upload("png", 2'000'000'000), "");
  const std::string name = upload("png", 1);
  const auto download = [&](TestPlayer& who, const std::string& file) {
    DownloadVideoRequest request;
    // The session is the owner's whoever asks, so a difference between the answers can only come
    // from the player who is connected.
    request.set_session_id(owner.uid);
    request.set_server_file_name(file);
    request.set_package_index(1);
    return who.Ask<DownloadVideoResponse>(kMedia, MTID_DOWNLOAD_VIDEO, request).video_data().file_content();
  };
  EXPECT_EQ(download(owner, name), "bytes");
  EXPECT_EQ(download(moderator, name), "bytes");
  EXPECT_EQ(download(other, name), "");
  // Even a moderator gets nothing for a name that leads out of the folder.
  EXPECT_EQ(download(moderator, "../store.sqlite"), "");

  GmChatSendMessageRequest message;
  message.set_session_uid(owner.uid);
  message.set_msg_type(2);
  // The message points to a file that nobody uploaded, so even the owner of the session is
  // refused.
  message.set_content(R"({"ServerPath":"never-stored.png"})");
  EXPECT_NE(Result(owner, MTID_GM_CHAT_SEND_MESSAGE, message), 0);
  for (const int id :
       {MTID_GM_CHAT_SEND_MESSAGE, MTID_GM_GET_UNREAD_MESSAGE, MTID_GM_CHAT_GET_HISTORY, MTID_GM_CHAT_READ})
    EXPECT_EQ(Result(other, id, message), kNoPrivilege) << id;
}

TEST_F(Moderators, PunishmentsLastTheirTimeThroughARestartAndAreLogged) {
  const qint64 snow = Uid("snow"), pine = Uid("pine"), white = Uid("white");
  // The sign is made before the ban, to show later that the ban also ends signs already given out.
  const QString sign = service_->players().NewSign(snow);
  {
    // The block ends this client before Start replaces the service that it was made with.
    TestPlayer moderator(*service_, Uid("moderator"));
    ASSERT_TRUE(moderator.Connect());
    EXPECT_EQ(Result(moderator, MTID_GM_JINYAN, Mute(pine, 1)), 0);
    EXPECT_EQ(Result(moderator, MTID_GM_FORBID_LOGIN, Ban(snow)), 0);
    // The second mute lasts one second and must not cut short the first of 600.
    for (const int seconds : {600, 1}) EXPECT_EQ(Result(moderator, MTID_GM_JINYAN, Mute(white, seconds)), 0);
    // A moderator cannot ban himself.
    EXPECT_NE(Result(moderator, MTID_GM_FORBID_LOGIN, Ban(moderator.uid)), 0);
    EXPECT_EQ(Result(moderator, MTID_GM_FORBID_CALL_GM,
                     About<GmForbidCallGmRequest>(pine, [](auto& r) { r.set_duration(600); })),
              0);
  }
  Start();
  EXPECT_EQ(service_->players().UidOfSign(sign), 0);
  EXPECT_TRUE(PunishmentOf(*service_, snow, Forbidden::SignIn));
  // One second may not have passed yet after the restart, so this waits for the mute to end. The
  // check on the next line comes after that wait, when the short mute of the other player has had
  // its time too.
  EXPECT_TRUE(TestPlayer::Until([&] { return !PunishmentOf(*service_, pine, Forbidden::Chat); }));
  EXPECT_TRUE(PunishmentOf(*service_, white, Forbidden::Chat)) << "a shorter one ends no longer one";
  TestPlayer caller(*service_, pine), moderator(*service_, Uid("moderator"));
  ASSERT_TRUE(caller.Connect() && moderator.Connect());
  // An empty request is enough, since the bar on calling is looked at before the content.
  EXPECT_EQ(Result(caller, MTID_GM_USER_COMPLAINT_REQUEST, UserComplaintRequest()), kNoPrivilege);

  GmGetOpLogRequest search;
  search.set_player_uid(pine);
  // The end lies a day ahead, so that entries made just now fall within the search.
  search.set_end_time(QDateTime::currentSecsSinceEpoch() + 86400);
  // The same player was also barred from calling; the filter leaves that entry out, hence the
  // single one expected.
  search.add_op(GM_OP_MUTE);
  search.set_count(512);
  const auto log = moderator.Ask<GmGetOpLogResponse>(ConstCfg::GM_SVR, MTID_GM_GET_OP_LOG, search);
  ASSERT_EQ(log.total_count(), 1);
  EXPECT_EQ(log.logs(0).reason(), "骂人");
}

TEST_F(Moderators, ABannedPlayerIsToldWhyAndServedNothing) {
  TestPlayer moderator(*service_, Uid("moderator")), snow(*service_, Uid("snow"));
  ASSERT_TRUE(moderator.Connect() && snow.Connect());
  EXPECT_EQ(Result(moderator, MTID_GM_FORBID_LOGIN, Ban(snow.uid)), 0);
  // The player is put out some time after the ban was answered, so the test waits for it.
  EXPECT_TRUE(TestPlayer::Until([&] { return !service_->IsOnline(snow.uid); }));
  const auto isTold = [](TestPlayer& player) {
    const auto notice = player.Next<FGW::KickOutNotify>(ConstCfg::SVR_TYPE_FGW, FGW::MID_KICKOUT_NOTIFY);
    return notice.op_code() == ConstCfg::EC_ACCOUNT_PLAYER_LOGIN_FORBID &&
           QString::fromStdString(notice.reason_phrase()).contains("封号");
  };
  EXPECT_TRUE(isTold(snow));

  // A sign made during the ban is worth nothing either.
  EXPECT_EQ(service_->players().UidOfSign(service_->players().NewSign(snow.uid)), 0);
  TestPlayer again(*service_, snow.uid);
  again.SignIn();
  // The request follows the sign-in at once, without waiting for its outcome, to see whether
  // anything is served in between.
  again.Send(ConstCfg::GM_SVR, MTID_GM_GET_PERMISSION, GmGetPermissionRequest());
  EXPECT_TRUE(isTold(again));
  // That no answer comes can't be proved, so the test gives it a short while. It runs after the
  // notice has arrived, when an answer would be due.
  EXPECT_FALSE(TestPlayer::Until([&] { return again.Has(ConstCfg::GM_SVR, MTID_GM_GET_PERMISSION); }, 200));
}

TEST_F(Moderators, CallsFromGamesThatAreOverKeepNobodyFromCalling) {
  TestPlayer caller(*service_, Uid("moon")), moderator(*service_, Uid("moderator"));
  ASSERT_TRUE(caller.Connect() && moderator.Connect());
  UserComplaintRequest call;
  call.set_uid(caller.uid);
  for (int i = 0; i < 8; ++i) {
    // Halving gives the rooms 0, 0, 1, 1, 2, 2, 3, 3. The second call of each pair matches the
    // first in room and reason, so it is answered with 0 but not stored.
    call.mutable_room_key()->set_room_id(i / 2);  // each comes twice, as after a lost answer
    call.set_reason("2对手骂人");
    EXPECT_EQ(Result(caller, MTID_GM_USER_COMPLAINT_REQUEST, call), 0);
  }
  // Eight calls leave four complaints. None of their rooms has a running game, so none counts as
  // open.
  EXPECT_EQ(moderator
                .Ask<GmGetComplaintListResponse>(ConstCfg::GM_SVR, MTID_GM_GET_COMPLAINT_LIST,
                                                 GmGetComplaintListRequest())
                .complaints_size(),
            4);
}

TEST_F(Moderators, EveryGameOfARoomHasItsLog) {
  TestPlayer moderator(*service_, Uid("moderator")), moon(*service_, Uid("moon")),
      tengen(*service_, Uid("tengen"));
  ASSERT_TRUE(moderator.Connect() && moon.Connect() && tengen.Connect());
  GameRoom::Setup setup;
  setup.players = {moon.uid, tengen.uid};
  setup.rule.set_boardsize(9);
  setup.rule.set_jushi_time(60);
  const auto room = GameServer::Of(*service_).Open(setup);
  const auto [one, two] = std::pair(room->SeatOf(setup.players[0]), room->SeatOf(setup.players[1]));
  // The key is read at every call, so after a rematch the same function asks for the log of the
  // new game.
  const auto log = [&] {
    room->Flush();
    GmGetRoomLogRequest request;
    *request.mutable_room_key() = room->Key();
    const auto answer =
        moderator.Ask<GmGetRoomLogResponse>(ConstCfg::GM_SVR, MTID_GM_GET_ROOM_LOG_REQUEST, request);
    QStringList lines;
    for (const LogInfo& line : answer.log_list())
      lines += QString::fromStdString(line.log_msg()).mid(9);  // after the time
    return lines;
  };
  // The pause is longer than a second so that the start can give the room a key with another
  // creation time. The log must then be found under the new key.
  QThread::msleep(1100);  // the players' clients are slow: the game starts in another second
  room->Ready(*one);
  room->Ready(*two);
  // Exactly one line is expected: opening the room writes none, and the start comes with no stones
  // on the board.
  EXPECT_EQ(log(), QStringList{u"第0手：对局开始"_s});
  room->Resign(*one, {});
  // The resignation adds one line, for the end of the game.
  EXPECT_EQ(log().size(), 2);
  room->AskRematch(*one, {});
  proto::game::ContinueGameAnswerRequest yes;
  yes.set_accept(true);
  room->AnswerRematch(*two, yes);
  // The rematch begins with a log of its own, and the two lines of the first game stay under the
  // old key.
  EXPECT_EQ(log(), QStringList{u"第0手：对局开始"_s});
}

}  // namespace
