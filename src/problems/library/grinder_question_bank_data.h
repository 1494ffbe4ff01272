#pragma once

#include <QtGlobal>

#include <vector>

#include "engine/singleton.h"
#include "problems/messages/game_ldvs_record.pb.h"

// The player's own library: the loaded pages of the problems done, answered wrongly and liked, the problem
// being studied, and the answer cards. A list type is an ExerciseListType; any other number names no list.
class GrinderQuestionBankData : public SingletonBase<GrinderQuestionBankData> {
 public:
  using QuestionInfo = proto::game_ldvs_record::QuestionInfo;
  using List = std::vector<QuestionInfo>;
  static constexpr int countOfPage = 20;

  QuestionInfo curDoingQuestion;
  bool CurDoingIsLast = false, CurDoingIsFirst = false;
  bool NoOlderData = false;  // of the list that got the last page
  int AnswerCardCount = 0;
  int AnswerCardCost = 0;            // coins for a look at an answer without a card
  bool AnswerCardCostCheck = false;  // the player pays them without being asked
  List DoneQuestionList, WrongQuestionList, FavouriteQuestionList;
  std::vector<int> ShowedAnswerList;
  // Where the studied problem stood; it may leave these two lists while it is studied.
  int CurWrongIndex = -1, CurFavoriteInfex = -1;

  void Clear();
  List* ListOf(int type);
  const QuestionInfo* GetQuesInfoByTypeIndex(int type, int index);

  // --- Walking through a list ---
  bool SetNextQuestionInfo(int type);
  bool SetPreviewQuestionInfo(int type);
  void CheckIsLastQues(int type);
  void CheckIsFirstQues(int type);
  void SetCurWrongIndex(qint64 eid) { CurWrongIndex = IndexIn(WrongQuestionList, eid); }
  void SetCurDoingFavoriteIndex(qint64 eid) { CurFavoriteInfex = IndexIn(FavouriteQuestionList, eid); }

  // --- Pages, counted from 1 ---
  void FetchMoreQuestionData(int type);
  void AddQuestionListByType(int type, int page, int count, const List& received);
  int GetCurDidPage() const { return LastPageOf(DoneQuestionList); }
  int GetCurWrongListPage() const { return LastPageOf(WrongQuestionList); }
  int GetCurFavouriteListPage() const { return LastPageOf(FavouriteQuestionList); }

  // --- Changes ---
  bool UpdateQuestionListByEidStatus(qint64 eid, bool favorite);
  bool DeleteQuestionInfoByEidFromWrongList(qint64 eid);

 private:
  static int IndexIn(const List& list, qint64 eid);
  static int LastPageOf(const List& list);
  const int* SavedIndex(int type) const;  // none for a list that no problem leaves
};

// A problem whose favourite mark is being changed, and where it is shown.
struct FavoriateInfo {
  GrinderQuestionBankData::QuestionInfo info;
  int questionIndex = 0;
  int eid = 0;
  int listType = 0;
};
