#pragma once

#include "engine/literals.h"
#include "engine/singleton.h"
#include "foundation/settings/pc_chess_book.h"
#include "foundation/settings/xml_base.h"

#include <map>
#include <vector>

struct GameRuleSetting {
  int boardsize = 0, totaltime = 0, counttime = 0, count = 0, handcap = 0;
  float komi = 0;
  int color = 0;
};

// The user's local settings, kept in "Config/ConfigSetting.xml" below the data folder. Read the fields
// directly; change them through the setters, which write the element and, unless told otherwise, the file.
class XmlSetting : public XmlBase, public SingletonBase<XmlSetting> {
 public:
  static XmlSetting& GetInstance() { return Inst(); }
  void Init();

  int m_screenDir = 0;  // 0 by layout, 1 portrait, 2 landscape
  bool m_bMusic = false;
  bool m_bPieceCount = true;
  bool m_bSoundPlayer = true, m_bSoundWatch = true, m_bSoundLad = true;
  bool m_ChessBoardStyle = false;
  int m_LiveShieldState = 0;  // live chat: 0 show all, 1 hide all, 2 hide below m_LiveShieldGrade
  int m_LiveShieldGrade = 21;
  int m_PlayerNumber = 0, m_WatchNumber = 0;  // move numbers shown; 10000 all
  bool m_AxisPlayerState = false, m_AxisWatchState = false, m_AxisLadState = false;
  bool m_PutStoneConfirmPlayer = true, m_PutStoneConfirmPlayer13 = true, m_PutStoneConfirmPlayer9 = false;
  bool m_PutStoneConfirmTry = false, m_PutStoneConfirmLad = true;
  int m_putStoneSwitch = 3;  // 0 the stone follows the finger, 3 it is placed from the bottom
  QString m_defaultRecognitonType = u"19路数子"_s;
  QString LiveOperateArray, LiveSentLists;
  QString deletePrivateList;
  QString GMChatData;
  bool m_LadShowType = true;
  QString m_CurrentBackground = u"bg_2"_s;
  bool m_UseJudgeAtImmerse = true;

  // Not kept in the file.
  int PrivateDeleteShowInterval = 180;

  void SetScreenDir(int value, bool save = true) { Change(&XmlSetting::m_screenDir, value, save); }
  void SetMusic(bool on, bool save = true) { Change(&XmlSetting::m_bMusic, on, save); }
  void SetPieceCount(bool on, bool save = true) { Change(&XmlSetting::m_bPieceCount, on, save); }
  void SetSoundPlayer(bool on, bool save = true) { Change(&XmlSetting::m_bSoundPlayer, on, save); }
  void SetSoundWatch(bool on, bool save = true) { Change(&XmlSetting::m_bSoundWatch, on, save); }
  void SetSoundLad(bool on, bool save = true) { Change(&XmlSetting::m_bSoundLad, on, save); }
  void SetBoardStyle(bool on, bool save = true) { Change(&XmlSetting::m_ChessBoardStyle, on, save); }
  void SetLiveSheildType(int value, bool save = true) { Change(&XmlSetting::m_LiveShieldState, value, save); }
  void SetLiveSheildGrade(int value, bool save = true) {
    Change(&XmlSetting::m_LiveShieldGrade, value, save);
  }
  void SetPlayerNumber(int value, bool save = true) { Change(&XmlSetting::m_PlayerNumber, value, save); }
  void SetWatchNumber(int value, bool save = true) { Change(&XmlSetting::m_WatchNumber, value, save); }
  void SetAxisPlayerState(bool on, bool save = true) { Change(&XmlSetting::m_AxisPlayerState, on, save); }
  void SetAxisWatchState(bool on, bool save = true) { Change(&XmlSetting::m_AxisWatchState, on, save); }
  void SetAxisLadState(bool on, bool save = true) { Change(&XmlSetting::m_AxisLadState, on, save); }
  void SetPutStoneConfirmPlayer(bool on, bool save = true) {
    Change(&XmlSetting::m_PutStoneConfirmPlayer, on, save);
  }
  void SetPutStoneConfirmPlayer13(bool on, bool save = true) {
    Change(&XmlSetting::m_PutStoneConfirmPlayer13, on, save);
  }
  void SetPutStoneConfirmPlayer9(bool on, bool save = true) {
    Change(&XmlSetting::m_PutStoneConfirmPlayer9, on, save);
  }
  void SetPutStoneConfirmLad(bool on, bool save = true) {
    Change(&XmlSetting::m_PutStoneConfirmLad, on, save);
  }
  void SetPutStoneSwitch(int value, bool save = true) { Change(&XmlSetting::m_putStoneSwitch, value, save); }
  void SetDefaultRecognitonType(const QString& text, bool save = true) {
    Change(&XmlSetting::m_defaultRecognitonType, text, save);
  }
  void SetLiveOperateArray(const QString& text, bool save = true) {
    Change(&XmlSetting::LiveOperateArray, text, save);
  }
  void SetLiveSentLists(const QString& text, bool save = true) {
    Change(&XmlSetting::LiveSentLists, text, save);
  }
  void SetDeletePrivateList(const QString& text, bool save = true) {
    Change(&XmlSetting::deletePrivateList, text, save);
  }
  void SetGMChatData(const QString& text, bool save = true) { Change(&XmlSetting::GMChatData, text, save); }
  void SetLadShowType(bool on, bool save = true) { Change(&XmlSetting::m_LadShowType, on, save); }
  void SetUseJudgeImmerse(bool on, bool save = true) { Change(&XmlSetting::m_UseJudgeAtImmerse, on, save); }
  void SetBackground(const QString& name, bool save = true);  // fires SETTING_ITEM_CHANGED "SetBackground"

