import Client.Problems

UILadBankList {}
