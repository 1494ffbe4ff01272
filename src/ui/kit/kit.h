#pragma once

#include <QObject>
#include <QtQmlIntegration>

class QJSEngine;
class QQmlEngine;

// What templates need besides controls: texts by key, texts with our own tags, the click sound.
class Kit : public QObject {
  Q_OBJECT
  QML_ELEMENT
  QML_SINGLETON

 public:
  static Kit* create(QQmlEngine* engine, QJSEngine*);

  Q_INVOKABLE QString
  text(const QString& key) const;  // in the player's language; an unknown key as it stands
  // A text with our own tags as markup; everything else in it shows as typed. Only the drawing controls use
  // it.
  Q_INVOKABLE QString markup(const QString& text) const;
  Q_INVOKABLE bool needsRichText(const QString& markup) const { return markup.contains(u"<span style"); }
  Q_INVOKABLE void click() const;

 private:
  using QObject::QObject;
};
