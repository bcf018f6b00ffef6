#include "app/kit/BattleRewards.h"

#include "Storage/Character.h"

namespace {

void take(Reward reward)
{
    switch (reward.kind) {
        using enum Reward::Kind;
    case Skill:
    case Prestige:
    case Merit: return; // only shown
    case Material:
    case Consumable:
    case Essential: break;
    default: reward.quantity = 1; // gear comes by the piece
    }
    Character.addReward(reward);
}

} // namespace

void battleRewards(Main& main, const QString& xp, const QString& gold, const Value& rewards, bool levelUp,
                   const Value& record)
{
    if (rewards.isList())
        for (const QString& entry : rewards.toStringList())
            take(parseBattleReward(entry));
    Character.addGold(Value(gold).toInt64());

    main.openPopup("Popups.MissionReward",
                   Value::record({{"xp", xp}, {"gold", gold}, {"rewards", rewards}, {"record", record}}));
    if (levelUp)
        main.levelUp();
}

Reward parseBattleReward(const QString& entry)
{
    Reward reward = Reward::parse(entry, Character.character_gender);
    const QStringList words = reward.id.split('_');
    const bool endsInGender = reward.kind == Reward::Kind::Hair || reward.kind == Reward::Kind::Set;
    if (words.size() == 3 && !entry.contains(':') && !endsInGender) {
        reward.id = words[0] + '_' + words[1];
        reward.quantity = Value(words[2]).toInt();
    }
    reward.quantity = reward.isCurrency() ? 1 : std::max(reward.quantity, 1);
    return reward;
}
