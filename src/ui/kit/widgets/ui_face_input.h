#pragma once

#include <QPointer>
#include <QQuickTextDocument>

#include "ui/kit/controls.h"

// A field for one line in which chat faces show as pictures; AppFaceInput draws it. In its text a face is the
// tag
// "<sprite=n>", and counts towards the limit with all of the tag's characters.
class UIFaceInput : public UIInput {
  Q_OBJECT
  QML_ELEMENT

 public:
  explicit UIFaceInput(QObject* parent = nullptr);

  // Both leave the caret at the end, and do nothing when the face doesn't fit.
  void InsertFace(int index) { PutFace(index, caret_); }
  void AppendFace(int index) { PutFace(index, Text().size()); }
  void Unfocus() { Q_EMIT unfocusRequested(); }

  // --- For the template; `position` is the editor's cursor ---
  Q_INVOKABLE void Attach(QQuickTextDocument* document);
  Q_INVOKABLE void TakeEdit(int position);
  Q_INVOKABLE void FollowCursor(int position);
  Q_INVOKABLE void Copy(int from, int to) const;  // to the clipboard, faces as tags

 Q_SIGNALS:
  void cursorPlaced(int position);
  void unfocusRequested();

 private:
  void PutFace(int index, qsizetype at);
  QString Read(int end) const;  // the editor's content up to a position, faces as tags
  // With isEdit it is one step with what the person has just done, which is then taken back as a whole.
  void Draw(bool isEdit = false);

  QPointer<QTextDocument> document_;
  qsizetype caret_ = 0;  // in Text()
  bool busy_ = false;    // editor and text are being brought in step
};
