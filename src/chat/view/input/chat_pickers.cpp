/*
 * Fills the lists of faces and quick words and reports what was picked through callbacks that the
 * owner hands in. A press gives a row's index; the face picker turns it into the face's number,
 * and BtnQuickWord turns it into the words to send. InitFace and InitQuickWord therefore have to
 * run before a press has any effect.
 */
#include "chat/view/input/chat_pickers.h"

#include "chat/room/chat_helper.h"
#include "engine/literals.h"
#include "foundation/config/game_config_mgr.h"
#include "foundation/display/chat_faces.h"
#include "foundation/language/language_manager.h"
#include "foundation/log.h"
#include "state/user_info_data.h"

ChatFaceView::ChatFaceView(QObject* parent) : UIPart(parent) {
  Hide();
  pool->OnPress(this, [this](int index, const QString&) {
    // The action gets the number stored in the row, which is the face's sprite and not its
    // position in the list.
    if (action_) action_(pool->Value(index, u"number"_s).toInt());
  });
}

void ChatFaceView::InitFace(std::function<void(int)> action) {
  action_ = std::move(action);
  pool->FillOnDemand(static_cast<int>(ChatFaces::All().size()), [](int index, QVariantMap& row) {
    const ChatFaces::Face& face = ChatFaces::All()[index];
    row = {{u"number"_s, face.Sprite()},
           {u"sprite"_s, QString(u"Faces/"_s + face.Sprite())},
           {u"name"_s, face.shortcut.mid(1)}};
  });
}

ChatQuickView::ChatQuickView(QObject* parent) : UIPart(parent) {
  Hide();
  showTxt->Hide();
  pool->OnPress(this, [this](int index, const QString&) {
    // Works on a copy, so the running function survives if the action itself leads to
    // InitQuickWord and replaces action_.
    if (const auto action = action_) action(index);
  });
}

void ChatQuickView::InitQuickWord(const QStringList& multiWordList, std::function<void(int)> action) {
  wordList = multiWordList;
  action_ = std::move(action);
  Log::Info(MT::Chat, u"wordList.Count=%1"_s.arg(wordList.size()));
  std::vector<QVariantMap> rows;
  for (const QString& word : multiWordList)
    rows.push_back({{u"text"_s, LanguageManager::Inst().GetText(word)}});
  pool->Fill(rows);
}

void ChatQuickView::Show(bool isActive, const QString& content) {
  showTxt->SetVisible(isActive);
  if (isActive) showTxt->SetText(LanguageManager::Inst().GetText(content));
}

void ChatQuickView::Hover(int index, bool isOver) {
  // value() gives an empty string for an index outside the list, where operator[] would not be
  // allowed.
  if (UserInfoData::Inst().Self->IsGM) Show(isOver, wordList.value(index));
}

BtnQuickWord::BtnQuickWord(QObject* parent) : QObject(parent) {
  btnQuickWord->OnClick(this, &BtnQuickWord::QuickWord);
}

// A phrase is sent in Simplified characters, by which all clients find its voice.
void BtnQuickWord::Init(std::function<void(const QString&)> sendAction) {
  // Read once and captured together with the words, so the list shown and the text sent stay of
  // the same kind until the next Init.
  const bool isModerator = UserInfoData::Inst().Self->IsGM;
  QStringList words;
  if (isModerator)
    words = GameConfigMgr::Inst().QuickWordList;
  else
    for (int n = 1; n <= ChatHelper::kPhrases; ++n) words += u"Quick_Chat_%1"_s.arg(n);
  quickView->InitQuickWord(words, [this, isModerator, words, sendAction](int index) {
    // Players' keys count from 1 but rows from 0: row 0 shows Quick_Chat_1 and sends
    // GetChatString(0). A moderator's entry is sent as it stands in the list.
    if (sendAction) sendAction(isModerator ? words[index] : ChatHelper::GetChatString(index));
    Hide();
  });
}
