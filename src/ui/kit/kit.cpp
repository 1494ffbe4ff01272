#include "ui/kit/kit.h"

#include <QQmlEngine>

#include "engine/resources.h"
#include "engine/rich_text.h"
#include "foundation/language_manager.h"
#include "ui/kit/assets/pictures.h"
#include "ui/kit/sounds/share_sounds.h"
#include "ui/kit/theme/theme.h"

Kit* Kit::create(QQmlEngine* engine, QJSEngine*) {
  return new Kit(engine);
}

QString Kit::text(const QString& key) const {
  return LanguageManager::Inst().GetText(key);
}

QString Kit::markup(const QString& text) const {
  StyleOptions options;
  options.sprite = [](const QString& name) {
    const QString file = Pictures::File(name);
    return file.startsWith(u":/") ? "qrc" + file : QString();
  };
  return ToStyledText(Theme::Inst().WithThemeColors(text), options).markup;
}

void Kit::click() const {
  ShareSounds::Inst().PlayButtonSound();
}
