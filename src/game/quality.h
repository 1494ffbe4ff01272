#pragma once

#include <utility>
#include <vector>

#include "telemetry/quality_report_enum.h"

// The steps by which the session's part of the quality trace is marked.
struct Quality : QualityReportEnum {
  using Phase = QualityyEventType;
  using enum QualityyEventType;

  enum Fact { SinceLastEvent, SinceStart, LastSubtype, SceneId, Zero };
  enum Edge { Within, Starts, Ends, EndsOnFailure };
  struct Step {
    Phase phase;
    int event;
    Edge edge = Within;
    std::vector<std::pair<const char*, Fact>> facts = {};
  };

  // Marks the steps in order, up to the first that asks about a phase which isn't open.
  static void Mark(const std::vector<Step>& steps, int code = 0, const QString& codeMsg = {});
};
