import Client.Ui
import Client.Players

UIInviteGameView {
  id: view
  canvasType: UIBase.CanvasGameLogicPopup
  InviteForm { view: view }
}
