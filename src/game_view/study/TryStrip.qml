import QtQuick
import QtQuick.Layouts
import Client.Kit
import Client.GameView

// Shows while moves are tried: TryStrip { strip: view.gamingTry }
AppPanel {
  id: root
  required property GamingTryGo strip

  visible: strip.shown
  padding: Theme.step * 2
  leftPadding: Theme.gap

  contentItem: RowLayout {
    spacing: Theme.step * 2
    AppIcon { name: root.strip.textKairoTry.visible ? "ai" : "hand"; color: Theme.softInk }
    AppText { part: root.strip.textNormalTry; Layout.fillWidth: true; Layout.minimumHeight: Theme.touchSize; verticalAlignment: Text.AlignVCenter }
    AppText { part: root.strip.textKairoTry; Layout.fillWidth: true; Layout.minimumHeight: Theme.touchSize; verticalAlignment: Text.AlignVCenter; wrapMode: Text.Wrap }
    AppBusy { visible: root.strip.requesting; size: 20 }
    AppButton { part: root.strip.btnKairoTuiJian }
    AppButton { part: root.strip.btnKairoHelp; kind: "quiet"; icon: "help"; hint: Kit.text("Kairo_Score_Intro") }
  }
}
