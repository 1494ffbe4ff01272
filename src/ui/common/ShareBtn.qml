import Client.Common
import Client.Kit

AppButton {
  kind: "quiet"
  icon: "share"
  hint: "分享"
  onClicked: PageActions.Share()
}
