import Client.Problems

UIGamingLadPassthroughHistory {}
