#pragma once

#include "Combat/BattleManager.h"
#include "Combat/Rehearsal.h"
#include "Combat/rules/Fight.h"
#include "Combat/rules/fighters/Fighter.h"
#include "support/GameTest.h"

class SeasonTest : public GameTest {
protected:
    // Presses these buttons, whose paths begin within `panelMC`.
    void tap(const QStringList& buttons)
    {
        for (const QString& button : buttons)
            click("panelMC." + button);
    }
    void visit(const QString& menu, const QStringList& buttons = {})
    {
        enterVillage();
        open(menu);
        tap(buttons);
    }
    bool sees(const QString& path) { return shown("panelMC." + path); }
    QString reads(const QString& path) { return text("panelMC." + path); }

    int hearts(const QString& energy)
    {
        int count = 0;
        while (sees(energy + ".heart_" + QString::number(count)))
            ++count;
        return count;
    }

    // "L" for each row that is locked, "C" for each that can be claimed, "-" for each that has been.
    QString rowsOf(const QString& page = "milestoneMC")
    {
        QString rows;
        while (const Clip row = find(QString("panelMC.%1.reward_%2").arg(page).arg(rows.size())))
            rows += row["lock"].isShown() ? 'L' : row["btn_claim"].isShown() ? 'C' : row["tick"].isShown() ? '-' : '?';
        return rows;
    }

    // On the server, by boss id.
    void setWins(const QString& event, std::initializer_list<Value::Field> wins)
    {
        server.setCharacter(Value::record({{"season_" + event, Value::record(wins)}}));
    }
    void setEnergy(const QString& event, int amount)
    {
        const Value store = Value::record({{"amount", amount}, {"since", server.time().toSecsSinceEpoch()}});
        server.setCharacter(Value::record({{"energy", Value::record({{event, store}})}}));
    }

    static QStringList fightersOf(combat::Team team)
    {
        QStringList ids;
        for (int slot = 0; slot < combat::slotsPerTeam; ++slot)
            if (const combat::Fighter* fighter = BattleManager.getBattle()->fight().at({team, slot}))
                ids << fighter->player_identification;
        return ids;
    }
    void endBattle(bool won)
    {
        BattleManager.getBattle()->endBattle(won);
        wait(4000);
    }
    void leaveRewardScreen()
    {
        click(screen("Popups.MissionReward")["btn_claim"]);
        wait(1000);
    }
    void closeGift()
    {
        wait(1000);
        click("btn_confirm");
    }

    // The game's money is the server's.
    void expectInStep()
    {
        EXPECT_EQ(Character.account_tokens, server.account()["tokens"].toInt());
        EXPECT_EQ(Character.gold(), server.character()["gold"].toInt64());
    }
};
