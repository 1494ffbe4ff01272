/*
 * Lets a moderator edit a player's profile, points and coins. _oldData is what the server is known
 * to hold and _newData what the controls say; saving asks about their difference and sends it on
 * consent. A save has up to three parts, kept in open_ until answered, and each success moves its
 * own part from sent_ into _oldData. An answer that times out sets isUnsure_, which keeps Save
 * disabled until OnShow receives the player's data afresh.
 */
#include "service_desk/view/moderator/ui_gm_alter_player_info_view.h"

#include "analysis/kairo_mgr_command.h"
#include "analysis/messages/kairo.pb.h"
#include "foundation/log.h"
#include "foundation/msgs.h"
#include "net/codec/net_message.h"
#include "net/gateway/fgw_net_events.h"
#include "players/profile/player_nick_manager.h"
#include "service_desk/moderator/gm_commands.h"
#include "service_desk/moderator/gm_quick_menu.h"
#include "state/user_info_data.h"
#include "ui/ui_manager.h"

void UIGMAlterPlayerInfoView::Create() {
  UIBase::Create();
  const int role = UserInfoData::Inst().Self->Role;
  _Combox_Sex->SetOptions({u"男"_s, u"女"_s});
  _Input_Sign->SetInteractable(false);
  for (UIInput* input : {_Input_Gold, _Input_Score}) {
    input->SetInteractable(role == proto::gm::ROLE_OM);
    input->SetDigitsOnly(true);
  }
  // The limits keep the conversions below in range: 15 digits fit a 64-bit number, and 9 digits,
  // at most 999,999,999, fit a 32-bit one.
  _Input_Gold->SetCharacterLimit(15);
  _Input_Score->SetCharacterLimit(9);

  _Input_UserName->OnChange(this, [this](const QString& text) { _newData.UserName = text; });
  // An emptied field means no change, not 0 coins; the points field works the same way.
  _Input_Gold->OnChange(this, [this](const QString& text) {
    _newData.Gold = text.isEmpty() ? _oldData.Gold : text.toLongLong();
  });
  _Input_Score->OnChange(
      this, [this](const QString& text) { _newData.Score = text.isEmpty() ? _oldData.Score : text.toInt(); });
  _Combox_Sex->OnChange(this, [this](int index) { _newData.Sex = index; });
  // The box reports a row, not a grade, so gradeKeys_ must keep the same order as the box's
  // options.
  _Combox_Grade->OnChange(this, [this](int index) { _newData.ChooseGrade(gradeKeys_.at(index), _oldData); });
  _List_GameRecord->OnPress(this, [this](int slot) { OnGameRecordChange(slot); });
  _Button_Name_Search->OnClick(this,
                               [this] { GMQuickMenu::OpenPanel(_Input_UserName->Text(), DstEnum::name); });
  _Button_ID_Search->OnClick(this, [this] { GMQuickMenu::OpenPanel(_Input_UserID->Text(), DstEnum::uid); });
  _Button_Save->OnClick(this, &UIGMAlterPlayerInfoView::OnSave);
  Msgs::Inst().Reg(GMAlterPanelEvent::MTID_GM_MODIFY_USER_INFO_RESULT, this,
                   &UIGMAlterPlayerInfoView::OnResult);
}

void UIGMAlterPlayerInfoView::OnShow(const Args& args, bool isResume) {
  UIBase::OnShow(args, isResume);
  // Shown without player data, the view keeps its edits and the answers it still waits for.
  if (!HasArg<GMPalyerData>(args, 0)) return;
  _oldData = _newData = Arg<GMPalyerData>(args, 0);
  // With nothing open, OnResult drops a late answer to an earlier save instead of writing sent_
  // over the data just read.
  open_.clear();
  _Button_Save->SetInteractable(true);
  isScoreKnown_ = false;
  _Input_Score->SetInteractable(false);  // until it is known, because a difference is sent
  InitValue();
  KaiRoJiFenQueryReq();
  if (std::exchange(isUnsure_, false))
    UIManager::Inst().ShowCommonTipSmall(
        {.content = u"没有收到修改结果，已重新读取玩家资料，请核对后再修改"_s});
}

void UIGMAlterPlayerInfoView::OnFGWReconnectSuccess(const Args&) {
  // After a save in doubt the player must be read again, and that may have been lost with the
  // link. Otherwise only missing points are asked for, and only if a player has been read, as Uid
  // is 0 before that.
  if (isUnsure_ && open_.empty()) return ReadAgain();
  if (_oldData.Uid && !isScoreKnown_) KaiRoJiFenQueryReq();
}

void UIGMAlterPlayerInfoView::InitValue() {
  // Set silently, or the handlers from Create would take these values for the moderator's typing.
  // The points stay blank until their own answer arrives.
  _Input_UserName->SetTextSilently(_newData.UserName);
  _Input_UserID->SetTextSilently(QString::number(_newData.Uid));
  _Input_Gold->SetTextSilently(QString::number(_newData.Gold));
  _Input_Score->SetTextSilently({});
  _Input_Sign->SetTextSilently(_newData.Sign);
  _Combox_Sex->SetValueSilently(_newData.Sex);
  InitGrades();
  InitRecord();
}

