/*
 * Builds the question library's requests and passes them to the gateway channel under a single
 * server type. Three templates fill in the fields that a group of requests has in common; the
 * public methods add what is particular to them and choose the message id. No reply is read here,
 * and the one piece of shared state written is the fetch count in LADDataList.
 */
#include "problems/legacy/lad_commands.h"

#include "board/formats/csgf.h"
#include "board/problems/lad_room.h"
#include "board/rooms/room_manage.h"
#include "foundation/config/game_define.h"
#include "foundation/session.h"
#include "net/gateway/channel_mgr.h"
#include "net/messages/constcfg.pb.h"
#include "problems/messages/problems.pb.h"
#include "problems/question_library/lad_records.h"
#include "state/user_info_data.h"

namespace {

// Who puts the problem up, and the problem. Each kind of request has its own fixed membership.
template <class Request>
Request SharedProblem(int memberType, int memberEndDate) {
  // The user and the current problem room must both exist before the call, as they are used
  // without a test.
  const User& self = *UserInfoData::Inst().Self;
  Request request;
  // This refers to the part inside the request, so the setters below fill the request itself.
  proto::LdPlayerUser& player = *request.mutable_player_info();
  player.set_uid(self.uid);
  player.set_nickname(self.userName.toStdString());
  player.set_grade(self.grade_old);
  player.set_client_type(self.ClientType);
  player.set_member_type(memberType);
  player.set_member_end_date(memberEndDate);
  player.set_country(self.country);
  player.set_gender(self.gender);
  player.set_mb_chathead_adr(self.platalbumUrl.toStdString());
  const std::shared_ptr<LADRoom> room = RoomManage::Inst().GetLADRoom();
  // The problem is turned into text at this moment, so later changes in the room don't reach the
  // request.
  request.set_sgf_data(CSGF::LadToString(room->GetChessData(), room->Game()).toStdString());
  return request;
}

// The open requests are separate message types that share these setters, hence a template. The
// caller has to name the type, since it can't be deduced from the arguments.
template <class Request>
Request ToOpenShared(quint32 item, int answersAPage) {
  Request request;
  request.set_uid(Session::Inst().uid);
  request.set_item_id(item);
  request.set_answer_page_itemnum(answersAPage);
  return request;
}

// Serves the requests that are about one question; some callers add fields, others send the id
// alone.
template <class Request>
Request AboutQuestion(int id) {
  Request request;
  request.set_ques_id(id);
  return request;
}

}  // namespace

// All requests of this class pass through here, so the server type is chosen in one place.
void LADCommands::SendNewFgwMessage(int messageId, const google::protobuf::MessageLite& request) {
  ChannelMgr::Inst().SendFGWChannelMsg(messageId, request, ConstCfg::SVR_TYPE_LD_SVR);
}

void LADCommands::LdqInitReq() {
  SendNewFgwMessage(proto::MID_CS_LDQ_INIT, proto::LdqInitReq());
}

void LADCommands::LdMakeAQuestionReq(int reward_quorum, quint64 reward_amount) {
  // The membership values are fixed for this kind of request and are not read from the user; the
  // other two kinds pass 1, 1 and 1, 2.
  auto request = SharedProblem<proto::LdMakeAQuestionReq>(0, 0);
  request.set_reward_quorum(reward_quorum);
  request.set_reward_amount(reward_amount);
  SendNewFgwMessage(proto::MID_CS_MAKE_A_QUESTION, request);
}

void LADCommands::LdMakeAPSQuestionReq() {
  auto request = SharedProblem<proto::LdMakeAPSQuestionReq>(1, 1);
  // SharedProblem fills in the picture address for every kind, so it has to be removed afterwards
  // for this one.
  request.mutable_player_info()->clear_mb_chathead_adr();
  SendNewFgwMessage(proto::MID_CS_MAKE_A_PSQUESTION, request);
}

void LADCommands::LdMakeQBQuestionReq(quint32 qb_item_id, int reward_quorum, quint64 reward_amount) {
  auto request = SharedProblem<proto::LdMakeQBQuestionReq>(1, 2);
  request.set_qb_item_id(qb_item_id);
  request.set_reward_quorum(reward_quorum);
  request.set_reward_amount(reward_amount);
  SendNewFgwMessage(proto::MID_CS_MAKE_QB_QUESTION, request);
}

void LADCommands::OpenAMakeQuestionReq(quint32 item_id, int answer_page_itemnum) {
  SendNewFgwMessage(proto::MID_CS_OPEN_ONE_MQUESTION,
                    ToOpenShared<proto::OpenAMakeQuestionReq>(item_id, answer_page_itemnum));
}

void LADCommands::OpenAPSQuestionReq(quint32 itemid, int answer_page_itemnum) {
  SendNewFgwMessage(proto::MID_CS_OPEN_ONE_PSQUESTION,
                    ToOpenShared<proto::OpenAPSQuestionReq>(itemid, answer_page_itemnum));
}

// Takes a signed id, unlike the other two, and converts it for the shared template: 7 stays 7,
// while -1 would become 4294967295.
void LADCommands::OpenAQBQuestionReq(int item_id, int answer_page_itemnum) {
  SendNewFgwMessage(
      proto::MID_CS_OPEN_ONE_QBQUESTION,
      ToOpenShared<proto::OpenAQBQuestionReq>(static_cast<quint32>(item_id), answer_page_itemnum));
}

void LADCommands::FetchRequestReq(int num, int grade) {
  constexpr int kProblemsAFetch = 12, kMessenger = 2;
  const LoginInfo& login = Session::Inst().info;
  // The number given by the caller travels in the question id field.
  auto request = AboutQuestion<proto::FetchRequest>(num);
  // The assignment stores 12 in LADDataList and passes the same value to the request, so the two
  // can't differ.
  request.set_count(LADDataList::Inst().count = kProblemsAFetch);
  request.set_grade(grade);
  // Account type 2 takes one app id and every other type takes the other; the open id and the
  // token below come from the same login.
  request.set_appid(
      (login.AccountType == kMessenger ? GameDefine::ParloAppId() : GameDefine::XJAppId()).toStdString());
  request.set_openid(login.OpenId.toStdString());
  request.set_access_token(login.accessToken.toStdString());
  SendNewFgwMessage(proto::MID_CS_FETCH_EXAM_LIST, request);
}

void LADCommands::SubmitAnswerReq(int ques_id, int star) {
  auto request = AboutQuestion<proto::Submitanswer>(ques_id);
  request.set_stars(star);
  // The grade is the user's own at the time of sending, whereas FetchRequestReq takes it from its
  // caller.
  request.set_grade(UserInfoData::Inst().Self->grade_old);
  SendNewFgwMessage(proto::MID_CS_SUBMIT_ANSWER, request);
}

void LADCommands::UpdownQuesReq(int ques_id, int direction) {
  auto request = AboutQuestion<proto::UpdownquesReq>(ques_id);
  request.set_direction(direction);
  SendNewFgwMessage(proto::MID_CS_UPDOWN_EXAM, request);
}

void LADCommands::SeeAnswerReq(int ques_id) {
  SendNewFgwMessage(proto::MID_CS_SEE_ANSWER, AboutQuestion<proto::SeeAnswerRequest>(ques_id));
}

void LADCommands::BeginAnswerReq(int ques_id) {
  SendNewFgwMessage(proto::MID_CS_BEGIN_ANSWER_NOTIFY, AboutQuestion<proto::BeginAnswer>(ques_id));
}
