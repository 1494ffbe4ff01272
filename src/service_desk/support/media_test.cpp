/*
 * Tests the support chat's file transfer, outbox and message list without a network. The Media
 * fixture catches what would be sent and notes the packet numbers and the chat messages, while the
 * tests play the server by handing in encoded replies and the clock by ticking the frame loop.
 * Lost, doubled, early and refused answers are thus made by the order of the calls. The
 * GMMessageList tests need no fixture: they work on lists built by hand.
 */
#include <gtest/gtest.h>

#include <QDir>
#include <QTemporaryDir>

#include "engine/frame_loop.h"
#include "engine/storage/files.h"
#include "foundation/msgs.h"
#include "net/codec/net_message.h"
#include "net/gateway/channel_mgr.h"
#include "net/gateway/fgw_net_events.h"
#include "service_desk/messages/gm.pb.h"
#include "service_desk/messages/uploadsvr.pb.h"
#include "service_desk/moderator/gm_events.h"
#include "service_desk/support/kept_support_chat.h"
#include "service_desk/support/media_manager.h"
#include "service_desk/support/support_outbox.h"
#include "service_desk/support/video_mgr.h"

using namespace UploadSvr;

namespace {

class Media : public testing::Test {
 protected:
  void SetUp() override {
    SetDataFolder(folder_.path());
    // Takes the place of the connection. Nothing is answered by itself, so a request stays open
    // until a test delivers a reply or lets its time run out.
    ChannelMgr::Inst().sendInstead = [this](int id, const google::protobuf::MessageLite& body, auto&&...) {
      if (id == MTID_UPLOAD_VIDEO)
        asked_ += static_cast<const UploadVideoRequest&>(body).video_data().package_index();
      if (id == MTID_DOWNLOAD_VIDEO) asked_ += static_cast<const DownloadVideoRequest&>(body).package_index();
      announced_ += id == proto::gm::MTID_GM_CHAT_SEND_MESSAGE;
    };
  }
  void TearDown() override { Services::DropAll(); }

  void Download(const QString& name, int count) {
    // Registered before the request, because a refused name is answered while DownLoadMediaReq
    // still runs.
    Msgs::Inst().Reg(eEventType::Refesh_ChatVieoPlayer, name, &owner_,
                     [this](const Args& args) { paths_ += Arg<QString>(args, 0); });
    MediaManager::Inst().DownLoadMediaReq(name, count, 7);
  }
  // The reply names no file, so only its index ties it to the request that is out. Its count of 3
  // fits downloads asked for with 3 packets.
  static void Deliver(int index, const char* bytes) {
    DownloadVideoResponse reply;
    reply.mutable_video_data()->set_package_count(3);
    reply.mutable_video_data()->set_package_index(index);
    reply.mutable_video_data()->set_file_content(bytes);
    VideoMgrService::Process(0, MTID_DOWNLOAD_VIDEO, NetMessage::EncodeProto(reply));
  }
  void Upload() {
    // One byte more than a packet holds, which makes two packets, the second with a single byte.
    WriteFileSafely(folder_.filePath("a.mp4"), QByteArray(VideoHelp::packageSize + 1, 'v'));
    MediaManager::Inst().UploadMediaReq(folder_.filePath("a.mp4"), 7);
  }
  // Carries no md5, so the upload at the front is matched by the index alone.
  static void Acknowledge(int index, int result = 0, const char* name = "stored.mp4") {
    UploadVideoResponse reply;
    reply.set_result(result);
    reply.set_package_index(index);
    reply.set_server_file_name(name);
    VideoMgrService::Process(0, MTID_UPLOAD_VIDEO, NetMessage::EncodeProto(reply));
  }
  // A little longer than the timer, so that it runs out once: the packet is asked for again, or
  // the transfer ends when its tries are used up.
  static void Lose() { FrameLoop::Inst().TickSeconds(MediaManager::timespan + 0.1); }

