#pragma once

#include <QObject>
#include <QVariant>

#include <type_traits>
#include <vector>

// Finds the parts of a scene object that implement an interface. A scene object is an item of a view; its
// parts are the item's own class and the objects without a picture that it owns, such as sub-controllers.
class SceneObjectExtensions {
 public:
  template <class T>
  static std::vector<T*> GetInterfaces(QObject* object) {
    CheckInterface<T>();
    std::vector<T*> found;
    Collect(object, false, &found);
    return found;
  }
  // Also those of the items below that are shown.
  template <class T>
  static std::vector<T*> GetInterfacesInChildren(QObject* object) {
    CheckInterface<T>();
    std::vector<T*> found;
    Collect(object, true, &found);
    return found;
  }
  template <class T>
  static T* GetInterface(QObject* object) {
    return First(GetInterfaces<T>(object));
  }
  template <class T>
  static T* GetInterfaceInChildren(QObject* object) {
    return First(GetInterfacesInChildren<T>(object));
  }

 private:
  template <class T>
  static constexpr void CheckInterface() {
    static_assert(std::is_abstract_v<T> && !std::is_base_of_v<QObject, T>,
                  "Specified type is not an interface!");
  }
  template <class T>
  static T* First(const std::vector<T*>& found) {
    return found.empty() ? nullptr : found.front();
  }

  template <class T>
  static void Collect(QObject* object, bool below, std::vector<T*>* found) {
    if (!object) return;
    if (T* part = dynamic_cast<T*>(object)) found->push_back(part);
    for (QObject* child : object->children())
      if (T* part = IsItem(child) ? nullptr : dynamic_cast<T*>(child)) found->push_back(part);
    for (QObject* child : object->children())
      if (below && IsItem(child) && child->property("visible").toBool()) Collect(child, true, found);
  }
  static bool IsItem(const QObject* object) { return object->inherits("QQuickItem"); }
};
