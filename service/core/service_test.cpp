/*
 * Runs a whole service on loopback, with free ports and a temporary data folder, and talks to it
 * as a client would: through the configuration it writes, the client's encryption and raw HTTP.
 * Server and test share a thread, so requests move only while Talk() runs the event loop. The
 * tests cover the key, the signs, the choice of a web handler, form bodies and the refusal of
 * requests from foreign pages.
 */
#include <gtest/gtest.h>

#include <QCoreApplication>
#include <QDeadlineTimer>
#include <QElapsedTimer>
#include <QTcpSocket>
#include <QTemporaryDir>

#include "engine/literals.h"
#include "engine/singleton.h"
#include "foundation/endpoints.h"
#include "foundation/tools/utility_tools.h"
#include "service/core/sign_in_key.h"
#include "service/handlers.h"

namespace {

// GoogleTest builds a new fixture for each test, so each starts with an empty folder, a new store
// and a new key.
class ServiceTest : public testing::Test {
 protected:
  // A fatal failure here keeps the test's body from running against a service that doesn't listen.
  void SetUp() override { ASSERT_TRUE(service_.Listen()); }
  // These are static and outlive the fixture; what one test loaded would otherwise show up in the
  // next.
  void TearDown() override {
    Endpoints::Reset();
    Services::DropAll();
  }

