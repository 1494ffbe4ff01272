#pragma once

#include "platform/account_sdk/orbx/orbx_base_ret.h"

namespace Nimbo::ORBX {

struct ORBXLoginRet : ORBXBaseRet {
  QString OpenId, Token;
  qint64 TokenExpire = 0;
  int FirstLogin = 0;
  QString RegChannelDis, UserName;
  int Gender = 0;
  QString Birthdate, PictureUrl, Pf, PfKey;
  bool RealNameAuth = false;
  int ChannelId = 0;
  QString Channel, ChannelInfo, ConfirmCode;
  qint64 ConfirmCodeExpireTime = 0;
  QString BindList;
  SDK_RECORD(ORBXLoginRet, ORBXBaseRet, PROP(OpenId, "openid"), PROP(Token, "token"),
             PROP(TokenExpire, "token_expire_time"), PROP(FirstLogin, "first"),
             PROP(RegChannelDis, "reg_channel_dis"), PROP(UserName, "user_name"), PROP(Gender, "gender"),
             PROP(Birthdate, "birthdate"), PROP(PictureUrl, "picture_url"), PROP(Pf, "pf"),
             PROP(PfKey, "pfKey"), PROP(RealNameAuth, "need_name_auth"), PROP(ChannelId, "channelid"),
             PROP(Channel, "channel"), PROP(ChannelInfo, "channel_info"), PROP(ConfirmCode, "confirm_code"),
             PROP(ConfirmCodeExpireTime, "confirm_code_expire_time"), PROP(BindList, "bind_list"))
};

struct ORBXAccountRet : ORBXBaseRet {
  int ChannelID = 0;
  QString Channel, SeqID, Username, Uid, Token;
  QString Expiretime;  // a number
  int IsRegister = 0, IsSetPassword = 0, IsReceiveEmail = 0, VerifyCodeExpireTime = 0;
  SDK_RECORD(ORBXAccountRet, ORBXBaseRet, PROP(ChannelID, "channelID"), PROP(Channel, "channel"),
             PROP(SeqID, "seq"), PROP(Username, "user_name"), PROP(Uid, "uid"), PROP(Token, "token"),
             PROP(Expiretime, "expire"), PROP(IsRegister, "is_register"), PROP(IsSetPassword, "isset_pwd"),
             PROP(IsReceiveEmail, "is_receive_email"), PROP(VerifyCodeExpireTime, "expire_time"))
};

}  // namespace Nimbo::ORBX
