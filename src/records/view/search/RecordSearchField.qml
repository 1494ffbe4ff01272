import QtQuick
import QtQuick.Layouts
import Client.Kit

RowLayout {
  id: root
  required property UIInput input
  required property UIButton button
  property string placeholder: "棋手、比赛或年份"

  spacing: Theme.step * 2
  Layout.fillHeight: false

  AppInput { part: root.input; icon: "search"; placeholder: root.placeholder; characterLimit: 40; Layout.fillWidth: true }
  AppButton { part: root.button; text: "搜索" }
}
