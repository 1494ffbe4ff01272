#pragma once

#include <QDeadlineTimer>
#include <QQuickItem>

// The ground of AppPressable: it knows whether it has been there, and has meant the same, for the time of a
// double click. A press that comes earlier was meant for what was there before (see PressGuard). Two quick
// ones are two presses, and no double click.
class Pressable : public QQuickItem {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QString meaning READ Meaning WRITE SetMeaning NOTIFY meaningChanged)  // what it says and shows
  Q_PROPERTY(bool busy READ Busy WRITE SetBusy NOTIFY busyChanged)  // what a press asked for is under way
  // For what follows a press at once, such as confirming the stone that was just laid out.
  Q_PROPERTY(bool prompt MEMBER prompt_ NOTIFY promptChanged)

 public:
  using QQuickItem::QQuickItem;
  bool Takes() const { return !busy_ && (prompt_ || settled_.hasExpired()); }

  const QString& Meaning() const { return meaning_; }
  void SetMeaning(const QString& meaning);
  Q_INVOKABLE bool IsGliding() const;  // with the list that it lies in
  bool Busy() const { return busy_; }
  void SetBusy(bool busy);

 Q_SIGNALS:
  void meaningChanged();
  void busyChanged();
  void promptChanged();

 protected:
  void componentComplete() override;
  void itemChange(ItemChange change, const ItemChangeData& data) override;
  bool eventFilter(QObject* area, QEvent* event) override;

 private:
  void Settle();
  QString meaning_;
  bool busy_ = false, prompt_ = false;
  QDeadlineTimer settled_;
};
