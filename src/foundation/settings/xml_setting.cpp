/*
 * Keeps the settings in members and in an XML document side by side. Init opens the file, and Read
 * hands each child of the root to ReadElement, which finds the member through the table kElements.
 * Change goes the other way: it sets the member and its element and saves if asked. The recent
 * records follow their own path: InitZuijin loads the list of one user, and later changes to it
 * rewrite that user's element as a whole and save.
 */
#include "foundation/settings/xml_setting.h"

#include <variant>

#include "engine/clock.h"
#include "engine/literals.h"
#include "engine/storage/persisted_keys.h"
#include "foundation/log.h"
#include "foundation/msgs.h"
#include "foundation/session.h"
#include "foundation/settings/recent_books.h"
#include "foundation/tools/file_manager.h"

namespace {

constexpr char kMigrated[] = "FivePSixToNewVersion";
constexpr int kAllMoveNumbers = 10000;

using S = XmlSetting;
using Field = std::variant<bool S::*, int S::*, qint64 S::*, QString S::*>;

// How a text becomes a value. With Any, a flag is on only for "1", and a number that can't be read
// stops the reading of the file.
enum class Take {
  Any,
  UpTo3,   // only "0" to "3"; anything else changes nothing
  OrKeep,  // a text that is no number changes nothing
  Off,     // off whatever the text says
  OffOnlyAt0,
};

struct Element {
  const char* name;
  Field field;
  Take take = Take::Any;
  bool ofUser = false;  // the signed-in user's id follows the name
};

// Both reading and Change go through these rows. A member without a row can still be changed, but
// its value doesn't reach the document.
const Element kElements[] = {
    {"screenDir", &S::m_screenDir},
    {"music", &S::m_bMusic},
    {"pieceCount", &S::m_bPieceCount},
    {"soundPlayer", &S::m_bSoundPlayer},
    {"soundWatch", &S::m_bSoundWatch},
    {"soundLad", &S::m_bSoundLad},
    {"boardStyle", &S::m_ChessBoardStyle},
    {"LiveShieldState", &S::m_LiveShieldState},
    {"LiveShieldGrade", &S::m_LiveShieldGrade},
    {"NumberGame", &S::m_PlayerNumber},
    {"NumberLive", &S::m_WatchNumber},
    {"axisStateGame", &S::m_AxisPlayerState},
    {"axisStateLive", &S::m_AxisWatchState},
    {"axisStateLad", &S::m_AxisLadState},
    {"putStoneConfirmPlayer19", &S::m_PutStoneConfirmPlayer},
    {"putStoneConfirmPlayer13", &S::m_PutStoneConfirmPlayer13},
    {"putStoneConfirmPlayer9", &S::m_PutStoneConfirmPlayer9},
    {"putStoneConfirmTry", &S::m_PutStoneConfirmTry, Take::Off},
    {"putStoneConfirmLad", &S::m_PutStoneConfirmLad},
    {"StoneSwitch", &S::m_putStoneSwitch, Take::UpTo3},
    {"defaultRecognitonType", &S::m_defaultRecognitonType},
    {"OperateArray", &S::LiveOperateArray, Take::Any, true},
    {"SentLists", &S::LiveSentLists, Take::Any, true},
    {"deletePrivateList", &S::deletePrivateList},
    {"GMChatData", &S::GMChatData},
    {"LadShowType", &S::m_LadShowType},
    {"GameBackground", &S::m_CurrentBackground},
    {"UseJudgeImmerse", &S::m_UseJudgeAtImmerse},
    // Kept for completeness: nothing in this client reads these.
    {"shock", &S::m_bShock},
    {"timeExplain", &S::m_bTimerExplain},
    {"trendExplain", &S::m_bTrendExplain},
    {"newComerTip", &S::m_bnewComerTip},
    {"noticeTip", &S::m_bNoticeTip},
    {"loginUin", &S::LoginUin, Take::UpTo3},
    {"chessPrompt", &S::m_ChessPrompt},
    {"speedPrompt", &S::m_SpeedPrompt},
    {"IOSSsignVersion", &S::IOSSsignVersion},
    {"IOSversionCode", &S::VersionCode},
    {"IOSXJVersion", &S::IOSXJVersion},
    {"quickMateTip", &S::m_quickMateTip, Take::OrKeep},
    {"ingame", &S::m_InGame},
    {"JudgeNum", &S::JudgeNum, Take::Any, true},
    {"FirstDiagram", &S::FirstDiagram, Take::OffOnlyAt0, true},
    {"Date", &S::OldDate},
    {"version", &S::m_version},
    {"IsClickedPaizhaoShuzi", &S::m_IsClickedPaizhaoShuzi},
    {"IsShowPopupListPrompt", &S::m_IsShowPopupListPrompt},
    {"recognitionAvailableTime", &S::m_recognitionAvailableTime, Take::OrKeep},
    {"LastPopTime", &S::LastPopTime},
    {"privateCost_lastPopTime", &S::privateCost_lastPopTime},
    {"privateCost_Show", &S::privateCost_Show},
    {"GMCheck", &S::m_GMCheck},
};

QString Path(const QString& name) {
  return "/setting/" + name;
}

// The id is taken at the time of the call: user 123 gives "OperateArray123", and while nobody is
// signed in the name ends in 0.
QString NameOf(const Element& element) {
  const QString name = QString::fromLatin1(element.name);
  return element.ofUser ? name + QString::number(Session::Inst().uid) : name;
}

QString ToText(bool on) {
  return on ? u"1"_s : u"0"_s;
}
QString ToText(const QString& text) {
  return text;
}
QString ToText(int number) {
  return QString::number(number);
}

// Never fails. With OffOnlyAt0 even an empty text means on.
bool FromText(const QString& text, Take take, bool* on) {
  *on = take == Take::Off ? false : take == Take::OffOnlyAt0 ? text != u"0" : text == u"1";
  return true;
}
bool FromText(const QString& text, Take, QString* target) {
  return *target = text, true;
}
// False tells Read to stop, so the lenient modes return true even when they leave the target
// alone.
template <class Number>
bool FromText(const QString& text, Take take, Number* target) {
  bool read = false;
  const qint64 number = text.toLongLong(&read);
  // Read as 64 bits and compared after the cast, so that "3000000000" for an int counts as
  // unreadable instead of wrapping round.
  read = read && number == static_cast<Number>(number);
  // The length of one rules out signs and leading zeros: "2" is taken, while "4", "-1" and "02"
  // keep the old value.
  if (take == Take::UpTo3 && !(text.size() == 1 && read && number <= 3)) return true;
  if (read) *target = static_cast<Number>(number);
  return read || take == Take::OrKeep;
}

// Missing children keep the defaults of the rule. After the first number that fails, the others
// are skipped and the result is false.
bool ReadGameRule(const XmlElement& element, GameRuleSetting* rule) {
  const std::pair<const char*, int GameRuleSetting::*> kNumbers[] = {
      {"boardsize", &GameRuleSetting::boardsize}, {"totaltime", &GameRuleSetting::totaltime},
      {"counttime", &GameRuleSetting::counttime}, {"count", &GameRuleSetting::count},
      {"handcap", &GameRuleSetting::handcap},     {"color", &GameRuleSetting::color},
  };
  bool read = true;
  for (const auto& [name, member] : kNumbers)
    if (const XmlElement child = element.Child(name); child && read)
      rule->*member = child.Text().toInt(&read);
  if (const XmlElement komi = element.Child("komi"); komi && read) rule->komi = komi.Text().toFloat(&read);
  return read;
}

}  // namespace

