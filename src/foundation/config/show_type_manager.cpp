/*
 * Fills ShowTypeManager from the common-info XML document, driven by tables instead of code for
 * each value. A Key ties an attribute to the member that takes it, and the Read, ReadRecord,
 * ReadKeys and ReadList templates walk the tables for one element, a whole document or a list of
 * records. ShowTypeManager::Read runs the sections one after the other, and a ConfigError thrown
 * on the way decides how much of the rest is skipped. The Find methods then search the lists that
 * were filled.
 */
#include "foundation/config/show_type_manager.h"

#include <variant>

#include "foundation/config/common_info_url_manager.h"
#include "foundation/config/config_reader.h"
#include "foundation/endpoints.h"
#include "foundation/log.h"

namespace {

// One attribute of one element and where it goes. Flags hold when the number is 0.
template <class Record>
struct Key {
  // Where to look in the whole document. It is empty in tables for ReadRecord, which already holds
  // the element, and only the end of an element's name in those for ReadMatchButtons.
  const char* path;
  const char* attribute;
  // The type of the member held here picks the conversion when Read visits it.
  std::variant<int Record::*, float Record::*, QString Record::*, bool Record::*> target;
  // Text put before the value in the log; null logs nothing.
  const char* logAs = nullptr;
};

template <class Record>
void Read(const XmlElement& element, const Key<Record>& key, Record* record) {
  const QString text = element.Attribute(key.attribute);
  std::visit(
      [&](auto member) {
        // Each alternative of the variant gets its own instance of this lambda, so the test is
        // settled at compile time and Put gets a pointer of the member's own type.
        if constexpr (std::is_same_v<decltype(member), bool Record::*>)
          record->*member = Parse<int>(text) == 0;
        else
          Put(text, &(record->*member));
      },
      key.target);
  // Reached only once the value is stored: a conversion that throws leaves no line in the log.
  if (key.logAs) Log::Info(QLatin1String(key.logAs) + text);
}

// Every element at the key's path, so that the last one holds.
template <class Record>
void Read(const XmlDocument& document, const Key<Record>& key, Record* record) {
  // With no element at the path the loop doesn't run and the member keeps its value. That is how
  // the defaults in the header survive a document that leaves them out.
  for (const XmlElement& element : document.FindAll(key.path)) Read(element, key, record);
}

// Starts from the record's own defaults and returns it only when each key was read. If a value
// throws, the caller gets nothing, so no half-filled record reaches a list.
template <class Record, size_t N>
Record ReadRecord(const XmlElement& element, const Key<Record> (&keys)[N]) {
  Record record;
  for (const Key<Record>& key : keys) Read(element, key, &record);
  return record;
}

using Shown = ShowTypeManager;

const Key<ShowTypeInfo> kShowType[] = {{"", "showtype", &ShowTypeInfo::ShowType},
                                       {"", "showtypename", &ShowTypeInfo::ShowTypeName},
                                       {"", "showtypenum", &ShowTypeInfo::ShowTypeNum}};
const Key<GradeRule> kGradeRule[] = {{"", "boardsize", &GradeRule::boardsize},
                                     {"", "min", &GradeRule::mingrade},
                                     {"", "max", &GradeRule::maxgrade}};
const Key<BtnInfo> kButton[] = {{"", "Name", &BtnInfo::name},
                                {"", "Icon", &BtnInfo::icon},
                                {"", "Type", &BtnInfo::type},
                                {"", "EventKeyStr", &BtnInfo::eventKey}};
// isquick and isplayernumShow go to bool members, so a 0 in the document turns them on.
const Key<ShowInfo> kShowInfo[] = {{"", "title", &ShowInfo::title},
                                   {"", "s", &ShowInfo::s},
                                   {"", "num", &ShowInfo::num},
                                   {"", "BaseTime", &ShowInfo::BaseTime},
                                   {"", "changnum", &ShowInfo::changnum},
                                   {"", "isquick", &ShowInfo::isquick},
                                   {"", "playernumposx", &ShowInfo::playerNumPosx},
                                   {"", "isplayernumShow", &ShowInfo::isShowPlayerNum},
                                   {"", "BoardSize", &ShowInfo::BoardSize},
                                   {"", "ButtonType", &ShowInfo::ButtonType}};

// Rows are read from top to bottom, so a bad number in one leaves the rows below it at their
// former values.
const Key<Shown> kGeneral[] = {
    {"//Log", "loglevel", &Shown::LogLevel},
    {"//PCDefaultHeaderUrl_s", "url", &Shown::PCDefaultHeaderUrl},
    {"//PCCustomHeaderUrl_s", "url", &Shown::PCCustomHeaderUrl},
    {"//ShowInfoRefresh", "list", &Shown::m_ListRefreshDelay},
    {"//ShowInfoRefresh", "view", &Shown::m_ViewRefreshDelay},
    {"//MainBroadcastListCount", "bcount", &Shown::m_mainBroadcastListCount},
    {"//MainPlayChessListCount", "pcount", &Shown::m_mainPlayChessListCount},
};
// Kept apart from the tables because ReadMoreButtons reads it after the buttons: a repeated button
// name leaves NetType as it was.
const Key<Shown> kNetType = {"//Root/NetType/Type", "typeint", &Shown::NetType};
// isShowKairo is the only flag in this table, so an ishow of 0 turns it on. Rows with a fourth
// value also write theirs to the log.
const Key<Shown> kLimits[] = {
    {"//Root/Kairofupan/showKairofupan", "ishow", &Shown::isShowKairo},
    {"//ShareType", "sharetype", &Shown::m_sharetype},
    {"//ShareType", "url", &Shown::m_shareurl},
    {"//DanLimit/danlimit_3", "value", &Shown::m_3DanLimit},
    {"//DanLimit/danlimit_4", "value", &Shown::m_4DanLimit, " m_4DanLimit: "},
    {"//DanLimit/danlimit_5", "value", &Shown::m_5DanLimit},
    {"//DanLimit/danlimit_6", "value", &Shown::m_6DanLimit, " m_6DanLimit: "},
    {"//DanLimit/readTime", "value", &Shown::m_ReadTime, " m_ReadTime: "},
    {"//DanLimit/readTime13Lu", "value", &Shown::m_readTime13Lu, " m_readTime13Lu: "},
    {"//DanLimit/countDown", "value", &Shown::m_CountDown},
};
const Key<Shown> kOneColour[] = {
    {"//Yiziqianjin/bieshu", "value", &Shown::YIziAdd},
    {"//Yiziqianjin/Tip", "value", &Shown::YiziTip},
    {"//Yiziqianjin/Title", "value", &Shown::YiziTitle},
};
// Numbers are stored as they stand. By the header's units the CountdownTime values are seconds and
// the BaseTime values minutes, so code that uses both must convert.
const Key<Shown> kClocks[] = {
    {"//CountTime/CountdownTime9Quick", "value", &Shown::CountdownTime9Quick},
    {"//CountTime/CountdownTime13Quick", "value", &Shown::CountdownTime13Quick},
    {"//CountTime/CountdownTime19Quick", "value", &Shown::CountdownTime19Quick},
    {"//CountTime/CountdownCountQuick", "value", &Shown::CountdownCountQuick},
    {"//CountTime/BaseTime9Quick", "value", &Shown::BaseTime9Quick},
    {"//CountTime/BaseTime13Quick", "value", &Shown::BaseTime13Quick},
    {"//CountTime/BaseTime19Quick", "value", &Shown::BaseTime19Quick},
    {"//CountTime/CountdownTime9Slow", "value", &Shown::CountdownTime9Slow},
    {"//CountTime/CountdownTime13Slow", "value", &Shown::CountdownTime13Slow},
    {"//CountTime/CountdownTime19Slow", "value", &Shown::CountdownTime19Slow},
    {"//CountTime/CountdownTime19Btn3Special", "value", &Shown::CountdownTime19Btn3Special},
    {"//CountTime/CountdownTime19Btn4Special", "value", &Shown::CountdownTime19Btn4Special},
    {"//CountTime/CountdownCountSlow", "value", &Shown::CountdownCountSlow},
    {"//CountTime/BaseTime9Slow", "value", &Shown::BaseTime9Slow},
    {"//CountTime/BaseTime13Slow", "value", &Shown::BaseTime13Slow},
    {"//CountTime/BaseTime19Slow", "value", &Shown::BaseTime19Slow},
    {"//CountTime/BaseTime19Speical", "value", &Shown::BaseTime19Speical},
};
// The names are parts of element names in the document, so renaming one here cuts that button off
// from its values and leaves it with the built-in ones.
const std::pair<const char*, MatchButton Shown::*> kMatchButtons[] = {
    {"Combat9Quick", &Shown::Combat9Quick},
    {"Combat9Slow", &Shown::Combat9Slow},
    {"Combat13Quick", &Shown::Combat13Quick},
    {"Combat13Slow", &Shown::Combat13Slow},
    {"Combat19Quick", &Shown::Combat19Quick},
    {"Combat19Slow", &Shown::Combat19Slow},
    {"Combat19SpecialBtn3", &Shown::Combat19SpecialBtn3},
    {"Combat19SpecialBtn4", &Shown::Combat19SpecialBtn4},
};
const Key<MatchButton> kMatchButton[] = {{"ShowRule", "value", &MatchButton::ShowRule},
                                         {"ShowBtn", "value", &MatchButton::ShowBtn},
                                         {"ShowPos", "value", &MatchButton::ShowPos}};
// Apart from kMatchButton because the labels are read last, after the field ids. If an earlier
// section fails, the buttons keep their former labels.
const Key<MatchButton> kMatchLabel[] = {{"Label", "value", &MatchButton::Label}};
// Two members may start with the same id, as DuanWei_19_Slow and Combat19SpecialBtn4 do with
// 20369, but each has its own key: replacing one leaves the other.
const Key<SceneIds> kScenes[] = {
    {"//SceneID/XiuXian_9_Quick", "value", &SceneIds::XiuXian_9_Quick},
    {"//SceneID/XiuXian_9_Slow", "value", &SceneIds::XiuXian_9_Slow},
    {"//SceneID/XiuXian_13_Quick", "value", &SceneIds::XiuXian_13_Quick},
    {"//SceneID/XiuXian_13_Slow", "value", &SceneIds::XiuXian_13_Slow},
    {"//SceneID/DuanWei_9_Quick", "value", &SceneIds::DuanWei_9_Quick},
    {"//SceneID/DuanWei_9_Slow", "value", &SceneIds::DuanWei_9_Slow},
    {"//SceneID/DuanWei_13_Quick", "value", &SceneIds::DuanWei_13_Quick},
    {"//SceneID/DuanWei_13_Slow", "value", &SceneIds::DuanWei_13_Slow},
    {"//SceneID/DuanWei_19_Quick", "value", &SceneIds::DuanWei_19_Quick},
    {"//SceneID/DuanWei_19_Slow", "value", &SceneIds::DuanWei_19_Slow},
    {"//SceneID/Combat19SpecialBtn3", "value", &SceneIds::Combat19SpecialBtn3},
    {"//SceneID/Combat19SpecialBtn4", "value", &SceneIds::Combat19SpecialBtn4},
};

template <class Record, size_t N>
void ReadKeys(const XmlDocument& document, const Key<Record> (&keys)[N], Record* record) {
  for (const Key<Record>& key : keys) Read(document, key, record);
}

// Empties the list first, whether or not the document has entries.
template <class Record, size_t N>
void ReadList(const XmlDocument& document, const char* path, const Key<Record> (&keys)[N],
              std::vector<Record>* list) {
  // The list is filled in place. If a later record throws, it keeps the new records before that
  // one, and its former content is gone.
  list->clear();
  for (const XmlElement& element : document.FindAll(path)) list->push_back(ReadRecord(element, keys));
}

// Collects the attribute from each match in document order, without converting it. No match gives
// an empty list, and as the callers assign the result, the former texts go in that case too.
QStringList ReadShownTexts(const XmlDocument& document, const char* path, const char* attribute) {
  QStringList texts;
  for (const XmlElement& element : document.FindAll(path)) texts += element.Attribute(attribute);
  return texts;
}

// The eight buttons have the same keys, each after the button's name.
template <size_t N>
void ReadMatchButtons(const XmlDocument& document, const Key<MatchButton> (&keys)[N], Shown* store) {
  // Goes key by key, not button by button: ShowRule is read for the eight buttons, then ShowBtn,
  // then ShowPos. A bad ShowPos therefore comes after the other two values are already in place.
  for (const Key<MatchButton>& key : keys)
    for (const auto& [name, button] : kMatchButtons) {
      // The parts join without a slash: "Combat9Quick" and "ShowRule" give
      // "//CountTime/Combat9QuickShowRule", a single element name. The local variable must outlive
      // the call below, since Key holds only a pointer to its bytes.
      const QByteArray path = QByteArray("//CountTime/") + name + key.path;
      Read(document, {path.constData(), key.attribute, key.target}, &(store->*button));
    }
}

void ReadMoreButtons(const XmlDocument& document, Shown* store) {
  store->ShowBtns.clear();
  for (const XmlElement& element : document.FindAll("//Root/MoreBtn/Btn")) {
    const BtnInfo button = ReadRecord(element, kButton);
    // The first button of a name stays in the map. The throw skips the buttons after the repeated
    // one and the NetType below.
    if (!store->ShowBtns.emplace(button.name, button).second)
      throw ConfigError{"two buttons named " + button.name};
  }
  Read(document, kNetType, store);
}

}  // namespace

