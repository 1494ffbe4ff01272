import Client.GameView

UIGamingNormal {}
