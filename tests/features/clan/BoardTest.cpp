// The live reputation board, with the test as its server.
#include "net/socket/SocketClient.h"
#include "platform/data/Json.h"
#include "support/GameTest.h"
#include "support/Prompter.h"

namespace {

class BoardPrompter final : public Prompter {
    void say(const QString& event, const Value& payload) override { sendOnChannel("clan.leaderboard", event, payload); }
};

// Takes the place of the server's own board, which has no path, before the server starts.
struct StagedBoard {
    StagedBoard() { exchange(); }
    ~StagedBoard() { exchange(); }

private:
    void exchange() { std::swap(server::socketServiceMakers()["/"], maker); }
    server::SocketServiceMaker maker = []() -> std::unique_ptr<server::SocketService> {
        return std::make_unique<BoardPrompter>();
    };
};

class ClanBoard : StagedBoard, public GameTest {
protected:
    void openBoard()
    {
        script.clear();
        enterVillage();
        open("Panels.ClanWarLeaderboard");
        cue.emplace(server.url(), SocketClient::Settings{});
        cue->connect();
        settle();
    }
    void push(const char* figures)
    {
        script.add("UpdateClanReputation", *json::read(figures));
        cue->send("cue");
        settle();
    }
    QStringList row(int rank)
    {
        QStringList texts;
        for (const char* column : {"name", "reputation", "gap", "rp1s", "rp1m", "rp15m"})
            texts << text(QString("panelMC.rankInfoMc_%1.txt_%2").arg(rank).arg(column));
        return texts;
    }

    std::optional<SocketClient> cue;
};

TEST_F(ClanBoard, ShowsFractionsAndWhatIsSaidInOtherWords)
{
    openBoard();
    push(R"({"clans": [{"id": 7, "name": "Last Word", "reputation": 1200.3}, {"id": "9", "name": "Night Herons",
             "reputation": "1100.5"}, {"id": 3, "name": "Late", "reputation": null}], "rpm": {"7": 12.5, "9": "-0.25"},
             "rp15m": null})");
    EXPECT_EQ(row(0), (QStringList{"[7] Last Word", "1200.3", "0", "0", "12.5", "0"}));
    EXPECT_EQ(row(1), (QStringList{"[9] Night Herons", "1100.5", "99.8", "0", "-0.25", "0"}));
    EXPECT_FALSE(shown("panelMC.rankInfoMc_2"));

    push(R"({"clans": null})");
    push(R"({"clans": [{"id": "7", "name": "Last Word", "reputation": 1200.1}, {"id": 9, "reputation": null}]})");
    EXPECT_EQ(row(0), (QStringList{"[7] Last Word", "1200.1", "0", "-0.2", "0", "0"}));
    EXPECT_TRUE(at("panelMC.rankInfoMc_0.txt_rp1s").html().contains("#b91c1c"));
    EXPECT_EQ(row(1)[2], "99.8") << "as it was";
}

} // namespace
