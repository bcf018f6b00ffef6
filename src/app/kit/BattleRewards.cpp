#include "app/kit/BattleRewards.h"

#include "Storage/Character.h"

namespace {

// A battle knows its currencies by a mark anywhere in the entry; the first that is found decides.
constexpr std::pair<const char*, Reward::Kind> battleCurrencies[]{{"tp_", Reward::Kind::TalentPoints},
                                                                  {"ss_", Reward::Kind::SagePoints},
                                                                  {"tokens_", Reward::Kind::Tokens},
                                                                  {"gold_", Reward::Kind::Gold},
                                                                  {"xp_", Reward::Kind::Experience}};

void take(Reward reward)
{
    switch (reward.kind) {
        using enum Reward::Kind;
    case Skill: return; // only shown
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
    for (const auto& [mark, kind] : battleCurrencies)
        if (entry.contains(mark))
            return {.kind = kind, .id = entry, .amount = Value(entry.section('_', 1, 1)).toInt64()};

    Reward reward = Reward::parse(entry, Character.character_gender);
    if (reward.isCurrency())
        reward.kind = Reward::Kind::Other;
    const QStringList words = reward.id.split('_');
    const bool endsInGender = reward.kind == Reward::Kind::Hair || reward.kind == Reward::Kind::Set;
    if (words.size() == 3 && !entry.contains(':') && !endsInGender) {
        reward.id = words[0] + '_' + words[1];
        reward.quantity = Value(words[2]).toInt();
    }
    reward.quantity = std::max(reward.quantity, 1);
    return reward;
}
