import Client.Chat

UIChatMainPage {}
