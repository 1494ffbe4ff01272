#pragma once

#include <QString>

#include <cmath>
#include <functional>
#include <limits>
#include <optional>
#include <stdexcept>
#include <type_traits>
#include <vector>

#include "engine/literals.h"
#include "engine/text/json.h"

// Records of the account SDK. A record lists its properties once (SDK_RECORD); reading them from JSON,
// writing them, copying them to a record of the other layer and printing them for the log all follow from
// that list.
//
//   struct ORBXPushRet : ORBXBaseRet {
//     int Type = 0;
//     QString Notification;
//     SDK_RECORD(ORBXPushRet, ORBXBaseRet, PROP(Type, "type"), PROP(Notification, "notification"))
//   };
//
// A property is a number, a bool, a text (null: absent), an optional record or a RecordList.

struct SdkFailure : std::runtime_error {
  explicit SdkFailure(const QString& text) : std::runtime_error(text.toStdString()) {}
};

template <class T>
using RecordList = std::optional<std::vector<std::optional<T>>>;  // the list, and each element, may be absent

class SdkRecord {
 public:
  enum class Form {
    Keys,
    Names,
    Log
  };  // members under their JSON keys, under the properties' names; for the log
  struct Prop {
    const char *name, *key;  // for records of the upper layer the key is the printed name
    bool isSecret = false, isPlain = true;
    std::function<Json(const SdkRecord&, Form)> get = {};  // null: absent
    std::function<void(SdkRecord&, const Json&)> set = {};
  };
  struct Props {
    std::vector<Prop> own;
    const Props* base = nullptr;  // those inherited come after one's own
  };

  virtual ~SdkRecord() = default;
  virtual const Props& GetProps() const = 0;
  const Prop* Find(const char* name) const;
  template <class F>
  void ForEach(F visit) const {
    for (const Props* props = &GetProps(); props; props = props->base)
      for (const Prop& prop : props->own) visit(prop);
  }
  // Takes over every plain property that both records have under the same name, or under a name of `renamed`
  // (theirs, ours).
  void CopyFrom(const SdkRecord& other,
                std::initializer_list<std::pair<const char*, const char*>> renamed = {});
};

// What travels to and from the native library as JSON.
class JsonSerializable : public SdkRecord {
 public:
  void Fill(const Json& json);  // throws SdkFailure for anything but an object, or for a value that can't be
                                // converted
  void Fill(const QString& text);
  Json VantaJsonDict() const { return Dict(Form::Keys); }
  Json JsonDict() const { return Dict(Form::Names); }
  QString ToString() const;  // what requests carry; characters outside ASCII are escaped
  QString ToJsonString() const;

 private:
  Json Dict(Form form) const;
};

