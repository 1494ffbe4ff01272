#pragma once

#include <QtQmlIntegration/qqmlintegration.h>
#include <QObject>

// What the settings and share buttons of page headers do.
class PageActions : public QObject {
  Q_OBJECT
  QML_ELEMENT
  QML_SINGLETON

 public:
  using QObject::QObject;
  Q_INVOKABLE static void OpenSettings();  // with the settings that the page on show offers
  Q_INVOKABLE static void Share();         // asks the page on show for its address
};
