// A room's chat at its fullest, drawn by the processor. A line is to be taken in under 2 ms, and no frame is
// to take 16.
#include <benchmark/benchmark.h>

#include <QGuiApplication>

#include "chat/room/chat_manage.h"
#include "chat/view/test_chat_screen.h"
#include "foundation/tools/common_tool.h"

namespace {

class FullChat {
 public:
  static FullChat& Get() {
    static int count = 1;
    static char name[] = "bench", *arguments[] = {name, nullptr};
    qputenv("QT_QPA_PLATFORM", "offscreen");
    qputenv("QT_QUICK_BACKEND", "software");
    static auto* application = new QGuiApplication(count, arguments);
    static auto* chat = application && UiRoot::Show({400, 400}) ? new FullChat : nullptr;
    return *chat;
  }

  // From the server's message to the row that is laid out at the end of the list.
  void Take(const QString& text) {
    notify_.mutable_chat_info()->set_content(text.toStdString());
    ChatManage::Inst().MessageNotify(notify_);
    QMetaObject::invokeMethod(list_, "positionViewAtEnd");
  }

 private:
  FullChat() : room_(CommonTool::GetRoomKey(31000, 1, 1, 1), false) {
    room_.Draw({376, 320});
    for (QQuickItem* item : room_.item->childItems())
      if (item->inherits("QQuickListView")) list_ = item;
    *notify_.mutable_room_key() = room_.page.roomkey;
    proto::chat::ChatInfo& chat = *notify_.mutable_chat_info();
    chat.set_sender_uid(9);
    chat.set_local_name("听雨");
    chat.set_user_grade(20);
    chat.set_vip_level(0);
    chat.set_country(86);
    chat.set_client_type(2);
    chat.set_chat_type(proto::chat::TYPE_TEXT);
    for (int i = 0; i < 100; ++i) Take(QString::number(i));
    UiRoot::Picture();  // the first one loads the fonts
  }

  TestChatPage room_;
  QQuickItem* list_ = nullptr;
  proto::chat::MessageNotify notify_;
};

const QString kUsualLine = "右下这块棋有意思/大笑，黑棋先手收官的话应该是细棋";

void TakeALine(benchmark::State& state, const QString& text) {
  FullChat& chat = FullChat::Get();
  for (auto _ : state) chat.Take(text);
}
BENCHMARK_CAPTURE(TakeALine, usual, kUsualLine)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(TakeALine, of200KB, QString("<b>长/微笑").repeated(16'000))->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(TakeALine, rightToLeft, QString("مرحبا بالعالم 12 ").repeated(7'000))
    ->Unit(benchmark::kMillisecond);

// A hundred lines a second are two in a frame, which is then painted.
void FrameOfAFlood(benchmark::State& state) {
  FullChat& chat = FullChat::Get();
  for (auto _ : state) {
    chat.Take(kUsualLine);
    chat.Take(kUsualLine);
    benchmark::DoNotOptimize(UiRoot::Window()->grabWindow());
  }
}
BENCHMARK(FrameOfAFlood)->Unit(benchmark::kMillisecond);

}  // namespace
