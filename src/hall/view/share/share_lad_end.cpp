/*
 * Fills the result card of a problem battle: title, own rank and coins, a row for each player in
 * the order of the list, then the head, name and grade of the user and a QR code of the link.
 * SharedRankRow turns a player into the map that the row pool takes. The pool is cleared first, so
 * filling the card again leaves no old rows.
 */
#include "hall/view/share/share_lad_end.h"

#include "engine/literals.h"
#include "foundation/config/game_config_mgr.h"
#include "foundation/display/ui_helper.h"
#include "foundation/language/language_manager.h"
#include "hall/share/qr_code_tool.h"
#include "http/pictures/image_loader.h"
#include "state/user_info_data.h"

namespace {

// Gives one mark per question: the stored answers, then kCurrent for the next question, then
// kAhead. With six questions and the answers 1, 2, 3 the marks are 1, 2, 3, 4, 0, 0 and
// TextRightNum is 1; with all six answered there is no current mark. Answers beyond questionCount
// are left out of the count too. A player without a rank gets an empty text, not a 0.
QVariantMap SharedRankRow(const proto::game_ldvs::PlayerStatus& player, int questionCount) {
  constexpr int kAhead = 0, kRight = 1, kCurrent = 4;
  const int answered = player.answered_status_size();
  QVariantList marks;
  for (int i = 0; i < questionCount; ++i)
    marks += i < answered ? player.answered_status(i).answer_result() : i == answered ? kCurrent : kAhead;
  return {
      {u"TextRank"_s, player.has_rank() ? QString::number(player.rank()) : QString()},
      {u"TextName"_s, UIHelper::GetNickOrUserName(player.country(), QString::fromStdString(player.username()),
                                                  QString::fromStdString(player.nickname()))},
      {u"TextGrade"_s, UIHelper::GetGradeString(player.grade())},
      {u"TextRightNum"_s, QString::number(marks.count(kRight))},
      {u"AnswerDetail"_s, marks},
      {u"isSelf"_s, player.uid() == UserInfoData::Inst().Self->uid}};
}

}  // namespace

void ShareLADEnd::Fill(const SharePanel::BattleResult& result, const QString& link) {
  const LanguageManager& texts = LanguageManager::Inst();
  textTitle->SetText(texts.GetText(u"LAD_Level_%1"_s.arg(result.level)));
  textMyRank->SetText(texts.GetText(u"LAD_End_Rank"_s, MakeArgs(result.MyOrder)));
  textAddCoin->SetText(u"+%1"_s.arg(result.AddCoin));
  // Zero or a negative amount is hidden, so "+0" is not seen.
  textAddCoin->SetVisible(result.AddCoin >= 1);
  SetFirst(result.MyOrder == 1);
  playerRankPool->Clear();
  for (const auto& player : result.playersList)
    playerRankPool->Add(SharedRankRow(player, result.questionCount));

  const User& self = *UserInfoData::Inst().Self;
  ImageLoader::Inst().SetPlayerHead(self, imgHeadLAD);
  textNameLAD->SetText(self.userName);
  textGradeLAD->SetText(UIHelper::GetGradeString(self.grade_old));
  textTipLAD->SetText(
      u"我在死活题中获得第<color=yellow>%1</color>名，快来和我一起玩吧~"_s.arg(result.MyOrder));
  codeQR->SetPicture(QRCodeTool::NormalEncodeQRCode(link, {256, 256}));
  codeQR->SetVisible(!GameConfigMgr::Inst().IsChannelID());
}