void ShowTypeManager::Init() {
  const QString host = CommonInfoUrlManager::Instance().GetCommonInfoXmlUrl(
      "//Root/GameUrl/NewAvatarUrl", Endpoints::Text(Endpoint::AvatarHost));
  // Both addresses are assigned without a test, so this overload has to run before Init(document);
  // afterwards it would overwrite the addresses that the document gave.
  PCDefaultHeaderUrl = host + "/avatar/headimg/avatar_{0}.png";
  PCCustomHeaderUrl = host + "/avatar/{0}.jpg";
}

void ShowTypeManager::Init(const XmlDocument& document) {
  try {
    Read(document);
  } catch (const ConfigError& error) {
    Log::Info("ShowTypeManager::exception: " + error.text);
  }
  // Runs after a failure too, with what LogLevel holds by then: the document's value if the
  // reading got that far, else the former one.
  Log::SetLevel(LogLevel);
}

void ShowTypeManager::Read(const XmlDocument& document) {
  // This empties the grade rules as well. ReadList would do so later, but a failure before that
  // point would leave the rules of the former document beside the new scenes.
  ClearScene();
  for (const XmlElement& element : document.FindAll("//Root/ShowTypeList/ShowTypeInfo"))
    AddScene(ReadRecord(element, kShowType));
  ReadKeys(document, kGeneral, this);
  ReadList(document, "//Root/GradeRules/GradeRule", kGradeRule, &m_GradeRules);
  // The buttons have their own handler, so a ConfigError among them costs only the rest of that
  // section and the reading goes on below. One from another section leaves this method and skips
  // what follows it.
  try {
    ReadMoreButtons(document, this);
  } catch (const ConfigError& error) {
    Log::Error("ShowTypeManager Btn exception: " + error.text);
  }
  ReadKeys(document, kLimits, this);
  jieShuoTitles = ReadShownTexts(document, "//JieshuoFang/Titel", "title");
  jieshuoNames = ReadShownTexts(document, "//JieshuoFang/Name", "name");
  ReadKeys(document, kOneColour, this);
  Yizititledes.clear();
  // The title comes first and the parts of des after it: Title "A" with des "b|c" gives "A", "b",
  // "c". An empty des still adds one empty text, because split returns at least one part.
  for (const XmlElement& element : document.FindAll("//Yiziqianjin/Tips"))
    Yizititledes.push_back(QStringList{element.Attribute("Title")} + element.Attribute("des").split('|'));
  // Compared as text and not parsed, so an odd value gives false instead of ending the reading.
  // The last element counts, and without one the flag stays as it was.
  for (const XmlElement& element : document.FindAll("//Kaiguan/shortmessage"))
    ShortMessageShow = element.Attribute("isShow") == u"0";
  aiPlayerUids = ReadShownTexts(document, "//AIPlayer/AIUid", "uid");
  ReadList(document, "//PutDownSet/Set19", kShowInfo, &ShowInfos19);
  ReadList(document, "//PutDownSet/Set13Or9", kShowInfo, &ShowInfos13or9);
  ReadKeys(document, kClocks, this);
  ReadMatchButtons(document, kMatchButton, this);
  ReadKeys(document, kScenes, &SceneID);
  ReadMatchButtons(document, kMatchLabel, this);
}

