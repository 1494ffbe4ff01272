#pragma once

#include <QPoint>

#include "game/test_session.h"
#include "problems/bank/lad_bank_service.h"
#include "problems/problems_services.h"

// The player's own game, as far as other pages ask about it.
class OwnGame : public UIBase {
 public:
  bool NeedTipWhenClose(CloseQuestion&) override { return true; }
};

// For tests: a signed-in client, with the test speaking for the problem servers.
class ProblemsTest : public SessionTest {
 protected:
  // One first move for each way in which a stone can be judged.
  static constexpr char kProblem[] =
      "(;SZ[9]AB[ee]AW[ii](;B[aa]C[正解])(;B[ba];W[bb]C[Right])(;B[ca];W[cb])(;B[da];W[db];B[dc]C[正确]))";
  static constexpr QPoint kSolves{0, 0}, kSolvesByReply{1, 0}, kIsRefuted{2, 0}, kGoesOn{3, 0},
      kThenSolves{3, 2}, kOffTree{7, 0}, kOccupied{4, 4};

  void SetUp() override {
    SessionTest::SetUp();
    StartProblemsServices();
  }

  // As in the base, for whichever server was asked last.
  void Answer(int id, const google::protobuf::MessageLite& message, int result = 0) {
    const auto asked = std::find_if(gateway->sent.rbegin(), gateway->sent.rend(),
                                    [&](const auto& sent) { return sent.messageId == id; });
    ASSERT_NE(asked, gateway->sent.rend());
    gateway->Answer(asked->serverType, id, message, result);
  }
  void AnswerNothing(int id) {
    Answer(id, proto::game_ld_bank::GameLdBankAnswerResponse(), FgwNetEvents::OverTime);
  }

  template <class Reply>
  static Reply Success() {
    Reply reply;
    reply.set_result(0);
    return reply;
  }

  // Sub-categories 1 (levels 1 and 2) and 2 (level 2) in one category, 3 (level 3) in another. Filtered by
  // level 1 and sub-category 1, it has 250 problems.
  void OpenBank(bool filtered, int start = 0) {
    auto reply = Success<proto::game_ld_bank::GameLdBankOpenResponse>();
    const auto add = [](auto* category, int id, std::map<int, int> counts) {
      auto* sub = category->add_subcategories();
      sub->set_id(id);
      sub->set_name("类" + std::to_string(id));
      for (const auto& [level, count] : counts) {
        auto* num = sub->add_nums();
        num->set_level(level);
        num->set_num(count);
      }
    };
    add(reply.add_categories(), 1, {{1, 250}, {2, 7}});
    add(reply.mutable_categories(0), 2, {{2, 5}});
    add(reply.add_categories(), 3, {{3, 1}});
    if (filtered) reply.mutable_filters()->add_levels(1), reply.mutable_filters()->add_categories(1);
    reply.mutable_state()->set_start(start);
    gateway->Reply(ConstCfg::GAME_LD_BANK_SVR, proto::game_ld_bank::GAME_LD_BANK_OPEN, reply);
  }

  void SendBankPage(int start) {  // a problem's id is its place plus 1
    auto reply = Success<proto::game_ld_bank::GameLdBankBrowseResponse>();
    reply.set_start(start);
    for (int place = start; place < std::min(250, start + 120); ++place)
      reply.add_question_briefs()->set_eid(place + 1);
    gateway->Reply(ConstCfg::GAME_LD_BANK_SVR, proto::game_ld_bank::GAME_LD_BANK_BROWSE, reply);
  }
};
