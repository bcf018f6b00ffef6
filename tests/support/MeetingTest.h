#pragma once

#include "support/GameTest.h"
#include "support/Processes.h"
#include "support/Waiting.h"

#include <QElapsedTimer>

// A test for several real games on one `quillmoor-server`. A process holds one game, so the test runs in a process for
// each player, and all of them go through its steps together:
//
//     meet({"Heron", "Egret"});
//     all([&] { open("Panels.WorldChat"); });
//     as("Heron", [&] { type(line, "Hello"), press(Qt::Key_Return); });
//     as("Egret", [&] { EXPECT_TRUE(comesTrue([&] { return shown(firstRow); })); });
//
// Who waits for another's step hears the server, but their clock stands still. The server's runs, from the day on which
// it stands in other tests. After a step that has failed, no other is taken.
class MeetingTest : public GameTest {
protected:
    using Step = std::function<void()>;
    using Preparation = std::function<void(LocalServer&)>;

    // Brings them into the village. Who is no ready character gets an account and a new character. `prepare` changes
    // the saved game before the server starts on it.
    void meet(const QStringList& players, const Preparation& prepare = {})
    {
        player = players[Company::seat()];
        pictureSuffix = u'-' + player;
        const LocalServer::Credentials account = characterId(player) ? server.readyAccount() : accountOf(player);
        settleIn(server, players, prepare); // which then only knows their ids
        const QString address = company.gather(int(players.size()), Company::seat() ? "" : start(players, prepare));
        all([&] {
            playOn(address, account);
            enterVillageAs(player);
        });
    }

    void as(const QString& name, const Step& step)
    {
        all([&] { name == player ? step() : void(); });
    }

    void all(const Step& step)
    {
        if (HasFailure())
            return;
        if (company.isWhole())
            step();
        EXPECT_THAT(takeErrors(), testing::IsEmpty());
        if (HasFailure())
            company.leave();
        else
            EXPECT_FALSE(company.meet().isEmpty()) << "Another player's game has failed.";
    }

    // What each player's game has to say, in the order of `meet`.
    QStringList saidByAll(const QString& own)
    {
        const QStringList words = company.isWhole() ? company.meet(own) : QStringList();
        EXPECT_FALSE(words.isEmpty()) << "Another player's game has failed.";
        return words;
    }

    // For what the server pushes: lets the game's clock follow the real one until it holds.
    bool comesTrue(const std::function<bool()>& holds)
    {
        QElapsedTimer sinceLastLook;
        sinceLastLook.start();
        return handleEventsUntil([&] { return wait(int(sinceLastLook.restart())), holds(); });
    }

    void TearDown() override
    {
        const QString failuresOfOthers = company.disband();
        EXPECT_TRUE(failuresOfOthers.isEmpty()) << failuresOfOthers.toStdString();
        if (program) {
            QCoreApplication::processEvents();
            EXPECT_EQ(program->state(), QProcess::Running);
            EXPECT_EQ(program->readAllStandardError().toStdString(), "") << "from the server";
        }
        GameTest::TearDown();
    }

    QString player; // whose game this process holds

private:
    using GameTest::answer, GameTest::server; // nobody plays on that one

    static LocalServer::Credentials accountOf(const QString& name) { return {name.toLower(), "six herons"}; }

    static void settleIn(LocalServer& village, const QStringList& players, const Preparation& prepare)
    {
        for (const QString& name : players)
            if (const auto [user, password] = accountOf(name); !village.characterId(name))
                village.createCharacter(village.createAccount(user, password), name);
        if (prepare)
            prepare(village);
    }

    QString start(const QStringList& players, const Preparation& prepare)
    {
        {
            LocalServer saved({.contentFolder = inContent("server"), .dataFolder = data.path(), .passwordRounds = 1});
            saved.setTime(server.time());
            settleIn(saved, players, prepare);
        }
        return program.emplace(data.path(), QStringList{"--date", server.time().date().toString(Qt::ISODate)}).url;
    }

    const QTemporaryDir data;
    std::optional<ServerProgram> program;
    Company company;
};
