import Client.Records

UIPhotoRecognition {}
