#pragma once

#include <QObject>

#include <deque>
#include <functional>

#include "engine/singleton.h"
#include "engine/text/json.h"

// Takes finished quality reports to the web service. One that is accepted is written to the day's log; one
// that is refused is dropped. One that gets no answer waits, a basics report in a file and any other in
// memory, and goes out again, one at a time, once the service answers. The report key is only ever added on
// the way out.
class QualityOutbox : public QObject, public SingletonBase<QualityOutbox> {
 public:
  struct Report {
    Json body;
    QString eventInfo;  // of its last step
    bool isBasics = false;
  };

  void Send(const Report& report);
  void SendAgain();

 private:
  void Post(const Report& report, std::function<void(bool answered)> done);

  std::deque<Report> waiting_;
  bool sendingAgain_ = false;
};
