#pragma once

#include <QObject>
#include <QString>

#include <vector>

#include "engine/args.h"

// A text on the screen, by key and format arguments: `text` follows the language.
class LanguageText : public QObject {
  Q_OBJECT
  Q_PROPERTY(QString text READ Text NOTIFY TextChanged)
  Q_PROPERTY(QString multiTxt READ Key WRITE ChangeKey NOTIFY TextChanged)
 public:
  explicit LanguageText(QObject* parent = nullptr);

  QString Text() const { return text_; }
  QString Key() const { return key_; }
  void ChangeMultiTxt(const QString& key,
                      const Args& args = {});  // an empty key leaves the shown text as it is
  void SetTxt(const Args& = {});               // draws again

 signals:
  void TextChanged();

 private:
  void ChangeKey(const QString& key) { ChangeMultiTxt(key); }
  QString key_, text_;
  Args args_;
};

using LanguageTextForTMP = LanguageText;  // whether tags count is up to the control that draws it

// One picture per language; the first stands in for a language without one.
class LanguageTexture : public QObject {
  Q_OBJECT
  Q_PROPERTY(QString sprite READ Sprite NOTIFY SpriteChanged)
 public:
  struct Item {
    int lang;
    QString sprite;
  };
  explicit LanguageTexture(std::vector<Item> items, QObject* parent = nullptr);
  QString Sprite() const;

 signals:
  void SpriteChanged();

 private:
  std::vector<Item> items_;
};
