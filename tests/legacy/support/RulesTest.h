// A duel under the rules of a local battle, for all who test them.
#pragma once

#include "legacy/client/battle/rules/BattleProcessor.h"
#include "legacy/client/data/BattleData.h"
#include "legacy/client/shell/State.h"
#include "legacy/support/Dice.h"
#include "legacy/support/FighterTest.h"

namespace legacy {

// It is the hero's turn, against the enemy. Each has 1000 HP, 500 CP and 10 agility, and neither gear nor luck: without
// effects, nobody dodges and no hit is critical, but on a roll of 0.
struct RulesTest : FighterTest {
    RulesTest()
    {
        battle.type = Battle::TYPE_LOCAL;
        enemy->side = BattleData::SIDE_HOSTILE;
        battle.enemyArr = {enemy};
        battle.partyArr = {hero};
        rules.init();
        turnOf(hero, enemy);
    }

    TestFighterPtr duellist(CharacterBase::Type type)
    {
        using Key = DBCharacterData;
        return fighter({{Key::LEVEL, 1},
                        {Key::HP, 1000},
                        {Key::MAX_HP, 1000},
                        {Key::CP, 500},
                        {Key::MAX_CP, 500},
                        {Key::AGILITY, 10}},
                       type);
    }
    void turnOf(FighterPtr attacker, FighterPtr defender)
    {
        rules.characterTurn(attacker->type == CharacterBase::TYPE_PET ? "pet" : "enemy", attacker->getCharacterId());
        rules.setDefenderById(defender->getCharacterId());
        battle.attacker = attacker;
        battle.defender = defender;
    }

    // {type, duration, amount} and whatever more.
    static Value effect(const QString& type, double amount = 0, int duration = 3, std::vector<Value::Field> more = {})
    {
        more.insert(more.begin(), {{"type", type}, {"duration", duration}, {"amount", amount}});
        return Value::recordOf(more);
    }
    // An effect of gear that always comes.
    static Value sure(const QString& type, double amount = 0, int duration = 3)
    {
        return effect(type, amount, duration, {{"chance", 100}});
    }

    // Pieces with these effects, and whatever else their record says.
    void arm(const TestFighterPtr& fighter, std::vector<Value> effects, std::vector<Value::Field> record = {})
    {
        fighter->weapon = wear(tables.WEAPON_DATA, std::move(effects), std::move(record));
        lookAgain(fighter);
    }
    void giveBackItem(const TestFighterPtr& fighter, std::vector<Value> effects)
    {
        fighter->backItem = wear(tables.BACK_ITEM_DATA, std::move(effects), {});
        lookAgain(fighter);
    }
    void giveAccessory(const TestFighterPtr& fighter, std::vector<Value> effects)
    {
        fighter->accessory = wear(tables.ACCESSORY_DATA, std::move(effects), {});
        lookAgain(fighter);
    }
    // A skill of the game's table: {type, damage, cp, effect …}.
    QString skill(std::vector<Value::Field> record)
    {
        const QString id = "skill" + QString::number(++lastRecord);
        record.push_back({"id", id});
        tables.SKILL_DATA.set(id, Value::recordOf(std::move(record)));
        return id;
    }

    GameTables& tables = context.the<GameTables>();
    BattleProcessor& rules = context.the<BattleProcessor>();
    const TestFighterPtr hero = duellist(CharacterBase::TYPE_CHARACTER);
    const TestFighterPtr enemy = duellist(CharacterBase::TYPE_ENEMY);

private:
    QString wear(Value& table, std::vector<Value> effects, std::vector<Value::Field> record)
    {
        const QString id = "piece" + QString::number(++lastRecord);
        record.push_back({"effect", Value::list(std::move(effects))});
        table.set(id, Value::recordOf(std::move(record)));
        return id;
    }
    void lookAgain(const FighterPtr& fighter) // its turn may have begun already
    {
        if (fighter == rules.attacker)
            turnOf(fighter, rules.defender);
    }

    int lastRecord = 10000;
};

} // namespace legacy
