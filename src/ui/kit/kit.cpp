/*
 * Serves QML with texts, markup and the click sound, and tells bindings when to run again. Changes
 * of language and theme both feed one counter, while a filter on the whole application notes
 * whether key or pointer came last.
 */
#include "ui/kit/kit.h"

#include <QCoreApplication>
#include <QEvent>

#include <utility>

#include "engine/storage/resources.h"
#include "engine/text/rich_text.h"
#include "foundation/language/language_manager.h"
#include "ui/kit/assets/pictures.h"
#include "ui/kit/sounds/share_sounds.h"
#include "ui/kit/theme/theme.h"

KitService::KitService(QObject* parent) : QObject(parent) {
  const auto count = [this] {
    ++looks_;
    Q_EMIT looksChanged();
  };
  connect(&LanguageManager::Inst(), &LanguageManager::TextsChanged, this, count);
  connect(&Theme::Inst(), &Theme::changed, this, count);
  QCoreApplication::instance()->installEventFilter(this);
}

bool KitService::eventFilter(QObject*, QEvent* event) {
  const QEvent::Type type = event->type();
  const bool key = type == QEvent::KeyPress;
  // Signals only when the kind of input flips, not at each key. The event itself always passes on.
  if (key || type == QEvent::MouseButtonPress || type == QEvent::TouchBegin)
    if (std::exchange(byKey_, key) != key) Q_EMIT byKeyChanged();
  return false;
}

QString KitService::text(const QString& key) const {
  return LanguageManager::Inst().GetText(key);
}

QString KitService::markup(const QString& text) const {
  StyleOptions options;
  options.sprite = [](const QString& name) {
    const QString file = Pictures::File(name);
    // QML needs a URL: ":/a.png" becomes "qrc:/a.png", and a path outside the resources gives no
    // picture.
    return file.startsWith(u":/") ? "qrc" + file : QString();
  };
  return ToStyledText(Theme::Inst().WithThemeColors(text), options).markup;
}

void KitService::click() const {
  ShareSounds::Inst().PlayButtonSound();
}
