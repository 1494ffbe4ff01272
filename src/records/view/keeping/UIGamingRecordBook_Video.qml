import Client.Records

UIGamingRecordBook {}
