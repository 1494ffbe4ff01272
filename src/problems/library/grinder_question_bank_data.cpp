/*
 * Holds the player's loaded problems in three lists and moves curDoingQuestion, the studied one,
 * through them. The walking methods look up its eid in a list and fall back on a saved index once
 * it has left that list. Near the loaded end they ask for another page through
 * GameLdvsRecordCommand, and AddQuestionListByType merges what arrives. The lists share a single
 * NoOlderData, which each page taken in sets anew.
 */
#include "problems/library/grinder_question_bank_data.h"

#include <algorithm>

#include "engine/literals.h"
#include "foundation/log.h"
#include "problems/library/game_ldvs_record_service.h"

namespace ldvs_record = proto::game_ldvs_record;

static int SizeOf(const GrinderQuestionBankData::List& list) {
  return static_cast<int>(list.size());
}

void GrinderQuestionBankData::Clear() {
  curDoingQuestion.Clear();
  CurDoingIsLast = CurDoingIsFirst = NoOlderData = AnswerCardCostCheck = false;
  AnswerCardCount = AnswerCardCost = 0;
  DoneQuestionList = WrongQuestionList = FavouriteQuestionList = List();
  ShowedAnswerList.clear();
  CurWrongIndex = CurFavoriteInfex = -1;
}

GrinderQuestionBankData::List* GrinderQuestionBankData::ListOf(int type) {
  if (type == ldvs_record::TYPE_DID_EXERCISE) return &DoneQuestionList;
  if (type == ldvs_record::TYPE_WRONG_EXERCISE) return &WrongQuestionList;
  return type == ldvs_record::TYPE_FAVORITE_EXERCISE ? &FavouriteQuestionList : nullptr;
}

// Null tells the walking methods that a problem missing from the list has no place to go on from.
const int* GrinderQuestionBankData::SavedIndex(int type) const {
  if (type == ldvs_record::TYPE_WRONG_EXERCISE) return &CurWrongIndex;
  return type == ldvs_record::TYPE_FAVORITE_EXERCISE ? &CurFavoriteInfex : nullptr;
}

int GrinderQuestionBankData::IndexIn(const List& list, qint64 eid) {
  const auto found = std::ranges::find(list, eid, &QuestionInfo::eid);
  return found == list.end() ? -1 : static_cast<int>(found - list.begin());
}

// The pointer leads into the list's own vector, so it holds only until that list is replaced,
// grows or loses an entry.
const GrinderQuestionBankData::QuestionInfo* GrinderQuestionBankData::GetQuesInfoByTypeIndex(int type,
                                                                                             int index) {
  const List* list = ListOf(type);
  return list && index >= 0 && index < SizeOf(*list) ? &(*list)[index] : nullptr;
}

// --- Walking through a list ---

bool GrinderQuestionBankData::SetNextQuestionInfo(int type) {
  const List* list = ListOf(type);
  if (!list || list->empty()) return false;
  const int at = IndexIn(*list, curDoingQuestion.eid()), last = SizeOf(*list) - 1;
  const int* saved = SavedIndex(type);
  // Once the studied problem has left, its successor stands at the saved index: with B gone from
  // A, B, C, index 1 holds C. Had C gone from index 2, the clamp gives 1, the new last. Without a
  // saved index, -1 + 1 starts at 0.
  const int next = at < 0 && saved ? std::clamp(*saved, 0, last) : at + 1;
  if (next > last) return false;
  if (next == last && !NoOlderData) FetchMoreQuestionData(type);
  curDoingQuestion = (*list)[next];
  return true;
}

bool GrinderQuestionBankData::SetPreviewQuestionInfo(int type) {
  const List* list = ListOf(type);
  if (!list || list->empty()) return false;
  const int at = IndexIn(*list, curDoingQuestion.eid());
  const int* saved = SavedIndex(type);
  // The predecessor of a removed problem still stands one before the saved index. A saved 0 gives
  // -1, clamped to the first entry left; without a saved index the result is -2 and the walk ends.
  const int previous = at < 0 && saved ? std::clamp(*saved - 1, 0, SizeOf(*list) - 1) : at - 1;
  if (previous < 0) return false;
  curDoingQuestion = (*list)[previous];
  return true;
}

