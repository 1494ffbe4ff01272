import Client.Problems

UIGamingLADBank {}
