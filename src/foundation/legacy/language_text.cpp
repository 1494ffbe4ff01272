/*
 * Keeps texts and pictures in step with the language by listening to LanguageManager's
 * TextsChanged. LanguageText remembers key and arguments and looks its text up again, while
 * LanguageTexture caches nothing and chooses at each read.
 */
#include "foundation/legacy/language_text.h"

#include "engine/storage/persisted_keys.h"
#include "foundation/language/language_manager.h"

LanguageText::LanguageText(QObject* parent) : QObject(parent) {
  connect(&LanguageManager::Inst(), &LanguageManager::TextsChanged, this, [this] { SetTxt(); });
}

void LanguageText::ChangeMultiTxt(const QString& key, const Args& args) {
  key_ = key;
  args_ = args;
  SetTxt();
}

// The parameter is ignored: the text is made from the arguments that ChangeMultiTxt() stored.
void LanguageText::SetTxt(const Args&) {
  if (key_.isEmpty()) return;
  text_ = LanguageManager::Inst().GetText(key_, args_);
  emit TextChanged();
}

LanguageTexture::LanguageTexture(std::vector<Item> items, QObject* parent)
    : QObject(parent), items_(std::move(items)) {
  connect(&LanguageManager::Inst(), &LanguageManager::TextsChanged, this, &LanguageTexture::SpriteChanged);
}

QString LanguageTexture::Sprite() const {
  const int language =
      PersistedKeys::GetInt(LanguageManager::kLanguageKey);  // chosen, not merely the device's
  // A matching item with an empty sprite is passed over, so the first item stands in for it.
  for (const Item& item : items_)
    if (item.lang == language && !item.sprite.isEmpty()) return item.sprite;
  return items_.empty() ? QString() : items_.front().sprite;
}
