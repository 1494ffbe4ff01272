import Client.Problems

UIGamingLADRandom {}
