// The hero acts, and the test reads what has become of everyone.
#pragma once

#include "legacy/client/battle/rules/ActionResolution.h"
#include "legacy/support/RulesTest.h"

namespace legacy {

// It has 500 of 1000 HP and 250 of 500 CP, and so has the enemy.
struct ActionTest : RulesTest {
    ActionTest() { beginAgain(); }

    void beginAgain()
    {
        battle.seal_enemy = battle.use_seal_enemy = battle.spy_enemy = false;
        for (const TestFighterPtr& fighter : {hero, enemy}) {
            fighter->resetBuff();
            fighter->weapon = fighter->backItem = fighter->accessory = "";
            fighter->battleSkillCooldown = Value::record();
            fighter->syncHp(500);
            fighter->syncCp(250);
        }
        turnOf(hero, enemy);
        language->texts.clear();
    }

    // It strikes and can't miss.
    Value act(std::vector<Value::Field> more)
    {
        more.insert(more.begin(), {{"action", "special"}, {"stun", true}});
        hero->setBattleAction(Value::recordOf(std::move(more)));
        context.the<ActionResolution>().processBattleAction();
        return hero->getBattleAction();
    }

    // "hero 400 HP, hero +guard 20, enemy -sleep for 2": pools that have changed, buffs and debuffs with their amounts.
    // They last for 3 turns, if nothing else is said.
    std::string outcome()
    {
        QStringList changes;
        for (const auto& [name, fighter] : {std::pair{"hero", hero}, {"enemy", enemy}}) {
            const auto tell = [&, name = QString(name)](const QString& change) { changes << name + ' ' + change; };
            if (fighter->hp() != 500)
                tell(QString::number(fighter->hp()) + " HP");
            if (fighter->cp() != 250)
                tell(QString::number(fighter->cp()) + " CP");
            for (const auto& [sign, effects] :
                 {std::pair{'+', fighter->getBattleBuff()}, {'-', fighter->getBattleDebuff()}})
                for (const auto& [key, entry] : effects.fields())
                    if (CharacterBase::isActive(entry)) {
                        const QString amount = entry["amount"] == 0 ? "" : ' ' + entry["amount"].toString();
                        const QString turns = entry["duration"] == 3 ? "" : " for " + entry["duration"].toString();
                        tell(sign + key + amount + turns);
                    }
        }
        return changes.join(", ").toStdString();
    }

    const EvenLuck luck;
};

} // namespace legacy
