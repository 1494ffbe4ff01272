import Client.Live

UIGamingLive {}
