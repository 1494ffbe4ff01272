#pragma once

#include <QtQml/qqmlregistration.h>
#include <QObject>

#include "engine/args.h"
#include "engine/life_cycle.h"

class UIBase;

// A panel of a view: state and behaviour of its own, drawn by a piece of the view's template. Its parent is
// the view or another panel. UIManager calls Init and OnShow of every active one each time the view is shown
// anew.
class UIControllerBase : public QObject, public LifeCycle {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("made by its view")
  Q_PROPERTY(bool shown READ IsShown WRITE SetShown NOTIFY shownChanged)

 public:
  explicit UIControllerBase(QObject* parent);

  virtual void Init(const Args& args = {}) {}
  virtual void OnShow(const Args& args = {}) {}
  virtual void RegEvent() {}
  virtual void UnRegEvent() {}  // what else must end; its view drops the event handlers
  void Create() override { RegEvent(); }
  void Destroy() override { UnRegEvent(); }

  UIBase* View() const;                    // the view that it belongs to
  bool IsShown() const { return shown_; }  // its own switch; it is active when everything above it is, too
  void SetShown(bool shown);

 signals:
  void shownChanged();

 private:
  friend class UIBase;
  void Follow();  // becomes what its own switch and its parent say
  bool ParentIsActive() const;

  bool shown_ = true;
};
