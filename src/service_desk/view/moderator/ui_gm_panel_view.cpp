/*
 * Runs the moderators' desk and the player search that its pages share. A player gets into a
 * search either by being looked up or from the argument of OnShow, which also fills in the
 * punishment page. Giving and lifting both go through Confirm, which asks first and then hands the
 * uid to the controller. The log works by request and message: OnRecordSearch checks the fields
 * and sends, and OnOpLog fills the list when the answer comes.
 */
#include "service_desk/view/moderator/ui_gm_panel_view.h"

#include "engine/clock.h"
#include "foundation/msgs.h"
#include "players/profile/profile_service.h"
#include "service_desk/moderator/punishment_kinds.h"
#include "ui/shell/ui_pc_window_manager.h"
#include "ui/ui_manager.h"

GMPlayerSearch::GMPlayerSearch(QObject* parent) : QObject(parent) {
  SearchBtn->OnClick(this, &GMPlayerSearch::Search);
  UIDInput->OnSubmit(this, &GMPlayerSearch::Search);
  NicknameInput->OnSubmit(this, &GMPlayerSearch::Search);
  // The uid goes first in a search, so that of the last player must not stand beside a new name.
  NicknameInput->OnChange(this, [this] { UIDInput->SetText({}); });
}

void GMPlayerSearch::Search() {
  const QString uid = UIDInput->Text().trimmed(), name = NicknameInput->Text().trimmed();
  // A uid of "0" counts as not entered: with "0" and a name, the search goes by name.
  const bool byUid = !uid.isEmpty() && uid != u"0";
  if (!byUid && name.isEmpty()) return;
  foundUid = 0;  // or a punishment would still go to him if nobody is found now
  ProfileService::Inst().ShowUserInfoPanel(byUid ? uid : name, byUid ? DstEnum::uid : DstEnum::name,
                                           [self = QPointer(this)](const UserPtr& player) {
                                             if (self) self->SetFound(player->uid, player->userName);
                                           });
}

void GMPlayerSearch::SetFound(qint64 uid, const QString& name) {
  foundUid = uid;
  foundName = name;
  // Set silently, because an ordinary change of the name runs the handler that empties the uid
  // field.
  NicknameInput->SetTextSilently(name);
  UIDInput->SetTextSilently(uid ? QString::number(uid) : QString());
}

void GMPlayerSearch::Clear() {
  SetFound(0, {});
}

void UIGMPanelView::Create() {
  UIBase::Create();
  for (const QString& page : {u"判棋"_s, u"处罚"_s, u"解除"_s, u"查询"_s, u"记录"_s}) pages->AddTab(page);
  pages->InitActions([](int) {});
  pages->ToToggle(JudgePanel, 0);

  QStringList kinds;
  for (const PunishmentKind& kind : PunishmentKinds()) kinds += kind.word;
  MakeTpye->SetOptions(kinds);
  UnMakeTpye->SetOptions(kinds);
  MakeTpye->OnChange(this, &UIGMPanelView::OnKindChange);
  // Called by hand so that the durations and reasons fit the first kind before anything has been
  // chosen.
  OnKindChange(0);
  RoomInput->SetInteractable(false);
  MakeSureBtn->OnClick(this, &UIGMPanelView::OnPunish);
  UnMakePlayerBtn->OnClick(this, &UIGMPanelView::OnPardon);

  for (CalendarSelect* calendar : {StartCalendarSelect, EndCalendarSelect})
    calendar->SetHistoryDaysInteractable(true);
  StartCalendarSelect->InitShowTime(QDateTime(QDate(2023, 4, 1), QTime(0, 0)));
  FollowToday();
  RecordBtn->OnClick(this, &UIGMPanelView::OnRecordSearch);

  Msgs::Inst().Reg(GMPanelMsg::SC_GET_OP_LOG, this, &UIGMPanelView::OnOpLog);
  Msgs::Inst().Reg(eEventType::PC_UI_REFRESH_GM_PAGE, this, [this](const Args&) {
    for (GMPlayerSearch* search : {punished, pardoned, searched}) search->Clear();
    SupplementInput->SetText({});
    RoomInput->SetText({});
  });
}

