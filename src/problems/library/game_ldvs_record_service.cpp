/*
 * Sends the requests about the player's problem library and turns the replies into changes of the
 * library data, the record counters and events for the screens. Most requests go straight to the
 * channel, but favourites and answers go through ProblemReports, and their handlers can use the
 * report that comes back as context. The service logs a message, stops at a failed result, handles
 * those two kinds itself and leaves the rest to a table.
 */
#include "problems/library/game_ldvs_record_service.h"

#include "engine/literals.h"
#include "foundation/log.h"
#include "game/talk.h"
#include "net/gateway/channel_mgr.h"
#include "net/gateway/reply_table.h"
#include "net/messages/constcfg.pb.h"
#include "problems/library/grinder_question_bank_data.h"
#include "problems/library/lad_choice_data.h"
#include "problems/problem_reports.h"

namespace ldvs_record = proto::game_ldvs_record;

namespace {

using LibraryChange = ProblemReports::Report;

void SendToLibrary(int id, const google::protobuf::MessageLite& request) {
  ChannelMgr::Inst().SendFGWChannelMsg(id, request, ConstCfg::SVR_TYPE_GAME_LDVS_RECORD);
}

GrinderQuestionBankData& OwnLibrary() {
  return GrinderQuestionBankData::Inst();
}

// The reply types differ, so this is a template; the reply only has to be one that ResultText()
// accepts.
template <class Reply>
void LogLibraryRefusal(const QString& what, const Reply& reply) {
  Log::Error(what + u" error, errorcode:"_s + ResultText(reply));
}

void OnRecordPushed(const ldvs_record::GetRecordInfoResponse& reply) {
  if (!Succeeded(reply)) return;
  // The counters are set before the event, so that a listener that reads them finds the new
  // values.
  LADChoiceData::Inst().mChampionNum = reply.win_count();
  LADChoiceData::Inst().mAnsweredNum = reply.did_exercise_count();
  Fire(eEventType::SHOW_LAD_RECORD_INFO, Shared(reply));
}

void OnRecordInfo(const ldvs_record::GetRecordInfoResponse& reply) {
  // A reply to a request is handled just like a pushed record, except that a refusal is logged,
  // where the push handler drops it silently.
  Succeeded(reply) ? OnRecordPushed(reply) : LogLibraryRefusal(u"StateReportResponse"_s, reply);
}

void OnLibraryPage(const ldvs_record::GetExerciseByTypeResponse& reply) {
  if (reply.result() != 0) return LogLibraryRefusal(u"StateReportResponse"_s, reply);
  OwnLibrary().AddQuestionListByType(reply.type(), reply.page(), reply.question_size(),
                                     {reply.question().begin(), reply.question().end()});
  // Fired once the page is in the library, so that a listener can read the list straight away.
  Fire(eEventType::GRINGDER_STUDY_LIST_UPDATE_BY_TYPE, MakeArgs(reply.type()));
}

// On success the server's own value is stored. On a refusal the report is needed to undo the
// change: a refused request to add a favourite has isYes true, so the problem is set back to
// false.
void OnFavorite(const ldvs_record::FavoriteExerciseResponse& reply, const LibraryChange* change) {
  if (Succeeded(reply)) {
    OwnLibrary().UpdateQuestionListByEidStatus(reply.eid(), reply.favorite() == ldvs_record::FAVORITE);
    return;
  }
  LogLibraryRefusal(u"FavoriteExerciseResponse"_s, reply);
  // Without the report it isn't known which problem to set back, so the refusal is only logged.
  if (!change) return;
  OwnLibrary().UpdateQuestionListByEidStatus(change->eid, !change->isYes);  // the screen was ahead
  // The problem may stand in either list, so the screens of both are told to redraw.
  for (const int type : {ldvs_record::TYPE_DID_EXERCISE, ldvs_record::TYPE_WRONG_EXERCISE})
    Fire(eEventType::GRINGDER_STUDY_LIST_UPDATE_BY_TYPE, MakeArgs(type));
}

void OnLibraryAnswer(const ldvs_record::AnswerResponse& reply, const LibraryChange* change) {
  if (!Succeeded(reply)) return LogLibraryRefusal(u"AnswerResponse"_s, reply);
  // Only a right answer takes the problem off the wrong list. Without a report the list stays as
  // it is, but the event below is still fired.
  if (change && change->isYes) OwnLibrary().DeleteQuestionInfoByEidFromWrongList(change->eid);
  Msgs::Inst().Fire(GameLdvsRecordService::kAnswered);
}

void OnViewedAnswers(const ldvs_record::GetRemainViewAnswerCountResponse& reply) {
  // The list is replaced, not added to; a refused reply leaves the old one in place.
  if (Succeeded(reply))
    OwnLibrary().ShowedAnswerList = {reply.viewed_eid().begin(), reply.viewed_eid().end()};
}

void OnLibraryAnswerViewed(const ldvs_record::ViewAnswerResponse& reply) {
  constexpr int kNoViewLeft = 2;
  // The tip comes with the reply that uses up the last view: a remaining count of 1 stays silent,
  // 0 fires it.
  if (Succeeded(reply) && reply.remain_count() <= 0)
    Fire(eEventType::GRINDER_QUESTION_STUDYING_TIP_NOTIFY, MakeArgs(kNoViewLeft));
}

// Favourites and answers are left out on purpose, as their handlers also take the report, which
// the table's handlers don't receive.
ReplyTable LibraryReplies() {
  constexpr int kRecordPushed = 1007;
  ReplyTable table;
  table.On(ldvs_record::LDVS_GET_RECORD, OnRecordInfo);
  table.On(kRecordPushed, OnRecordPushed);
  table.On(ldvs_record::LDVS_GET_EXERCISE_BY_TYPE, OnLibraryPage);
  table.On(ldvs_record::LDVS_GET_REMAIN_VIEW_ANSWER_COUNT, OnViewedAnswers);
  table.On(ldvs_record::LDVS_VIEW_ANSWER, OnLibraryAnswerViewed);
  return table;
}

}  // namespace

