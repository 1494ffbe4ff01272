import Client.Problems

UIGamingLADStudy {}
