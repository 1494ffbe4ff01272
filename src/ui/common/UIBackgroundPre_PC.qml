import Client.Common

UIBackgroundPre {}