namespace sdk {

[[noreturn]] void Refuse(const Json& value, const char* type);

template <class T>
T ToNumber(const Json& value) {
  double number = 0;
  if constexpr (std::is_integral_v<T>) {
    if (value.IsInt()) {
      const qint64 whole = value.ToLong();
      if (whole < std::numeric_limits<T>::min() || whole > std::numeric_limits<T>::max())
        Refuse(value, "integer");
      return static_cast<T>(whole);
    }
  }
  bool isNumber = value.IsNumber() || value.IsBool();
  if (value.IsBool()) number = value.ToBool();
  if (value.IsNumber()) number = value.ToDouble();
  if (value.IsText()) {
    if constexpr (std::is_integral_v<T>) {
      const qint64 whole = value.ToText().trimmed().toLongLong(&isNumber);
      isNumber = isNumber && whole >= std::numeric_limits<T>::min() && whole <= std::numeric_limits<T>::max();
      if (isNumber) return static_cast<T>(whole);
    } else {
      number = value.ToText().trimmed().toDouble(&isNumber);
    }
  }
  if (!isNumber) Refuse(value, "number");
  if constexpr (std::is_integral_v<T>) {
    number = std::nearbyint(number);  // halves to the even neighbour
    constexpr double kLimit = sizeof(T) == 8 ? 0x1p63 : 0x1p31;
    if (!(number >= -kLimit && number < kLimit)) Refuse(value, "integer");
  }
  return static_cast<T>(number);
}

template <class T>
void Convert(const Json& value, T* target) {
  if constexpr (std::is_same_v<T, QString>) {
    if (value.IsMap() || value.IsList()) Refuse(value, "text");
    *target = value.IsNull() ? QString() : u""_s + value.ToText();
  } else if constexpr (std::is_same_v<T, bool>) {
    const bool isWord = value.IsText() && value.ToText().trimmed().compare("true", Qt::CaseInsensitive) == 0;
    const bool isNo = value.IsText() && value.ToText().trimmed().compare("false", Qt::CaseInsensitive) == 0;
    *target = isWord || (!isNo && ToNumber<double>(value) != 0);
  } else {
    *target = ToNumber<T>(value);
  }
}

template <class T>
struct IsOptional : std::false_type {};
template <class T>
struct IsOptional<std::optional<T>> : std::true_type {};
template <class T>
struct IsList : std::false_type {};
template <class T>
struct IsList<RecordList<T>> : std::true_type {};

template <class T>
Json RecordJson(const T& record, SdkRecord::Form form) {
  if constexpr (std::is_base_of_v<JsonSerializable, T>) {
    if (form != SdkRecord::Form::Log)
      return form == SdkRecord::Form::Keys ? record.VantaJsonDict() : record.JsonDict();
  }
  return record.ToString();
}

template <class R, class T>
SdkRecord::Prop MakeProp(const char* name, const char* key, T R::*member, bool isSecret = false) {
  SdkRecord::Prop prop{name, key, isSecret};
  if constexpr (IsList<T>::value) {
    using Element = typename T::value_type::value_type::value_type;
    prop.isPlain = false;
    prop.get = [member](const SdkRecord& record, SdkRecord::Form) {
      const T& list = static_cast<const R&>(record).*member;
      if (!list) return Json();
      Json items = Json::MakeList();  // a record inside a list stands there as its text
      for (const auto& element : *list) items.Append(element ? Json(element->ToString()) : Json());
      return items;
    };
    if constexpr (std::is_base_of_v<JsonSerializable, Element>)
      prop.set = [member](SdkRecord& record, const Json& value) {
        T& list = static_cast<R&>(record).*member;
        if (!value.IsList() || list) return;
        list.emplace();
        for (const Json& item : value.Items()) {
          auto& element = list->emplace_back();
          if (!item.IsNull()) element.emplace().Fill(item);
        }
      };
  } else if constexpr (IsOptional<T>::value) {
    using Part = typename T::value_type;
    prop.isPlain = false;
    prop.get = [member](const SdkRecord& record, SdkRecord::Form form) {
      const T& part = static_cast<const R&>(record).*member;
      return part ? RecordJson(*part, form) : Json();
    };
    if constexpr (std::is_base_of_v<JsonSerializable, Part>)
      prop.set = [member](SdkRecord& record, const Json& value) {
        Part part;
        part.Fill(value);
        static_cast<R&>(record).*member = std::move(part);
      };
  } else {
    prop.get = [member](const SdkRecord& record, SdkRecord::Form) {
      const T& value = static_cast<const R&>(record).*member;
      if constexpr (std::is_same_v<T, QString>)
        if (value.isNull()) return Json();
      return Json(value);
    };
    prop.set = [member](SdkRecord& record, const Json& value) {
      Convert(value, &(static_cast<R&>(record).*member));
    };
  }
  return prop;
}

template <class Base>
const SdkRecord::Props* PropsOf() {
  if constexpr (std::is_abstract_v<Base>) {
    return nullptr;
  } else {
    static const Base record;
    return &record.Base::GetProps();
  }
}

}  // namespace sdk

#define SDK_RECORD(Type, Base, ...)                                \
  using Self = Type;                                               \
  const Props& GetProps() const override {                         \
    static const Props props{{__VA_ARGS__}, sdk::PropsOf<Base>()}; \
    return props;                                                  \
  }
#define PROP(member, key) sdk::MakeProp(#member, key, &Self::member)
#define SECRET(member, key) sdk::MakeProp(#member, key, &Self::member, true)

// A record from the library's JSON text.
template <class T>
T RecordFrom(const QString& text) {
  T record;
  record.Fill(text);
  return record;
}
