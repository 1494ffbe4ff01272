/*
 * Compares the move on view with what the AI preferred in the position before it. SwitchToHand is
 * the centre: it collects the candidates from the analysis of the previous position, shows the
 * first one and rebuilds the small board without the move on view. The toggle and the candidate
 * buttons then only change which candidates are marked, and both end in ShowCandidates, which also
 * refreshes the texts. InitModule has to come first, as it supplies the room and the analysis that
 * the rest reads.
 */
#include "game_view/study/gaming_kairo_recommend.h"

#include "engine/literals.h"
#include "foundation/language/language_manager.h"
#include "foundation/tools/common_tool.h"

GamingKairoRecommend::GamingKairoRecommend(QObject* parent) : UIControllerBase(parent) {
  btnBoard->OnClick(this, &GamingKairoRecommend::OpendBranch);
  togMore->OnChange(this, &GamingKairoRecommend::OnTogMore);
  recTogsInMore->OnPress(this, [this](int index) { OnRecTog(true, index); });
}

void GamingKairoRecommend::InitModule(std::shared_ptr<ChessbookRoom> room,
                                      std::shared_ptr<KaiRoJingJieData> analysis) {
  curRoom = std::move(room);
  jingJieData = std::move(analysis);
  _chessBoard->InitBoard(curRoom->GetChessData().boardData().Size());
  _narrate->InitModule(curRoom);
  SwitchToHand(curRoom->GetChessData().setPieceData().GetLastViewRound());
}

// curHand is set first, since the candidates and the move played are looked up through it. The
// toggle is reset silently and OnTogMore called directly, so the candidates are drawn once, even
// if the toggle was already off.
void GamingKairoRecommend::SwitchToHand(int hand) {
  if (!curRoom) return;
  curHand = hand;
  _narrate->SwitchToHand(hand);
  SetJingjieBoardPos();
  togMore->SetIsOnSilently(false);
  OnTogMore(false);

  // Laid out anew, for the move on view may have captured stones.
  const ChessData& record = curRoom->GetChessData();
  // For move 30 this replays 29 moves into a separate board and leaves the record's own untouched.
  // At hand 0 the count is held at 0.
  BoardData before;
  CloneContext copy;
  before.InitLike(record.boardData(), copy);
  before.TryRegenerate(record.setPieceData(), std::max(hand - 1, 0), -1);
  _chessBoard->RefreshBoard(before.GetCells(), 1, std::max(hand, 1));
}

// Moves count from 1 here and the branch from 0, so move 30 is entry [29]. Null for hand 0 and
// beyond the end.
const SetPiece* GamingKairoRecommend::MovePlayed() const {
  const SetPieceBranch& moves = *jingJieData->mainBranch;
  return curHand >= 1 && curHand <= moves.size() ? moves[curHand - 1].get() : nullptr;
}

// Takes the first three candidates in the order of dicStation. The list stays empty when there is
// no move on view, so a non-empty list guarantees that MovePlayed() is not null; ShowCandidates
// and SetTuiJianDes rely on this.
void GamingKairoRecommend::SetJingjieBoardPos() {
  constexpr size_t kMostCandidates = 3;
  jingjieBoradPosList.clear();
  const auto before = jingJieData->jingJieDict.find(GetRealTuiJianHand());
  if (before == jingJieData->jingJieDict.end() || !MovePlayed()) return;
  for (const auto& [index, station] : before->second.dicStation)
    if (jingjieBoradPosList.size() < kMostCandidates)
      jingjieBoradPosList.push_back(
          {station.Pos.toPoint(), station.Rate, station.Score, before->second.dicRecbranch[index]});
}

void GamingKairoRecommend::OnTogMore(bool on) {
  curShowRecIndex = 0;
  ShowCandidates(on);
}

// The toggle stays on, so the choices remain in view while the board narrows to the one picked.
void GamingKairoRecommend::OnRecTog(bool, int index) {
  if (index < 0 || index >= std::ssize(jingjieBoradPosList)) return;
  curShowRecIndex = index;
  ShowCandidates(false);
}

// With three candidates and the toggle just switched on, the board shows marks 1 to 3 and no
// choice is on. Picking the second leaves only mark 2, which keeps its number.
void GamingKairoRecommend::ShowCandidates(bool all) {
  std::vector<QVariantMap> choices, marks;
  for (int i = 0; i < std::ssize(jingjieBoradPosList); ++i) {
    const QPoint point = jingjieBoradPosList[i].pos;
    if (togMore->IsOn()) choices.push_back({{u"on"_s, !all && i == curShowRecIndex}});
    if (all || i == curShowRecIndex)
      marks.push_back({{u"column"_s, point.x()},
                       {u"row"_s, point.y()},
                       {u"black"_s, MovePlayed()->side == StoneColor::SC_BLACK},
                       {u"number"_s, i + 1}});
  }
  recTogsInMore->Fill(choices);
  recTogsInBoard->Fill(marks);
  togMore->SetVisible(jingjieBoradPosList.size() > 1);
  btnBoard->SetInteractable(!jingjieBoradPosList.empty());
  SetTuiJianDes();
}

// The texts are cleared first, so an early return leaves no words of the previous move behind.
void GamingKairoRecommend::SetTuiJianDes() {
  for (UIText* text : {textDes1, textDes2, textDesShowed}) text->SetText({});
  if (jingjieBoradPosList.empty() || !jingJieData->jingJieDict.contains(curHand)) return;
  const SetPiece& played = *MovePlayed();
  const JingjieBoradPos& candidate = jingjieBoradPosList[curShowRecIndex];
  const auto line = [this](const QString& key, float rate, const QString& lead) -> QString {
    return LanguageManager::Inst().GetText(key) + PercentText(rate) + u'%' +
           (jingJieData->HasMuChaData() ? lead : QString());
  };
  // All leads end at the same figure, or the better move would seem to lose more.
  const auto candidateLine = [&](const QString& key) {
    // Candidates are rated for the side that moves, the same side the text names, so nothing is
    // turned round.
    return line(key, candidate.rate, CommonTool::GetTryKaiRoScore(true, candidate.score));
  };
  const QString mover = played.side == StoneColor::SC_WHITE ? u"Kairo_Rec_White"_s : u"Kairo_Rec_Black"_s;
  textDesShowed->SetText(candidateLine(mover + u"_J"_s));
  // The first choice was played, so one line says it all and textDes2 stays empty.
  if (curShowRecIndex == 0 && candidate.pos == QPoint(played.x, played.y))
    return textDes1->SetText(candidateLine(mover + u"_S_J"_s));
  // The move played is rated by the position after it, curHand, while the candidates come from the
  // analysis of curHand - 1.
  const FiguresByMove& figures = jingJieData->jingJieDict;
  textDes1->SetText(line(mover + u"_S"_s, GetCurColorWinRate(curHand, played.side, figures),
                         u"(%1目)"_s.arg(GetCurColorScore2Str(curHand, played.side, figures))));
  textDes2->SetText(candidateLine(curShowRecIndex == 0 ? u"Kairo_Rec_J_No1"_s : u"Kairo_Rec_J_No2"_s));
}

// Works on a copy, which stays valid whatever opening the line does to the list. The line replaces
// the move on view, so it starts at curHand itself.
void GamingKairoRecommend::OpendBranch() {
  if (jingjieBoradPosList.empty()) return;
  const JingjieBoradPos candidate = jingjieBoradPosList[curShowRecIndex];
  ChessChangeMap::OpenAiLine(curRoom->chessbook->id, candidate.line, curHand, candidate.rate,
                             candidate.score);
}
