/*
 * Runs the downloaders against a test server whose answers each test scripts, and checks the
 * files, signals and requests that result. The fixture holds 300000 known bytes and answers range
 * requests out of them; tests then spoil answers by breaking off, stalling, or sending a wrong
 * status or header. Run drives one MultiDownload to its end, while other tests call the shared
 * downloaders directly. Server answers arrive while Until waits, so counters are read after it and
 * reset before they are used again.
 */
#include <gtest/gtest.h>

#include <QDir>
#include <QFileInfo>
#include <QTemporaryDir>

#include "engine/storage/files.h"
#include "http/core/test_server.h"
#include "http/downloads/multi_download.h"
#include "http/legacy/download_manager.h"
#include "http/legacy/download_the_pic.h"
#include "http/legacy/http_download_helper.h"
#include "http/legacy/http_tool.h"

namespace {

using Answer = TestServer::Answer;
using Request = TestServer::Request;

class DownloadsTest : public testing::Test {
 protected:
  void SetUp() override {
    SetDataFolder(folder.path());
    // The multiplier alone would repeat every 256 bytes; i / 251 shifts the pattern, so that a
    // piece written to the wrong place shows in a comparison.
    for (int i = 0; i < 300000; ++i) source += char(i * 7 + i / 251);
  }
  void TearDown() override { Services::DropAll(); }

  // What a server with ranges answers.
  Answer Ranged(const Request& request) const {
    const QByteArray range = request.Header("Range");
    if (range.isEmpty()) return {.body = source};
    // The six characters of bytes= go first: bytes=3000- leaves 3000 and an empty end, which
    // stands for the last byte, 299999.
    const auto ends = range.mid(6).split('-');
    const qint64 from = ends[0].toLongLong(),
                 to = ends[1].isEmpty() ? source.size() - 1 : ends[1].toLongLong();
    return {.status = 206,
            .body = source.mid(from, to - from + 1),
            .headers = "Content-Range: bytes " + QByteArray::number(from) + '-' + QByteArray::number(to) +
                       '/' + QByteArray::number(source.size()) + "\r\n"};
  }

  // Runs a download in three ranges to its end and a little further.
  void Run(const QString& target, int maxTries = 20) {
    MultiDownload download(3, server.Url("/package.zip"), target, maxTries);
    QObject::connect(&download, &MultiDownload::DownloadSuccessEvent, [this] { ++successes; });
    QObject::connect(&download, &MultiDownload::DownloadFailedEvent, [this](const QString& text) {
      ++failures;
      reason = text;
    });
    QObject::connect(&download, &MultiDownload::DownloadPackageTotalSize,
                     [this](qint64 size) { total = size; });
    download.Start();
    EXPECT_TRUE(Until([this] { return successes + failures > 0; }));
    // The condition never holds, so this just lets events run for 0.1 seconds; a second outcome
    // would be counted and fail the check below.
    Until([] { return false; }, 0.1);
    EXPECT_EQ(successes + failures, 1);
  }

