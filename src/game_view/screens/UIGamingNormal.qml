import QtQuick
import Client.Chat
import Client.GameView

UIGamingNormalView {
  id: view
  GameTable {
    view: view
    info: view._playerInfo
    timer: view._timer
    buttons: view._funcBtns
    score: view._curScoreView
    banner: view._startView
    tabs: view._toggleSwitchPage
    pagesNews: view._GamingChat.hasNews
    ChatPage { part: view._GamingChat; anchors.fill: parent }
    MemberList { part: view._memberList; visible: part.shown; anchors.fill: parent }
  }
}
