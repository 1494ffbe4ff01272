import QtQuick
import Client.GameView

UIAIGamingView_PC {
  id: view
  GameTable {
    view: view
    info: view._playerInfo
    timer: view._timer
    buttons: view._funcBtns
    score: view._curScoreView
    banner: view._startView
    end: view._endNormal
  }
}
