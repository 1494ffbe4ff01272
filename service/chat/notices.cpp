// System notices (20037) and pushed dialogs (20027).
#include "service/chat/notices.h"

#include <QDateTime>

#include "chat/messages/online_push.pb.h"
#include "engine/literals.h"

namespace {

constexpr int kNoticesKept = 30;

// Plain notices and any type without a case of its own share the last name.
const char* NameOfNoticeType(int type) {
  switch (type) {
    case proto::system_notice::BET_END_RESULT:
      return "竞猜结果";
    case proto::system_notice::PROP:
      return "道具";
    case proto::system_notice::GOLD_ARRIVAL:
      return "金币到账";
    case proto::system_notice::CHESS_CLUB:
      return "棋友会";
    case proto::system_notice::CONDUCT_CHESS:
      return "指导棋";
    default:
      return "系统消息";
  }
}

void FileNotice(Store& store, qint64 uid, int type, const QString& text) {
  store.Run("INSERT INTO notices (uid, type, content, time, is_read) VALUES (?, ?, ?, ?, 0)",
            {uid, type, text, QDateTime::currentSecsSinceEpoch()});
  // Trims after the insertion, so the new notice counts among those kept. SQLite takes LIMIT -1 as
  // no limit: the newest 30 ids are skipped and whatever follows goes, which with 31 rows is the
  // single oldest. Other players' rows are not touched.
  store.Run(
      "DELETE FROM notices WHERE id IN (SELECT id FROM notices WHERE uid = ? ORDER BY id DESC LIMIT -1 "
      "OFFSET ?)",
      {uid, kNoticesKept});
}

void ListNotices(Store& store, qint64 uid, proto::system_notice::GetSystemNoticeFlatListResponse& response) {
  // The insertion changes a row only the first time a player asks, so the welcome is filed once
  // and does not come back after he deletes it. It is filed before the rows are read, and so
  // appears in this same answer, above notices posted earlier.
  if (store.Run("INSERT OR IGNORE INTO welcomed VALUES (?)", {uid}) > 0)
    FileNotice(store, uid, proto::system_notice::NOTICE,
               u"欢迎来到科翎围棋。金币到账、道具和竞猜的结果，都会在这里通知您。"_s);
  response.set_result(0);
  for (const Store::Row& row : store.Rows("SELECT * FROM notices WHERE uid = ? ORDER BY id DESC", {uid})) {
    proto::system_notice::Notice& notice = *response.add_notice();
    notice.set_notice_id(row.Number("id"));
    notice.set_type(row.Int("type"));
    notice.set_type_name(NameOfNoticeType(notice.type()));
    notice.set_notice_content(row.Text("content").toStdString());
    notice.set_time(row.Number("time"));
    notice.set_state(row.Int("is_read"));
  }
}

// Runs the statement with each notice's id and the caller's uid.
template <class Request, class Response>
void OnEachNotice(Service& service, int messageId, const char* statement) {
  // The statement must take the id first and the uid second. As the uid is the caller's, an id
  // from somebody else's list matches no row, and the answer is still 0. Only the pointer to the
  // statement is captured, so it has to outlive the handler, as a literal does.
  service.On<Request, Response>(
      ConstCfg::SVR_TYPE_SYSTEM_NOTICE, messageId,
      [&service, statement](const Call& call, const Request& request, Response& response) {
        for (const qint64 id : request.notice_id()) service.store().Run(statement, {id, call.uid});
        response.set_result(0);
      });
}

}  // namespace

void PostNotice(Service& service, qint64 uid, proto::system_notice::SystemNoticeType type,
                const QString& text) {
  // Filed before the push, so a client that asks for its list on hearing of the notice already
  // finds it there. The push itself carries no text, just the type and a count of one.
  FileNotice(service.store(), uid, type, text);
  proto::system_notice::SystemNoticePush push;
  push.set_target_uid(uid);
  push.set_system_notice_type(type);
  push.set_system_notice_num(1);
  service.Push(uid, ConstCfg::SVR_TYPE_SYSTEM_NOTICE, proto::system_notice::MTID_SYSTEM_NOTICE_PUSH, push);
}

void PushDialog(Service& service, qint64 uid, const PushedDialog& dialog) {
  using namespace proto::online_push;
  // Nothing is stored here, unlike a notice. Only a toast leaves the player free to go on, only a
  // count-down has a duration, and only kConfirmAndLogOut ends in a log-out.
  DialogMessageNotify notify;
  notify.set_msg(dialog.text.toStdString());
  notify.set_type(dialog.kind == PushedDialog::kToast ? DialogType_Modeless : DialogType_Model);
  notify.set_duration_s(dialog.kind == PushedDialog::kCountDown ? dialog.seconds : 0);
  notify.add_closed_act(dialog.kind == PushedDialog::kConfirmAndLogOut ? ActionType_LogOut : ActionType_None);
  service.Push(uid, ConstCfg::SVR_TYPE_ONLINE_PUSH_SVR, DIALOG_MESSAGE_NOTIFY, notify);
}

void AddNotices(Service& service) {
  using namespace proto::system_notice;
  // The pair (uid, id) gives SQLite an index that serves both the listing and the trimming of one
  // player's notices by descending id.
  service.store().Define(
      "notices (id INTEGER PRIMARY KEY AUTOINCREMENT, uid INTEGER, type INTEGER, content TEXT, time INTEGER, "
      "is_read INTEGER, UNIQUE (uid, id))");
  service.store().Define("welcomed (uid INTEGER PRIMARY KEY)");
  service.Control("notice", [&](const WebRequest& request) {  // uid, text
    PostNotice(service, request.Field("uid").toLongLong(), NOTICE, request.Field("text"));
    return WebReply::Status(200);
  });
  service.Control("dialog", [&](const WebRequest& request) {  // uid, text, kind, seconds
    // The kind comes as the number of its enumerator, 2 for a count-down. Text that is no number
    // reads as 0, which means kConfirm, and likewise 0 seconds rather than the default of 5.
    PushDialog(service, request.Field("uid").toLongLong(),
               {request.Field("text"), static_cast<PushedDialog::Kind>(request.Field("kind").toInt()),
                request.Field("seconds").toInt()});
    return WebReply::Status(200);
  });
  service.On<GetSystemNoticeFlatListRequest, GetSystemNoticeFlatListResponse>(
      ConstCfg::SVR_TYPE_SYSTEM_NOTICE, MTID_GET_SYSTEM_NOTICE_FLAT_LIST,
      [&](const Call& call, const auto&, auto& response) {
        ListNotices(service.store(), call.uid, response);
      });
  OnEachNotice<ReportReadSystemNoticeRequest, ReportReadSystemNoticeResponse>(
      service, MTID_REPORT_READ_SYSTEM_NOTICE, "UPDATE notices SET is_read = 1 WHERE id = ? AND uid = ?");
  OnEachNotice<DelSystemNoticeRequest, DelSystemNoticeResponse>(
      service, MTID_DEL_SYSTEM_NOTICE, "DELETE FROM notices WHERE id = ? AND uid = ?");
}
