import Client.GameView

UIGamingEndNormal {}
