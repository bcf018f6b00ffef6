/*
 * Gives tests of walkable stages the means to move the figure by taps, find the visible map and
 * end the battles it runs into. Walking polls the figure until it stops running, and beat chains a
 * walk to an enemy with a won battle. The helpers read the shared BattleManager and StageState, so
 * a stage must be open before map or walkTo is called.
 */
#pragma once

#include "Combat/Battle.h"
#include "Combat/BattleManager.h"
#include "Combat/rules/fighters/Fighter.h"
#include "features/stages/StageLoad.h"
#include "support/GameTest.h"

// A test that walks about on a stage's maps and fights whom it meets.
class Wanderer : public GameTest {
protected:
    static bool isFighting()
    {
        Battle* battle = BattleManager.getBattle();
        return battle && battle->clip.isShown() && battle->fight().vars.MATCH_RUNNING;
    }
    static combat::HealthManager& life()
    {
        return BattleManager.getBattle()->fight().team(combat::Team::Player)[0]->health_manager;
    }

    // Answers whom it was fought against.
    virtual QStringList endBattle(bool won = true)
    {
        wait(800);
        if (!isFighting()) {
            // The method returns a value, which rules out the ASSERT macros, so the failure is
            // recorded and an empty list handed back.
            ADD_FAILURE() << "No battle is under way.";
            return {};
        }
        Battle& battle = *BattleManager.getBattle();
        EXPECT_EQ(battle.clip["bgHolder"].childCount(), 1);
        QStringList enemies;
        for (const combat::Fighter* enemy : battle.fight().team(combat::Team::Enemy))
            enemies << enemy->player_identification;
        battle.endBattle(won);
        wait(1250);
        return enemies;
    }

    Clip map()
    {
        const Clip stage = StageState.exam_stage.lock()->clip;
        for (const Clip& holder : {stage, stage.find("panelMC")})
            for (const Clip& each : holder.children())
                if (each.isVisible() && each.name().startsWith("Map_"))
                    return each;
        return {};
    }

    void tapAt(QPointF point)
    {
        client().stage.pointerPressed(point);
        client().stage.pointerReleased(point);
    }

    void walkTo(QPointF point)
    {
        const Clip figure = map()["char_mc"].childAt(0);
        tapAt(point);
        // Gives up after 300 waits of 25, or 7500 in all, so a figure that keeps running can't
        // hang the test.
        for (int frames = 0; frames < 300 && figure.currentLabel() == "run"; ++frames)
            wait(25);
    }
    void walkTo(const QString& element) { walkTo(map()[element].boundsIn(map()).center()); }
    void leaveBy(int link) { walkTo("linkAreaMc.link_" + QString::number(link)); }
    // Enemies ene_1 and ene_2 come back as "1 2".
    QString beat(const QString& holder = "enemy_mc")
    {
        walkTo(map()[holder].position());
        return endBattle().join(u' ').remove("ene_");
    }
};
