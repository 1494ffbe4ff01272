#pragma once

#include <QObject>

#include <map>
#include <memory>
#include <optional>
#include <vector>

#include "engine/singleton.h"
#include "net/gateway/request_context.h"
#include "problems/messages/game_ld_bank.pb.h"
#include "ui/shell/awaited_page.h"

// The bank of all problems, as far as the client holds it: its categories, the player's filter, and a window
// of consecutive pages of the problems that pass the filter. The server keeps the filter and the place where
// the player left off.
class LadBankService : public QObject, public SingletonBase<LadBankService> {
  Q_OBJECT

 public:
  using Brief = proto::game_ld_bank::Brief;
  enum Direction { kPrevious = -1, kReload = 0, kNext = 1 };
  static constexpr int quesCountPerPage = 120;

  inline static const QString kFiltered = QStringLiteral("GAME_LD_BANK_FILTER");  // with the reply
  // With whether a page was added (or the window replaced), and how many briefs were added.
  inline static const QString kBrowsed = QStringLiteral("GAME_LD_BANK_BROWSE");

  std::vector<proto::game_ld_bank::QuestionCategory> bankCatagoriesList;
  std::optional<proto::game_ld_bank::FilterParams> FilterParams;  // none until the server has told
  proto::game_ld_bank::PlayState PlayState;
  std::vector<Brief> questionBriefsList;
  QString CurSGF;
  std::map<int, std::vector<proto::game_ld_bank::QuestionNum>> questionNumDicts;  // by sub-category
  std::map<int, QString> questionNameDicts;
  int CurSelectQuestionCount = 0;
  int CurBrowseStartIndex = 0;                   // of the page asked for last
  int CurReqMinStart = -1, CurReqMaxStart = -1;  // of the first and the last page held; -1 while none is
  int CurReqDir = kReload;

  void Clear();

  void GetBankOpenInfo();
  void SetBankFilter(const std::vector<int>& levels, const std::vector<int>& categories, int order);
  // Asks for a page, when there is one in that direction; for the previous one only while the first brief is
  // in sight.
  void GetQuestionsSummary(int direction, int firstVisible = -1, int lastVisible = -1);
  void GetQuestionDetail(qint64 eid);  // the board screen opens with the reply to the last request
  void SetQuesAnswer(qint64 eid, bool correct);
  void Process(int result, int messageId, const QByteArray& body, const RequestContext& context = {});

  void SwitchCurQuestion(bool previous);
  bool CurQuestionIsFirst() const;
  bool CurQuestionIsLast() const;
  int CurQuestionIndex() const {
    return IndexOf(PlayState.eid());
  }  // among the briefs held; -1 when it isn't
  bool HasEarlierPage() const { return CurReqMinStart > 0; }
  bool HasLaterPage() const;

  void InitQuestionRelatedDict();
  void SetCurSelectCount();
  int CountOf(const std::vector<int>& levels, const std::vector<int>& categories) const;

 signals:
  void Opened();  // the categories and the filter are there

 private:
  static void OnOpen(const proto::game_ld_bank::GameLdBankOpenResponse& reply);
  void OnFilter(const proto::game_ld_bank::GameLdBankFilterResponse& reply);
  static void OnBrowse(const proto::game_ld_bank::GameLdBankBrowseResponse& reply);
  void OnQuestion(const proto::game_ld_bank::GameLdBankGetQuestionResponse& reply);
  void SendFilter();
  void OnFilterUnanswered();
  void SendMsgToGameSvr(int messageId, const google::protobuf::MessageLite& request,
                        RequestContext context = nullptr);
  void WaitForPage(int direction);
  void TakePage(int start, std::vector<Brief> briefs);
  int IndexOf(qint64 eid) const;

  // The problem on its way. It travels with the request, as the reply doesn't say which problem it brings.
  struct AwaitedProblem {
    proto::game_ld_bank::PlayState state;  // what PlayState will be
    AwaitedPage page = {};
  };
  std::shared_ptr<AwaitedProblem> asked_;
  // Chosen, but not yet confirmed.
  std::shared_ptr<proto::game_ld_bank::GameLdBankFilterRequest> filter_;
  bool toldOfFilter_ = false;  // that it takes effect later
  bool reloading_ = false;     // the next page to come replaces the window
  bool ringShown_ = false;
};
