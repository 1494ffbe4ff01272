#pragma once

enum class ChannelType { FGW = 0, HALL = 1, FakeFGW = 2 };  // only FGW has a channel

enum class ChannelStatus {
  Idel = 0,
  ConnectingLink = 1,
  ConnectingChannel = 2,
  Connected = 3,
  Disconnected = 4,
  IsDisable = 5,  // kicked out: silent until the next login
};
