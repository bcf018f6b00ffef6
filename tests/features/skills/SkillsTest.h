#pragma once

#include "support/GameTest.h"

// Heron, of level 40, has wind, fire and water, and this set.
class SkillsTest : public GameTest {
protected:
    const QStringList heronsSet{"skill_01", "skill_39", "skill_85", "skill_414",
                                "skill_02", "skill_86", "skill_36", "skill_60"};
    const QString sinceThen = "The connection broke. Since then: ";

    QStringList storedSet() { return server.character()["equipped_skills"].toStringList(); }
    int storedTokens() { return server.account()["tokens"].toInt(); }
    QString lastTold() { return told().isEmpty() ? QString() : told().last(); }

    // A notice waits for its button.
    QString dismissNotice()
    {
        const QString words = lastTold();
        click("btn_close");
        return words;
    }
};
