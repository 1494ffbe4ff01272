import Client.Problems

UIGamingLadPassthrough {}
