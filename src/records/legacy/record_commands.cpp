/*
 * Passes record events on with their data unchanged: the two replies go out through the dispatcher
 * the caller gives, while the request for favourites goes straight to RecordWeb.
 */
#include "records/legacy/record_commands.h"

#include "engine/literals.h"
#include "foundation/log.h"
#include "records/library/record_web.h"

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
