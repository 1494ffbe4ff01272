import Client.Problems

UILadPassthroughHistory {}
