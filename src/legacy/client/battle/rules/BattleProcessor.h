#pragma once

#include "legacy/client/base/CharacterBattle.h"

namespace legacy {

// A local battle and the turn in it, as all of the rules see it.
struct BattleTurn {
    std::vector<FighterPtr> characterArr; // the player, the enemies, the party: everyone but the pets
    std::vector<FighterPtr> petArr;

    FighterPtr attacker;                                       // whose turn it is
    FighterPtr defender;                                       // at first the attacker itself
    Value attackerWeapon, attackerBackItem, attackerAccessory; // records; missing if the tables don't know the piece

    Value roundObj;
    bool actionLimited = false;                    // all that the attacker may still do is break free
    bool HpCondition = false, CpCondition = false; // whether it meets the battle's rules
    bool initialized = false;
    bool skipBattleTurn = false; // a turn has been skipped; whoever acts on that resets it

    // The battle client's.
    int backItemMaxEffectNum = 3;
};

// The rules of a local battle. The battle client asks them whose turn it is, what the round brings that fighter,
// whether it can choose at all, and what comes of its command; they change the fighters at once, and the battle screen
// shows it.
//
// Here is the order of a turn. The rules themselves are classes by subject beside this one, all of them `BattleRules`.
class BattleProcessor : public Member, public BattleTurn {
public:
    explicit BattleProcessor(Context& context) : Member(context) {}

    void init(); // once the battle screen has all fighters
    void destroyInstance() { static_cast<BattleTurn&>(*this) = BattleTurn(); }

    FighterPtr getAttacker() const { return attacker; }
    FighterPtr getDefender() const { return defender; }
    void setDefenderById(int id); // nobody of that id: as it was

    // The type is "player", "enemy", "party" or "pet". False if that fighter can't act.
    bool characterTurn(const QString& type, unsigned id);
    Value nextRound();   // see `CharacterBattle::nextRound`
    Value setupAction(); // what its debuffs make the attacker do; null if it is free
    void processCommand(const Value& command = {});
    bool checkExtraTurn(); // whether a copied or a stolen skill has followed the action

    bool showOHN_chaos = false; // the action's first chaos speaks for all

    // Settings: characters whose weapons strike for 400000, and those of the portal.
    QList<int> adminArr, portalAdminArr;
    bool isPrivileged(int characterId) const;

private:
    void setAttacker(const FighterPtr& fighter);
    Value forcedBy(const QString& key, const Value& debuff);
    Value actAtRandom();
    void useAtOnce(const QString& skillId);
    void finalizeBattleAction();
};

} // namespace legacy
