/*
 * Runs the search for an opponent: showing the view sends a request and starts a countdown, and
 * the countdown, the server's reply or an event decides how it ends. OnShow stores the field and
 * the kind of hall, which the request, the texts and a repeated search then read. When the time
 * runs out, Update withdraws the request and asks the player, who either searches again or closes
 * the view. A refused request, a started game, a broken-off match and the cancel button all lead
 * to CloseSelf, and OnHide withdraws the request.
 */
#include "game/view/ui_match_game_view.h"

#include <array>

#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "foundation/config/game_config_mgr.h"
#include "game/manager/game_svr_mgr_command.h"
#include "game/quality.h"
#include "game/session/game_result_data.h"
#include "game/talk.h"
#include "net/messages/error.pb.h"
#include "problems_versus/matching/lad_svr_command.h"

namespace {

// The one field that StartMatching sends through LADSvrCommand, unless the configured list names
// it, since IsOpen is tested first.
constexpr int kVersusField = 201;

QString Line(const char16_t* format, const QVariant& value) {
  return FillPlaceholders(QString::fromUtf16(format), Args{value});
}

// Some fields are open to everybody, others one after the other by the configuration.
bool IsOpen(int field) {
  // 105 and 106 pass even with an empty list.
  const std::vector<int>& listed = GameConfigMgr::Inst().GrayGameChoiceSceneList;
  return field == 105 || field == 106 || std::find(listed.begin(), listed.end(), field) != listed.end();
}

}  // namespace

void UIMatchGameView::Create() {
  // These four receive strings with <color> or <b> tags.
  for (UIText* text : {textInfo_1, textInfo_2, textInfo_3, textMatchingTip}) text->SetRich(true);
  btnCancel->OnClick(this, [this] { CloseSelf(); });
  UIBase::Create();
}

void UIMatchGameView::RegEvents() {
  UIBase::RegEvents();
  Msgs& msgs = Msgs::Inst();
  msgs.Reg(eEventType::AutoInviteResponse, this, &UIMatchGameView::OnAutoInviteResponse);
  msgs.Reg(eEventType::NOTFIY_GAME_START, this, &UIMatchGameView::OnClose);
  msgs.Reg(eEventType::OnQueryGameSvrMgrLock, this, &UIMatchGameView::OnManagerIsBack);
  msgs.Reg(eEventType::MatchBreakOff, this, &UIMatchGameView::OnClose);
}

void UIMatchGameView::OnShow(const Args& args, bool isResume) {
  UIBase::OnShow(args, isResume);
  isHidden_ = false;
  // Without a field in the arguments the previous one stays, so playTypeInfo is not replaced by
  // null; the kind likewise falls back to its current value.
  if (const auto info = Arg<std::shared_ptr<PlayTypeItem::PlayTypeInfo>>(args, 0)) playTypeInfo = info;
  choiceSceneType = Arg<Kind>(args, 1, choiceSceneType);
  matchTimer.ResetTimer(60);
  isTiped = false;
  StartMatching();
  // Has to follow the reset to 60, because SetTexts gives the timer another length for
  // SihuoTiScene.
  SetTexts();
}

void UIMatchGameView::OnHide() {
  UIBase::OnHide();
  // Set before the calls below, so that a CloseSelf they might set off does nothing.
  isHidden_ = true;
  CancelMatching();
  Fire(eEventType::HIDE_DIALOG_GAMEMATCH_SCENE);  // the question whether to go on goes along
}

void UIMatchGameView::CloseSelf() {
  // Several events can ask for closing; once OnHide has run, further calls are dropped.
  if (!isHidden_) UIManager::Inst().HideUI(this);
}

// --- matching ---

void UIMatchGameView::StartMatching() {
  Quality::Mark({{Quality::Matching, Quality::MatchEventStar, Quality::Starts}});
  const int field = playTypeInfo->SceneID;
  if (IsOpen(field)) {
    GameSvrMgrCommand::Inst().ReqAutoMatching(field);
    // MatchAgain takes the field from here, and SetDescription reads the PlayingType kept in the
    // same object.
    GameResultData::Inst().SceneId = field;
    GameResultData::Inst().PlayTypeInfo = playTypeInfo;
  } else if (field == kVersusField) {
    LADSvrCommand::Inst().AutoMatchRequest(field);
  }
}

// The view does not record which service took the request, so both are told.
void UIMatchGameView::CancelMatching() {
  GameSvrMgrCommand::Inst().ReqExitMatching();
  LADSvrCommand::Inst().CancelAutoMatchRequest();
}

void UIMatchGameView::MatchAgain() {
  if (choiceSceneType == Kind::SihuoTiScene) {
    LADSvrCommand::Inst().AutoMatchRequest(playTypeInfo->SceneID);
  } else {
    GameSvrMgrCommand::Inst().ReqAutoMatching(GameResultData::Inst().SceneId);
  }
  // Timer and flag go back together: with isTiped still true, the next timeout would pass without
  // a question.
  matchTimer.ResetTimer(60);
  isTiped = false;
}

void UIMatchGameView::OnManagerIsBack(const Args& args) {
  const bool hasGame = Arg<int>(args, 0) == 0;
  // The exchange comes first and clears the flag whatever the other conditions say, so one
  // reconnect leads to at most one new search. No search starts if the player is in a game, is
  // being asked already or has left the view.
  if (std::exchange(isForgotten_, false) && !hasGame && !isTiped && !isHidden_) MatchAgain();
}

