#pragma once

#include "features/crew/CrewRecords.h"
#include "support/GameTest.h"

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// Heron on 10 March, a day of phase 2.
class CrewTest : public GameTest {
protected:
    static QDateTime march(int day, int hour = 0) { return {QDate(2026, 3, day), QTime(hour, 0), utc}; }

    void knock()
    {
        click("btnCrew");
        wait(100);
    }

    void found()
    {
        enterVillage();
        knock();
        type("panelMC.txt_name", "Damp Socks");
        click("panelMC.btn_create");
        click("btn_confirm");
        ASSERT_TRUE(screen("CrewVillage"));
    }

    // One of the villagers', who accept at once.
    void join(int crew)
    {
        enterVillage();
        knock();
        click("panelMC.btn_request");
        click(QString("listMC.crew_%1").arg(crew - 1));
        click("listMC.btn_send");
        EXPECT_THAT(heard(), ElementsAre(HasSubstr("has accepted you")));
        click("listMC.btn_close");
        ASSERT_TRUE(screen("CrewVillage"));
    }

    // What the player has been told since the last time; all of it is dismissed.
    std::vector<std::string> heard()
    {
        std::vector<std::string> lines;
        for (const QString& line : told())
            lines.push_back(line.toStdString());
        for (const Clip& standing : screens())
            if (standing.property("text").isText())
                standing.owner()->destroy();
        return lines;
    }

    QString status(const QString& field) { return text("panelMC.clanStatusMc." + field); }
    QString crewKey() const { return "crew/" + CrewState.crew_data["id"].toString(); }
    int tokensOnServer() const { return server.account()["tokens"].toInt(); }

    void setStamina(int amount)
    {
        const Value stamina = Value::record({{"amount", amount}, {"since", server.time().toSecsSinceEpoch()}});
        server.setCharacter(Value::record({{"energy", Value::record({{"crew", stamina}})}}));
    }
};
