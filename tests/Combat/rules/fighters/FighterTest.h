#pragma once

#include "Combat/rules/FightTest.h"

namespace combat {

class FighterTest : public FightTest {
protected:
    // Between the rows of a table: full pools, and only these effects, each for two turns unless it says otherwise.
    void refresh(Fighter& fighter, const QString& effects = "")
    {
        fighter.effects_manager.dataBuff.clear();
        fighter.effects_manager.dataDebuff.clear();
        fighter.fillHealth();
        for (Value effect : parsed('[' + effects + ']')) {
            effect.set("duration", effect["duration"].orElse(2));
            holds(fighter, json::write(effect));
        }
        texts();
    }

    void putToSleep(Fighter& fighter) { holds(fighter, "{'effect': 'sleep', 'duration': 9}"); }

    // A level-10 character with a level-10 pet, whose attacks do 2.5, 1 and 1 times its factor.
    CharacterModel& petOwner(Team team, const QString& learned = "1,1,0,0,0,0")
    {
        given("pet", R"({'id': 'fox', 'dodge': 7, 'attacks': [{'name': 'Bite', 'dmg': 2.5, 'cooldown': 3},
            {'name': 'Howl', 'dmg': 1, 'cooldown': 2, 'is_self_skill': true}, {'name': 'Pounce', 'dmg': 1}]})");
        const QByteArray more =
            QString("{'pet_data': {'pet_id': 1, 'pet_swf': 'fox', 'pet_level': 10, 'pet_skills': '%1'}}")
                .arg(learned)
                .toUtf8();
        return character(team, {.more = more.constData()});
    }

    QStringList animationsOf(const Fighter& fighter) const
    {
        QStringList names;
        for (const auto& [place, name] : witness.animations)
            if (place == fighter.place)
                names << name;
        return names;
    }
};

} // namespace combat
