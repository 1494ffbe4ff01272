/*
 * Runs the action at once if storage is already granted; otherwise explains, asks, and checks a
 * single time shortly afterwards.
 */
#include "players/avatars/storage_permission.h"

#include "engine/frame_loop.h"
#include "engine/literals.h"
#include "platform/native_utils_wrapper.h"
#include "ui/ui_manager.h"

void WithStorage(QObject* owner, const QString& refusal, std::function<void()> action) {
  const auto isGranted = [] { return NativeUtilsWrapper::CheckExternalStoragePremission() != -1; };
  if (isGranted()) return action();
  UIManager::Inst().ShowFloatOnTip(
      u"为提供应用内拍照数子从相册选择照片识别、更换自定义头像功能\n，我们向您申请存储权限"_s);
  NativeUtilsWrapper::GetExternalStoragePremission();
  // Copies the action and the refusal, since this runs after the caller's arguments are gone.
  FrameLoop::Inst().After(owner, 0.1,
                          [=] { isGranted() ? action() : UIManager::Inst().ShowCommonTipSmall(refusal); });
}
