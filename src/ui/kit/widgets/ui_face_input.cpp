/*
 * Keeps two forms of one content in step: Text(), where a face is a tag, and the editor's
 * document, where it is a picture in one place. Edits come in through TakeEdit(), which reads the
 * document back into text; a text set from elsewhere goes out through Draw(). Each way sets off
 * the signals of the other, and busy_ stops that circle. The caret is kept in places of Text() and
 * converted whenever the editor is told of it.
 */
#include "ui/kit/widgets/ui_face_input.h"

#include <QClipboard>
#include <QGuiApplication>
#include <QRegularExpression>
#include <QScopedValueRollback>
#include <QTextBlock>
#include <QTextCursor>
#include <QTextDocument>

#include <algorithm>

#include "engine/literals.h"
#include "ui/kit/assets/pictures.h"

namespace {

constexpr int kFaceSide = 20;
constexpr int kFaceIndex = QTextFormat::UserProperty;
constexpr int kLongestEdit = 4000;  // without a limit of its own: more takes an editor longer than a frame

const QRegularExpression& FaceTag() {
  static const QRegularExpression tag(u"<sprite=([0-9]{1,3})>"_s);
  return tag;
}

// As the editor counts it: one place for a face.
QString WithFacePlaces(QString text) {
  return text.replace(FaceTag(), QString(QChar::ObjectReplacementCharacter));
}

void InsertFacePicture(QTextCursor& cursor, const QString& index) {
  const QString name = u"face:"_s + index;
  const QImage picture =
      Pictures::Draw(u"Faces/"_s + index, {.size = {2 * kFaceSide, 2 * kFaceSide}, .tint = {}});
  if (picture.isNull()) return;
  cursor.document()->addResource(QTextDocument::ImageResource, QUrl(name), picture);
  QTextImageFormat format;
  format.setName(name);
  format.setWidth(kFaceSide);
  format.setHeight(kFaceSide);
  format.setVerticalAlignment(QTextCharFormat::AlignBottom);
  // Read() makes the tag from this number again.
  format.setProperty(kFaceIndex, index);
  cursor.insertImage(format);
}

}  // namespace

UIFaceInput::UIFaceInput(QObject* parent) : UIInput(parent) {
  connect(this, &UIPart::textChanged, this, [this] {
    if (busy_) return;
    const QScopedValueRollback busy(busy_, true);
    // A text from outside puts the caret at its end.
    caret_ = Text().size();
    Draw();
  });
}

void UIFaceInput::PutFace(int index, qsizetype at) {
  // The caret may lie beyond a text that has become shorter.
  const QString text = QString(Text()).insert(std::min(at, Text().size()), u"<sprite=%1>"_s.arg(index));
  // A face for which the text would have to be altered is left out whole.
  if (Accepted(text) == text) SetText(text);
}

void UIFaceInput::Attach(QQuickTextDocument* document) {
  const QScopedValueRollback busy(busy_, true);
  document_ = document->textDocument();
  Draw();
}

// With "a", face 5 and "b" in the editor, Read(2) gives "a<sprite=5>", 11 characters for two
// places. Callers make sure that there is a document.
QString UIFaceInput::Read(int end) const {
  QString text;
  for (QTextBlock block = document_->begin(); block.isValid() && block.position() <= end;
       block = block.next()) {
    if (block.position() > 0) text += u' ';  // a line break that was pasted
    for (auto part = block.begin(); !part.atEnd() && part.fragment().position() < end; ++part) {
      const QTextCharFormat format = part.fragment().charFormat();
      const QString tag =
          format.isImageFormat() ? u"<sprite=%1>"_s.arg(format.stringProperty(kFaceIndex)) : QString();
      // Equal faces side by side share one fragment, so each placeholder in it becomes a tag.
      text += part.fragment()
                  .text()
                  .left(end - part.fragment().position())
                  .replace(QChar::ObjectReplacementCharacter, tag)
                  .replace(QChar::LineSeparator, u' ');
    }
  }
  return text;
}

void UIFaceInput::FollowCursor(int position) {
  if (document_ && !busy_) caret_ = Read(position).size();
}

// What is too much is taken from what was just typed, so that no face is cut in two.
void UIFaceInput::TakeEdit(int position) {
  if (!document_ || busy_) return;
  const QScopedValueRollback busy(busy_, true);
  QString text = Read(document_->characterCount());
  caret_ = Read(position).size();
  const qsizetype excess = text.size() - (CharacterLimit() > 0 ? CharacterLimit() : kLongestEdit);
  if (excess > 0) {
    // With a limit of 10, a text of 12 and the caret at 7, the characters 5 and 6 go and the caret
    // moves to 5.
    qsizetype from = std::max<qsizetype>(caret_ - excess, 0);
    // A cut between the halves of a surrogate pair would leave a broken character, so the first
    // half goes too.
    if (from > 0 && text[from - 1].isHighSurrogate()) --from;
    text.remove(from, caret_ - from);
    caret_ = from;
  }
  if (text != Text()) Type(text);
  Draw(true);
}

void UIFaceInput::Copy(int from, int to) const {
  // Both readings begin at the start, so what the longer has beyond the shorter is the selection.
  if (document_) QGuiApplication::clipboard()->setText(Read(to).mid(Read(from).size()));
}

void UIFaceInput::Draw(bool isEdit) {
  if (!document_) return;
  const QString text = Text();
  // The second comparison finds a tag that was typed out: it reads the same as a face, but takes
  // ten places or more instead of one.
  if (Read(document_->characterCount()) == text && document_->toRawText() == WithFacePlaces(text)) return;
  QTextCursor cursor(document_);
  isEdit ? cursor.joinPreviousEditBlock() : cursor.beginEditBlock();
  cursor.select(QTextCursor::Document);
  cursor.removeSelectedText();
  qsizetype at = 0;
  for (const QRegularExpressionMatch& tag : FaceTag().globalMatch(text)) {
    // The empty format keeps text after a face from taking on that of the picture.
    cursor.insertText(text.mid(at, tag.capturedStart() - at), {});
    InsertFacePicture(cursor, tag.captured(1));
    at = tag.capturedEnd();
  }
  cursor.insertText(text.mid(at), {});
  cursor.endEditBlock();
  // Caret 11 in "a<sprite=5>b" is place 2 in the editor.
  Q_EMIT cursorPlaced(static_cast<int>(WithFacePlaces(text.left(caret_)).size()));
}
