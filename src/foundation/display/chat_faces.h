#pragma once

#include <QByteArray>
#include <QString>

#include <utility>
#include <vector>

// The chat faces in the order of the table: the code that travels in messages ("/wx") and the picture's name.
// Read from "Config/face_mobile" when it is first asked for.
class ChatFaces {
 public:
  struct Face {
    QString shortcut, spriteName;
    QString Sprite() const { return spriteName.section('_', -1); }  // the name's part after the last "_"
  };
  static const std::vector<Face>& All();
  // Replaces the table. False, with the faces before the failure kept, for text that is no XML or repeats a
  // code.
  static bool Load(const QByteArray& xml);
};
