/*
 * Opens the photo counting page or runs a storage action once the phone has granted the
 * permission. Both entries describe their permission as a pair of native calls, two texts and a
 * wait, and With does the rest: check, perhaps explain and request, then check again.
 */
#include "records/photo/take_photo_command.h"

#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "engine/storage/persisted_keys.h"
#include "foundation/tools/utility_tools.h"
#include "platform/native_utils_wrapper.h"
#include "ui/ui_manager.h"

void TakePhotoCommand::EnterPaiZhaoShuZi() {
  With({&NativeUtilsWrapper::CheckCameraPremission, &NativeUtilsWrapper::GetCameraPremissionGrant,
        u"为提供应用内拍照数子、视频记谱功能，\n我们向您申请相机权限"_s,
        u"请在<b>手机-设置-应用/权限</b>中打开相机权限"_s, 0.7},
       this, [] { UIManager::Inst().ShowUI(UIType::UIPhotoRecognition); });
}

void TakePhotoCommand::WithStoragePermission(QObject* owner, std::function<void()> granted) {
  With(
      {&NativeUtilsWrapper::CheckExternalStoragePremission, &NativeUtilsWrapper::GetExternalStoragePremission,
       u"为提供应用内拍照数子从相册选择照片识别功能\n，我们向您申请存储权限"_s,
       u"请在手机-设置-应用/权限中打开存储权限"_s, 0.3},
      owner, std::move(granted));
}

void TakePhotoCommand::With(const Permission& permission, QObject* owner, std::function<void()> granted) {
  constexpr int kDenied = -1;
  constexpr double kTimeForTheTip = 0.1;
  // The pauses below are for the system's dialog; who has the permission shouldn't sit through them.
  if (permission.check() != kDenied) return granted();
  double wait = permission.wait;
  // Within the gap of two days neither tip nor request appears, but the second check below still
  // runs and may show the refusal.
  if (UtilityTools::GetTickCount() - PersistedKeys::GetFloat(u"GetCameraPremissionGrant"_s) > gapTimeSecond) {
    UIManager::Inst().ShowFloatOnTip(permission.reason, FloatOnTips::BackStyle::BlackHalfTrans);
    FrameLoop::Inst().After(owner, kTimeForTheTip, permission.request);
    // The request starts 0.1 s late, so the second check moves too: for storage from 0.3 to 0.4 s.
    wait += kTimeForTheTip;
  }
  // The permission is captured by value because the callers pass a temporary that is gone when the
  // timer fires.
  FrameLoop::Inst().After(owner, wait, [permission, granted = std::move(granted)] {
    permission.check() == kDenied ? UIManager::Inst().ShowCommonTipSmall(permission.refusal) : granted();
  });
}