void UIGMPanelView::InitPCPageInfo() {
  fixInfo = std::make_shared<PCPageFixInfo>(true, false, true, UIPageName::pageGM);
}

void UIGMPanelView::OnShow(const Args& args, bool isResume) {
  UIBase::OnShow(args, isResume);
  FollowToday();
  if (!HasArg<GMPanelInitDto>(args, 0)) return;
  const auto context = Arg<GMPanelInitDto>(args, 0);
  // Both tests are needed: cmp_greater_equal compares by true value, so -1 would not count as too
  // large. With a kind outside the table the desk is shown as it was left.
  if (context.PunishiType < 0 || std::cmp_greater_equal(context.PunishiType, PunishmentKinds().size()))
    return;
  control->Init(args);  // also when the panel was open already
  pages->ToToggle(MakePanel, 0);
  // A UID that is not a number becomes 0, which is nobody, and Confirm then asks for a search.
  punished->SetFound(context.UID.toLongLong(), context.UserName);
  // Silently, as OnKindChange is called next in any case, also when the kind is the same as
  // before.
  MakeTpye->SetValueSilently(context.PunishiType);
  OnKindChange(context.PunishiType);  // nothing of the last punishment stays
  inform->SetIsOn(false);
  SupplementInput->SetText(context.Reason);
  RoomInput->SetText(context.RoomKey && context.RoomKey->room_id()
                         ? QString::number(context.RoomKey->room_id())
                         : QString());
}

// --- Punishments ---

void UIGMPanelView::OnKindChange(int index) {
  const PunishmentKind& kind = PunishmentKinds().at(index);
  inform->SetVisible(kind.notice != proto::gm::GPT_UNKNOWN);
  RoomInput->SetVisible(inform->Visible());
  Span->SetOptions(kind.durations);
  Reason->SetOptions(kind.reasons);
  // With a single reason there is nothing to choose.
  Reason->SetInteractable(kind.reasons.size() > 1);
}

void UIGMPanelView::Confirm(GMPlayerSearch* search, const QString& question,
                            std::function<void(qint64)> act) {
  if (search->foundUid == 0) return UIManager::Inst().ShowCommonTipSmall({.content = u"请先搜索用户"_s});
  // The uid is fixed when the question is asked, so a search that ends while it is open cannot
  // change who is meant. Confirming empties foundUid, and a second punishment needs a new search.
  const auto confirmed = [search, act, uid = search->foundUid] {
    search->foundUid = 0;
    act(uid);
  };
  UIManager::Inst().ShowCommonTipSmall({.type = TipData::TipType::CommitCancel,
                                        .content = question.arg(search->foundName),
                                        .actionCommit = Guarded(this, confirmed)});
}

void UIGMPanelView::OnPunish() {
  // Everything but the uid is read at the press, so changes to the fields while the question is
  // open have no effect. The uid is filled in on confirmation.
  PunishPlayerDto punishment{.time = PunishmentSeconds(Span->GetCurContent()),
                             .reason = Reason->GetCurContent(),
                             .name = punished->foundName,
                             .AllRoomNotify = inform->IsOn(),
                             .type = MakeTpye->CurIndex()};
  if (!SupplementInput->Text().isEmpty())
    punishment.reason += u"。补充说明:"_s + SupplementInput->Text() + u'。';
  Confirm(punished, PunishmentKinds().at(punishment.type).question, [this, punishment](qint64 uid) mutable {
    punishment.uid = uid;
    control->MakePlayer(punishment);
  });
}

void UIGMPanelView::OnPardon() {
  // Kept for the answer, so that the question and the command concern the same kind even if the
  // drop-down is changed in between.
  const int kind = UnMakeTpye->CurIndex();
  Confirm(pardoned, PunishmentKinds().at(kind).undoQuestion,
          [this, kind](qint64 uid) { control->UnMakePlayer(uid, kind); });
}

