/*
 * Runs the real record screen against a fake gateway and a temporary data folder. Open builds the
 * room and shows the view; the Reply methods then send what the service would. Curve and
 * explanation both come from BlackRate, so their figures agree and tests can work them out
 * beforehand.
 */
#pragma once

#include <QTemporaryDir>

#include <cmath>

#include "analysis/analysis_services.h"
#include "analysis/messages/kairo.pb.h"
#include "board/formats/csgf.h"
#include "engine/storage/files.h"
#include "foundation/session.h"
#include "net/gateway/fake_gateway.h"
#include "net/messages/constcfg.pb.h"
#include "records/library/pc_chess_book_manager.h"
#include "records/view/record/ui_gaming_chessbook_view.h"
#include "state/user_info_data.h"
#include "ui/ui_manager.h"

// For tests and benchmarks: opens records of the signed-in player, who has white, and speaks for the AI
// service.
class TestRecordScreen {
 public:
  // Open and the replies share this id; a reply with another one belongs to another game.
  static constexpr qint64 kId = 42;

  // The data folder and the gateway are in place before sign-in and the services start. The uid 7
  // is also Open's white_uid, which makes the player white.
  TestRecordScreen() {
    SetDataFolder(folder.path());
    gateway = std::make_unique<FakeGateway>();
    Session::Inst().SignIn(UserInfoData::Inst().Self->uid = 7, {}, "sign");
    StartAnalysisServices();
    UIManager::Inst().RegisterView<UIGamingChessbookView>(UIType::UIGamingChessbook);
  }
  // The gateway goes before the services. The folder is a member, so it is removed only after this
  // body has run.
  ~TestRecordScreen() {
    gateway.reset();
    Services::DropAll();
  }

  // Black fills the board from the top, white from the bottom.
  static QString Sgf(int moves) {
    QString text = "(;SZ[19]AP[vespra]PB[林间一石]PW[听雨]KM[6.5]";
    for (int i = 0; i < moves; ++i) {
      // i = 0, 1, 2, 3 gives the points 0, 360, 1, 359. The two sides meet only in the middle, so
      // up to 361 moves never share a point.
      const int place = i % 2 ? 360 - i / 2 : i / 2;
      text += CSGF::BuildPutStoneString(i % 2 ? StoneColor::SC_WHITE : StoneColor::SC_BLACK, place % 19,
                                        place / 19);
    }
    return text + ')';
  }
  static UIGamingChessbookView& Open(const QString& sgf, bool explained = false) {
    auto book = std::make_shared<PCChessBook>();
    book->id = kId;
    book->gameType = PCChessBookType::YYS;
    book->white_uid = 7;
    book->blackNickname = "林间一石";
    book->whiteNickname = "听雨";
    book->winner = 1, book->points = -1, book->reason = 3;
    const auto room = PCChessBookManager::MakeRoom(book, explained, sgf);
    return *UIManager::Inst().ShowUI<UIGamingChessbookView>(UIType::UIGamingChessbook, MakeArgs(room), {},
                                                            PCChessBookManager::BookId(kId, explained));
  }

  void Reply(int id, const google::protobuf::MessageLite& message) {
    gateway->Reply(ConstCfg::SVR_TYPE_KAIRO, id, message);
  }

  // Black's win rate waves about 50 %, and falls for good with the moves 21 and 41.
  static double BlackRate(int move) {
    // Without the wave the levels are 0.82, 0.57 from move 21 and 0.17 from move 41. With 0.04
    // more or less the rate stays between 0 and 1.
    return 0.82 + 0.04 * std::sin(move / 7.0) - (move >= 21 ? 0.25 : 0) - (move >= 41 ? 0.4 : 0);
  }
  static double RateOf(bool black, int move) { return black ? BlackRate(move) : 1 - BlackRate(move); }

  void ReplyCurve(int moves, qint64 id = kId) {
    proto::kairo::CurveResp curve;
    curve.set_errcode(0);
    curve.set_qipu_id(id);
    curve.set_rec_lefttimes(20);
    for (int move = 1; move <= moves; ++move) {
      // Each rate is that of the side that made the move: black for odd numbers, white for even
      // ones.
      curve.add_winrate(static_cast<float>(RateOf(move % 2, move) * 100));
      curve.add_score_ary(static_cast<float>(std::round((RateOf(move % 2, move) - 0.5) * 200) / 10));
    }
    Reply(proto::kairo::MTID_SC_WINRATE, curve);
  }
  // One of three.
  void ReplyExplanationPart(int moves, int part) {
    Json entries = Json::MakeList();
    for (int move = 1; move <= moves; ++move) {
      const auto candidate = [move](const char* point, int visits) {
        return Json::MakeMap({{"pos", point},
                              {"win_rate", RateOf(move % 2 == 0, move)},
                              {"move_count", visits},
                              {"score2", 1.5},
                              {"path", Json::MakeList({point, "L10"})}});
      };
      // After round 2 the first candidate is B19, where Sgf puts move 3, so there the played move
      // is among the candidates.
      const Json data = Json::MakeList({candidate(move == 2 ? "B19" : "K10", 9), candidate("D10", 5)});
      entries.Append(
          Json::MakeMap({{"round", move}, {"map", Json::MakeMap({{"ret_code", "0"}, {"data", data}})}}));
    }
    const QByteArray text = entries.Write();
    proto::kairo::EssenceDataResp reply;
    reply.set_errcode(0);
    reply.set_qipu(kId);
    reply.set_total(3);
    reply.set_curr(part);
    // The text is cut by bytes, so a part alone isn't valid JSON. With 100 bytes the step is 34
    // and the parts have 34, 34 and 32; without the + 1 the remainder of the division would be
    // lost.
    reply.set_essencedata(text.mid(part * (text.size() / 3 + 1), text.size() / 3 + 1).toStdString());
    Reply(proto::kairo::MTID_SC_ESSENCE_DATA, reply);
  }

  QTemporaryDir folder;
  std::unique_ptr<FakeGateway> gateway;
};
