// Nothing that the client names is missing: texts by key, pictures and sounds.

#include <gtest/gtest.h>

#include <QDirIterator>
#include <QFile>
#include <QRegularExpression>

#include "engine/literals.h"
#include "engine/storage/resources.h"
#include "foundation/language/language_manager.h"
#include "ui/kit/assets/pictures.h"

// Every match of the pattern's first group in the sources, with the file that it stands in.
static QMap<QString, QString> Named(const QString& pattern) {
  const QRegularExpression expression(pattern);
  QMap<QString, QString> found;
  QDirIterator files(SOURCE_FOLDER, {"*.h", "*.cpp", "*.qml"}, QDir::Files, QDirIterator::Subdirectories);
  while (files.hasNext()) {
    QFile file(files.next());
    // Tests are left out because they name missing things on purpose, as assets_test.cpp does with
    // "Audio/none".
    if (file.fileName().contains("_test.") || !file.open(QFile::ReadOnly)) continue;
    const QString text = QString::fromUtf8(file.readAll());
    // A name that stands in several files is kept once, with the file that was read last.
    for (auto match = expression.globalMatch(text); match.hasNext();)
      found.insert(match.next().captured(1), files.fileName());
  }
  return found;
}

static void ExpectAll(const QMap<QString, QString>& names,
                      const std::function<bool(const QString&)>& exists) {
  // EXPECT and not ASSERT, so that one run lists all the missing names.
  for (auto name = names.begin(); name != names.end(); ++name)
    EXPECT_TRUE(exists(name.key())) << qPrintable(name.key() + ", named in " + name.value());
}

TEST(Complete, Texts) {
  const LanguageManager& texts = LanguageManager::Inst();
  const QString families =
      "CommonTip|Judge|Gaming|Game|GameEnd|Apply|AI_Judge|Teach|LAD|Kairo|KairoFuPan|KairoTuJian|"
      "KairoTuiJian|"
      "QiPu|Invite|Invited|JiPu|Withdraw|Pause|Draw|CurScore|UserInfo|FeiDao|VIP|User|Record|Chart|Watch|"
      "Copy|Rule|My_Lib|Main|Money|Sys|Setting|Trend|Opponent";
  // A family, an underscore, a capital, then letters and underscores with digits at the end, such
  // as "Game_Tip_12".
  const auto keys = Named("\"((?:" + families + ")_[A-Z][A-Za-z_]*_?[0-9]*)\"");
  const auto isKey = [&](const QString& key) {  // others of the same form are names of events
    static const QRegularExpression kText("_(Tip|Btn|Title|Des|Result|Help|Mes|Func)(_|$)");
    // "Game_Tip_3" holds a marker word and is looked up; "Game_Start" holds none and passes. A key
    // that ends in an underscore passes too, since it may be only the start of one.
    return !kText.match(key).hasMatch() || key.endsWith('_') || texts.HasText(key);
  };
  ExpectAll(keys, isKey);
  // What is given to GetText directly is surely a key, so it needs no known family or marker word.
  // The last character can't be an underscore, which leaves out the beginnings of joined keys.
  ExpectAll(Named("GetText\\(\"([A-Za-z]+_[A-Za-z_0-9]*[A-Za-z0-9])\"\\)"),
            [&](const QString& key) { return texts.HasText(key); });
  Services::DropAll();
}

TEST(Complete, Pictures) {
  const auto exists = [](const QString& name) { return !Pictures::File(name).isEmpty(); };
  ExpectAll(Named("\\bicon: \"([a-z_]+)\""), exists);
  // Names with % or { are patterns to be filled in, and those that end in / or _ are beginnings:
  // "DefaultAvatar/avatar_3" is checked, "DefaultAvatar/avatar_" is not.
  ExpectAll(Named("\"((?:DefaultAvatar|GIFIcons|Avatar|Board|Texture|Faces|Icons)/[^\"%{]*[^\"%{/_])\""),
            exists);
  // The other way round: each picture listed in these folders, named in the sources or not, must
  // have a size that can be read.
  for (const char* folder :
       {"Icons", "DefaultAvatar", "Faces", "Flags", "Board", "Texture/GameBackground/LandScape"})
    for (const QString& name : Resources::List(folder, ResourceType::Picture))
      EXPECT_TRUE(Pictures::SizeOf(u"%1/%2"_s.arg(folder, name)).isValid()) << qPrintable(name);
}

TEST(Complete, Sounds) {
  ExpectAll(Named("\"(Audio/[^\"%{]*[^\"%{/])\""),
            [](const QString& name) { return !Resources::File(name, ResourceType::Sound).isEmpty(); });
}