void UIGMAlterPlayerInfoView::InitGrades() {
  gradeKeys_ = GradeInfo::KeysFor(UserInfoData::Inst().Self->Role);
  if (std::ranges::count(gradeKeys_, _newData.Grade) == 0)  // one that this moderator can't give
    gradeKeys_.insert(gradeKeys_.begin(), _newData.Grade);
  QStringList grades;
  for (const int key : gradeKeys_) grades += GradeInfo::Name(key);
  _Combox_Grade->SetOptions(
      grades, static_cast<int>(std::ranges::find(gradeKeys_, _newData.Grade) - gradeKeys_.begin()));
}

void UIGMAlterPlayerInfoView::InitRecord() {
  const QString& results = _newData.Recent;
  std::vector<QVariantMap> rows;
  // Covers the longer of the results and the grade's slots. With "101", rows 0 to 2 show results,
  // row 3 is empty but can be pressed to add one, and rows after it aren't editable, so the
  // results never have a gap.
  for (int slot = 0; slot < std::max<int>(results.size(), GradeInfo::RecordSlots(_oldData.Grade)); ++slot) {
    const QString text = slot >= results.size()                ? QString()
                         : results[slot] == GMPalyerData::kWin ? u"胜"_s
                                                               : u"负"_s;
    rows.push_back({{"text", text}, {"editable", slot <= results.size()}});
  }
  _List_GameRecord->Fill(rows);
}

void UIGMAlterPlayerInfoView::KaiRoJiFenQueryReq() {
  using namespace proto::kairo;
  JiFenQueryReq request;
  request.set_uid(_oldData.Uid);
  request.set_clienttype(UserInfoData::Inst().Self->ClientType);
  KairoMgrCommand::Inst().Request(MTID_CS_JIFEN_QUERY, request, MTID_SC_JIFEN_QUERY, this,
                                  &UIGMAlterPlayerInfoView::KaiRoJiFenQueryRsp);
}

// The moderator's own points come under the same id.
void UIGMAlterPlayerInfoView::KaiRoJiFenQueryRsp(const QByteArray& body) {
  const auto reply = NetMessage::DecodeProto<proto::kairo::JiFenQueryResp>(body);
  if (reply && reply->errcode() != 0)
    return Log::Error(u"ChessBookListView KaiRoJiFenQueryRsp : rsp.errocde: %1"_s.arg(reply->errcode()));
  // The uid check also drops an answer about a player shown earlier.
  if (!reply || !reply->has_curscore() || reply->uid() != _oldData.Uid) return;
  // In this state the answer only shows that the link works again. Its points aren't used; the
  // whole player is read instead.
  if (isUnsure_ && open_.empty()) return GMQuickMenu::ReadPanelAgain(_oldData.Uid);
  _oldData.Score = _newData.Score = reply->curscore();
  isScoreKnown_ = true;
  // Points follow the coins field, which Create opened or closed by the moderator's role.
  _Input_Score->SetInteractable(_Input_Gold->Interactable());
  _Input_Score->SetTextSilently(QString::number(_newData.Score));
}

// Presses lead a slot from empty to win, to loss and back to empty. A loss with results after it
// can't be emptied alone, so the moderator is asked whether to clear from there to the end. If he
// refuses, his next press on that slot makes it a win.
void UIGMAlterPlayerInfoView::OnGameRecordChange(int slot) {
  QString& results = _newData.Recent;
  if (slot < 0 || slot > results.size()) return;
  const auto emptyFromHere = [this, slot] {
    // The count includes the slot itself: for "101" and slot 1 it is 3 - 1 = 2. It is worked out
    // when this runs, which may be only after the tip is confirmed.
    _newData.RemoveFromRecent(static_cast<int>(_newData.Recent.size()) - slot);
    InitRecord();
  };
  if (slot == results.size()) {
    _newData.AddToRecent(GMPalyerData::kWin);
  } else if (results[slot] == GMPalyerData::kWin) {
    results[slot] = GMPalyerData::kLoss;
  } else if (slot == results.size() - 1) {
    return emptyFromHere();
  } else if (std::exchange(kept_, -1) == slot) {
    // The test above has already reset kept_, so a refusal counts once, and the next time this
    // slot is a loss the question comes again.
    results[slot] = GMPalyerData::kWin;
  } else {
    return UIManager::Inst().ShowCommonTipSmall(
        {.type = TipData::TipType::CommitCancel,
         .content = u"是否将此项之后的战绩清空"_s,
         .actionCommit = Guarded(this, emptyFromHere),
         .actionCancel = Guarded(this, [this, slot] { kept_ = slot; })});
  }
  InitRecord();
}

// --- Saving ---

