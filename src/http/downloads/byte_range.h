#pragma once

#include "http/core/web_request.h"

// Asks for the bytes from `from` to `to` of an address (to -1: to its end), as they are on the server.
WebRequestPtr RangeRequest(const QString& url, qint64 from, qint64 to = -1);
// Whether the answer holds what was asked for: a server may ignore the range and send everything.
bool IsRangeAnswer(const WebRequest& answer, qint64 from, qint64 to = -1);
qint64 ContentLength(const WebRequest& answer);  // -1 when the server doesn't say