void UIMatchGameView::Update() {
  UIBase::Update();
  if (matchTimer.Ticking(FrameLoop::kStep)) {
    textMatchingTip->SetText(
        Line(u"正在为你匹配对手 <b>{0}</b> 秒", static_cast<int>(matchTimer.RemainTime())));
  } else if (!isTiped) {
    // Set at once, since Update runs again while the question is open and would otherwise ask anew
    // each time.
    isTiped = true;
    CancelMatching();
    AskWhetherToGoOn();
  }
}

void UIMatchGameView::AskWhetherToGoOn() {
  UIManager::Inst().ShowCommonTipSmall({.type = TipData::TipType::CommitCancel,
                                        .content = u"匹配超时，是否要重新匹配？"_s,
                                        .actionCommit = Guarded(this, [this] { MatchAgain(); }),
                                        .actionCancel = Guarded(this, [this] { CloseSelf(); }),
                                        .closeEvent = EventName(eEventType::HIDE_DIALOG_GAMEMATCH_SCENE)});
}

void UIMatchGameView::OnAutoInviteResponse(const Args& args) {
  const auto reply = Arg<std::shared_ptr<const proto::room::AutoInviteResponse>>(args, 0);
  // Comes before the null check, so the ring goes away even without a usable reply.
  UIManager::Inst().HideLoadRing();
  if (!reply) return;
  if (reply->result() == proto::error::NEC_PLAYER_ALREADY_IN_GAME) {
    // Perhaps by this very search, before a link broke: then the game shows in a moment.
    UIManager::Inst().ShowCommonTipSmall({.content = u"正在对局中，无法开始对局匹配"_s,
                                          .closeEvent = EventName(eEventType::NOTFIY_GAME_START)});
    GameSvrMgrCommand::Inst().QueryLockInfo();  // leads back into it
    return CloseSelf();
  }
  if (reply->result() != 0) {
    InfoTip(reply->result() == proto::error::NEC_FIELD_NEED_MONEY_NOT_ENOUGH
                ? u"金币数量不足(胜负金币 + 门票)"_s
                : u"自动申请匹配错误: %1"_s.arg(reply->result()));
    return CloseSelf();
  }
  if (!reply->has_playing_type()) return;
  GameResultData::Inst().PlayingType = reply->playing_type();
  SetDescription();
}

// --- the field in words ---

void UIMatchGameView::SetTexts() {
  const PlayTypeItem::PlayTypeInfo& field = *playTypeInfo;
  // The basic time is stored in seconds and shown in minutes: 600 becomes 10.
  const std::array<QString, 3> clock = {Line(u"基础时间：<color=#cd5b1a>{0} </color>分", field.JuShi / 60),
                                        Line(u"读秒：<color=#cd5b1a>{0} </color>秒", field.DuMiao),
                                        Line(u"超时：<color=#cd5b1a>{0} </color>次", field.OverTimeCount)};
  std::array<QString, 3> lines;
  switch (choiceSceneType) {
    case Kind::New_Board_19:
    case Kind::New_Board_9_13:
    case Kind::Board9_13_Grade_1:
    case Kind::Board9_13_Grade_new:
      textTitle->SetText(choiceSceneType == Kind::New_Board_19 ? u"19路对局"_s : u"9/13路"_s);
      lines = clock;
      break;
    case Kind::SihuoTiScene:
      textTitle->SetText(u"死活题"_s);
      matchTimer.ResetTimer(GameConfigMgr::Inst().NewFGWMatchingWaitingTime);
      lines = {Line(u"共：<color=#cd5b1a>{0} </color>题", field.TotalNum),
               Line(u"读秒：<color=#cd5b1a>{0} </color>秒", field.TimePerQuestion),
               Line(u"最多：<color=#cd5b1a>{0} </color>人", field.MaxPlayer)};
      break;
    case Kind::FlyCut:
      textTitle->SetText(u"九路飞刀"_s);
      lines = clock;
      // With Win filled in, stakes, ticket and duration replace the clock lines; otherwise the
      // clock stays.
      if (!field.Win.isEmpty())
        lines = {Line(u"胜负：<color=#cd5b1a>{0}</color>", field.Win),
                 Line(u"门票：<color=#cd5b1a>{0} </color> 金币", field.Pay),
                 Line(u"用时：{0} ", field.UseTime)};
      break;
    // Other kinds keep the title they had, and their three lines come out empty.
    default:
      break;
  }
  UIText* const texts[] = {textInfo_1, textInfo_2, textInfo_3};
  for (size_t i = 0; i < lines.size(); ++i) texts[i]->SetText(lines[i]);
  SetDescription();
}

// Later assignments win: for SihuoTiScene and FlyCut the kind of hall overrides the playing type.
// SetTexts calls this on opening, and OnAutoInviteResponse again once the reply has brought a
// playing type.
void UIMatchGameView::SetDescription() {
  constexpr int kGradeGame = 1, kFriendlyGame = 2;
  const int type = GameResultData::Inst().PlayingType;
  QString text;
  if (type == kGradeGame) text = u"升降级"_s;
  if (type == kFriendlyGame) text = u"友谊赛"_s;
  if (choiceSceneType == Kind::SihuoTiScene) text = u"死活题对战"_s;
  if (choiceSceneType == Kind::FlyCut) text = playTypeInfo->TitleDes;
  textDes->SetText(text);
}
