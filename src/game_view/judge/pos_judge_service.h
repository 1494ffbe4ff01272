#pragma once

#include <QObject>

#include <functional>
#include <optional>
#include <vector>

#include "engine/singleton.h"
#include "engine/text/json.h"

// A judgement by territory. Komi and points in points.
struct PosJudegeRespone {
  int result_pos_judge = 0;
  float fKomi_rsp = 0;
  int BlackPoints = 0, WhitePoints = 0;
  int BlackCapture = 0, WhiteCapture = 0;
  QString JudgeResultString;  // for ChessBoardBase::ShowJudgeTrend
  QString ChinaResultString;  // the same by area counting
  int BoardSize = 0;
  QString ShuZi;                     // black's area count
  std::vector<QString> judgeResult;  // JudgeResultString in rows of BoardSize
  float winnerPoint = 0;             // black's lead; negative when white leads
  QString komiStr;
  int winner = 0;
};

// A finished game to be judged by area counting.
struct ChinaPosJudgeReqStruct {
  quint32 uid = 0;
  int source_type = 0;
  int chess_rule = 1;
  int cur_stone_color = 0;
  QString status;  // Room::GetBoardPiecesStr
  int board_size = 19;
  QString komi;  // in points
  int black_capture = 0, white_capture = 0;
  int handicap = 0;  // only for reading the reply
};

struct ChinaPosJudgeRspStruct {
  int chess_rule = 0;
  int board_size = 0;
  float komi = 0;
  quint32 winner = 0;  // 1 black, 2 white
  float win_point = 0;
  float black_point = 0, white_point = 0;
  int black_capture = 0, white_capture = 0;
  QString status;  // for ChessBoardBase::ShowJudgeTrend
};

// Asks the web services who owns which points of a position, and by how much one side leads. Each request
// shows the load ring; a failure is told to the player here. A callback dies with its owner.
class PosJudgeService : public QObject, public SingletonBase<PosJudgeService> {
 public:
  using ResponeCallBack = std::function<void(const PosJudegeRespone&)>;
  using ChinaCallBack = std::function<void(const ChinaPosJudgeRspStruct&)>;
  using TextCallBack = std::function<void(const QString&)>;

  // komi in 1/100 point. Without noMoney a player who can't pay is told here.
  void TrendRequest(int boardsize, int blackCapture, int whiteCapture, const QString& statusstring,
                    const QString& chessId, QObject* owner, ResponeCallBack callback, float komi,
                    TextCallBack noMoney = {}, TextCallBack costMoneyTip = {});
  void TrendRequestNoCost(int boardsize, int komi, int blackCapture, int whiteCapture,
                          const QString& statusstring, const QString& chessId, QObject* owner,
                          ResponeCallBack callback, TextCallBack noMoney = {},
                          TextCallBack costMoneyTip = {});
  void TrendRequestChinaRule(const ChinaPosJudgeReqStruct& req, QObject* owner, ChinaCallBack callback);

  // How replies are read. None: no judgement in it. The game's own service (ofGame) leaves out what is 0.
  static std::optional<PosJudegeRespone> ReadJudgement(const Json& reply, bool ofGame = false);
  static std::optional<ChinaPosJudgeRspStruct> ReadChinaJudgement(const Json& reply, int handicap);

 private:
  struct Answer {
    ResponeCallBack judged;
    TextCallBack noMoney, costMoneyTip;
    bool ofGame = false;
  };
  void Ask(const QString& path, Json position, const QString& chessId, QObject* owner, Answer answer);
  static void OnReply(const QString& text, const Answer& answer);
};
