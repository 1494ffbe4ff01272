// The line that each of the game server's messages leaves in the log, so that a game can be followed there.
#include <map>

#include "foundation/log.h"
#include "game/messages/game_clocks.pb.h"
#include "game/messages/game_mines.pb.h"
#include "game/messages/game_rematch.pb.h"
#include "game/messages/game_result.pb.h"
#include "game/messages/game_takeback.pb.h"
#include "game/session/handlers.h"

using namespace proto::game;

namespace {

using LogLine = std::function<QString(const QByteArray& body)>;

// `text` with the numbers of these fields in place of %1, %2 …
template <class M, class... Values>
LogLine LineOf(const QString& text, Values (M::*... fields)() const) {
  return [=](const QByteArray& body) {
    M message;
    message.ParsePartialFromArray(body.constData(), static_cast<int>(body.size()));
    return text.arg(QString::number(static_cast<qint64>((message.*fields)()))...);
  };
}

template <class M, class... Values>
LogLine Processed(const QString& text, Values (M::*... fields)() const) {
  return LineOf(u"Process GameMessage MsgID: "_s + text, fields...);
}

const std::map<int, LogLine>& MessageLines() {
  using Env = FetchGameEnvResponse;
  using Move = SetPieceNotify;
  using Count = CalculateAnswerNotify;
  using End = SetGameResultNotify;
  static const std::map<int, LogLine> kLines = {
      {GC_READY_REQUEST, LineOf(u"OnReady respone result: %1"_s, &GameSvrRoomMsgResponse::result)},
      {GC_START_SET_PIECE_NOTIFY,
       LineOf(u"GC_START_SET_PIECE_NOTIFY result: %1"_s, &StartSetPieceNotify::result)},
      {GC_FETCH_GAME_ENV_REQUEST, LineOf(u"GC_FETCH_GAME_ENV_RESPONSE   chessid: %1 createTime: %2"_s,
                                         &Env::chess_id, &Env::room_create_time)},
      {GC_RECONNECT_GAME_REQUEST,
       LineOf(u"GC_RECONNECT_GAME_REQUEST ReconnectGameResponse %1"_s, &ReconnectGameResponse::result)},
      {GC_SET_PIECE_REQUEST, LineOf(u"GC_SET_PIECE_RESPONSE result: %1"_s, &SetPieceResponse::result)},
      {GC_SET_PIECE_NOTIFY, Processed(u"GC_SET_PIECE_NOTIFY GC_SET_PIECE_NOTIFY  x:%1 y: %2 color: %3"_s,
                                      &Move::x, &Move::y, &Move::color)},
      {GC_SKIP_SET_PIECE_REQUEST,
       Processed(u"GC_SKIP_SET_PIECE_RESPONSE result: %1"_s, &SkipSetPieceResponse::result)},
      {GC_UNDO_SET_PIECE_REQ_REQUEST,
       Processed(u"GC_UNDO_SET_PIECE_REQ_RESPONSE result: %1"_s, &UndoSetPieceResponse::result)},
      {GC_UNDO_SET_PIECE_ANSWER_REQUEST,
       Processed(u"GC_UNDO_SET_PIECE_ANSWER_RESPONSE result: %1"_s, &UndoSetPieceAnswerResponse::result)},
      {GC_UNDO_SET_PIECE_ANSWER_NOTIFY,
       Processed(u"GC_UNDO_SET_PIECE_ANSWER_NOTIFY  accept: %1"_s, &UndoSetPieceAnswerRequest::accept)},
      {GC_CALCULATE_REQUEST, Processed(u"GC_CALCULATE_RESPONSE result: %1"_s, &CalculateResponse::result)},
      {GC_CALCULATE_CONFIRM_NOTIFY,
       Processed(u"GC_CALCULATE_CONFIRM_NOTIFY result: %1"_s, &CalculateConfirmNotify::result)},
      {GC_CALCULATE_ANSWER_REQUEST,
       Processed(u"GC_CALCULATE_ANSWER_RESPONSE result: %1"_s, &CalculateAnswerResponse::result)},
      {GC_CALCULATE_ANSWER_NOTIFY,
       Processed(u"GC_CALCULATE_ANSWER_NOTIFY type: %1 accept: %2"_s, &Count::type, &Count::accept)},
      {GC_FORCE_CALCULATE_REQUEST,
       Processed(u"GC_FORCE_CALCULATE_RESPONSE result: %1"_s, &ForceCalculateResponse::result)},
      {GC_AI_JUDGE_REQUEST, Processed(u"GC_AI_JUDGE_REQUEST result: %1"_s, &AiJudgeResponse::result)},
      {GC_DRAW_REQUEST, Processed(u"GC_DRAW_RESPONSE  result: %1"_s, &DrawResponse::result)},
      {GC_DRAW_ANSWER_REQUEST,
       Processed(u"GC_DRAW_ANSWER_RESPONSE  result: %1"_s, &DrawAnswerResponse::result)},
      {GC_DRAW_ANSWER_NOTIFY, Processed(u"GC_DRAW_ANSWER_NOTIFY   accept: %1"_s, &DrawAnswerRequest::accept)},
      {GC_JUDGMENT_FORMS_REQUEST,
       Processed(u"GC_JUDGMENT_FORMS_RESPONSE   result: %1"_s, &JudgmentFormsResponse::result)},
      {GC_JUDGMENT_FORMS_RESULT_NOTIFY,
       Processed(u"GC_JUDGMENT_FORMS_RESULT_NOTIFY   result: %1"_s, &JudgmentFormsResultNotify::result)},
      {GC_SET_GAME_RESULT_NOTIFY,
       Processed(u"GC_SET_GAME_RESULT_NOTIFY result: %1 wincolor:  %2  reason: %3 point: %4"_s, &End::result,
                 &End::winner, &End::reason, &End::points)},
      {GC_CONTINUE_GAME_REQUEST,
       Processed(u"GC_CONTINUE_GAME_REQUEST  result:  %1"_s, &ContinueGameResponse::result)},
      {GC_CONTINUE_GAME_ANSWER_REQUEST,
       Processed(u"GC_CONTINUE_GAME_ANSWER_REQUEST  result:  %1"_s, &ContinueGameAnswerResponse::result)},
      {GC_CONTINUE_GAME_RESULT_NOTIFY,
       Processed(u"GC_CONTINUE_GAME_RESULT_NOTIFY  accept:  %1"_s, &ContinueGameResultNotify::accept)},
      {GC_CONTINUE_GAME_CANCEL,
       Processed(u"GC_CONTINUE_GAME_CANCEL  result:  %1"_s, &ContinueGameCancelResponse::result)},
      {GC_FETCH_GAME_COUNTDOWN_REQUEST,
       LineOf(u"GameService GameMessage MsgID: GC_FETCH_GAME_COUNTDOWN_RESPONSE result%1"_s,
              &FetchGameCountdownResponse::result)},
      {GC_GAME_COUNTDOWN_NOTIFY, LineOf(u"GC_GAME_COUNTDOWN_NOTIFY %1"_s, &GameCountdownNotify::uid)},
      {GS_MONEY_CHANGE_NOTIFY,
       LineOf(u"GoGameMessageID.MoneyChangeNotify %1"_s, &MoneyChangeNotify::change_money)},
  };
  return kLines;
}

// Where only the arrival is worth a line, or the end of a long handler.
const std::map<int, QString> kHandledLines = {
    {GC_HEART_BEAT_REQUEST, u"GoGameMessageID.GC_HEART_BEAT_REQUEST : 0"_s},
    {GC_FETCH_GAME_ENV_REQUEST, u"GameSvrRoomMessage.GC_FETCH_GAME_ENV_RESPONSE End."_s},
    {GC_RECONNECT_GAME_REQUEST, u"GameSvrRoomMessage.GC_RECONNECT_GAME_REQUEST End."_s},
    {GC_START_SET_PIECE_NOTIFY, u"GameSvrRoomMessage.GC_START_SET_PIECE_NOTIFY ."_s},
};

// A whole game that can't be read.
template <class M>
void LogIfDamaged(const QByteArray& body, const QString& line) {
  if (!M().ParsePartialFromArray(body.constData(), static_cast<int>(body.size()))) Log::Error(MT::Game, line);
}

bool IsAboutFlyingKnife(int messageId) {
  return messageId >= 214 && messageId <= 217;
}

QString IdLine(int messageId) {
  return u"GoGameMessageID.%1 "_s.arg(QString::fromStdString(GoGameMessageID_Name(messageId)));
}

const std::map<int, QString> kTimeOutLines = {
    {GC_START_SET_PIECE_NOTIFY, u"GC_START_SET_PIECE_NOTIFY result: "_s},
    {GC_SET_PIECE_REQUEST, u"GC_SET_PIECE_RESPONSE result: "_s},
    {GC_RESUME_COUNTDOWN_NOTIFY, u"GC_RESUME_COUNTDOWN_NOTIFY result : "_s},
    {GS_MONEY_CHANGE_NOTIFY, u"GoGameMessageID.MoneyChangeNotify  : "_s},
    {GS_OP_ERROR, u"GoGameMessageID.GS_OP_ERROR overtime: "_s},
    {GC_FETCH_GAME_COUNTDOWN_REQUEST, u"GC_FETCH_GAME_COUNTDOWN_RESPONSE out of time result: "_s},
    {GC_HEART_BEAT_REQUEST, u"GoGameMessageID.GC_HEART_BEAT_REQUEST out of time : "_s},
    {GC_AI_JUDGE_REQUEST, u"GC_AI_JUDGE_REQUEST result: "_s},
    {GC_AI_JUDGE_DEBUG_REQUEST, u"GC_AI_JUDGE_DEBUG_REQUEST out of time error: "_s},
    {GC_GIVE_UP_REQUEST, u"Process GameMessage MsgID: GC_GIVE_UP_RESPONSE overtime: "_s},
    {GC_FETCH_GAME_ENV_REQUEST, u"GameSvrRoomMessage.GC_FETCH_GAME_ENV_RESPONSE result: "_s},
    {GC_RECONNECT_GAME_REQUEST, u"GameSvrRoomMessage.GC_RECONNECT_GAME_REQUEST result: "_s},
};

}  // namespace

