#include <benchmark/benchmark.h>

#include "net/codec/net_message.h"

// One small frame written and read back, a move's size. A million a second on one core is the least we want.
static void EncodeAndDecode(benchmark::State& state) {
  const QByteArray payload(60, 'm');
  NetMessageDecoder decoder;
  NetMessage message;
  for (auto _ : state) {
    decoder.Write(NetMessage(26200, payload).toBytes());
    if (!decoder.Read(&message)) state.SkipWithError("a frame was lost");
    benchmark::DoNotOptimize(message);
  }
  state.SetItemsProcessed(state.iterations());
}
BENCHMARK(EncodeAndDecode);

// Sixty-four frames in one arrival.
static void DecodeMany(benchmark::State& state) {
  QByteArray arrival;
  for (int i = 0; i < 64; ++i) arrival += NetMessage(26200, QByteArray(60, 'm')).toBytes();
  NetMessageDecoder decoder;
  NetMessage message;
  for (auto _ : state) {
    decoder.Write(arrival);
    int count = 0;
    while (decoder.Read(&message)) ++count;
    if (count != 64) state.SkipWithError("a frame was lost");
  }
  state.SetItemsProcessed(state.iterations() * 64);
}
BENCHMARK(DecodeMany);
