#include <gtest/gtest.h>

#include <QFile>
#include <QTemporaryDir>

#include "tests/driven_client.h"

// The real start-up fills every slot and every route of the gateway, once.
TEST(StartUp, LeavesNoHoles) {
  QFile list(TESTS_FOLDER "/still_to_come.txt");
  ASSERT_TRUE(list.open(QIODevice::ReadOnly));
  QStringList expected = QString::fromUtf8(list.readAll()).split('\n', Qt::SkipEmptyParts);
  expected.removeIf([](const QString& line) { return line.startsWith('#'); });
  expected.sort();

  QTemporaryDir folder;
  Service service(ServiceOptions{0, 0, 0, folder.path() + "/service"});
  ASSERT_TRUE(service.Listen());
  DrivenClient client(service, folder.path() + "/client");
  EXPECT_EQ(client.Ask({"holes"}).replace(';', '\n').toStdString(), expected.join('\n').toStdString());
}
