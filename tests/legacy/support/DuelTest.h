// The duel of `RulesTest` on a battle screen, where actions are played back.
#pragma once

#include "legacy/client/battle/HitPlayback.h"
#include "legacy/support/RulesTest.h"

namespace legacy {

struct DuelTest : RulesTest {
    // What rises over one of them: "enemy: text 281", "hero (heal): 50".
    struct Voice : OverheadNumber {
        Voice(Words& heard, std::string name) : heard(heard), name(std::move(name)) {}
        void showNumber(const QString& kind, const QString& text) override
        {
            heard.push_back(name + (kind == Timeline::WORD ? "" : " (" + kind.toStdString() + ")") + ": " +
                            text.toStdString());
        }
        Words& heard;
        const std::string name;
    };

    DuelTest()
    {
        screen.add(Clip::container("petStatus"));
        enter(hero, "hero");
        enter(enemy, "enemy");
        battle.characterArr = {hero, enemy};
        language->texts[2001] =
            Value{"slow", "less CP", "shield", "final", "hurt", "hurts", "mute", "", "skips", "steals"};
        language->texts[483] = "+HP";
        language->texts[350] = "+CP";
    }

    void enter(const TestFighterPtr& fighter, const std::string& name)
    {
        fighter->setCharMc(place("partyMc_" + QString::number(fighter->getCharacterId())));
        fighter->charMc.parent()["ohNumber"].setOwner(std::make_shared<Voice>(words, name));
    }

    // The hero's action strikes. In a network battle, the server says who dodged or resisted it.
    Value strike(std::vector<Value::Field> action)
    {
        hero->setBattleAction(Value::recordOf(std::move(action)));
        strikeAgain();
        return hero->getBattleAction();
    }
    void strikeAgain() { context.the<HitPlayback>().attackHit_CB(); }
    Value flagFor(const FighterPtr& fighter, bool flag) const
    {
        return battle.isLocal() ? Value(flag) : Value::record({{QString::number(fighter->getCharacterId()), flag}});
    }

    // "+guard 3, -stun 2": a fighter's effects, and their turns.
    static std::string effectsOn(const FighterPtr& fighter)
    {
        QStringList effects;
        for (const auto& [sign, map] :
             {std::pair{'+', fighter->getBattleBuff()}, std::pair{'-', fighter->getBattleDebuff()}})
            for (const auto& [key, effect] : map.fields())
                if (CharacterBase::isActive(effect))
                    effects << sign + key + ' ' + effect["duration"].toString();
        return effects.join(", ").toStdString();
    }
};

} // namespace legacy
