import QtQuick
import Client.Chat
import Client.GameView
import Client.ServiceDesk

UIGMLiveViewView {
  id: view
  GameTable {
    view: view
    info: view._playerInfo
    timer: view._timer
    buttons: view._funcBtns
    score: view._curScoreView
    playback: view.bookPlayer
    pagesNews: view._GamingChat.hasNews
    ChatPage { part: view._GamingChat; anchors.fill: parent }
  }
}
