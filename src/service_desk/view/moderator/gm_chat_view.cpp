/*
 * Fills a moderator's chat panel for one room. Arriving lines are kept in _chatInfoDic and shown
 * as rows of mLoopListView, while typed text and quick words both leave through Send. ViewInit has
 * to come first, since the room key it stores is part of both event names.
 */
#include "service_desk/view/moderator/gm_chat_view.h"

#include "chat/view/room/chat_item.h"
#include "foundation/msgs.h"
#include "foundation/tools/common_tool.h"
#include "service_desk/moderator/gm_events.h"

void GMChatView::ViewInit(const proto::game::RoomKey& roomKey) {
  // room_ is empty only before the first call, so these handlers aren't attached again when the
  // view is given another room.
  if (room_.isEmpty()) {
    OfferQuickWords(true, [this](const QString& word) { Send(word); });
    mLoopListView->SetFollowEnd(true);
    mLoopListView->OnPress(this, [this](int index, const QString& what) {
      if (what == u"name") OpenProfile(_chatInfoDic.at(index)->m_chatPlayerInfo.dwUid);
    });
  }
  // Has to run before room_ is overwritten, or the former room's lines would keep coming.
  Msgs::Inst().UnReg(GMChatUICtrlMsgID::AddChatInfo + room_, this);
  room_ = CommonTool::GetRoomKeyString(roomKey);
  Msgs::Inst().Reg(GMChatUICtrlMsgID::AddChatInfo + room_, this, &GMChatView::AddChatUIInfo);
}

void GMChatView::AddChatUIInfo(const Args& args) {
  const auto line = Arg<ChatInfoPtr>(args, 0);
  if (!line) return;
  // Entry and row are dropped together, because a press on a name finds its line by the row's
  // index.
  if (_chatInfoDic.size() == maxChatNum) {
    _chatInfoDic.erase(_chatInfoDic.begin());
    mLoopListView->Remove(0);
  }
  _chatInfoDic.push_back(line);
  mLoopListView->Add(ChatItem::SetChatItemUI(*line));
  _chatText->SetText(line->msg_content);
}

void GMChatView::SendChatInfo() {
  const QString line = inputField->Text().trimmed();
  ResetToInit();
  if (line.isEmpty() || room_.isEmpty()) return;
  Send(line);
  inputField->SetText({});
}

void GMChatView::Send(const QString& line) {
  Msgs::Inst().Fire(GMChatUICtrlMsgID::SendChatInfo + room_, MakeArgs(line));
}
