import Client.Common
import Client.Kit

AppButton {
  kind: "quiet"
  icon: "settings"
  hint: qsTr("设置")
  onClicked: PageActions.OpenSettings()
}