void LogGameMessage(int result, int messageId, const QByteArray& body) {
  if (result != 0) {
    if (const auto line = kTimeOutLines.find(messageId); line != kTimeOutLines.end())
      Log::Error(MT::Game, line->second + QString::number(result));
    if (IsAboutFlyingKnife(messageId)) Log::Error(MT::Game, IdLine(messageId) + u" : %1"_s.arg(result));
    return;
  }
  if (messageId == GC_FETCH_GAME_ENV_REQUEST)
    LogIfDamaged<FetchGameEnvResponse>(body, u"GameSvrRoomMessage.GC_FETCH_GAME_ENV_RESPONSE rsp is NUll"_s);
  if (messageId == GC_RECONNECT_GAME_REQUEST)
    LogIfDamaged<ReconnectGameResponse>(body, u"GameSvrRoomMessage.GC_RECONNECT_GAME_REQUEST rsp is NUll"_s);
  if (const auto line = MessageLines().find(messageId); line != MessageLines().end())
    Log::Debug(MT::Game, line->second(body));
  if (const auto line = kHandledLines.find(messageId); line != kHandledLines.end())
    Log::Debug(MT::Game, line->second);
  if (IsAboutFlyingKnife(messageId)) Log::Info(MT::Game, IdLine(messageId));
}