void UIGMAlterPlayerInfoView::OnSave() {
  UIManager& ui = UIManager::Inst();
  // The id field is also used for searching. With another id typed in, a save would still change
  // the player read before, not the one whose id is shown.
  if (_Input_UserID->Text() != QString::number(_oldData.Uid))
    return ui.ShowCommonTipSmall({.content = u"用户ID不匹配，请重新读取数据"_s});
  if (_newData.UserName.trimmed().isEmpty()) return ui.ShowCommonTipSmall({.content = u"用户名字不能为空"_s});
  const QString question = GetCompareResult(_oldData, _newData).question;
  if (question.isEmpty()) return;
  ui.ShowCommonTipSmall({.type = TipData::TipType::CommitCancel,
                         .content = question,
                         .actionCommit = Guarded(this, [this] { DoModifyPlayerInfo(); })});
}

void UIGMAlterPlayerInfoView::DoModifyPlayerInfo() {
  ModifyUserInfoDto dto = GetCompareResult(_oldData, _newData).dto;
  dto.gmuid = UserInfoData::Inst().Self->uid;
  // Typing may go on while answers are awaited, so OnResult needs a copy of what was really sent.
  sent_ = _newData;
  failed_ = false;
  // Each part is applied alone to the old data, and only one that makes a difference is awaited. A
  // new name and 250 coins instead of 100 open Profile and Money but not Score.
  for (const EditKind kind : {EditKind::Profile, EditKind::Score, EditKind::Money}) {
    GMPalyerData after = _oldData;
    after.Take(kind, sent_);
    if (!GetCompareResult(_oldData, after).question.isEmpty()) open_.insert(kind);
  }
  _Button_Save->SetInteractable(open_.empty());  // or a difference of coins would be given twice
  PCGMCommand::Inst().ModifyUserInfoRequest(dto);
}

void UIGMAlterPlayerInfoView::OnResult(const Args& args) {
  const auto kind = Arg<EditKind>(args, 0);
  const int code = Arg<int>(args, 1);
  // Ignores an answer to a part that isn't open, such as a second answer to the same one.
  if (!open_.erase(kind)) return;
  // Doubt about one part outlasts the success of the others.
  isUnsure_ |= code == FgwNetEvents::OverTime;
  _Button_Save->SetInteractable(open_.empty() && !isUnsure_);
  // Waits for the last open part, so that the reading doesn't run alongside a change still
  // awaiting its answer.
  if (isUnsure_ && open_.empty()) ReadAgain();
  if (code == FgwNetEvents::OverTime) return;
  if (code != 0) {
    // _oldData stays as it was for this part, so the next save offers the refused change again.
    failed_ = true;
    const QString what = kind == EditKind::Profile ? u"修改用户信息错误，"_s
                         : kind == EditKind::Score ? u"修改用户积分错误，"_s
                                                   : u"修改用户金币错误，"_s;
    return UIManager::Inst().ShowCommonTipSmall({.content = what + GetMsgByCode(code)});
  }
  // A new grade begins without results.
  if (kind == EditKind::Profile && sent_.Grade != _oldData.Grade && sent_.Recent == _oldData.Recent) {
    // Results edited since the save are kept; only those still equal to what was sent are cleared.
    // sent_ is cleared either way, so that _oldData takes over the empty results below.
    if (_newData.Recent == sent_.Recent) _newData.Recent.clear();
    sent_.Recent.clear();
  }
  _oldData.Take(kind, sent_);
  if (kind == EditKind::Profile) {
    PlayerNickManager::Inst().nickNameDict.remove(_oldData.Uid);  // or his old name would show all day
    InitRecord();
    Msgs::Inst().Fire(GMAlterPanelEvent::GMALTER_VIEW_REFESH_UERINFO, MakeArgs(_oldData.RecentSigns()));
  }
  // Success is reported once for the whole save, after its last part, and only if no part failed
  // or is in doubt.
  if (open_.empty() && !failed_ && !isUnsure_)
    UIManager::Inst().ShowCommonTipSmall({.content = u"操作成功"_s});
}

// A lost answer doesn't tell whether the change was made. Coins and points are sent as differences, so the
// same change once more could give them twice. The profile doesn't come over the link: read at once, it could
// overtake a change that waits at a stalled server. So the link has to answer something first.
void UIGMAlterPlayerInfoView::ReadAgain() {
  // The answer comes to KaiRoJiFenQueryRsp, which sees isUnsure_ with nothing open and then reads
  // the player.
  KaiRoJiFenQueryReq();
}

// A code without a text of its own is shown as a number, so 5 gives "错误码：5".
QString UIGMAlterPlayerInfoView::GetMsgByCode(int code) {
  if (code == 104109 || code == 104110 || code == 10009) return u"用户名昵称已存在"_s;
  if (code == 104111) return u"用户名昵称存在敏感词"_s;
  if (code == 132001) return u"无法修改认证用户战绩"_s;
  return u"错误码：%1"_s.arg(code);
}
