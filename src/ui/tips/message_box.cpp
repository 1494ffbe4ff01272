/*
 * Tracks at most one open box through m_instance and reports an answer after the box is removed.
 */
#include "ui/tips/message_box.h"

std::shared_ptr<MessageBox> BaseBox::CreateBox(onBoxResultDele boxCallback, bool isTrue) {
  if (!isTrue) Destroy();
  // Reached with an open box only when isTrue is set; the caller then gets null, not that box.
  if (!m_instance.expired()) return nullptr;
  const auto box =
      std::dynamic_pointer_cast<MessageBox>(NotificationManager::Inst().Add(NotificationType::UIMessageBox));
  if (box) box->m_boxCallback = std::move(boxCallback);
  m_instance = box;
  return box;
}

void BaseBox::Destroy() {
  if (m_instance.expired()) return;
  m_instance.reset();
  NotificationManager::Inst().Remove(NotificationType::UIMessageBox);
}

void BaseBox::Answer(EnumButtonClick button) {
  // A copy, because Destroy can free this box and its m_boxCallback with it.
  const onBoxResultDele callback = m_boxCallback;
  Destroy();
  if (callback) callback(button);
}

void MessageBox::DestroyRing() {
  if (const auto box = m_instance.lock(); box && box->BoxType == EnumBoxType::Ring) Destroy();
}

void MessageBox::CloseWait() {
  if (const auto box = CreateBox({})) box->OnDelete();
}

void MessageBox::OnReset() {
  BoxType = EnumBoxType::OK;
  m_instance.reset();
  m_boxCallback = {};
}
