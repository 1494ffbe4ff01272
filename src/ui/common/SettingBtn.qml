import Client.Common
import Client.Kit

AppButton {
  kind: "quiet"
  icon: "settings"
  hint: "设置"
  onClicked: PageActions.OpenSettings()
}
