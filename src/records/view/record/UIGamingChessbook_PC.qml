import Client.Records

UIGamingChessbook {}
