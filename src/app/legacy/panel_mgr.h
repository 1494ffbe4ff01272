#pragma once

#include <map>
#include <memory>

#include "engine/literals.h"
#include "ui/ui_manager.h"

enum class PanelLayer { Panel, Tip };

// A panel of the old kind. It may close itself at any time.
class BasePanel : public QObject {
 public:
  virtual void OnInit() {}
  virtual void OnShow(const Args& args) {}
  virtual void OnClose() {}

  PanelLayer layer = PanelLayer::Panel;
};

// Opens at most one panel of each type.
class PanelMgr : public QObject, public SingletonBase<PanelMgr> {
 public:
  using Layer = PanelLayer;

  template <class Panel>
  void Open(const QString& name, const Args& args = {}) {
    auto& panel = panels_[name];
    if (panel) return;
    panel = new Panel;
    panel->setParent(this);
    panel->OnInit();
    panel->OnShow(args);
  }
  void Close(const QString& name) {
    const auto found = panels_.find(name);
    if (found == panels_.end()) return;
    BasePanel* panel = found->second;
    panels_.erase(found);
    panel->OnClose();
    panel->deleteLater();
  }
  bool IsOpen(const QString& name) const { return panels_.contains(name); }

 private:
  std::map<QString, BasePanel*> panels_;
};

// A text with one button, which closes it.
class TipPanel : public BasePanel {
 public:
  inline static const QString kName = u"TipPanel"_s;
  void OnInit() override { layer = PanelLayer::Tip; }
  void OnShow(const Args& args) override {
    UIManager::Inst().ShowCommonTipSmall({.content = args.size() == 1 ? Arg<QString>(args, 0) : QString(),
                                          .actionCommit = [] { PanelMgr::Inst().Close(kName); }});
  }
};