  QTemporaryDir folder;
  TestServer server;
  QByteArray source;
  int successes = 0, failures = 0;
  qint64 total = 0;
  QString reason;
};

TEST_F(DownloadsTest, RangesThatBreakOffAreTakenUpAgain) {
  int answers = 0;
  server.answer = [&](const Request& request) {
    Answer answer = Ranged(request);
    // Only range requests count, not the one for the size. Three of four answers break off just
    // past the middle: of 100000 bytes 50001 come, and of the 49999 left the next such answer
    // brings 25000. The added byte makes even a rest of one byte move on.
    if (!request.Header("Range").isEmpty() && ++answers % 4 != 0)
      answer.breakAfter = answer.body.size() / 2 + 1;
    return answer;
  };
  Run(folder.path() + "/package.zip");
  EXPECT_EQ(successes, 1) << reason.toStdString();
  EXPECT_EQ(total, source.size());
  EXPECT_EQ(ReadWholeFile(folder.path() + "/package.zip"), source);
  EXPECT_TRUE(QDir(folder.path() + "/DownloadFile").isEmpty());  // the parts are gone
  // One request for the size and one for each part make 4; more than 6 means that parts were
  // resumed.
  EXPECT_GT(server.requests.size(), 6u);
}

TEST_F(DownloadsTest, AStalledRangeIsAskedForAgain) {
  int attempts = 0;
  server.answer = [&](const Request& request) {
    Answer answer = Ranged(request);
    // Retries move only the start of a range, so the end, 199999, marks the second part in every
    // attempt.
    if (!request.Header("Range").endsWith("-199999")) return answer;
    // The first attempt stalls after 100 bytes, the second gets an error, and the third brings the
    // rest from 100100.
    if (++attempts == 2) return Answer{.status = 503};
    answer.hang = attempts == 1;
    if (answer.hang) answer.breakAfter = 100;
    return answer;
  };
  MultiDownload download(3, server.Url("/package.zip"), folder.path() + "/package.zip", 20);
  QObject::connect(&download, &MultiDownload::DownloadSuccessEvent, [this] { ++successes; });
  download.Start();
  ASSERT_TRUE(Until([&] { return successes == 1; }, 15));
  EXPECT_EQ(attempts, 3);
  EXPECT_EQ(ReadWholeFile(folder.path() + "/package.zip"), source);
}

TEST_F(DownloadsTest, OneFailureWhateverTheServerDoes) {
  const QString target = folder.path() + "/package.zip";
  // The size request carries no Range header, so servers that spoil only ranges still give a size
  // and fail later, part by part. Without a length, or with a 404, the download ends before any
  // part is asked for.
  const std::pair<const char*, std::function<Answer(const Request&)>> servers[] = {
      {"ignores ranges", [&](const Request&) { return Answer{.body = source}; }},
      {"says no length", [&](const Request&) { return Answer{.body = source, .noLength = true}; }},
      {"has no file", [&](const Request&) { return Answer{.status = 404, .body = "sorry"}; }},
      {"sends another range",
       [&](const Request& request) {
         Answer answer = Ranged(request);
         // Puts a 1 before the start: 100000-199999 becomes 1100000-199999, which IsRangeAnswer
         // turns down.
         answer.headers.replace("bytes ", "bytes 1");
         return answer;
       }},
      {"loses one part", [&](const Request& request) {
         return request.Header("Range").startsWith("bytes=100000-") ? Answer{.status = 500} : Ranged(request);
       }}};
  for (const auto& [what, answer] : servers) {
    SCOPED_TRACE(what);
    successes = failures = 0;
    server.answer = answer;
    // With a limit of 2 a failing part gets four attempts, with a pause between them, before the
    // download fails.
    Run(target, 2);
    EXPECT_EQ(failures, 1);
    EXPECT_TRUE(reason.endsWith("下载失败"));
    EXPECT_FALSE(QFileInfo::exists(target));
  }
  SCOPED_TRACE("no room for the file");
  successes = failures = 0;
  server.answer = [&](const Request& request) { return Ranged(request); };
  // The ranges arrive as usual here; it is opening the target for the joined file that fails.
  Run(folder.path() + "/no/such/folder/package.zip");
  EXPECT_EQ(failures, 1);
}

TEST_F(DownloadsTest, ThePackageGoesOnWhereItStopped) {
  auto& helper = HttpDownloadHelper::Instance();
  std::vector<qint64> sizes;
  QObject::connect(&helper, &HttpDownloadHelper::DownloadCurSize,
                   [&](qint64 size) { sizes.push_back(size); });
  QObject::connect(&helper, &HttpDownloadHelper::DownloadSuccessEvent, [&] { ++successes; });
  QObject::connect(&helper, &HttpDownloadHelper::DownloadFailedEvent, [&](const QString& text) {
    ++failures;
    reason = text;
  });
  // Puts a file on disk as if an earlier download had left it. With the requests cleared, the
  // first is the one for the size and the second fetches the bytes.
  const auto run = [&](const QByteArray& onDisk, std::function<Answer(const Request&)> answer) {
    successes = failures = 0;
    sizes.clear();
    server.requests.clear();
    server.answer = std::move(answer);
    WriteFileSafely(folder.path() + "/p/app.apk", onDisk);
    helper.DownloadApkAsyn(server.Url("/app.apk"), folder.path() + "/p/");
    EXPECT_TRUE(Until([&] { return successes + failures == 1; }));
  };
  const auto onDisk = [&] { return ReadWholeFile(folder.path() + "/p/app.apk"); };
  const auto ranged = [&](const Request& request) { return Ranged(request); };

  run(source.left(3000), ranged);
  EXPECT_EQ(successes, 1) << reason.toStdString();
  EXPECT_EQ(sizes.front(), 3000);
  EXPECT_EQ(server.requests[1].Header("Range"), "bytes=3000-");
  EXPECT_EQ(onDisk(), source);

  run(source, ranged);
  EXPECT_EQ(successes, 1);
  // A complete file needs just the size request.
  EXPECT_EQ(server.requests.size(), 1u);

  run(source.left(3000), [&](const Request&) { return Answer{.body = source}; });  // ignores ranges
  EXPECT_EQ(successes, 1) << reason.toStdString();
  EXPECT_EQ(onDisk(), source);

  // With one byte too many the file can't be the beginning of this package, so it is removed
  // rather than resumed.
  run(source + "x", ranged);
  EXPECT_EQ(reason, "（0xFDF0）");
  EXPECT_FALSE(QFileInfo::exists(folder.path() + "/p/app.apk"));

  run("", [&](const Request& request) {
    Answer answer = Ranged(request);
    // The second request is the one for the bytes; what came before the break stays on disk for
    // the next start.
    if (server.requests.size() == 2) answer.breakAfter = 1000;
    return answer;
  });
  EXPECT_TRUE(reason.startsWith("（0xFDFB）")) << qPrintable(reason);
  EXPECT_EQ(onDisk(), source.left(1000));

  // Each stall goes on from what is there; the sixth in a row ends it.
  const auto stalling = [&](const Request& request) {
    Answer answer = Ranged(request);
    // Each attempt makes two requests, so the even ones are for the bytes. Only the first of these
    // sends anything, 500 bytes; the later ones bring no progress that would give the retries
    // back.
    answer.hang = server.requests.size() % 2 == 0;
    if (answer.hang) answer.breakAfter = server.requests.size() == 2 ? 500 : 0;
    return answer;
  };
  successes = failures = 0;
  server.requests.clear();
  server.answer = stalling;
  WriteFileSafely(folder.path() + "/p/app.apk", "");
  helper.DownloadApkAsyn(server.Url("/app.apk"), folder.path() + "/p/");
  for (size_t attempt = 1; attempt <= 6; ++attempt) {
    ASSERT_TRUE(Until([&] {
      return server.requests.size() == 2 * attempt && FrameLoop::Inst().IsPending(&helper, "stall");
    }));
    // In the first attempt the stall timer can run before the 500 bytes are in; a tick then would
    // end the attempt too early.
    ASSERT_TRUE(Until([&] { return sizes.back() == 500; }));
    EXPECT_EQ(failures, 0);
    FrameLoop::Inst().TickSeconds(5.1);
  }
  EXPECT_EQ(failures, 1);
  EXPECT_EQ(reason, "（超时了）");
  // Index 3 is the second attempt's request for the bytes.
  EXPECT_EQ(server.requests[3].Header("Range"), "bytes=500-");

  successes = failures = 0;
  helper.DownloadApkAsyn(server.Url("/app.apk"), folder.path() + "/p/");
  helper.CancelDownloadApkAsyn();
  Until([] { return false; }, 0.1);
  EXPECT_EQ(successes + failures, 0);
}

TEST_F(DownloadsTest, PoolFetchesAnAddressOnce) {
  auto& pool = DownloadManager::GetInstance();
  std::vector<int> order;
  server.answer = [&](const Request& request) {
    // The redirect shows that callers get the address they asked for, not /b.
    if (request.target == "/a") return Answer{.status = 302, .headers = "Location: /b\r\n"};
    return Answer{.body = "bytes", .delayMs = 20};
  };
  for (int i = 0; i < 3; ++i)
    EXPECT_TRUE(pool.Download(server.Url("/a"), [&, i](const DownloadInfo& info) {
      order.push_back(i);
      EXPECT_EQ(info.m_Data, "bytes");
      EXPECT_EQ(info.m_Url, server.Url("/a"));
    }));
  // However many wait for it, /a takes one of the 21 places; x1 to x20 fill the rest and x21 is
  // refused.
  for (int i = 1; i <= 21; ++i) EXPECT_EQ(pool.Download(server.Url("/x" + QString::number(i)), {}), i < 21);
  ASSERT_TRUE(Until([&] { return order.size() == 3; }));
  EXPECT_EQ(order, (std::vector{0, 1, 2}));
  EXPECT_TRUE(Until([&] { return pool.Download(server.Url("/again"), {}); }));
}

TEST_F(DownloadsTest, ActivityPictures) {
  EXPECT_EQ(DownLoadThePic::GetPictureNameByUrl("https://host/a/b.png"),
            "hosta"
            "b.png");
  server.answer = [](const Request&) { return Answer{.body = "<html>"}; };
  int called = 0;
  DownLoadThePic::Inst().DownloadPhoto(server.Url("/x.png"), [&](const QImage& picture) {
    ++called;
    EXPECT_TRUE(picture.isNull());
  });
  ASSERT_TRUE(Until([&] { return called == 1; }));
  EXPECT_TRUE(QDir(DownLoadThePic::TheSavePathBase()).isEmpty());
}

TEST_F(DownloadsTest, SharedDownloads) {
  auto& tool = HttpTool::Inst();
  QObject first, second;
  std::vector<QString> got;
  const auto keep = [&](const DownCache& cache) {
    got.push_back(cache.url.section('/', -1) + ':' + cache.hashKey);
  };
  server.answer = [](const Request& request) {
    return Answer{.status = request.target == "/e" ? 500 : 200, .body = "x", .delayMs = 40};
  };
  tool.Download(server.Url("/a"), "k1", &first, keep);
  tool.Download(server.Url("/a"), "k2", &first, keep);  // counts once
  tool.Download(server.Url("/a"), "k2", &second, keep);
  for (const char* path : {"/b", "/c", "/d", "/e", "/f"}) tool.Download(server.Url(path), path, &first, keep);
  tool.RemoveHandle(server.Url("/f"));
  ASSERT_TRUE(Until([&] { return got.size() == 6; }));
  // The shared fetch of /a hands both owners the key of its first caller, k1, and /e is delivered
  // in spite of its status 500.
  EXPECT_EQ(got, (std::vector<QString>{"a:k1", "a:k1", "b:/b", "c:/c", "d:/d", "e:/e"}));
  // The fetches of /a to /d run at once; /e waits for a place, and /f was removed before its turn.
  EXPECT_EQ(server.mostOpen, 4);
  EXPECT_EQ(server.requests.size(), 5u);

  tool.Download(server.Url("/a"), "k3", &second, keep);  // kept
  // Delivered inside the call, without a wait, and still with the key of the first fetch.
  EXPECT_EQ(got.back(), "a:k1");
  EXPECT_EQ(got.size(), 7u);
  tool.Download(server.Url("/e"), "k3", &second, keep);  // an error page isn't
  ASSERT_TRUE(Until([&] { return got.size() == 8; }));
  EXPECT_EQ(got.back(), "e:k3");

  tool.Download(server.Url("/e"), "k4", &first, [&](const DownCache&) {  // tries again at once
    // Asking again from inside the callback has to start a new fetch instead of joining the one
    // that is just ending.
    tool.Download(server.Url("/e"), "k5", &second, keep);
  });
  EXPECT_TRUE(Until([&] { return got.size() == 9; }));
}

}  // namespace
