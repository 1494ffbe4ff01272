/*
 * Sends one profile change as JSON and, when the answer comes, closes the view, shows a tip and
 * has the head image refreshed.
 */
#include "players/view/edits/profile_edit.h"

#include "engine/literals.h"
#include "foundation/msgs.h"
#include "foundation/session.h"
#include "http/core/http_request.h"
#include "ui/ui_manager.h"

void PostProfileEdit(UIBase* view, const QString& url, Json change, std::function<QString(int result)> tip) {
  change.Set(u"session"_s, Session::Inst().sign);
  HttpRequest::Inst().Request(HttpRequest::PostJson, url, change, view, [view, tip](const QString& text) {
    const Json reply = Json::Parse(text.toUtf8());
    view->Close();
    // Reads as 0 when the text is no map, so a lost answer gets the network tip and still reaches
    // the refresh below.
    const int result = reply["result"].ToInt();
    UIManager::Inst().ShowCommonTipSmall(reply.IsMap() ? tip(result) : u"网络连接超时，请稍后再试。"_s);
    // Without an answer it may have been changed all the same.
    if (result == 0) Msgs::Inst().Send(WEventType::UPDATE_HEAD_IMAGE);
  });
}
