import Client.GameView

UIGamingAI {}