void XmlSetting::Init() {
  const QString file = FileManager::GetDownLoadConfigFilePath(u"ConfigSetting.xml"_s);
  Log::Info("XmlSetting GetInstance: " + file);
  // Without a readable file the members keep their defaults, and the old switches aren't looked
  // at.
  if (Open(file)) Read();
}

void XmlSetting::Read() {
  if (GetRoot().Name() != u"setting") return KeepBroken(u"its root is not \"setting\""_s);
  for (const XmlElement& element : GetRoot().Children()) {
    if (ReadElement(element)) continue;
    // Elements before this one have already taken effect, while the later ones keep their
    // defaults. The migration is left for a start at which everything can be read.
    Log::Info(" Xml GetInstance exception: no number in " + element.Name());
    return;
  }
  MigrateMoveNumbers();
}

bool XmlSetting::ReadElement(const XmlElement& element) {
  static const QString kGameRule = u"gamerule"_s;
  const QString name = element.Name();
  if (name.contains(kGameRule)) {
    // Filled apart from the list, so that a rule with a bad number doesn't get in. The rest of the
    // name is the key: "gamerule12" is stored under "12".
    GameRuleSetting rule;
    if (!ReadGameRule(element, &rule)) return false;
    m_gameruleList[name.mid(kGameRule.size())] = rule;
    return true;
  }
  for (const Element& known : kElements)
    if (NameOf(known) == name)
      return std::visit([&](auto field) { return FromText(element.Text(), known.take, &(this->*field)); },
                        known.field);
  return true;  // not ours to judge: it stays in the document
}

