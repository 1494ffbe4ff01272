/*
 * Fetches a list of words from the account host and tests texts against it; until a reply has
 * filled the list, no text matches.
 */
#include "chat/room/check_illigal_word.h"

#include <algorithm>

#include "engine/literals.h"
#include "foundation/endpoints.h"
#include "foundation/log.h"
#include "http/core/http_request.h"

void CheckIlligalWord::GetAdkeyword() {
  const QString url = Endpoints::Text(Endpoint::AccountHost) + u"/httpRequest/adkeyword"_s;
  HttpRequest::Inst().Request(HttpRequest::Get, url, Json::MakeMap(), this, [this](const QString& text) {
    // Returning before clear() keeps the words of an earlier fetch in use when the reply is empty.
    if (text.isEmpty()) return;
    Log::Info(MT::Chat, u"GetAdkeyword"_s + text);
    const Json words = Json::Parse(text.toUtf8());
    jsonObjects.clear();
    for (const Json& word : words.Items()) jsonObjects += word.ToText();
  });
}

bool CheckIlligalWord::ContentChecked(const QString& text) const {
  return std::ranges::any_of(jsonObjects, [&](const QString& word) { return text.contains(word); });
}
