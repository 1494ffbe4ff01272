#pragma once

#include <QHash>
#include <QObject>

#include "engine/args.h"
#include "engine/singleton.h"

// One row of the text table.
struct MultiLangData {
  QString Key, ChineseSimplified, ChineseTraditional, English, Japanese;

  QString GetID() const { return Key; }
  QString ToString() const {
    return QStringList{Key, ChineseSimplified, ChineseTraditional, English}.join(u"====");
  }
};

enum class CopyWriterType { None, CommonText };

// Every text on the screen, by key and language. A key that the table lacks comes back unchanged, so a
// finished sentence may stand where a key is expected. Only the two Chinese columns are ever shown.
class LanguageManager : public QObject, public SingletonBase<LanguageManager> {
  Q_OBJECT
 public:
  static constexpr char kLanguageKey[] = "SystemLanguage";  // persisted: the chosen language
  void Init();

  QString GetText(const QString& key) const;
  QString GetText(const char* key) const { return GetText(QString::fromUtf8(key)); }
  QString GetText(CopyWriterType table, const QString& key) const;
  // The text with "{0}", "{1}" … (also "{0:00}") replaced by the arguments.
  QString GetText(const QString& key, const Args& args) const;
  bool HasText(const QString& key) const { return table_.contains(key); }
  // A picture with text in it, in the current language: multiLangSpritesDict holds it under "key_40". Empty
  // when there is none.
  QString GetMultiSprite(const QString& key) const;
  QHash<QString, QString> multiLangSpritesDict;

  int CurLanguage() const { return language_; }  // Device::Language
  void SetCurLanguage(int language) { language_ = language; }
  // The handler of ChangeLanguageType: adopts args[0], keeps it and fires ChangeLanguageText.
  void ChangeCurLanguage(const Args& args);

  static QString ArbicToRoman(int arabic);

 signals:
  void TextsChanged();  // with ChangeLanguageText, for bindings

 private:
  QHash<QString, MultiLangData> table_;
  int language_ = 0;
};

// Replaces "{0}", "{1:00}" … by the arguments; a placeholder without an argument stays.
QString FillPlaceholders(const QString& text, const Args& args);