// Once per installation: the two old switches "all move numbers or none" become numbers.
void XmlSetting::MigrateMoveNumbers() {
  // The old switches stay in the document, so without this mark they would overwrite a number
  // chosen later at each start.
  if (PersistedKeys::HasKey(kMigrated)) return;
  const std::pair<const char*, int XmlSetting::*> kSwitches[] = {
      {"handNumberLive", &XmlSetting::m_WatchNumber}, {"handNumberGame", &XmlSetting::m_PlayerNumber}};
  bool changed = false;
  for (const auto& [name, field] : kSwitches) {
    const QString old = GetRoot().Child(name).Text();
    // A switch that is missing or holds something else leaves the number as it was read.
    if (old != u"0" && old != u"1") continue;
    // Doesn't save yet, so both switches are written by the one Save below.
    Change(field, old == u"1" ? kAllMoveNumbers : 0, false);
    changed = true;
  }
  // After a failed save the mark isn't set, and the next start tries again. With nothing to
  // convert it is set without saving.
  if (changed && !Save()) return;
  PersistedKeys::SetString(kMigrated, kMigrated);
}

template <class Value>
void XmlSetting::Change(Value XmlSetting::*field, const Value& value, bool save) {
  // Set before the element is written. The comparison below wraps the member pointer in the
  // variant, where pointers of different types are unequal, so just the row of this very member
  // matches.
  this->*field = value;
  for (const Element& element : kElements)
    if (element.field == Field(field)) SetElement(Path(NameOf(element)), ToText(value));
  if (save) Save();
}
// The body of the template is in this source file, so other files can link to Change only for the
// types listed here. A qint64 member would need a line of its own.
template void XmlSetting::Change(bool XmlSetting::*, const bool&, bool);
template void XmlSetting::Change(int XmlSetting::*, const int&, bool);
template void XmlSetting::Change(QString XmlSetting::*, const QString&, bool);

void XmlSetting::SetVersion(const QString& version, bool save) {
  if (version != m_version) Change(&XmlSetting::m_version, version, save);
}

void XmlSetting::SetIsClickedPaizhaoShuzi(bool clicked, bool save) {
  if (clicked != m_IsClickedPaizhaoShuzi) Change(&XmlSetting::m_IsClickedPaizhaoShuzi, clicked, save);
}

bool XmlSetting::SetIOSSsignVersion(const QString& signVersion, const QString& versionCode, bool save) {
  bool read = false;
  const int code = versionCode.trimmed().toInt(&read);
  // Checked before anything is changed, so a bad code leaves the old version and the old code
  // together.
  if (!read) return false;
  // Not saved on its own; the second Change writes both values at once if asked.
  Change(&XmlSetting::IOSSsignVersion, signVersion, false);
  Change(&XmlSetting::VersionCode, code, save);
  return true;
}

void XmlSetting::SetBackground(const QString& name, bool save) {
  Change(&XmlSetting::m_CurrentBackground, name, false);
  // Fired after the member and the element have changed, so a handler that reads the setting finds
  // the new name, and before the file is written.
  Msgs::Inst().Fire(eEventType::SETTING_ITEM_CHANGED, u"SetBackground"_s);
  if (save) Save();
}

