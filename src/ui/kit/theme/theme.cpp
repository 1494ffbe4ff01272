/*
 * Holds the one theme object that QML and C++ share, and turns colour names from game texts into
 * its roles. Attach ties it to the outside: a change of language sets script and font, a change of
 * background sets the dark flag. The setters signal real changes only, and bindings in QML then
 * read the colours again. Strings made by WithThemeColors don't follow, as they hold the colours
 * of the moment they were built.
 */
#include "ui/kit/theme/theme.h"

#include <QFont>
#include <QGuiApplication>
#include <QHash>
#include <QQmlEngine>
#include <QRegularExpression>

#include "foundation/language/language_manager.h"
#include "foundation/language/traditional_script.h"
#include "foundation/msgs.h"
#include "platform/device.h"
#include "ui/kit/theme/game_setting_data.h"

// Colours that game texts and settings name, and the role that each plays here.
static const QHash<QString, QByteArray>& GameColors() {
  // Keys must be in lower case, because both lookups lower the name first. Each value must be the
  // exact name of a colour property of Theme, since color() finds it by that name.
  static const QHash<QString, QByteArray> roles = {
      {"red", "accentText"},
      {"#ff0000", "accentText"},
      {"#cd5b1a", "warningText"},
      {"#cc6423", "warningText"},
      {"orange", "warningText"},
      {"yellow", "warningText"},
      {"#fffc9f", "warningText"},
      {"#fffcaf", "warningText"},
      {"green", "goodText"},
      {"#00ff00", "goodText"},
      {"#0d4b2a", "goodText"},
      {"#80a585", "goodText"},
      {"white", "ink"},
      {"black", "ink"},
      {"#000000", "ink"},
      {"#ffffff", "ink"},
      {"#181818", "ink"},
      {"purple", "accentText"},
      {"#9c6853", "softInk"},
      {"#6b7e75", "softInk"},
      {"grey", "softInk"},
      {"gray", "softInk"},
      {"blue", "softInk"},
      {"good", "goodText"},
      {"warning", "warningText"},
      {"accent", "accentText"},
      // of chat lines
      {"#3a5045", "ink"},
      {"#3a77c9", "softInk"},
      {"#78aef3", "softInk"},
      {"#5c8271", "softInk"},
      {"#31339f", "goodText"},
      {"#277d39", "goodText"},
      {"#bd6100", "warningText"},
      {"#a000a0", "accentText"},
      {"#ff00ff", "accentText"},
  };
  return roles;
}

Theme& Theme::Inst() {
  static Theme theme;
  return theme;
}

Theme* Theme::create(QQmlEngine*, QJSEngine*) {
  // The object is static, so the engine must not count it as its own and delete it.
  QJSEngine::setObjectOwnership(&Inst(), QJSEngine::CppOwnership);
  return &Inst();
}

void Theme::SetDark(bool dark) {
  // The new value is stored before the signal, so listeners already read the new colours.
  if (std::exchange(dark_, dark) != dark) Q_EMIT changed();
}

void Theme::SetPhone(bool phone) {
  if (std::exchange(phone_, phone) != phone) Q_EMIT changed();
}

QString Theme::inScript(const QString& text) const {
  return traditional_ ? ToTraditional(text) : text;
}

void Theme::FollowLanguage() {
  const bool traditional = LanguageManager::Inst().CurLanguage() == Device::ChineseTraditional;
  if (std::exchange(traditional_, traditional) != traditional) Q_EMIT scriptChanged();
  // Set even when the script stays the same, since the first call may find Simplified Chinese,
  // which is the initial state, and the application still needs its font.
  QFont font(Font());
  font.setPixelSize(textSize());
  QGuiApplication::setFont(font);
}

void Theme::Attach() {
  connect(&LanguageManager::Inst(), &LanguageManager::TextsChanged, this, &Theme::FollowLanguage,
          Qt::UniqueConnection);
  FollowLanguage();
  const auto follow = [this](const Args&) {
    SetDark(GameSettingData::CurrentStyle() == BackgroundStyle::Dark);
  };
  Msgs::Inst().Reg(eEventType::SETTING_ITEM_CHANGED, "SetBackground", this, follow);
  // The event tells of later changes only; this call takes up the background that is already
  // chosen.
  follow({});
}

QColor Theme::color(const QString& name, const QColor& fallback) const {
  if (name.isEmpty()) return fallback;
  // The table comes before the properties, so "accent" gives accentText and not the fill of that
  // name. A name outside the table keeps its case, which "softInk" needs to match its property.
  const QByteArray role = GameColors().value(name.toLower(), name.toUtf8());
  if (const int index = metaObject()->indexOfProperty(role); index >= 0)
    return metaObject()->property(index).read(this).value<QColor>();
  // Reached by names that are neither in the table nor a property; "#123456" stands for itself.
  const QColor own(name);
  return own.isValid() ? own : fallback;
}

QString Theme::WithThemeColors(const QString& text) const {
  static const QRegularExpression kColor("<color=\"?([^<>\"]{1,20})\"?>",
                                         QRegularExpression::CaseInsensitiveOption);
  QString out;
  qsizetype at = 0;
  for (auto found = kColor.globalMatch(text); found.hasNext();) {
    const auto tag = found.next();
    out += QStringView(text).mid(at, tag.capturedStart() - at);
    const auto role = GameColors().constFind(tag.captured(1).toLower());
    // Only names in the table are replaced; any other tag is copied as it was written. In the
    // light style <color="Red"> becomes <color=#ab3d28>, without the quotes. Closing tags don't
    // match the pattern and pass through with the text between.
    out += role == GameColors().cend() ? tag.captured() : "<color=" + Color(tag.captured(1)).name() + ">";
    at = tag.capturedEnd();
  }
  return out += QStringView(text).mid(at);
}
