import Client.Problems

UITeach {}
