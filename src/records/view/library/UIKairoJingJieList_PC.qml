import Client.Records

UIKairoJingJieList {}
