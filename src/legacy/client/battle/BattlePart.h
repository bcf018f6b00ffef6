#pragma once

#include "legacy/client/base/CharacterBattle.h"
#include "legacy/client/battle/Battle.h"
#include "legacy/data/Timeline.h"

namespace legacy {

class Character;

// One subject of the battle screen. All of them work on its state.
class BattlePart : protected Member {
public:
    explicit BattlePart(Context& context) : Member(context) {}
    BattlePart(const BattlePart&) = delete;

protected:
    Battle& battle = the<Battle>();

    std::shared_ptr<Character> player() const; // null after a fatal error
    QString playerId() const;                  // as the battle client is told of it
    bool isPlayer(const FighterPtr& fighter) const { return fighter && fighter->isMainChar(); }
    QString text(int entry, int item = -1) const; // of the language library; of a list, that item
    QString title(const QString& key) const;      // likewise, by the keys of `TitleData`
    void showWord(const FighterPtr& fighter, const QString& word) const
    {
        fighter->showOverheadNumber(Timeline::WORD, word);
    }
    void showInfo(const QString& text) const; // in a popup
    // Lifts the loading overlay. False if the request has failed, which has ended the run.
    bool isAccepted(const Value& reply) const;
    // What the server says of the players' pools, as rows {type, ID, HP, CP, SP}. Rows of other types don't count.
    void syncPools(const Value& rows, std::initializer_list<int> types) const;

    // The action of the fighter whose turn it is; null for none.
    Value action() const { return battle.attacker ? battle.attacker->getBattleAction() : Value(nullptr); }
    // "dodge" and "resisted" are a flag in a local battle, and a flag for each fighter's id in a network battle.
    bool holdsFor(const Value& flag, const CharacterBase& fighter) const
    {
        const Value own = battle.isNetwork() ? flag[QString::number(fighter.getCharacterId())] : flag;
        return own.isBool() && own.toBool();
    }
};

} // namespace legacy
