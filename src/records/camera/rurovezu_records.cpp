/*
 * Writes moves as JSON for the library and reads its reports back from JSON. Positions and corners
 * must be lists of numbers of the exact length, and a single bad one makes the whole report none.
 * The other fields are taken as the Json class converts them, without a check here.
 */
#include "records/camera/rurovezu_records.h"

#include <algorithm>

#include "engine/text/json.h"

namespace RURovezuSDK {

// The size is compared as well because all_of is true of an empty list.
static bool IsListOfNumbers(const Json& list, int count) {
  return list.IsList() && list.Size() == count && std::ranges::all_of(list.Items(), &Json::IsNumber);
}

// A black stone at 3, 15 becomes {"color":"black","pos":[3,15]}, in a list that keeps the order of
// `moves`.
QString ToJson(const std::vector<RURovezuMove>& moves) {
  Json list = Json::MakeList();
  for (const RURovezuMove& move : moves)
    list.Append(Json::MakeMap({{"color", move.color}, {"pos", Json::MakeList({move.pos[0], move.pos[1]})}}));
  return QString::fromUtf8(list.Write());
}

std::optional<RURovezuMoveEntity> RURovezuMoveEntity::FromJson(const QString& text) {
  const Json json = Json::Parse(text.toUtf8());
  if (!json.IsMap()) return std::nullopt;
  const Json data = json["data"], states = data["states"], moves = data["moves"];
  RURovezuMoveEntity entity;
  entity.ret = json["ret"].ToInt();
  entity.data.res = data["res"].ToInt();
  for (const Json& line : states.Items()) {
    // The row is added before its cells are read, so a line without items still keeps its place as
    // an empty row.
    std::vector<int>& row = entity.data.states.emplace_back();
    for (const Json& state : line.Items()) row.push_back(state.ToInt());
  }
  for (const Json& move : moves.Items()) {
    const Json pos = move["pos"];
    // The moves gathered so far are given up too, so a caller gets the full list or none. Three
    // numbers are refused just like one.
    if (!IsListOfNumbers(pos, 2)) return std::nullopt;
    entity.data.moves.push_back({move["color"].ToText(), {pos.At(0).ToInt(), pos.At(1).ToInt()}});
  }
  return entity;
}

std::optional<RURovezuQuadEntity> RURovezuQuadEntity::FromJson(const QString& text) {
  const Json numbers = Json::Parse(text.toUtf8())["quad"];
  RURovezuQuadEntity entity;
  // The count must be exactly eight before the copy below, which writes into the fixed array
  // without checking its end.
  if (!IsListOfNumbers(numbers, entity.quad.size())) return std::nullopt;
  std::ranges::transform(numbers.Items(), entity.quad.begin(),
                         [](const Json& number) { return number.ToDouble(); });
  return entity;
}

}  // namespace RURovezuSDK
