#pragma once

#include <QObject>

#include <optional>
#include <vector>

#include "engine/args.h"
#include "engine/singleton.h"

// An activity that the hall may announce.
struct HallPopUpInfo {
  enum class redirect_type { NONE, H5, NOTURN, GAMERACE };
  enum class sort { NONE, FLASHBACK, TOTOP, TOLAST };
  enum class status { NONE, ONLINE, OFFLINE };

  int id = 0;
  QString title, thumbnail;
  redirect_type redirectType = redirect_type::NONE;
  QString redirect_goto;
  int count = 0;
  qint64 offline_time = 0;
  sort _sort = sort::NONE;
  status _status = status::NONE;
};

// The activities, fetched anew after each login at the gateway. The last of the service's list lies on top.
class HallActivityPopData : public QObject, public SingletonBase<HallActivityPopData> {
 public:
  void Init() { PopStack.clear(); }
  void RequestWebUrl();
  void GetData(const Args& data);

  std::optional<HallPopUpInfo> PickFromStack() const;
  std::optional<HallPopUpInfo> PopFromStack();  // gives the entry that lies on top afterwards

  std::vector<HallPopUpInfo> PopStack;
  bool IsShow = false;  // there has been an entry
};
