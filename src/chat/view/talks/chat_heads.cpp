/*
 * Loads players' heads into the single image that is kept for each uid, so a picture that changes
 * or arrives late appears in all rows sharing it.
 */
#include "chat/view/talks/chat_heads.h"

#include "http/pictures/image_loader.h"
#include "state/user_info_data.h"

UIImage* ChatHeads::Own() {
  const User& self = *UserInfoData::Inst().Self;
  ImageLoader::GetSingleton().SetPlayerHead(self, Of(self.uid));
  return Of(self.uid);
}

UIImage* ChatHeads::Show(qint64 uid, int avatar, const QString& url) {
  if (avatar < 0)
    ImageLoader::GetSingleton().SetAsyncImage(url, Of(uid));
  else
    ImageLoader::GetSingleton().LoadDefaultAvatar(avatar, Of(uid));
  return Of(uid);
}
