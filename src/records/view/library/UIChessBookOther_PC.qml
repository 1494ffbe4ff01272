import Client.Records

UIChessBookOther {}
