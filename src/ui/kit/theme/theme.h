#pragma once

#include <QtQmlIntegration/qqmlintegration.h>
#include <QColor>
#include <QObject>

#include "engine/literals.h"

class QJSEngine;
class QQmlEngine;

#define THEME_COLOR(name, light, dark)             \
  Q_PROPERTY(QColor name READ name NOTIFY changed) \
 public:                                           \
  QColor name() const {                            \
    return QColor::fromRgba(dark_ ? dark : light); \
  }
#define THEME_MEASURE(name, value)        \
  Q_PROPERTY(int name READ name CONSTANT) \
 public:                                  \
  int name() const {                      \
    return value;                         \
  }

// The look of the client: paper, wood and ink, with one seal red for what is to be done now. Everything drawn
// takes its colours, sizes and distances from here. In QML: `Theme.ink`, `Theme.gap`.
class Theme : public QObject {
  Q_OBJECT
  QML_ELEMENT
  QML_SINGLETON

  // Grounds, from the back to the front.
  THEME_COLOR(window, 0xfff3efe7, 0xff1c1d20)
  THEME_COLOR(tabStrip, 0xffe9e3d7, 0xff17181a)
  THEME_COLOR(panel, 0xfffffdf9, 0xff26282c)
  THEME_COLOR(raised, 0xfff6f1e8, 0xff303338)
  THEME_COLOR(hovered, 0xffefe8db, 0xff383c42)
  THEME_COLOR(pressed, 0xffe6ddcc, 0xff2a2d31)
  THEME_COLOR(line, 0xffe5ddcf, 0xff3a3d43)
  THEME_COLOR(mask, 0x73201c16, 0x99000000)  // below a popup

  // Texts and icons; each is readable on every ground above but `mask`.
  THEME_COLOR(ink, 0xff2b2722, 0xffece9e2)
  THEME_COLOR(softInk, 0xff6a6257, 0xffaaa69d)
  THEME_COLOR(accentText, 0xffab3d28, 0xffe57d66)
  THEME_COLOR(goodText, 0xff3b6a48, 0xff7fb28a)
  THEME_COLOR(warningText, 0xff845607, 0xffd9a13c)

  // Fills, frames and points; a text on one of them is `onFill`.
  THEME_COLOR(accent, 0xffb9452f, 0xffb9452f)
  THEME_COLOR(accentHovered, 0xffab3d28, 0xffc24d36)
  THEME_COLOR(accentPressed, 0xff973422, 0xffa53b27)
  THEME_COLOR(good, 0xff4c7f5a, 0xff4c7f5a)
  THEME_COLOR(warning, 0xffc98a1b, 0xffd9a13c)
  THEME_COLOR(onFill, 0xffffffff, 0xffffffff)
  THEME_COLOR(tip, 0xf02b2722, 0xf0ece9e2)  // floating notices, with `onTip`
  THEME_COLOR(onTip, 0xfffffdf9, 0xff1c1d20)

  // The board keeps its colours in both styles.
  THEME_COLOR(boardLine, 0xff6b4a1f, 0xff6b4a1f)
  THEME_COLOR(boardLabel, 0xff7a5526, 0xff7a5526)
  THEME_COLOR(blackStone, 0xff1c1d20, 0xff1c1d20)
  THEME_COLOR(whiteStone, 0xfff6f4ee, 0xfff6f4ee)
  THEME_COLOR(chartGround, 0xffdcc59b, 0xffb39c74)  // both colours of stones stand out on it
  THEME_COLOR(chartBlue, 0xff2f7fd0, 0xff2f7fd0)

  THEME_MEASURE(noteSize, 12)
  THEME_MEASURE(secondarySize, 13)
  THEME_MEASURE(textSize, 14)
  THEME_MEASURE(nameSize, 16)
  THEME_MEASURE(titleSize, 18)
  THEME_MEASURE(bigTitleSize, 24)
  THEME_MEASURE(clockSize, 28)

  THEME_MEASURE(step, 4)       // every distance is a multiple of it
  THEME_MEASURE(gap, 12)       // inside a panel
  THEME_MEASURE(blockGap, 20)  // between panels
  THEME_MEASURE(radius, 8)
  THEME_MEASURE(panelRadius, 12)
  THEME_MEASURE(controlHeight, 40)
  THEME_MEASURE(mainHeight, 46)
  THEME_MEASURE(stripHeight, 44)  // the tabs, which are the window's title bar
  THEME_MEASURE(touchSize, 38)    // nothing to touch is smaller on phones
  THEME_MEASURE(quick, 120)       // motion, in milliseconds
  THEME_MEASURE(slow, 200)

  Q_PROPERTY(bool dark READ Dark WRITE SetDark NOTIFY changed)
  Q_PROPERTY(bool phone READ Phone WRITE SetPhone NOTIFY changed)
  Q_PROPERTY(bool traditional READ Traditional NOTIFY scriptChanged)
  Q_PROPERTY(QString font READ Font NOTIFY scriptChanged)

 public:
  static Theme& Inst();
  static Theme* create(QQmlEngine*, QJSEngine*);

  bool Dark() const { return dark_; }
  void SetDark(bool dark);
  bool Phone() const { return phone_; }  // the phone layout: larger things to touch
  void SetPhone(bool phone);
  bool Traditional() const { return traditional_; }  // the player reads Traditional Chinese
  QString Font() const { return traditional_ ? u"Noto Sans CJK TC"_s : u"Noto Sans CJK SC"_s; }
  // Texts are written in Simplified Chinese, and take the player's script only where they are drawn.
  Q_INVOKABLE QString inScript(const QString& text) const;

  // Uses the theme's font for the whole application and follows the player's background and language.
  void Attach();

  // The colour of a text or icon by its name: a role above ("good" gives goodText), a colour name or value
  // that game texts use, or any "#rrggbb". An empty or unknown name gives `fallback`.
  Q_INVOKABLE QColor color(const QString& name, const QColor& fallback) const;
  QColor Color(const QString& name) const { return color(name, ink()); }
  // A text with our own tags, its colours replaced by those of the theme.
  QString WithThemeColors(const QString& text) const;

 Q_SIGNALS:
  void changed();
  void scriptChanged();

 private:
  Theme() = default;
  void FollowLanguage();
  bool dark_ = false, phone_ = false, traditional_ = false;
};
