// The main page as it is drawn, in windows of every size.
#include <QQuickWindow>
#include <QtQml/QQmlExtensionPlugin>

#include <iconv.h>

#include "engine/literals.h"
#include "foundation/config/game_config_mgr.h"
#include "foundation/config/show_type_manager.h"
#include "foundation/endpoints.h"
#include "foundation/settings/app_data.h"
#include "game/test_session.h"
#include "hall/main_page/main_page_msg.h"
#include "hall/view/ui_main_page_base.h"
#include "platform/device.h"
#include "platform/profile.h"
#include "ui/ui_root.h"

// The QML modules are linked in statically, so each plugin is imported by name; without that the
// engine wouldn't find their types.
Q_IMPORT_QML_PLUGIN(Client_KitPlugin)
Q_IMPORT_QML_PLUGIN(Client_UiPlugin)
Q_IMPORT_QML_PLUGIN(Client_CommonPlugin)
Q_IMPORT_QML_PLUGIN(Client_HallPlugin)

namespace {

class DrawnMainPage : public SessionTest {
 protected:
  // Left empty because the session starts in Begin: the profile must be set first, and one test
  // runs several sessions in a row.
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
  // Closes the window before the session that its views use is torn down.
  void End() {
    UiRoot::Close();
    SessionTest::TearDown();
  }
  // The session itself is ended by End. Only the profile is put back here, so that a phone case
  // doesn't reach into the next test.
  void TearDown() override { AppRoot::SetProfile(PlatformProfile::Desktop()); }

  void Show(QSize size) {
    // A failed ASSERT leaves only this helper, so a caller has to look at HasFatalFailure before
    // it uses `page`.
    ASSERT_TRUE(UiRoot::Show(size));
    page = UIManager::Inst().ShowUI<UIMainPageBase>(UIType::UIMainPage);
    ASSERT_TRUE(page);
    AppData::Inst().totalOnlineNumber = 2188;
    Msgs::Inst().Fire(eEventType::NEW_HALL_ALL_PEOPLE_NUM_NETWORK_RSP);
    Msgs::Inst().Send(MainPageMsg::REFRESH_BUTTON_RED_POINT, "BtnChat", true, 12);
    FrameLoop::Inst().TickSeconds(0.5);
  }

  // Everything that can be pressed, in the window's coordinates.
  static void Collect(const QQuickItem* item, std::vector<QRectF>* places) {
    if (!item->isVisible()) return;
    // Having a `focusRadius` marks an item as pressable. The search stops there, or parts inside a
    // button would count as overlapping it.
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
    bool phone;
    QSize size;
  } cases[] = {{false, {960, 640}}, {false, {1280, 800}}, {false, {1920, 1080}}, {true, {375, 667}}};
  for (const auto& c : cases) {
    SCOPED_TRACE(c.size.width());
    Begin(c.phone);
    Show(c.size);
    if (HasFatalFailure()) return;
    UiRoot::Picture();  // lays everything out
    std::vector<QRectF> places;
    Collect(page, &places);
    // A lower bound, since the checks below would pass on an empty list.
    EXPECT_GE(places.size(), c.phone ? 18u : 26u);
    EXPECT_EQ(page->toggleMore->Visible(), c.phone) << "a window has room for every door";
    const QRectF window(QPointF(), QSizeF(c.size));
    for (size_t i = 0; i < places.size(); ++i) {
      EXPECT_TRUE(window.contains(places[i])) << i << " at " << places[i].y();
      EXPECT_GE(std::min(places[i].width(), places[i].height()), 38) << i;
      // Each pair is compared once. One rectangle is shrunk by 1 on each side, so neighbours may
      // touch: spans 0 to 40 and 39.5 to 80 pass, as the second becomes 40.5 to 79.
      for (size_t k = 0; k < i; ++k)
        EXPECT_FALSE(places[i].adjusted(1, 1, -1, -1).intersects(places[k])) << i << ' ' << k;
    }
    End();
  }
}

// The characters drawn below an item that Big5, which holds no simplified forms, lacks.
QString SimplifiedIn(const QQuickItem* item) {
  QString found;
  const iconv_t big5 = iconv_open("BIG5", "UTF-8");
  for (const QChar sign : item->property("drawn").toString()) {
    QByteArray bytes = QString(sign).toUtf8();
    // The pointers and sizes are set anew for each character, because iconv moves them on.
    char written[4], *from = bytes.data(), *to = written;
    size_t left = bytes.size(), room = sizeof written;
    // iconv returns 0 for a character that it converted exactly; one that Big5 lacks gives an
    // error value. Punctuation and Latin letters aren't Han script and are passed over.
    if (sign.script() == QChar::Script_Han && iconv(big5, &from, &left, &to, &room) != 0) found += sign;
  }
  iconv_close(big5);
  for (const QQuickItem* child : item->childItems()) found += SimplifiedIn(child);
  return found;
}

TEST_F(DrawnMainPage, ATraditionalSystemShowsOneScript) {
  Begin(false);
  Show({1280, 800});
  UIManager& ui = UIManager::Inst();
  for (const QString& type : {UIType::UIShop, UIType::UISetting, UIType::UIHelp})
    ASSERT_TRUE(ui.ShowUI(type));
  ui.ShowCommonTipSmall(u"连接超时，请检查您的网络。"_s);
  // Shows that the search does find simplified characters before the switch; otherwise the empty
  // result below would prove nothing.
  ASSERT_NE(SimplifiedIn(ui.Root()), QString());
  Msgs::Inst().Fire(eEventType::ChangeLanguageType, MakeArgs(int(Device::ChineseTraditional)));
  EXPECT_EQ(SimplifiedIn(ui.Root()).toStdString(), "");
  Msgs::Inst().Fire(eEventType::ChangeLanguageType, MakeArgs(int(Device::ChineseSimplified)));
  End();
}

}  // namespace