  // Sends the parts one by one and gives all that came back until nothing more does.
  QByteArray Talk(const QList<QByteArray>& parts) {
    QTcpSocket socket;
    socket.connectToHost("127.0.0.1", static_cast<quint16>(service_.WebPort()));
    QByteArray answer;
    // Runs the event loop for about ms milliseconds and gathers what arrives. The timer isn't
    // valid until the first round, so at least one round takes place.
    const auto pass = [&](int ms) {
      for (QElapsedTimer timer; !timer.isValid() || timer.elapsed() < ms;) {
        if (!timer.isValid()) timer.start();
        QCoreApplication::processEvents(QEventLoop::AllEvents, 5);
        answer += socket.readAll();
      }
    };
    // Gives the connection time to come about. The same pause after each part lets the server read
    // the parts apart.
    pass(20);
    for (const QByteArray& part : parts) {
      socket.write(part);
      pass(20);
    }
    // The talk is over when a pass brought nothing new and there is either an answer or a closed
    // connection. If the answer grows from 0 to 40 bytes, that pass isn't silent; the next one,
    // still at 40, is. Silence without an answer on an open connection goes on waiting.
    auto isOver = [&, known = qsizetype(0)]() mutable {
      const bool isSilent = std::exchange(known, answer.size()) == answer.size();
      return isSilent && (known > 0 || socket.state() == QAbstractSocket::UnconnectedState);
    };
    for (QDeadlineTimer limit(10'000); !isOver() && !limit.hasExpired();) pass(20);
    return answer;
  }

  // Declared before the service, so it is destroyed after it: the store is closed before its
  // folder is removed.
  QTemporaryDir folder_;
  // Ports of 0 let Listen() take any free ones. The controls have to be on for the /control/
  // requests below.
  Service service_{ServiceOptions{0, 0, 0, folder_.path(), 5, true}};
};

}  // namespace

TEST_F(ServiceTest, AClientFindsItAndCanSendItSecrets) {
  ASSERT_TRUE(Endpoints::Load(service_.ClientConfiguration()));
  EXPECT_EQ(Endpoints::Number(Endpoint::GatewayPort), service_.GatewayPort());
  // Shows that the address in the endpoint table was rewritten to the port in use.
  EXPECT_TRUE(Endpoints::Text(Endpoint::AccountHost).endsWith(QString::number(service_.WebPort())));

  // No key is passed in, so this also tries the key in the configuration just loaded. The Chinese
  // characters show that both sides use UTF-8.
  const QString cipher = UtilityTools::RSAEncrypt(u"黑白 tengen"_s);
  EXPECT_EQ(service_.signInKey().Decrypt(cipher), u"黑白 tengen"_s);
  EXPECT_EQ(SignInKey(folder_.path()).Decrypt(cipher),
            u"黑白 tengen"_s);  // the key survives a restart
  EXPECT_FALSE(service_.signInKey().Decrypt("bm9uZQ==").has_value());
}

TEST_F(ServiceTest, NothingThatAClientSendsStopsIt) {
  // 20000 requests of 22 bytes come to 440,000 bytes, within the server's limits. Were each one
  // served from within the answer to the last, the stack would grow with every request.
  const QByteArray burst = QByteArray("GET /none HTTP/1.1\r\n\r\n").repeated(20000);
  EXPECT_TRUE(Talk({burst}).contains("404"));
  // Infinite, huge and negative numbers still have to get a 200.
  for (const char* path : {"/control/games?advance=1e300", "/control/games?restart=inf",
                           "/control/misbehave?switches=delay=-5,restart=-1e99"})
    EXPECT_TRUE(Talk({QByteArray("GET ") + path + " HTTP/1.1\r\n\r\n"}).contains("200")) << path;

  // 101 signs are made in all: the last one has to work, and the first has to be forgotten.
  const QString oldest = service_.players().NewSign(10001);
  QString sign;
  for (int i = 0; i < 100; ++i) sign = service_.players().NewSign(10001);
  EXPECT_EQ(service_.players().UidOfSign(sign), 10001);
  EXPECT_EQ(service_.players().UidOfSign(oldest), 0);
}

TEST_F(ServiceTest, WebRequestsFindTheirHandler) {
  // The answer names the handler and repeats what it was given, so one text shows both the choice
  // of handler and the parsing.
  const auto say = [](const char* text) {
    return [text](const WebRequest& request) {
      return WebReply(text + request.Field("a").toUtf8() + request.body, "text/plain");
    };
  };
  service_.Web("/exact", say("exact:"));
  service_.Web("/files/", say("files:"));
  service_.Web("/files/deep/", say("deep:"));
  // Parts are sent apart, and every expected text has to appear in the joined answers. The split
  // POST is cut inside a header's name and inside its body, and the next request follows "cd"
  // directly. A "%2B" in the URL gives "+", while a "+" in a form body gives a space.
  const struct {
    QList<QByteArray> parts;
    QList<QByteArray> expected;
  } cases[] = {
      {{"GET /exact?a=x%2By HTTP/1.1\r\n\r\n"}, {"200", "exact:x+y"}},
      {{"GET /files/a/b HTTP/1.1\r\n\r\n"}, {"files:"}},
      {{"GET /files/deep/b HTTP/1.1\r\n\r\n"}, {"deep:"}},
      {{"GET /else HTTP/1.1\r\n\r\n"}, {"404"}},
      {{"POST /exact HTTP/1.1\r\ncontent-le", "ngth: 4\r\n\r\nab", "cdGET /files/ HTTP/1.1\r\n\r\n"},
       {"exact:abcd", "files:"}},
      {{"POST /exact HTTP/1.1\r\nContent-Type: application/x-www-form-urlencoded\r\nContent-Length: "
        "5\r\n\r\na=1+2"},
       {"exact:1 2"}},
  };
  for (const auto& c : cases) {
    const QByteArray answer = Talk(c.parts);
    for (const QByteArray& text : c.expected) EXPECT_TRUE(answer.contains(text)) << answer.constData();
  }
  // A request that can't be read gets no answer; the server drops the connection, which is what
  // ends Talk().
  for (const char* bad : {"nonsense\r\n\r\n", "POST /exact HTTP/1.1\r\nContent-Length: -1\r\n\r\n"})
    EXPECT_TRUE(Talk({bad}).isEmpty()) << bad;
}

TEST_F(ServiceTest, ReadsMultipartBodiesAndRefusesForeignHosts) {
  WebRequest seen;
  service_.Web("/upload", [&](const WebRequest& request) { return seen = request, WebReply::Status(200); });
  // The length is given because the content holds a zero byte. It also holds a blank line and
  // "--b", the start of the boundary "--bb", and neither may cut the file short.
  const QByteArray file("\r\n--b\0\r\n\r\n", 10);
  // filename stands before name, so a search for "name=" that also matched inside "filename="
  // would store the file under the wrong field.
  const QByteArray body =
      "--bb\r\nContent-Disposition: form-data; name=\"uid\"\r\n\r\n7\r\n"
      "--bb\r\nContent-Disposition: form-data; filename=\"a.jpg\"; name=\"photo\"\r\n\r\n" +
      file + "\r\n--bb--\r\n";
  // Callers may put further headers after the host, which is how the cases below add an Origin.
  const auto post = [&](const QByteArray& host) {
    return Talk({"POST /upload HTTP/1.1\r\nHost: " + host +
                 "\r\nContent-Type: multipart/form-data; boundary=bb\r\nContent-Length: " +
                 QByteArray::number(body.size()) + "\r\n\r\n" + body});
  };
  // The names only look local: one begins with a loopback address, another has localhost as its
  // user name. The last two have a good host but a foreign or a null origin.
  for (const char* foreign : {"example.org", "127.0.0.1.example.org:80", "localhost@example.org",
                              "localhost\r\nOrigin: https://example.org", "localhost\r\nOrigin: null"})
    EXPECT_TRUE(post(foreign).startsWith("HTTP/1.1 403")) << foreign;
  EXPECT_TRUE(
      Talk({"GET /control/kick HTTP/1.1\r\nSec-Fetch-Site: cross-site\r\n\r\n"}).startsWith("HTTP/1.1 403"));
  // None of the refused requests has reached the handler.
  EXPECT_TRUE(seen.path.isEmpty());
  // The port doesn't count: 8080 here needn't be the one the server listens on.
  EXPECT_TRUE(post("localhost:8080\r\nOrigin: http://127.0.0.1:8080").startsWith("HTTP/1.1 200"));
  EXPECT_EQ(seen.Field("uid"), "7");
  EXPECT_EQ(seen.files.value("photo"), file);
}
