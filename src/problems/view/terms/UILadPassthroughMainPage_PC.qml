import Client.Problems

UILadPassthroughMainPage {}
