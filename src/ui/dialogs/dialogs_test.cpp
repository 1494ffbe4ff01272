#include <gmock/gmock.h>

#include <QDir>
#include <QImage>
#include <QQuickWindow>
#include <QTemporaryDir>
#include <QTest>

#include "engine/storage/persisted_keys.h"
#include "platform/native_utils_wrapper.h"
#include "ui/dialogs/folder_browser_helper.h"
#include "ui/dialogs/ui_file_dialog_view.h"
#include "ui/tips/ui_common_tip_view.h"
#include "ui/ui_manager.h"
#include "ui/ui_root.h"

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
  // `answer` is still empty here, so this call counts as cancelled and remembers no folder.
  save();
  EXPECT_EQ(cancelled, 1);
  QDir(folder.path()).mkdir("game.sgf.d");  // the name occurs in the folder, too
  answer = Path("game.sgf.d/game.sgf");
  save();
  // The second call shows the memory: the first stored the folder game.sgf.d/, and the proposal is
  // that folder plus game.sgf, which equals the former answer.
  save();
  EXPECT_EQ(asked, answer);
  EXPECT_THAT(saved, ElementsAre(answer, answer));

  // Both slashes turn into underscores, so "../a/b" is proposed as ".._a_b" inside the remembered
  // folder and can't climb out of it.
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
  // old.jpg exists, so the callback has to wait for the tip. Cancel drops the save, and only the
  // commit button of the second tip lets the title through.
  save();
  ASSERT_EQ(UIManager::Inst().CommonTips().size(), 1u);
  UIManager::Inst().CommonTips()[0]->buttonCancel->Press();
  EXPECT_TRUE(saved.isEmpty());
  save();
  UIManager::Inst().CommonTips()[0]->buttonCommit->Press();
  EXPECT_THAT(saved, ElementsAre("old.jpg"));
}

// The dialog itself, in a window, by the keyboard.
class OwnFileDialog : public FileDialogs {
 protected:
  void SetUp() override {
    FileDialogs::SetUp();
    FileChooser::Inst().SetDialog({});
    ASSERT_TRUE(UiRoot::Show({1024, 728}));
    QDir(folder.path()).mkpath("2026/spring");
  }
  // The window closes while the services its views use still exist; the base class drops them
  // afterwards.
  void TearDown() override {
    UiRoot::Close();
    FileDialogs::TearDown();
  }
  // A save proposes a name whose ".5" looks like an ending but isn't the suffix. An open request
  // ends with a slash and so names only the folder to begin in.
  UIFileDialogView* Open(bool save, const char* filter) {
    FileChooser::Inst().Choose({.title = "文件",
                                .filters = {filter},
                                .save = save,
                                .suffix = "sgf",
                                .path = folder.path() + (save ? "/黑vs白.5" : "/")},
                               [this](const QString& path) { chosen << path; });
    return dialog = UIManager::Inst().GetExistUIView<UIFileDialogView>("UIFileDialog");
  }
  void Key(Qt::Key key) const { QTest::keyClick(UiRoot::Window(), key); }
  void Write(const QString& text) const {
    // Letters go through Latin-1, so only such text can be typed with this helper.
    for (const QChar letter : text) QTest::keyClick(UiRoot::Window(), letter.toLatin1());
  }
  QStringList Listed() const {
    QStringList names;
    for (int i = 0; i < dialog->files->Count(); ++i) names << dialog->files->Value(i, "name").toString();
    return names;
  }

  QPointer<UIFileDialogView> dialog;
  QStringList chosen;
};

// Three saves: the proposed name taken along into the folder 2026, a typed name whose capital
// ending is kept without a second .sgf, and a path into a missing folder. The last is refused and
// leaves the dialog open, so closing it adds the empty answer.
TEST_F(OwnFileDialog, AProposedNameStaysFromFolderToFolderAndAnotherOneIsSaved) {
  ASSERT_TRUE(Open(true, "棋谱 (*.sgf)"));
  dialog->files->Press(0);
  EXPECT_EQ(dialog->inputName->Text(), "黑vs白.5");
  Key(Qt::Key_Return);
  ASSERT_TRUE(Open(true, "棋谱 (*.sgf)"));
  Write("two.SGF");
  Key(Qt::Key_Return);
  ASSERT_TRUE(Open(true, "棋谱 (*.sgf)"));
  Write("2026/none/three");
  Key(Qt::Key_Return);
  EXPECT_EQ(chosen.size(), 2) << "there is no such folder";
  dialog->Close();
  EXPECT_THAT(chosen, ElementsAre(Path("2026/黑vs白.5.sgf"), Path("two.SGF"), ""));
}

TEST_F(OwnFileDialog, PhotosAreFoundHoweverTheirEndingIsWritten) {
  for (const char* name : {"2026/IMG_0001.JPG", "2026/b.jpeg", "2026/notes.txt"}) FileDialogs::Write(name);
  ASSERT_TRUE(Open(false, "图片文件 (*.jpg *.jpeg *.png)"));
  Write("2026");
  Key(Qt::Key_Return);
  // The folder comes first, then the files regardless of case, so b precedes IMG. notes.txt
  // matches no filter.
  EXPECT_THAT(Listed(), ElementsAre("spring", "b.jpeg", "IMG_0001.JPG"));
  dialog->files->Press(2);
  Key(Qt::Key_Return);
  EXPECT_THAT(chosen, ElementsAre(Path("2026/IMG_0001.JPG")));
  // This dialog is left open, so TearDown also runs with a request that is still unanswered.
  ASSERT_TRUE(Open(false, "图片文件 (*.jpg *.jpeg *.png)"));
}

// The desktop's own dialog may give a typed name as a bare path.
TEST_F(FileDialogs, ABarePathIsAFileToo) {
  // Without a scheme toLocalFile() would give an empty string, which would read as cancelled.
  FileChooser::Inst().SetDialog({});
  FileChooser::Inst().Choose({.save = true}, [this](const QString& path) { answer = path; });
  FileChooser::Inst().Answer(QUrl(Path("two.sgf")));
  EXPECT_EQ(answer, Path("two.sgf"));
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
  // The picker gives an empty path first, and the receiver is told of that too. The second pick
  // delivers the path of the scaled copy, not of the photo.
  pick();
  answer = Path("photo.png");
  pick();
  EXPECT_THAT(got, ElementsAre("", Path("out.jpg")));
  EXPECT_EQ(QImage(Path("out.jpg")).size(), QSize(200, 200));
  // The picker refers to this fixture's `answer`, so it must not outlive the test.
  NativeUtilsWrapper::SetPicker({});
}

}  // namespace
