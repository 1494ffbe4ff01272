/*
 * Opens the page of one stage term and keeps it subscribed to events whose names carry that term's
 * number. VC_ events heard here become requests to the service, and SC_ events bring its replies
 * back. Init has to set data_ before ListenToTerm reads the number from it. When a refresh brings
 * another number, the subscriptions move to it.
 */
#include "problems/stages/lad_passthrough_main_page_controller.h"

#include "engine/literals.h"
#include "foundation/display/ui_helper.h"
#include "game/talk.h"
#include "problems/stages/lad_passthrough_service.h"
#include "state/user_info_data.h"
#include "telemetry/qelog_svr_command.h"

void LadPassthroughMainPageController::LoadTermInfo(const LadTermPtr& data) {
  QelogSvrCommand::ReportSnsFlowParams(QelogSvrCommand::EPORTED_PASSTHROUGH, 1);
  UIManager::Inst().ShowUI(UIType::UILadPassthroughMainPage, MakeArgs(data), {}, QString::number(data->Term));
}

void LadPassthroughMainPageController::Init(const Args& args) {
  data_ = Arg<LadTermPtr>(args, 0, LadPassthroughData::CurTerm());
  ListenToTerm();
}

void LadPassthroughMainPageController::OnEnable() {
  LadPassthroughService::Inst().GetInfo();
}

void LadPassthroughMainPageController::ListenToTerm() {
  using enum LadPassthroughMsg;
  using Self = LadPassthroughMainPageController;
  // Must run while heardTerm_ still holds the old number: the names are built from it, so after
  // the assignment below the old registrations would stay behind.
  UnRegEvent();
  heardTerm_ = data_->Term;
  Msgs& msgs = Msgs::Inst();
  msgs.Register(EventName(VC_GET_STAGEINFO, heardTerm_), this, &Self::GetStageInfo);
  msgs.Register(EventName(SC_GET_STAGEINFO, heardTerm_), this, &Self::OpenStageInfo);
  msgs.Register(EventName(VC_START_GAME, heardTerm_), this, &Self::StartGame);
  msgs.Register(EventName(VC_START_GAME_FOR_STAGE, heardTerm_), this, &Self::StartGameForStage);
  msgs.Register(EventName(SC_REFRESHDATA, heardTerm_), this, &Self::RefrshData);
}

void LadPassthroughMainPageController::UnRegEvent() {
  using enum LadPassthroughMsg;
  for (const auto event :
       {VC_GET_STAGEINFO, SC_GET_STAGEINFO, VC_START_GAME, VC_START_GAME_FOR_STAGE, SC_REFRESHDATA})
    Msgs::Inst().UnRegister(EventName(event, heardTerm_), this);
}

void LadPassthroughMainPageController::GetStageInfo(int term, int stage) {
  auto& service = LadPassthroughService::Inst();
  data_->IsHistory ? service.GetHistoryStageInfo(term, stage) : service.GetStageInfo(term, stage);
}

void LadPassthroughMainPageController::OpenStageInfo(
    const proto::game_ld_passthough::GetStageInfoResponse& reply) {
  // For a player not enrolled with StartStage 5, only the reply for stage 5 counts as the start; a
  // StartStage of 1 never does.
  const bool isStart = !data_->IsEnRoll && data_->StartStage != 1 && reply.stage() == data_->StartStage;
  UIManager::Inst().ShowUI(UIType::UILADStageInfo,
                           Shared(reply) + MakeArgs(isStart && !data_->IsHistory, data_->IsHistory));
}

void LadPassthroughMainPageController::StartGameForStage(int term, int stage) {
  auto& service = LadPassthroughService::Inst();
  data_->IsHistory ? service.GetHistoryQuestion(term, stage) : service.GetQuestion(term, stage);
}

void LadPassthroughMainPageController::StartGame() {
  if (!data_->IsEnRoll && data_->StartStage != 1)
    InfoTip(u"当前段位：%1，初始闯关关卡：第%2关，第%2关包含1-%2关奖励~"_s
                .arg(UIHelper::GetGradeString(UserInfoData::Inst().Self->grade_old))
                .arg(data_->StartStage));
  // An enrolled player goes on at CurStage, any other begins at StartStage, which the tip above
  // has announced unless it is 1.
  LadPassthroughService::Inst().GetQuestion(data_->Term,
                                            data_->IsEnRoll ? data_->CurStage : data_->StartStage);
}

void LadPassthroughMainPageController::RefrshData(const LadTermPtr& data) {
  // A history page keeps its own term; the running term's data must not replace it.
  if (data_->IsHistory) return;
  data_ = data;
  Msgs::Inst().Send(EventName(LadPassthroughMsg::VC_REFRESHDATA, heardTerm_), data);
  // data_ may be the very object that the service has just changed in place, so the old number
  // survives only in heardTerm_. A page that listens under 7 and gets term 8 moves to 8 here.
  if (heardTerm_ == data->Term) return;
  ListenToTerm();
  if (data->IsNewTerm) InfoTip(u"第%1期闯关关卡已生成，欢迎挑战。"_s.arg(data->Term));
}
