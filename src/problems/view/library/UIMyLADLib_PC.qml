import Client.Problems

UIMyLADLib {}
