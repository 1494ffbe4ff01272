import Client.Records

UISearchPanel {}
