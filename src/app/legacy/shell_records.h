#pragma once

#include <QString>

#include <vector>

#include "platform/adapter/nexa_payloads.h"

// Records of the first shell, for code that still hands them around.
namespace Tessel {

struct Vr2 {
  float x = 0, y = 0;
};
struct Vr3 {
  float x = 0, y = 0, z = 0;
};

struct Board {
  std::vector<std::vector<Vr3>> stoneLocation;
  void SetLocateData(std::vector<std::vector<Vr3>> grid) { stoneLocation = std::move(grid); }
};

// An article of the news.
struct WebCellInfo {
  int id = 0, flag_s = 0, IsEssence = 0, VideoLength = 0;
  quint32 click = 0, comment_count = 0, child_comment_count = 0;
  QString title, create_time, Url, thumb, category_name, url, author;
};

}  // namespace Tessel

// How often something may still be used for free.
struct CReqMIVOCheckLimit {
  QString Transparent;
  quint32 Uin = 0, Key = 0;
  int AccountType = 0, ClientType = 0, Type = 0, PayForLimit = 0;
};
struct CRspMIVOCheckLimit {
  QString Transparent;
  int ResultID = 0, TotalTimes = 0, LeftTimes = 0, CostForLimiit = 0;
  qint64 CurrentMoney = 0;
};

struct CgiMsgInviteList {
  quint32 uin = 0;
  NEXAMessage::MsgCGIInvite MsgCgi;
};
