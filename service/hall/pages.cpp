// The pages that the hall, the settings and shared links lead to, the hall's activities, and the box for
// feedback.
#include <QDateTime>

#include "engine/literals.h"
#include "service/core/store.h"
#include "service/handlers.h"

namespace {

void AddFeedbackBox(Service& service) {
  service.store().Define("feedback (time INTEGER, way TEXT, author TEXT, text TEXT)");
  // The path is captured by value, since the loop's variable is gone when a letter arrives. It is
  // stored in the column "way" and tells the two entrances apart.
  for (const QString& path : {u"/cgi/ApiroSupport"_s, u"/cgi/FeedBack"_s})
    service.Web(path, [&service, path](const WebRequest& request) {
      constexpr int kLongest = 2048;
      const Json letter = request.ToJson();
      const QString text = letter["content"].ToText();
      // The limit of 4 * 2048 = 8192 bytes applies to the whole body with its JSON, not to the
      // text alone. A letter without content gets status 400 as well.
      if (text.isEmpty() || request.body.size() > 4 * kLongest) return WebReply::Status(400);
      service.store().Run("INSERT INTO feedback VALUES (?, ?, ?, ?)",
                          {QDateTime::currentSecsSinceEpoch(), path, letter["uin"].ToText(), text});
      return WebReply(Json::MakeMap({{"result", 0}}));
    });
}

}  // namespace

void AddHallPages(Service& service) {
  const struct {
    const char *path, *title, *text;
  } pages[] = {
      {"/vivoreriv/", "资讯",
       "欢迎来到本地服务。在主页选一个场次，几秒钟内没有对手时，会有一位陪练棋手与你对局；"
       "人机对弈随时可以开始。"},
      {"/m/zg/app/new/", "活动", "本地服务没有进行中的活动。"},
      {"/hub.html", "游戏圈", "本地服务没有游戏圈。可以在大厅聊天中与其他棋友交流。"},
      {"/rules/filing.html", "备案信息", "本地服务只在这台电脑上运行，不对外提供服务，没有备案号。"},
      {"/account/cancel.html", "注销账号",
       "你已退出登录。本地服务的账号只保存在这台电脑上：停止服务后删除它的数据文件夹，所有账号和对局即被清除"
       "。"},
      {"/complex/camerapermissionusagerules.html", "相机权限使用规则",
       "相机只在拍照数子、记谱和拍摄头像时使用。"},
      {"/complex/mikepermissionusagerules.html", "麦克风权限使用规则", "麦克风只在你录制视频时使用。"},
      {"/complex/storagepermissionusagerules.html", "存储权限使用规则",
       "存储只用于保存棋谱和图片，以及读取你选择的文件。"},
      {"/complex/storagepermissionusagerules/plat/ios", "相册权限使用规则",
       "相册只用于保存分享图片，以及读取你选择的图片。"},
      {"/m/zg/d/index.html", "科翎围棋", "朋友邀请你一起下棋。打开科翎围棋，用任意账号名登录即可开始。"},
  };
  for (const auto& page : pages)
    service.Web(page.path, [page](const WebRequest&) { return WebReply::Page(page.title, page.text); });
  service.Web(u"/kobashare/index.html"_s, [](const WebRequest& request) {
    const QString title = request.Field(u"title"_s), description = request.Field(u"desc"_s);
    // The arg call belongs to the literal alone and runs before the joining, so a "%1" inside the
    // description is left as it is. Without a title the page takes the default one.
    return WebReply::Page(
        title.isEmpty() ? u"科翎围棋"_s : title,
        description + u"（对局 %1）请打开科翎围棋观看：正在下的在“观战”里，下完的在棋手的“棋谱”里。"_s.arg(
                          request.Field(u"chessid"_s)));
  });
  service.Web(u"/complex/popup"_s, [](const WebRequest&) {  // no activity is running
    return Json::MakeMap({{"result", 0}, {"info", Json::MakeList()}});
  });
  AddFeedbackBox(service);
}
