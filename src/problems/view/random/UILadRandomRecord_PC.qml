import Client.Problems

UILadRandomRecord {}