// --- The log ---

void UIGMPanelView::FollowToday() {
  // The end moves along only while the field still shows what was last put there. Set to 23:59 on
  // the 1st and left alone, it becomes 23:59 on the 2nd; a date the moderator chose himself stays.
  if (EndCalendarSelect->inputField->Text() != endOfToday_) return;
  EndCalendarSelect->InitShowTime(QDateTime(Clock::Inst().Now().date(), QTime(23, 59)));
  // Read back from the field, so that the comparison above is with the text exactly as the
  // calendar writes it.
  endOfToday_ = EndCalendarSelect->inputField->Text();
}

void UIGMPanelView::OnRecordSearch() {
  FollowToday();
  const auto refuse = [](const QString& why) { UIManager::Inst().ShowCommonTipSmall({.content = why}); };
  const QString moderator = GM_UIDInput->Text(), player = User_UIDInput->Text();
  if (!moderator.isEmpty() && !player.isEmpty()) {
    GM_UIDInput->SetText({});
    User_UIDInput->SetText({});
    return refuse(u"网管号和用户号不可同时输入!"_s);
  }
  if (moderator.isEmpty() && player.isEmpty()) return refuse(u"输入为空"_s);
  bool isNumber = false;
  // One of the two is empty by now, so joining them gives the one that was entered: "" and "10234"
  // make 10234. A number too large for qint64 fails as well.
  const qint64 uid = (moderator + player).toLongLong(&isNumber);
  if (!isNumber) return refuse(u"请输入数字"_s);
  const auto seconds = [](const CalendarSelect* calendar) {
    QDateTime time = QDateTime::fromString(calendar->inputField->Text(), u"yyyy-MM-dd HH:mm"_s);
    // The text carries no zone. Without this it would be read in the zone of the moderator's
    // computer.
    time.setTimeZone(Clock::Inst().Zone());  // as the entries are shown
    return time.toSecsSinceEpoch();
  };
  constexpr int kToItsEnd = 59;  // the last minute counts too
  // The first argument tells whether the uid is a moderator's or a player's. An end of 23:59 is
  // sent as 23:59:59.
  PCGMCommand::Inst().RecordSearch(!moderator.isEmpty(), uid, seconds(StartCalendarSelect),
                                   seconds(EndCalendarSelect) + kToItsEnd, 0);
}

void UIGMPanelView::OnOpLog(const Args& args) {
  const auto reply = Arg<std::shared_ptr<const proto::gm::GmGetOpLogResponse>>(args, 0);
  const auto text = [](const std::string& bytes) { return QString::fromStdString(bytes).left(500); };
  std::vector<QVariantMap> rows;
  for (const proto::gm::GmOpLog& entry : reply->logs()) {
    const QString time =
        QDateTime::fromSecsSinceEpoch(entry.time(), Clock::Inst().Zone()).toString(u"yyyy-MM-dd HH:mm"_s);
    // One arg() call fills all places at once, so a "%1" inside a name or description is not taken
    // for a place to fill. Numbering starts at 0, the count of rows so far.
    QString line =
        u"--%1--：网管 %2 于 %3 对用户 %4 %5"_s.arg(QString::number(rows.size()), text(entry.gm_name()), time,
                                                    text(entry.player_name()), text(entry.desc()));
    if (!entry.reason().empty()) line += u" , 补充说明："_s + text(entry.reason());
    rows.push_back({{"text", line}});
  }
  // Set only now, so that the list does not say nothing was found before anyone has searched.
  RecordList->SetEmptyText(u"没有符合条件的记录"_s);
  RecordList->Fill(rows);
  // An answer without a total leaves the field empty instead of showing 0.
  Num->SetText(reply->has_total_count() ? QString::number(reply->total_count()) : QString());
}
