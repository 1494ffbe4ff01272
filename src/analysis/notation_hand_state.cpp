/*
 * Recommendations sit in a map keyed by the move list written as text, so two separately built
 * lines with the same stones in the same order find the same entry. Lookups and AddHandState make
 * that key with Notation, and ReadNotation turns such text back into moves. SaveState and
 * LoadState carry the whole map as one JSON text in UTF-16LE. Loading replaces what is in memory,
 * so entries not saved before it are lost.
 */
#include "analysis/notation_hand_state.h"

#include <QRegularExpression>

#include "board/formats/csgf.h"
#include "engine/literals.h"
#include "engine/storage/files.h"
#include "engine/text/json.h"
#include "engine/text/text_codec.h"
#include "foundation/settings/app_data.h"
#include "foundation/tools/file_manager.h"

QString NotationHandState::Notation(const SetPieceBranch& moves) {
  QString text;
  for (const SetPiecePtr& move : moves) text += CSGF::BuildPutStoneString(move->side, move->x, move->y);
  return text;
}

// Letters count from a, so ";B[pd]" gives a black stone at x 15, y 3. Text that doesn't fit the
// pattern is skipped, and empty text gives an empty branch, not null.
SetPieceBranchPtr NotationHandState::ReadNotation(const QString& text) {
  static const QRegularExpression kMove(uR"(;([BW])\[([a-z])([a-z])\])"_s);
  auto moves = std::make_shared<SetPieceBranch>();
  for (const QRegularExpressionMatch& move : kMove.globalMatch(text)) {
    const auto side = move.captured(1) == u"B" ? StoneColor::SC_BLACK : StoneColor::SC_WHITE;
    moves->push_back(std::make_shared<SetPiece>(move.captured(2)[0].unicode() - u'a',
                                                move.captured(3)[0].unicode() - u'a', side));
    moves->currStone = ChessUtil::GetOpponentStone(side);
  }
  return moves;
}

SetPieceBranchPtr NotationHandState::ChickisInitRe(const SetPieceBranch& moves) const {
  return ChickisInit(moves) ? ReadNotation(Notation(moves)) : nullptr;
}

NotationState NotationHandState::GetNotationState(const SetPieceBranch& moves) const {
  const auto found = states_.find(Notation(moves));
  return found == states_.end() ? NotationState() : found->second;
}

float NotationHandState::GetNotationStateRate(const SetPieceBranch& moves, float& score) const {
  const NotationState state = GetNotationState(moves);
  score = state.Score;
  return state.Rate;
}

// The branch needs no null check: an unknown position gives the default state with an empty
// branch, AddHandState refuses null ones, and loading builds them with ReadNotation.
SetPiecePtr NotationHandState::GetNotationStateFirstSetpiece(const SetPieceBranch& moves) const {
  const SetPieceBranchPtr line = GetNotationState(moves).branch;
  return line->empty() ? nullptr : (*line)[0];
}

void NotationHandState::AddHandState(const SetPieceBranch& moves, const NotationState& state) {
  if (state.branch) states_.try_emplace(Notation(moves), state);
}

// --- The file ---

QString NotationHandState::FilePath() {
  return FileManager::GetKaiRoTJPath() + AppData::Inst().KaiRoTJPath;
}

bool NotationHandState::SaveState() const {
  return WriteFileSafely(FilePath(), EncodeText(NotaState2Json(), TextEncoding::Utf16LE));
}

bool NotationHandState::LoadState() {
  return Json2NotaState(DecodeText(ReadWholeFile(FilePath()), TextEncoding::Utf16LE));
}

QString NotationHandState::NotaState2Json() const {
  Json json = Json::MakeMap();
  for (const auto& [moves, state] : states_)
    json.Set(
        moves,
        u"%1@%2#%3"_s.arg(state.Rate, 0, 'g', 7).arg(state.Score, 0, 'g', 7).arg(Notation(*state.branch)));
  return QString::fromUtf8(json.Write());
}

bool NotationHandState::Json2NotaState(const QString& text) {
  Clear();
  const Json json = Json::Parse(text.toUtf8());
  for (const auto& [moves, value] : json.GetMembers()) {
    const QString figures = value.ToText().section(u'#', 0, 0);
    states_[moves] = {figures.section(u'@', 0, 0).toFloat(), figures.section(u'@', 1).toFloat(),
                      ReadNotation(value.ToText().section(u'#', 1))};
  }
  return json.IsMap();
}
