#include "pvp/PvPSocket.h"
#include "server/SocketService.h"
#include "support/GameTest.h"
#include "support/Waiting.h"

#include <QLoggingCategory>

using testing::Contains;
using testing::Each;
using testing::ElementsAre;
using testing::EndsWith;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

namespace {

// Says back the name of whatever it hears.
class Echo final : public server::SocketService {
    void onEvent(server::Peer& peer, const QString& event, const Value&, server::Call&) override
    {
        peer.send("heard", event);
    }
};
const server::SocketNamespace<Echo> echo("/echo");

class PvPSocketTest : public GameTest {
protected:
    PvPSocketTest()
    {
        Character.pvp_socket = server.url().replace("http", "ws") + "/echo";
        Character.char_id = 1;
        Character.sessionkey = "a secret key";
    }
    ~PvPSocketTest() override { PvPSocket.destroy(); }

    void listen(const QString& event)
    {
        PvPSocket.on(event, scope, [this, event](const Value& payload) {
            told.push_back(event.toStdString() + ' ' + payload.toString().toStdString());
            if (event == "connect")
                PvPSocket.emit("greeting");
        });
    }
    std::vector<std::string> news()
    {
        settle();
        return std::exchange(told, {});
    }

    std::vector<std::string> told;
    Scope scope;
};

TEST_F(PvPSocketTest, EachConnectionProvesWhoComesBeforeAnybodyElseSpeaks)
{
    listen("heard");
    PvPSocket.connect();
    listen("connect");
    listen("connect");
    listen("disconnect");
    EXPECT_THAT(news(), ElementsAre("connect ")) << "nobody can listen before there is a connection";

    listen("heard");
    PvPSocket.connect();
    PvPSocket.emit("question");
    EXPECT_THAT(news(), ElementsAre("heard question")) << "it stood already";

    server.breakSockets();
    EXPECT_THAT(news(), ElementsAre("disconnect transport close"));
    wait(1000);
    EXPECT_THAT(news(), ElementsAre("connect ", "heard System.auth", "heard greeting"));

    PvPSocket.disconnect();
    PvPSocket.connect();
    EXPECT_THAT(news(), ElementsAre("disconnect io client disconnect", "connect ")) << "the new one has no subscribers";

    PvPSocket.destroy();
    PvPSocket.emit("question");
    PvPSocket.connect();
    EXPECT_THAT(news(), IsEmpty()) << "all is forgotten";
    EXPECT_TRUE(PvPSocket.connected());
}

std::vector<std::string> lines;

TEST_F(PvPSocketTest, NoSecretIsLoggedNorSentPlainlyAbroad)
{
    const QtMessageHandler former = qInstallMessageHandler(
        [](QtMsgType, const QMessageLogContext&, const QString& line) { lines.push_back(line.toStdString()); });
    QLoggingCategory::setFilterRules("quillmoor=true");
    Character.pvp_debug = true;
    PvPSocket.connect();
    settle();
    PvPSocket.emit("Room.exit");
    PvPSocket.emit("Room.join", Value::record({{"id", "7"}, {"password", "a secret"}}));
    PvPSocket.emit("Room.ready", Value::record({{"roomId", 7}}));
    PvPSocket.destroy();

    Character.pvp_socket = "ws://moor.invalid/pvp";
    PvPSocket.connect();
    listen("error");
    wait(1);
    QLoggingCategory::setFilterRules({});
    qInstallMessageHandler(former);

    EXPECT_THAT(told, ElementsAre(HasSubstr("not a secure one")));
    EXPECT_THAT(lines, Contains(HasSubstr("[PVP] auth 1")));
    EXPECT_THAT(lines, Contains(EndsWith("[PVP] emit Room.exit ")));
    EXPECT_THAT(lines, Contains(HasSubstr(R"([PVP] emit Room.ready [{"roomId":7}])")));
    EXPECT_THAT(lines, Each(Not(HasSubstr("secret"))));
}

} // namespace
