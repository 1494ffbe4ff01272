// Each player's library: the problems done, answered wrongly and liked.
#include "service/problems/problem_library.h"

#include <algorithm>

#include "engine/clock.h"
#include "engine/literals.h"
#include "problems/messages/game_ldvs_record.pb.h"
#include "service/handlers.h"
#include "service/problems/problem_facts.h"

namespace library = proto::game_ldvs_record;

ProblemLibrary::ProblemLibrary(Service& service) : store_(service.store()) {}

void ProblemLibrary::NoteAnswer(qint64 uid, qint64 eid, bool right) {
  // The row is made first if it is missing, with the defaults of the table, and then updated.
  // Replacing it in one step would lose liked_ms and an earlier wrong.
  store_.Run("INSERT OR IGNORE INTO problem_library (uid, eid) VALUES (?, ?)", {uid, eid});
  // A wrong answer sticks: with wrong at 1, a right answer leaves 1 OR 0 = 1. It is LDVS_ANSWER
  // that clears it.
  store_.Run("UPDATE problem_library SET done_ms = ?, wrong = wrong OR ? WHERE uid = ? AND eid = ?",
             {Clock::Inst().NowMs(), !right, uid, eid});
}

void ProblemLibrary::NoteChampion(qint64 uid) {
  // The first win makes the row with 1; later ones meet the key and add to it.
  store_.Run("INSERT INTO problem_champions VALUES (?, 1) ON CONFLICT (uid) DO UPDATE SET wins = wins + 1",
             {uid});
}

bool ProblemLibrary::HasDone(qint64 uid, qint64 eid) const {
  // NoteAnswer sets done_ms for wrong answers as well, so these count as done too.
  return store_.Number("SELECT done_ms FROM problem_library WHERE uid = ? AND eid = ?", {uid, eid}) > 0;
}

namespace {

constexpr int kNotInLibrary = 1;

void TellLibraryPage(Service& service, qint64 uid, const library::GetExerciseByTypeRequest& request,
                     library::GetExerciseByTypeResponse& response) {
  const bool liked = request.type() == library::TYPE_FAVORITE_EXERCISE;
  // The page and the count of the whole list share this text, so both go by one condition. A type
  // that is neither of the two named gives the problems done.
  const QByteArray list = QByteArray(" FROM problem_library WHERE uid = ? AND ") +
                          (liked                                            ? "liked_ms > 0"
                           : request.type() == library::TYPE_WRONG_EXERCISE ? "wrong"
                                                                            : "done_ms > 0");
  // Pages count from 1: page 3 of 20 each skips 40 rows, and page 0 is read as 1. The widening to
  // qint64 below keeps a large page from overflowing the product.
  const int page = std::max(1, request.page()), count = std::clamp(request.count(), 1, 100);
  // eid settles equal times, or a problem could turn up on two pages or on none.
  const QByteArray order = liked ? " ORDER BY liked_ms DESC, eid" : " ORDER BY done_ms DESC, eid";
  for (const Store::Row& row : service.store().Rows("SELECT *" + list + order + " LIMIT ? OFFSET ?",
                                                    {uid, count, qint64(page - 1) * count})) {
    const Problem* problem = ProblemSet::Find(row.Int("eid"));
    // A problem that isn't in the set is passed over, though its row counts in the LIMIT and in
    // all_count. So a page can hold fewer than asked for without being the last.
    if (!problem) continue;
    library::QuestionInfo& info = *response.add_question();
    problem_facts::Describe(*problem, info);
    info.set_thumbnail_url(problem_facts::ThumbnailUrl(service, *problem));
    info.set_is_favorite(row.Number("liked_ms") > 0);
    info.set_last_did_time(row.Number("done_ms") / 1000);
    info.set_favorite_time(row.Number("liked_ms") / 1000);
  }
  response.set_result(0);
  response.set_type(request.type());
  response.set_page(page);
  response.set_count(response.question_size());
  response.set_all_count(static_cast<int>(service.store().Number("SELECT count(*)" + list, {uid})));
}

}  // namespace

void AddProblemLibrary(Service& service) {
  constexpr int kServer = ConstCfg::SVR_TYPE_GAME_LDVS_RECORD;
  Store& store = service.store();
  // NoteAnswer inserts just uid and eid and relies on these defaults. A time of 0 means not done
  // or not liked.
  store.Define(
      "problem_library (uid INTEGER, eid INTEGER, done_ms INTEGER DEFAULT 0, wrong INTEGER DEFAULT 0, "
      "liked_ms INTEGER DEFAULT 0, PRIMARY KEY (uid, eid))");
  store.Define("problem_champions (uid INTEGER PRIMARY KEY, wins INTEGER)");

  // The end of the beginners' lesson. Nothing here depends on it.
  service.Web(u"/cgi-bin/CommonMobileCGI/KOBA_ReportNewbie"_s, [](const WebRequest&) {
    return Json::MakeMap({{"result", 0}});
  });

  service.On<library::GetRecordInfoRequest, library::GetRecordInfoResponse>(
      kServer, library::LDVS_GET_RECORD, [&](const Call& call, const auto&, auto& response) {
        response.set_result(0);
        response.set_win_count(
            static_cast<int>(store.Number("SELECT wins FROM problem_champions WHERE uid = ?", {call.uid})));
        response.set_did_exercise_count(static_cast<int>(
            store.Number("SELECT count(*) FROM problem_library WHERE uid = ? AND done_ms > 0", {call.uid})));
      });

  service.On<library::GetExerciseByTypeRequest, library::GetExerciseByTypeResponse>(
      kServer, library::LDVS_GET_EXERCISE_BY_TYPE,
      [&](const Call& call, const auto& request, auto& response) {
        TellLibraryPage(service, call.uid, request, response);
      });

  service.On<library::FavoriteExerciseRequest, library::FavoriteExerciseResponse>(
      kServer, library::LDVS_FAVORITE, [&](const Call& call, const auto& request, auto& response) {
        // The time of the like is also its mark: it orders the favourites, and 0 takes the problem
        // off that list.
        const qint64 liked = request.favorite() == library::FAVORITE ? Clock::Inst().NowMs() : 0;
        const int changed = store.Run("UPDATE problem_library SET liked_ms = ? WHERE uid = ? AND eid = ?",
                                      {liked, call.uid, request.eid()});
        // No row is made here, so a problem can't be liked before it has one, as NoteAnswer gives
        // it.
        response.set_result(changed > 0 ? 0 : kNotInLibrary);
        response.set_eid(request.eid());
        response.set_favorite(request.favorite());
      });

  // Studying leaves the time as it is, or the list would change its order under the player.
  service.On<library::AnswerRequest, library::AnswerResponse>(
      kServer, library::LDVS_ANSWER, [&](const Call& call, const auto& request, auto& response) {
        // Unlike NoteAnswer this sets wrong outright: a right answer takes the problem off the
        // list of wrong ones, and a wrong answer puts it back.
        const int changed = store.Run("UPDATE problem_library SET wrong = ? WHERE uid = ? AND eid = ?",
                                      {!request.is_correct(), call.uid, request.eid()});
        response.set_result(changed > 0 ? 0 : kNotInLibrary);
      });
}
