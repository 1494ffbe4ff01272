#pragma once

#include <QtQmlIntegration/qqmlintegration.h>
#include <QObject>

// The C++ half of Kit.qml, which templates use.
class KitService : public QObject {
  Q_OBJECT
  QML_ELEMENT
  QML_SINGLETON
  // Counts the changes of language and style: a binding that reads it runs again after each.
  Q_PROPERTY(int looks READ Looks NOTIFY looksChanged)
  // The keyboard was used last, not the pointer: only then is the focus drawn.
  Q_PROPERTY(bool byKey READ ByKey NOTIFY byKeyChanged)

 public:
  explicit KitService(QObject* parent = nullptr);
  int Looks() const { return looks_; }
  bool ByKey() const { return byKey_; }

  Q_INVOKABLE QString text(const QString& key) const;
  Q_INVOKABLE QString markup(const QString& text) const;
  Q_INVOKABLE void click() const;

 Q_SIGNALS:
  void looksChanged();
  void byKeyChanged();

 protected:
  bool eventFilter(QObject* receiver, QEvent* event) override;

 private:
  int looks_ = 0;
  bool byKey_ = false;
};