  QTemporaryDir folder_;
  QObject owner_;
  QList<int> asked_;
  QStringList paths_;
  int announced_ = 0;
};

// The early 3 and the second 1 don't fit the index that is out and are dropped. The silence after
// them asks for 2 again, hence 1, 2, 2, 3.
TEST_F(Media, ADownloadIsWholeThoughPacketsAreLostDoubledAndEarly) {
  Download("f.png", 3);
  Deliver(3, "early");
  Deliver(1, "a");
  Deliver(1, "twice");
  Lose();
  Deliver(2, "b");
  // Two of three packets are there, but nothing may lie under the name until the last has come.
  EXPECT_TRUE(VideoHelp::GetLocalPath("f.png").isEmpty());
  Deliver(3, "c");
  EXPECT_EQ(asked_, QList<int>({1, 2, 2, 3}));
  EXPECT_EQ(ReadWholeFile(paths_.value(0)), "abc");

  Download("silent.png", 3);
  // The request itself was the first try. Three losses repeat it, and the fourth ends the download
  // with an empty path.
  for (int i = 0; i < MediaManager::kTries; ++i) Lose();
  EXPECT_EQ(paths_.mid(1), QStringList(""));
}

TEST_F(Media, BadNamesAndCountsReadAndWriteNothing) {
  // Lies one level above the video folder, where "../x" would lead if the name were taken as it
  // is.
  WriteFileSafely(folder_.filePath("x"), "private");
  QDir().mkpath(VideoHelp::localVideoFolder());
  // The first five have names that PlaceOf refuses, the last two a plain name with a count below
  // or above the range.
  const std::pair<const char*, int> cases[] = {{"../x", 1}, {"/x", 1},    {"..", 1},      {"a/b", 1},
                                               {"", 1},     {"a.png", 0}, {"b.png", 1001}};
  for (const auto& [name, count] : cases) {
    paths_.clear();
    Download(name, count);
    EXPECT_EQ(paths_, QStringList("")) << name;
    EXPECT_EQ(VideoHelp::GetLocalPath(name), "") << name;
  }
  // Each case was refused before a request went out.
  EXPECT_TRUE(asked_.isEmpty());
}

// The early 2 is dropped, the loss repeats 1, and the second answer to 1 changes nothing, so 1, 1,
// 2 are asked for. The message goes out only after the answer to the last packet.
TEST_F(Media, OnlyAStoredFileIsAnnounced) {
  Upload();
  Acknowledge(2);  // before its turn
  Lose();
  Acknowledge(1);
  Acknowledge(1);
  EXPECT_EQ(announced_, 0);
  Acknowledge(2);
  Acknowledge(2);
  EXPECT_EQ(asked_, QList<int>({1, 1, 2}));
  EXPECT_EQ(announced_, 1);

  // Four ways to fail at the last packet: an error result, no server name, the daily limit, and
  // silence until the tries are used up.
  const std::function<void()> failures[] = {[] { Acknowledge(2, UEC_WRITE_FILE_ERROR); },
                                            [] { Acknowledge(2, 0, ""); },
                                            [] { Acknowledge(2, UEC_UPLOAD_COUNT_OVERFLOW); },
                                            [] {
                                              for (int i = 0; i < MediaManager::kTries; ++i) Lose();
                                            }};
  for (const auto& fail : failures) {
    Upload();
    Acknowledge(1);
    fail();
    // Comes after the failure, finds the queue empty and must not announce the file after all.
    Acknowledge(2);
  }
  EXPECT_EQ(announced_, 1);
}

// The upload writes the server's name into the kept message before it is sent. So the content is
// the same as in the server's listing, and the message is known again although it counts as failed
// here.
TEST_F(Media, AFileOfWhichOnlyTheAnswerWasLostIsKnownAgain) {
  WriteFileSafely(folder_.filePath("a.mp4"), "v");
  KeptSupportChat::Inst().SendFile(folder_.filePath("a.mp4"), kVideoMedia);
  Acknowledge(1);
  // Neither the message nor the search for it is answered, so the outbox gives up and the message
  // fails.
  SupportOutbox::Inst().OnAnswered(FgwNetEvents::OverTime);
  SupportOutbox::Inst().OnLookedUp(FgwNetEvents::OverTime);
  GMMessageList& kept = KeptSupportChat::Inst().Messages();
  ASSERT_EQ(kept.back().state, GMMessageDto::Failed);
  GMMessageDto listed = GMMessageDto::Own(0, kept.back().content, kVideoMedia);
  EXPECT_EQ(FileData::FromJson(listed.content).ServerPath, "stored.mp4");
  EXPECT_TRUE(kept.Recognise(listed));
}

TEST_F(Media, AMessageIsLookedForBeforeItIsSentAgain) {
  using proto::gm::GmChatGetMessageResponse;
  KeptSupportChat& chat = KeptSupportChat::Inst();
  SupportOutbox& outbox = SupportOutbox::Inst();
  // Plays the answer to a look-up: a page of equal texts, numbered from count down to 1. The event
  // has to come before OnLookedUp, which decides by what has been seen until then.
  const auto list = [&](int count) {
    auto page = std::make_shared<GmChatGetMessageResponse>();
    for (int number = count; number > 0; --number) {
      proto::gm::GmChatMessage& message = *page->add_messages();
      message.set_seq(number);
      message.set_content("在吗");
      message.set_time(QDateTime::currentSecsSinceEpoch());
    }
    Msgs::Inst().Fire(CallGMSceneMsg::SC_ADD_HISTORYCHAT,
                      MakeArgs(std::shared_ptr<const GmChatGetMessageResponse>(page)));
    outbox.OnLookedUp(0);
  };
  chat.SendText("在吗");
  outbox.OnAnswered(0);
  chat.SendText("在吗");
  outbox.OnAnswered(FgwNetEvents::OverTime);
  EXPECT_EQ(announced_, 2);
  // One listed text is taken by the first message, which was answered. The second is therefore
  // still missing and is sent again, the third sending in all.
  list(1);
  EXPECT_EQ(announced_, 3) << "only the first is there";
  // The letter has already been repeated once, so this silence fails it.
  outbox.OnAnswered(FgwNetEvents::OverTime);
  EXPECT_EQ(chat.Messages().back().state, GMMessageDto::Failed);
  // The same text has just failed and is among the LostLines, so the new letter is looked for
  // first, and the count stays at 3.
  chat.SendText("在吗");
  EXPECT_EQ(announced_, 3);
  list(2);
  EXPECT_EQ(announced_, 3) << "it had arrived after all";
  EXPECT_EQ(chat.Messages().back().state, GMMessageDto::Received);
}

// Video endings are not enough: the first 12 bytes decide. "<!--free-->" has a box's name in the
// right place, but its first four letters read as a size of about a billion bytes, far more than
// the file has.
TEST_F(Media, OnlyWhatBeginsAsAVideoIsPlayed) {
  // The first literal is split because the f of "ftyp" would be read as part of \x0c. Lengths are
  // given where zero bytes would end the text early.
  const std::pair<QByteArray, bool> cases[] = {
      {QByteArray("\0\0\0\x0c"
                  "ftypisom",
                  12),
       true},
      {QByteArray("\0\0\0\x08wide\0\0\0\0", 12), true},
      {QByteArray("\0\0\0\x01mdat\0\0\0\0", 12), true},
      {"<!--free--><MPD><BaseURL>http://127.0.0.1/</BaseURL></MPD>", false},
      {"v=0\nfree\nc=IN IP4 127.0.0.1\n", false},
      {QByteArray("RIFF\0\0\0\0AVI LIST", 16), true},
      {QByteArray("RIFF\0\0\0\0WAVEfmt ", 16), false},
      {"#EXTM3U\n#EXTINF:5,\nhttp://127.0.0.1/a.ts\n", false},
      {"<?xml version=\"1.0\"?><MPD/>", false},
      {"", false}};
  for (const auto& [bytes, isVideo] : cases) {
    WriteFileSafely(folder_.filePath("x.mp4"), bytes);
    EXPECT_EQ(VideoHelp::IsPlayable(folder_.filePath("x.mp4")), isVideo) << bytes.constData();
  }
}

// Two equal texts take the listed numbers 5 and 6 in turn. The repeated 6 is known without using
// up another message, and for 7 no equal text is left.
TEST(GMMessageList, KnowsItsOwnMessagesWhenTheServerListsThem) {
  const auto own = [](const char* text, GMMessageDto::State state) {
    GMMessageDto message = GMMessageDto::Own(7, text, 0);
    message.state = state;
    return message;
  };
  GMMessageList written, list;
  written.push_back(own("在吗", GMMessageDto::Sent));
  written.push_back(own("在吗", GMMessageDto::Open));
  written.push_back(own("没发出去", GMMessageDto::Failed));
  list.FromJson(written.ToJsonString());
  // Only the sent one counts; the open and the failed one don't.
  EXPECT_EQ(list.CountAtServer(), 1);

  GMMessageDto listed = written[0];
  for (const qint64 number : {5, 6, 6}) {
    listed.seq = number;
    ASSERT_TRUE(list.Recognise(listed));
  }
  EXPECT_EQ(list[1].seq, 6);
  EXPECT_EQ(list.CountAtServer(), 2);
  listed.seq = 7;
  EXPECT_FALSE(list.Recognise(listed));
}

// The open message gets 8, one above the last number. A listed 6 with the same words is older and
// must not match, while 9 may be its answer.
TEST(GMMessageList, WhatWasSaidBeforeIsNotTakenForWhatIsOnItsWay) {
  const QDateTime now = QDateTime::currentDateTime();
  GMMessageList list;
  list.push_back({.seq = 7, .time = now});
  list.push_back(
      {.seq = list.LastNumber() + 1, .content = "您好", .time = now, .state = GMMessageDto::Open, .id = 1});
  const auto isKnown = [&](int number) {
    return list.Recognise({.seq = number, .content = "您好", .time = now}) != nullptr;
  };
  EXPECT_FALSE(isKnown(6));
  EXPECT_TRUE(isKnown(9));
}

// Times rise with the numbers, so both orders agree. The list grows as 5, then 5 7, 5 7 9, 5 7 8
// 9, 5 6 7 8 9, and 4 goes to the front; the failed 7 keeps its place among the others.
TEST(GMMessageList, PutsWhatComesLateWhereItBelongs) {
  const QDateTime start({2026, 3, 5}, {8, 0});
  GMMessageList list;
  const auto place = [&](int number, GMMessageDto::State state = GMMessageDto::Received) {
    const GMMessageDto message{.seq = number, .time = start.addSecs(number), .state = state};
    const int at = list.PlaceOf(message);
    list.insert(list.begin() + at, message);
    return at;
  };
  EXPECT_EQ(place(5), 0);
  EXPECT_EQ(place(7, GMMessageDto::Failed), 1);
  EXPECT_EQ(place(9), 2);
  EXPECT_EQ(place(8), 2);
  EXPECT_EQ(place(6), 1);
  EXPECT_EQ(place(4), 0);
}

// The result is how many messages follow the last gap, or 0 without one. In 10, 0, 0, 13 the two
// without a number fill 11 and 12. In 10, 0, 13, 14, 0 only 11 is filled, so three follow the gap.
TEST(GMMessageList, KnowsWhereMessagesAreMissing) {
  const struct {
    std::vector<int> numbers;  // 0: an own one that has none yet
    int after;
  } cases[] = {{{}, 0},           {{30}, 0},           {{28, 29, 30}, 0},       {{10, 16, 17, 30}, 1},
               {{10, 29, 30}, 2}, {{10, 0, 0, 13}, 0}, {{10, 0, 13, 14, 0}, 3}, {{0, 0, 29, 30}, 2},
               {{0, 0, 3}, 0}};
  for (const auto& [numbers, after] : cases) {
    GMMessageList list;
    for (const int number : numbers)
      list.push_back({.seq = number, .state = number ? GMMessageDto::Received : GMMessageDto::Sent});
    EXPECT_EQ(list.CountAfterGap(), after) << numbers.size();
  }
}

TEST(GMMessageList, IsReadBackAsFarAsItIsWhole) {
  GMMessageList written, read;
  for (const char* text : {"一", "\"二\""})
    written.push_back(
        {.seq = 4, .sender_uid = 1LL << 40, .content = text, .time = QDateTime({2026, 3, 5}, {8, 0, 9})});
  // The stated count is far above the two messages that are there. Reading must stop at those two
  // and still give the same text when written again.
  read.FromJson(written.ToJsonString().replace("\"chatcount\":2", "\"chatcount\":2000000000"));
  EXPECT_EQ(read.ReadIndex, 2);
  EXPECT_EQ(read.ToJsonString(), written.ToJsonString());
  // Text that can't be read empties the list, although it held two messages before.
  read.FromJson("{broken");
  EXPECT_TRUE(read.empty());
}

}  // namespace