void GrinderQuestionBankData::CheckIsFirstQues(int type) {
  CurDoingIsFirst = true;
  const List* list = ListOf(type);
  if (!list) return;
  const int at = IndexIn(*list, curDoingQuestion.eid());
  const int* saved = SavedIndex(type);
  const int cap = SizeOf(*list) - (type == ldvs_record::TYPE_FAVORITE_EXERCISE ? 0 : 1);
  CurDoingIsFirst = (at < 0 && saved ? std::min(*saved - 1, cap) : at) < 1;
}

void GrinderQuestionBankData::CheckIsLastQues(int type) {
  CurDoingIsLast = true;
  const List* list = ListOf(type);
  if (!list || list->empty()) return;
  const int at = IndexIn(*list, curDoingQuestion.eid()), last = SizeOf(*list) - 1;
  const int* saved = SavedIndex(type);
  if (at < 0 && !saved) return;
  const bool atEnd = (at < 0 ? std::clamp(*saved, 0, last) : at) == last;
  // The end of the loaded entries is the end of the list only when no older page is left.
  CurDoingIsLast = atEnd && NoOlderData;
  if (atEnd && !NoOlderData) FetchMoreQuestionData(type);
}

// --- Pages ---

int GrinderQuestionBankData::LastPageOf(const List& list) {
  // 20 entries give page 1 and 21 give page 2. An empty list gives 1 too, since -1 / 20 is cut to
  // 0.
  return std::max(0, (SizeOf(list) - 1) / countOfPage) + 1;
}

void GrinderQuestionBankData::FetchMoreQuestionData(int type) {
  const List* list = ListOf(type);
  // When problems have left a list that goes on, the first of the next page have moved up into the last one.
  const bool refill = list && (list->empty() || (!NoOlderData && SizeOf(*list) % countOfPage != 0));
  // While the list goes on, 39 entries ask for page 2 again and 40 for page 3; an empty list asks
  // for page 1.
  GameLdvsRecordCommand::Inst().FetchQuestionRequest(type, list ? LastPageOf(*list) + (refill ? 0 : 1) : 0);
}

void GrinderQuestionBankData::AddQuestionListByType(int type, int page, int count, const List& received) {
  List* list = ListOf(type);
  if (!list) return;
  NoOlderData = count < countOfPage;
  if (count < 1)
    Log::Debug(u"respone AddQuestionListByTypeNew count  is zero , this mean someting is wrong or no data"_s);
  if (page <= 1) {
    *list = received;
    return;
  }
  // Writes the page over its own place, so a page fetched again adds no duplicates. Page 2 with 20
  // problems, arriving at 39 entries, overwrites 20 to 38 and appends one. The minimum prevents a
  // gap when the list has become shorter than the pages before.
  const auto from = std::min<size_t>(static_cast<size_t>(page - 1) * countOfPage, list->size());
  list->resize(std::max(list->size(), from + received.size()));
  std::ranges::copy(received, list->begin() + static_cast<std::ptrdiff_t>(from));
}

// --- Changes ---

bool GrinderQuestionBankData::UpdateQuestionListByEidStatus(qint64 eid, bool favorite) {
  for (List* list : {&DoneQuestionList, &WrongQuestionList, &FavouriteQuestionList})
    for (QuestionInfo& question : *list)
      if (question.eid() == eid) question.set_is_favorite(favorite);
  if (const int at = IndexIn(FavouriteQuestionList, eid); at >= 0 && !favorite)
    FavouriteQuestionList.erase(FavouriteQuestionList.begin() + at);
  return true;
}

bool GrinderQuestionBankData::DeleteQuestionInfoByEidFromWrongList(qint64 eid) {
  const int at = IndexIn(WrongQuestionList, eid);
  if (at < 0) return false;
  // If the studied problem itself goes, CurWrongIndex stays and now points at its successor, as
  // SetNextQuestionInfo expects.
  WrongQuestionList.erase(WrongQuestionList.begin() + at);
  if (at < CurWrongIndex) --CurWrongIndex;  // solved earlier, but booked only now
  return true;
}
