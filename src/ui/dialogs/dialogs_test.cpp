#include <gmock/gmock.h>

#include <QDir>
#include <QImage>
#include <QTemporaryDir>

#include "engine/storage/persisted_keys.h"
#include "platform/native_utils_wrapper.h"
#include "ui/dialogs/folder_browser_helper.h"
#include "ui/tips/ui_common_tip_view.h"
#include "ui/ui_manager.h"

using testing::ElementsAre;

namespace {

class FileDialogs : public testing::Test {
 protected:
  void SetUp() override {
    PersistedKeys::DeleteKey("LastChessNamePath");
    FileChooser::Inst().SetDialog([this](const FileChooser::Request& request, const FileChooser::Done& done) {
      asked = request.path;
      done(answer);
    });
  }
  void TearDown() override { Services::DropAll(); }
  QString Path(const char* name) const { return folder.filePath(name); }
  void Write(const char* name) const {
    QFile file(Path(name));
    ASSERT_TRUE(file.open(QIODevice::WriteOnly));
  }

  QTemporaryDir folder;
  QString asked, answer;
};

TEST_F(FileDialogs, ARecordsFolderIsRemembered) {
  QStringList saved;
  int cancelled = 0;
  const auto save = [&] {
    FolderBrowserHelper::OpenSelectsSGFFile(
        "game.sgf", [&](const QString& path) { saved << path; }, [&] { ++cancelled; });
  };
  save();
  EXPECT_EQ(cancelled, 1);
  QDir(folder.path()).mkdir("game.sgf.d");  // the name occurs in the folder, too
  answer = Path("game.sgf.d/game.sgf");
  save();
  save();
  EXPECT_EQ(asked, answer);
  EXPECT_THAT(saved, ElementsAre(answer, answer));

  FolderBrowserHelper::OpenSelectsSGFFile("../a/b", [](const QString&) {}, {});  // a player can be called so
  EXPECT_EQ(asked, Path("game.sgf.d/.._a_b"));
}

TEST_F(FileDialogs, ReplacingAFileIsAskedFirst) {
  Write("old.jpg");
  answer = Path("old.jpg");
  QStringList saved;
  const auto save = [&] {
    FolderBrowserHelper::OpenSelectsJPGFile("x",
                                            [&](const QString&, const QString& title) { saved << title; });
  };
  save();
  ASSERT_EQ(UIManager::Inst().CommonTips().size(), 1u);
  UIManager::Inst().CommonTips()[0]->buttonCancel->Press();
  EXPECT_TRUE(saved.isEmpty());
  save();
  UIManager::Inst().CommonTips()[0]->buttonCommit->Press();
  EXPECT_THAT(saved, ElementsAre("old.jpg"));
}

TEST_F(FileDialogs, AChosenPhotoComesBackScaledUnderItsReceiversNames) {
  QImage photo(800, 400, QImage::Format_RGB32);
  photo.fill(Qt::gray);
  ASSERT_TRUE(photo.save(Path("photo.png")));
  NativeUtilsWrapper::SetPicker([&](auto, const NativeUtilsWrapper::Receiver& done) { done(answer); });
  QObject owner;
  QStringList got;
  NativeUtilsWrapper::RegisterReceiver("Editor", "GoShowPhoto", &owner,
                                       [&](const QString& path) { got << path; });
  const auto pick = [&] {
    NativeUtilsWrapper::GetScaledPhotoFromGallery("Editor", "GoShowPhoto", Path("out.jpg"), 200, 900, 1, 1);
  };
  pick();
  answer = Path("photo.png");
  pick();
  EXPECT_THAT(got, ElementsAre("", Path("out.jpg")));
  EXPECT_EQ(QImage(Path("out.jpg")).size(), QSize(200, 200));
  NativeUtilsWrapper::SetPicker({});
}

}  // namespace
