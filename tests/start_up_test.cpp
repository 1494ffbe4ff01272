#include <gtest/gtest.h>

#include <QTemporaryDir>

#include "tests/driven_client.h"

// The real start-up fills every slot and every route of the gateway, once.
TEST(StartUp, LeavesNoHoles) {
  QTemporaryDir folder;
  Service service(ServiceOptions{0, 0, 0, folder.path() + "/service"});
  ASSERT_TRUE(service.Listen());
  DrivenClient client(service, folder.path() + "/client");
  EXPECT_EQ(client.Ask({"holes"}).replace(';', '\n').toStdString(), "");
}
