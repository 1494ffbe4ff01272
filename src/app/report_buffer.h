#pragma once

#include <QObject>

#include <functional>

#include "engine/text/json.h"

// Records that wait to be posted to a statistics service, as {"records": […]}. One post is under way at a
// time; what was sent is dropped once the service says that it has it, and is sent again otherwise.
class ReportBuffer : public QObject {
 public:
  // `least`: how many records make a post worth while.
  ReportBuffer(const char* name, std::function<QString()> url, int least, QObject* parent)
      : QObject(parent), name_(name), url_(std::move(url)), least_(least) {}

  void Add(const Json& record) { records_.Append(record); }
  void Post();
  int Count() const { return records_.Size(); }

 private:
  void OnReply(const QString& reply, int sent);

  const char* name_;
  std::function<QString()> url_;
  int least_;
  Json records_ = Json::MakeList();
  bool underWay_ = false;
};
