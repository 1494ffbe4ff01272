#pragma once

#include "analysis/messages/kairo.pb.h"
#include "records/view/library/ui_chess_book_list_base.h"
#include "ui/shell/awaited_page.h"

// The games that the AI explains, with their likes, and a search in them.
class UIKaiRoJingJieListView : public UIChessBookListBase {
  Q_OBJECT
  QML_ELEMENT
  UI_PART(UIText, textTip)
  UI_PART(UIInput, inputSearch)
  UI_PART(UIButton, btnSearch)

 public:
  explicit UIKaiRoJingJieListView(QQuickItem* parent = nullptr);

  void InitPCPageInfo() override;
  void RegEvents() override;
  void OnShow(const Args& args = {}, bool isResume = false) override;

 protected:
  QVariantMap SetChessBookItem(const PCChessBook& book) const override;
  qint64 LeftUid(const PCChessBook& book) const override;
  void OnItemPress(const PCChessBookPtr& book, const QString& what) override;
  void OnChessBookItemClick(const PCChessBookPtr& book) override;
  void OnDragNewData() override { GetJingJieChess(); }

 private:
  void SetScoreTip(const Args& = {});
  void GetJingJieChess();
  void BtnSearchClick();
  void SearchJingjie(const QString& words, int page);
  void Wait();
  void GetJingJieRsp(const QByteArray& body);
  void SerchJingjieRsp(const QByteArray& body);
  void ReceiveList(const google::protobuf::RepeatedPtrField<proto::kairo::EssenceItem>& items, int page);
  void AskForExplanation();
  void JingjieDataCB(const QByteArray& body);
  void OnLikeValueChange(const PCChessBook& book);
  void OnClickLikeRsp(const QByteArray& body);

  PCChessBookPtr curClickChess;
  AwaitedPage awaited_;
  QSet<qint64> explained_;  // games that count this player already
  int curPage = -1;         // received last
  bool IsSearching = false;
  QString askedWords_, listedWords_;  // of the search under way, and of the one that the list shows
};