  // The records that a user opened last, newest first, and the two times behind red points.
  QString Gameuin;
  std::vector<PCChessBookPtr> chessBookList;
  QString KairoRedPointTime, JingjieRedPointTime;
  void InitZuijin(const QString& uid);
  void ReadChessBookList(const QString& text);
  void WriteChessBookList();
  void SaveChessBookList(const PCChessBookPtr& book);  // puts it first; needs InitZuijin
  void ForgetChessBook(qint64 id);                     // it was deleted
  void SetFavorite(qint64 id, bool favorite);          // of a recent record
  PCChessBookPtr getTheSameChess(const PCChessBook& book) const;
  void ReadKairoPoint();
  QString ReadJingjiePoint();

  // When the user chose to refuse an inviter's invitations, in 100 ns since year 1 of the local clock; or
  // empty.
  QString ReadRefuseInvite(const QString& key) const;
  void SaveRefuseInvite(const QString& key, bool refuse);

  // Kept for completeness: some are still written, but nothing in this client reads these.
  bool m_bShock = true, m_bTimerExplain = true, m_bTrendExplain = true, m_bnewComerTip = true;
  QString m_bNoticeTip;
  int LoginUin = 0;
  bool m_ChessPrompt = true, m_SpeedPrompt = true;
  QString IOSSsignVersion;
  int VersionCode = 0;
  QString IOSXJVersion;
  int m_quickMateTip = 4369;
  bool m_InGame = false;
  int JudgeNum = 0;
  bool FirstDiagram = true;
  QString OldDate, m_version;
  bool m_IsClickedPaizhaoShuzi = false;
  bool m_IsShowPopupListPrompt = true;
  qint64 m_recognitionAvailableTime = 0;
  qint64 LastPopTime = 0;
  qint64 privateCost_lastPopTime = 0;
  int privateCost_Show = 1;
  bool m_GMCheck = false;
  std::map<QString, GameRuleSetting> m_gameruleList;
  QString Saved_realName_ID;  // this and the following aren't kept in the file
  bool IsShowConfirm = false;
  int firstInvitTipShow = 0;
  QString MijiRedPointTime;
  int XiaoqipanPopInterval = 86400, privateCost_lastPopTimeInterval = 180;

  void SetChessPrompt(bool on, bool save = true) { Change(&XmlSetting::m_ChessPrompt, on, save); }
  void SetSpeedPrompt(bool on, bool save = true) { Change(&XmlSetting::m_SpeedPrompt, on, save); }
  void SetXJVersion(const QString& text, bool save = true) { Change(&XmlSetting::IOSXJVersion, text, save); }
  void SetInGame(bool on, bool save = true) { Change(&XmlSetting::m_InGame, on, save); }
  void SetIsShowPopupListPrompt(bool on, bool save = true) {
    Change(&XmlSetting::m_IsShowPopupListPrompt, on, save);
  }
  void SetVersion(const QString& version, bool save = true);      // nothing when unchanged
  void SetIsClickedPaizhaoShuzi(bool clicked, bool save = true);  // nothing when unchanged
  bool SetIOSSsignVersion(const QString& signVersion, const QString& versionCode, bool save = true);
  void ResetByVersion(const QString& version);

 private:
  friend class SingletonBase<XmlSetting>;
  XmlSetting() = default;

  void Read();
  bool ReadElement(const XmlElement& element);
  void MigrateMoveNumbers();
  template <class Value>
  void Change(Value XmlSetting::*field, const Value& value, bool save);

  bool recentLoaded_ = false;
};
