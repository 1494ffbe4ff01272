/*
 * Loads the main page's buttons from a JSON table into mainPageFuctBtnDict and decides whether one
 * of them shows. InitMainFuncBtnDict turns each member of the table into a record through
 * ReadButton. CanBtnShow later combines that record's layout flags with the moderator test from
 * OutsideFacts.
 */
#include "engine/literals.h"
#include "foundation/config/config_files.h"
#include "foundation/config/outside_facts.h"
#include "foundation/config/show_type_manager.h"
#include "platform/profile.h"

// The PC layout follows platPad and the other one platPhone; platWin, platMac, platMiniGame and
// platForm have no say here.
bool MainPageFuncButton::CanBtnShow() const {
  const bool inLayout = AppRoot::IsPCUI() ? platPad : platPhone;
  return inLayout && (!isGMOnly || OutsideFacts::Inst().selfIsGM());
}

static MainPageFuncButton ReadButton(const Json& entry) {
  MainPageFuncButton button;
  const std::pair<const char*, QString MainPageFuncButton::*> kTexts[] = {
      {"buttonName", &MainPageFuncButton::buttonName},
      {"des", &MainPageFuncButton::des},
      {"iconName", &MainPageFuncButton::iconName}};
  const std::pair<const char*, bool MainPageFuncButton::*> kFlags[] = {
      {"platWin", &MainPageFuncButton::platWin},           {"platMac", &MainPageFuncButton::platMac},
      {"platPad", &MainPageFuncButton::platPad},           {"platPhone", &MainPageFuncButton::platPhone},
      {"platMiniGame", &MainPageFuncButton::platMiniGame}, {"isGMOnly", &MainPageFuncButton::isGMOnly}};
  for (const auto& [name, member] : kTexts) button.*member = entry[name].ToText();
  for (const auto& [name, member] : kFlags) button.*member = entry[name].ToBool();
  button.platForm = entry["platForm"].ToInt();
  return button;
}

void ShowTypeManager::InitMainFuncBtnDict() {
  // A second call replaces the entries, so a pointer from FindFuncButton must not be kept across
  // it.
  mainPageFuctBtnDict.clear();
  const Json table = LoadConfigTable(u"MainPageFuncButtonConfig.json"_s);
  for (const auto& [key, entry] : table.GetMembers())
    mainPageFuctBtnDict.emplace_back(key, ReadButton(entry));
}
