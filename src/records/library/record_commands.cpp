/*
 * Hands requests about players and favourites to the web layer and sends the replies on as events
 * of the given dispatcher, with their data unchanged.
 */
#include "records/library/record_commands.h"

#include "engine/literals.h"
#include "foundation/log.h"
#include "http/cgi/cgi_maker.h"
#include "records/library/record_web.h"

void FetchPCPlayerInfoReqCommand(const PCPersonReq& person) {
  constexpr qint64 kLargestAccount = 1'000'000'000;
  // A larger number is dropped silently: no request goes out, so the caller must not wait for a
  // reply.
  if (person.uin <= kLargestAccount)
    CGIMaker::WWWFetchPCPlayerInfo(person.uin, person.name, person.ClientType);
}

void FetchPCPlayerInfoRspCommand(Dispatcher& context, const QVariant& data) {
  context.Dispatch(RecordCommandEvent::FetchPCChessPlayerInfoRspCmd, data);
}

void GetFavoriteChessReqCommand(const QString& lastCode) {
  RecordWeb::AskForFavorites(lastCode);
}

void GetPCChessHeaderUrlRspCommand(Dispatcher& context, const QVariant& data) {
  Log::Info(u"GetPCChessHeaderUrlRspCommand"_s);
  context.Dispatch(ChessBookListCommandEvent::GetPCChessHeaderUrlRspCmd, data);
}
