#include "game_view/dialogs/ui_game_up_down_grade_view.h"

#include "engine/literals.h"
#include "foundation/display/ui_helper.h"
#include "game/session/game_result_data.h"
#include "game/session/player_mgr.h"
#include "http/pictures/image_loader.h"
#include "state/user_info_data.h"
#include "ui/kit/sounds/share_sounds.h"

void UIGameUpDownGradeView::OnShow(const Args& args, bool isResume) {
  UIBase::OnShow(args, isResume);
  SetIsUp(Arg<int>(args, 0) > 0);
  const User& self = *UserInfoData::Inst().Self;
  textName->SetText(self.userName);
  ImageLoader::GetSingleton().SetPlayerHead(self, imageHead);

  const GameUserInfoPtr player = PlayerMgr::Inst().SelfUserInfo();  // its grade is the new one
  const int grade = player ? player->grade() : self.grade_old;
  const bool isKyu = grade <= static_cast<int>(GradeLevel::K1);
  textGrade->SetText(QString::number(UIHelper::GetGradeInt(grade)) + (isKyu ? u"级"_s : u"段"_s));
  if (!IsUp() || grade < 0 || grade > 117) return;
  ShareSounds::Inst().PlaySound(isKyu ? u"Audio/女升级"_s : u"Audio/女升段"_s);
}

void UIGameUpDownGradeView::Destroy() {
  GameResultData::Inst().PlayerGameResult.GradeChanged = 0;  // it has been told
  UIBase::Destroy();
}
