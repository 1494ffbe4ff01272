#pragma once

#include <QtGlobal>

#include <string>
#include <vector>

#include "engine/singleton.h"
#include "problems/messages/problems.pb.h"

// What a screen of the question library would hold. Where a record is a message field for field, it is that
// message; those are proto::MakeQuestionItem, proto::PSQuestionItem, their list and answer items and
// proto::LdPlayerUser, and under names of their own:
using LADData = proto::ThumbnailSummary;
using LADFriendInfo = proto::FriendInfo;
using LADEnter = proto::QuesSummary;
using LADEnterList = proto::EnterQuesLibResp;
using LdMakeAQuestion = proto::LdMakeAQuestionRsp;
using MakeQuestionList = proto::GetMakeQuestionListRsp;
using PSQuestionList = proto::GetPSQuestionListRsp;
using OpenAMakeQuestion = proto::OpenAMakeQuestionRsp;
using OpenAPSQuestion = proto::OpenAPSQuestionRsp;
using OpenAQBQuestion = proto::OpenAQBQuestionRsp;

// The problems fetched of one grade, and how they were asked for.
struct LADDataList : SingletonBase<LADDataList> {
  std::vector<LADData> LADList;
  int ques_id = 0, count = 0, grade = 1, progress = 0;
};

struct LADRushSpend {
  int rushtime = 0, rushmoney = 0;
};

// A problem that the player is about to put up.
struct LADMake {
  std::string sgf_data;
  int reward_quorum = 0;
  quint64 reward_amount = 0;
  int type = 0, item_id = 0;
};