void GameLdvsRecordCommand::GetLADRecordInfoRequest() {
  SendToLibrary(ldvs_record::LDVS_GET_RECORD, ldvs_record::GetRecordInfoRequest());
  Log::Info(u"GetLADRecordInfoRequest Sended============================"_s);
}

void GameLdvsRecordCommand::FetchQuestionRequest(int listType, int page) {
  ldvs_record::GetExerciseByTypeRequest request;
  request.set_page(page);
  // The page size is the library's own constant, so page numbers mean the same to the request and
  // to the lists.
  request.set_count(GrinderQuestionBankData::countOfPage);
  request.set_type(listType);
  SendToLibrary(ldvs_record::LDVS_GET_EXERCISE_BY_TYPE, request);
}

void GameLdvsRecordCommand::CollectQuestion(qint64 eid, ldvs_record::FavoriteType favorite) {
  ldvs_record::FavoriteExerciseRequest request;
  request.set_eid(static_cast<int>(eid));
  request.set_favorite(favorite);
  ProblemReports::Inst().Give(ConstCfg::SVR_TYPE_GAME_LDVS_RECORD, ldvs_record::LDVS_FAVORITE, request,
                              favorite == ldvs_record::FAVORITE);
}

// The place in the wrong list is noted before the report goes out, because the reply to a right
// answer removes the problem from that list.
void GameLdvsRecordCommand::DoQuestionResultRequest(bool correct, qint64 eid) {
  // Solved a second time, the problem has left the list already, and its old place must be kept.
  if (std::ranges::count(OwnLibrary().WrongQuestionList, eid, &ldvs_record::QuestionInfo::eid) > 0)
    OwnLibrary().SetCurWrongIndex(eid);
  ldvs_record::AnswerRequest request;
  request.set_eid(static_cast<int>(eid));
  request.set_is_correct(correct);
  // The report carries whether the answer was right, which OnLibraryAnswer needs, as it takes
  // neither the problem nor the verdict from the reply.
  ProblemReports::Inst().Give(ConstCfg::SVR_TYPE_GAME_LDVS_RECORD, ldvs_record::LDVS_ANSWER, request,
                              correct);
}

void GameLdvsRecordCommand::GetRemainViewAnswerCountRequest() {
  SendToLibrary(ldvs_record::LDVS_GET_REMAIN_VIEW_ANSWER_COUNT,
                ldvs_record::GetRemainViewAnswerCountRequest());
}

void GameLdvsRecordService::GameLdvsRecordServiceProcess(int result, int messageId, const QByteArray& body,
                                                         const RequestContext& context) {
  // Built at the first message and kept from then on.
  static const ReplyTable table = LibraryReplies();
  // The handlers receive a bare pointer, so this has to live until they return. It may be empty,
  // and they test for that.
  const auto change = context.As<LibraryChange>();
  const QString line = u"GameLdvsRecordService GameLdvsRecordServiceProcess msgID: %1"_s.arg(messageId);
  // A failed result ends here with a line in the log: no handler runs, so the library and the
  // counters stay as they were and no event is fired.
  if (result != 0) {
    const QString name = QString::fromStdString(ldvs_record::LDVSGameMessageID_Name(messageId));
    return Log::Error(line + u" proto: %1 result: %2"_s.arg(name).arg(result));
  }
  Log::Info(line + u" result: 0"_s);
  if (messageId == ldvs_record::LDVS_FAVORITE) {
    using Reply = ldvs_record::FavoriteExerciseResponse;
    // A body that can't be decoded is handed on as an empty reply, so the handler runs in any
    // case.
    OnFavorite(NetMessage::DecodeProto<Reply>(body).value_or(Reply()), change.get());
  } else if (messageId == ldvs_record::LDVS_ANSWER) {
    using Reply = ldvs_record::AnswerResponse;
    OnLibraryAnswer(NetMessage::DecodeProto<Reply>(body).value_or(Reply()), change.get());
  } else {
    table.Handle(result, messageId, body);
  }
}
