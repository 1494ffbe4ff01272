// The main page as it is drawn, with few doors and with many. PICTURES=folder keeps what was seen.
#include <QQuickWindow>
#include <QtQml/QQmlExtensionPlugin>

#include "engine/literals.h"
#include "foundation/config/game_config_mgr.h"
#include "foundation/config/show_type_manager.h"
#include "foundation/endpoints.h"
#include "foundation/settings/app_data.h"
#include "game/test_session.h"
#include "hall/main_page/main_page_msg.h"
#include "hall/view/ui_main_page_base.h"
#include "platform/profile.h"
#include "ui/kit/theme/theme.h"
#include "ui/ui_root.h"

Q_IMPORT_QML_PLUGIN(Client_KitPlugin)
Q_IMPORT_QML_PLUGIN(Client_UiPlugin)
Q_IMPORT_QML_PLUGIN(Client_CommonPlugin)
Q_IMPORT_QML_PLUGIN(Client_HallPlugin)

namespace {

class DrawnMainPage : public SessionTest {
 protected:
  void SetUp() override {}
  void Begin(bool phone) {  // the layout is chosen before anything else
    AppRoot::SetProfile(phone ? PlatformProfile::Phone() : PlatformProfile::Desktop());
    Endpoints::Set(Endpoint::WebServiceHost, "http://127.0.0.1:9");  // nobody answers there
    SessionTest::SetUp();
    GameConfigMgr::Inst().Init({}, 1);
    User& self = *UserInfoData::Inst().Self;
    self.userName = "<b>林间一石</b>";
    self.grade_old = 20;
    self.totalwin = 86;
    self.totallost = 71;
    self.vespMoney = 12480;
    self.recent = "++-+--++-+++";
  }
  void End() {
    UiRoot::Close();
    Theme::Inst().SetDark(false);
    SessionTest::TearDown();
  }
  void TearDown() override { AppRoot::SetProfile(PlatformProfile::Desktop()); }

  void Show(QSize size, bool all) {
    ASSERT_TRUE(UiRoot::Show(size));
    auto& ui = UIManager::Inst();
    for (const QString& type : {UIType::UIGameChoice, UIType::UIAISetting}) ui.RegisterView<UIBase>(type);
    if (all) {
      for (const QString& type :
           {UIType::UIChessBook, UIType::UIKairo, UIType::UITeach, UIType::UIConcern, UIType::UIChatMainPage,
            UIType::UIShop, UIType::UISystemMsgList, UIType::UICallGMByUser, UIType::UISetting,
            UIType::UIFriendlyInvite, UIType::UIRecordSetting})
        ui.RegisterView<UIBase>(type);
    }
    page = ui.ShowUI<UIMainPageBase>(UIType::UIMainPage);
    ASSERT_TRUE(page);
    if (all) AppData::Inst().totalOnlineNumber = 2188;
    Msgs::Inst().Fire(eEventType::NEW_HALL_ALL_PEOPLE_NUM_NETWORK_RSP);
    Msgs::Inst().Send(MainPageMsg::REFRESH_BUTTON_RED_POINT, "BtnNews", true, 0);
    Msgs::Inst().Send(MainPageMsg::REFRESH_BUTTON_RED_POINT, "BtnChat", true, 12);
    FrameLoop::Inst().TickSeconds(0.5);
  }
  static void Keep(const QString& name) {
    const QString folder = qEnvironmentVariable("PICTURES");
    if (folder.isEmpty()) return;
    UiRoot::SavePicture(folder + '/' + name + ".png");
    Theme::Inst().SetDark(true);
    UiRoot::SavePicture(folder + '/' + name + "_dark.png");
    Theme::Inst().SetDark(false);
  }

  // Everything that can be pressed, in the window's coordinates.
  static void Collect(const QQuickItem* item, std::vector<QRectF>* places) {
    if (!item->isVisible()) return;
    if (item->property("focusRadius").isValid()) {
      places->push_back(item->mapRectToScene(item->boundingRect()));
      return;
    }
    for (const QQuickItem* child : item->childItems()) Collect(child, places);
  }
  UIMainPageBase* page = nullptr;
};

TEST_F(DrawnMainPage, KeepsEverythingInSightAndApart) {
  const struct {
    const char* name;
    bool phone;
    QSize size;
    bool all;
    size_t least;
  } cases[] = {
      {"desktop", false, {1280, 800}, false, 8},       {"desktop_all", false, {1280, 800}, true, 20},
      {"desktop_wide", false, {1920, 1080}, false, 8}, {"desktop_small", false, {1024, 768}, true, 18},
      {"phone", true, {375, 667}, false, 7},           {"phone_all", true, {375, 667}, true, 12}};
  for (const auto& c : cases) {
    SCOPED_TRACE(c.name);
    Begin(c.phone);
    Show(c.size, c.all);
    if (HasFatalFailure()) return;
    UiRoot::Picture();  // lays everything out
    std::vector<QRectF> places;
    Collect(page, &places);
    EXPECT_GE(places.size(), c.least);
    const QRectF window(QPointF(), QSizeF(c.size));
    for (size_t i = 0; i < places.size(); ++i) {
      EXPECT_TRUE(window.contains(places[i])) << i << " at " << places[i].y();
      EXPECT_GE(std::min(places[i].width(), places[i].height()), 38) << i;
      for (size_t k = 0; k < i; ++k)
        EXPECT_FALSE(places[i].adjusted(1, 1, -1, -1).intersects(places[k])) << i << ' ' << k;
    }
    Keep(c.name);
    if (page->toggleMore->Visible()) {
      page->toggleMore->Press();
      Keep(u"%1_open"_s.arg(c.name));
    }
    if (auto* phone = qobject_cast<UIMainPageMobileView*>(page)) {
      phone->imgLoginType->Press();
      Keep(u"%1_platform"_s.arg(c.name));
    }
    End();
  }
}

}  // namespace
