#pragma once

#include <QStringList>

#include "board/model/set_piece.h"
#include "engine/singleton.h"

enum class LADType : int {
  LAD_COMMENT = 0,  // only shows and explains
  LAD_AQ = 1,       // asks for an answer
  LAD_EXPLAIN = 2,
};

// One problem of a problem text: a position with marks, and what is said and asked about it.
struct LADProblem {
  LADType m_LADType = LADType::LAD_COMMENT;
  int m_BoardSize = BS_9;
  StoneColor m_sente = StoneColor::SC_NONE;  // to play
  QString m_answer;
  QString m_comment;  // in the lesson a key of the text table, as are the explanations
  QString m_so;
  QString m_pl;
  QString m_di;
  SetPieces m_listSetPiece;
  ReferencePoints m_listReferencePoint;
  Vector<ExplainPoint> m_listExplainPoint;
};

// Steps through a text of many problems, such as the beginners' lesson. The current problem's data are the
// engine's own fields: if (engine.GetNextLAD()) Show(engine.m_listSetPiece).
class LADEngine : public SingletonBase<LADEngine>, public LADProblem {
 public:
  static LADEngine& GetInstance() { return Inst(); }

  int m_CurrentLAD = 0;
  QString m_strData;  // of the file last opened

  void InitEngineWithQuickBoot() { SpliteLADs(BeginnersLesson()); }
  bool InitEngine(const QString& strFullName);  // false: the file can't be read; the problems stay
  // The text of a file, in the encoding that its first bytes name. False: the file can't be read.
  bool OpenFile(const QString& strFullName);
  void GetFileEncodeType(const QString& filename) { OpenFile(filename); }
  void SpliteLADs(const QString& strData);

  void SetCurrentLADIndex(int index) { m_CurrentLAD = index; }
  int GetCurrentLADIndex() const { return m_CurrentLAD; }
  int GetMAXLADIndex() const { return static_cast<int>(m_LADList.size()) - 1; }
  bool IsStepOverMax() const { return m_CurrentLAD >= GetMAXLADIndex(); }

  // They read a problem into the fields above. False: there is none, or it can't be read.
  bool PaserLADByIndex(int index);
  bool GetLADByIndex(int index) { return PaserLADByIndex(index); }
  bool GetCurrentLAD() { return GetLADByIndex(m_CurrentLAD); }
  bool GetPreLAD();
  bool GetNextLAD();
  bool PaserLAD(const QString& strData);

  bool IsCorrect(const QString& strAnswer) const { return strAnswer == m_answer; }

 private:
  static QString BeginnersLesson();

  QString m_fileName;
  QStringList m_LADList;
};