void XmlSetting::ResetByVersion(const QString& version) {
  if (version == m_version) return;
  // Both changes are made without saving, so that the file is written once.
  SetVersion(version, false);
  SetIsClickedPaizhaoShuzi(false, false);
  Save();
}

// Must run before records are saved. The id is kept because WriteChessBookList builds the name of
// the element from it, and a call with another id replaces the list in memory.
void XmlSetting::InitZuijin(const QString& uid) {
  Gameuin = uid;
  Log::Info("zuijin key=zuijin" + uid);
  ReadChessBookList(GetSingleElement(Path("zuijin" + uid)));
  recentLoaded_ = true;
  ReadKairoPoint();
  ReadJingjiePoint();
}

void XmlSetting::ReadChessBookList(const QString& text) {
  chessBookList.clear();
  for (const QString& entry : text.split(';', Qt::SkipEmptyParts)) {
    // A bad entry costs only itself. It isn't kept in memory, so the next write of the list leaves
    // it out.
    if (const PCChessBookPtr book = ReadRecentBook(entry))
      chessBookList.push_back(book);
    else
      Log::Error("skipped an entry of the recent records");
  }
}

PCChessBookPtr XmlSetting::getTheSameChess(const PCChessBook& book) const {
  for (const PCChessBookPtr& known : chessBookList)
    if (known->id == book.id) return known;
  return nullptr;
}

void XmlSetting::SaveChessBookList(const PCChessBookPtr& book) {
  // Before the stored list is loaded, a write would replace it with the single new record.
  if (!book || !recentLoaded_) return Log::Error("SaveChessBookList return");
  // Moves a known record to the front: saving 5 into 7, 5, 9 gives 5, 7, 9. For a new record the
  // search returns null, which matches no entry, as nulls are kept out of the list.
  std::erase(chessBookList, getTheSameChess(*book));
  chessBookList.insert(chessBookList.begin(), book);
  WriteChessBookList();
}

void XmlSetting::ForgetChessBook(qint64 id) {
  // Writes the file only when something was removed.
  if (std::erase_if(chessBookList, [id](const PCChessBookPtr& book) { return book->id == id; }))
    WriteChessBookList();
}

void XmlSetting::SetFavorite(qint64 id, bool favorite) {
  for (const PCChessBookPtr& book : chessBookList) {
    if (book->id != id) continue;
    // The record is shared, so others who hold it see the new mark as well.
    book->isFavorate = favorite;
    WriteChessBookList();
  }
}

void XmlSetting::WriteChessBookList() {
  QStringList entries;
  // The entries can be joined by semicolons because WriteRecentBook replaces those inside texts.
  for (const PCChessBookPtr& known : chessBookList) entries += WriteRecentBook(*known);
  Log::Info(u"SaveChessBookList save count:%1"_s.arg(entries.size()));
  const QString key = "zuijin" + Gameuin, text = entries.join(';');
  Log::Info("savezuijinkey=" + key + "chessbookliststr" + text);
  SetElement(Path(key), text);
  Save();
}

void XmlSetting::ReadKairoPoint() {
  KairoRedPointTime = GetSingleElement(Path("DateTime"));
}

QString XmlSetting::ReadJingjiePoint() {
  return JingjieRedPointTime = GetSingleElement(Path("JingjieTime"));
}

QString XmlSetting::ReadRefuseInvite(const QString& key) const {
  return GetSingleElement(Path("refuse" + key));
}

void XmlSetting::SaveRefuseInvite(const QString& key, bool refuse) {
  constexpr qint64 kTicksTo1970 = 621355968000000000, kTicksPerMs = 10000;
  const QDateTime now = Clock::Inst().Now();
  // The offset makes this the local wall-clock time: at UTC+8 it adds 28800000 ms.
  const qint64 localMs = now.toMSecsSinceEpoch() + now.offsetFromUtc() * 1000LL;
  SetElement(Path("refuse" + key),
             refuse ? QString::number(kTicksTo1970 + localMs * kTicksPerMs) : QString());
  Save();
}
