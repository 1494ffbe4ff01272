#pragma once

#include <QQmlApplicationEngine>
#include <QQmlComponent>
#include <QQuickWindow>

#include "chat/view/room/page_gaming_chat.h"
#include "ui/ui_root.h"

// For tests and benchmarks: a room's chat page by itself, as a game screen holds it.
class TestChatPage : public IGameChat {
 public:
  TestChatPage(const proto::game::RoomKey& room, bool isLive) {
    page.BeginLife();
    page.InitParam(room, this, isLive);
  }
  ~TestChatPage() {
    item.reset();
    page.EndLife();
  }
  bool ShowQuickWord() override { return true; }

  void Draw(QSize size) {  // in the window of UiRoot
    QQmlComponent component(UiRoot::Engine());
    component.setData("import Client.Chat\nChatPage { x: 12; y: 60; z: 50 }", QUrl("qrc:/test.qml"));
    item.reset(qobject_cast<QQuickItem*>(
        component.createWithInitialProperties({{"part", QVariant::fromValue(&page)}})));
    item->setParentItem(UiRoot::Window()->contentItem());
    item->setSize(size);
  }

  PageGamingChat page{nullptr};
  std::unique_ptr<QQuickItem> item;
};