void ShowTypeManager::ClearScene() {
  m_ShowTypeList.clear();
  m_GradeRules.clear();
}

void ShowTypeManager::AddScene(const ShowTypeInfo& info) {
  if (!FindSceneInfoById(info.ShowType)) m_ShowTypeList.push_back(info);
}

// The pointer leads into m_ShowTypeList. Adding a scene or reading a document again can invalidate
// it, so copy what has to last.
const ShowTypeInfo* ShowTypeManager::FindSceneInfoById(int showType) const {
  for (const ShowTypeInfo& info : m_ShowTypeList)
    if (info.ShowType == showType) return &info;
  return nullptr;
}

// Walking backwards lets a later rule win over an earlier one for the same size, in line with the
// single keys, where the last element holds. The pointer lasts until m_GradeRules changes.
const GradeRule* ShowTypeManager::FindGradeRuleBySize(int boardSize) const {
  for (auto rule = m_GradeRules.rbegin(); rule != m_GradeRules.rend(); ++rule)
    if (rule->boardsize == boardSize) return &*rule;
  return nullptr;
}

// The dictionary is a vector, to keep the file's order, so this compares one name after the other
// and the first match wins. Before InitMainFuncBtnDict has run the answer is null.
const MainPageFuncButton* ShowTypeManager::FindFuncButton(const QString& key) const {
  for (const auto& [name, button] : mainPageFuctBtnDict)
    if (name == key) return &button;
  return nullptr;
}
