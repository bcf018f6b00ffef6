/*
 * Turns a battle's reward entries into changes of the player's state, and takes the battle down
 * afterwards. Rewards are parsed and added before the popup opens. Leaving then runs in a fixed
 * order: the loader is emptied, the battle closed, Clan and Crew left, the village rebuilt, and
 * the panel of origin opened on top. A screen that leads elsewhere uses the shorter way, which
 * keeps Clan and Crew.
 */
#include "app/kit/BattleRewards.h"

#include "Storage/Character.h"
#include "app/Screen.h"
#include "app/kit/LinkMenu.h"
#include "net/Clan.h"
#include "net/Crew.h"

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
    // Currencies land here too, but they are counted by their amount and not by the quantity.
    default: reward.quantity = 1; // gear comes by the piece
    }
    Character.addReward(reward);
}

// A few skills and talents stay loaded, since the next battle is likely to need the same.
void closeBattle(Main& main)
{
    Character.battle = {};
    // main.combat is empty before the battle is destroyed, so nothing that runs meanwhile finds it
    // there, and a second call ends at the check below.
    const auto battle = std::exchange(main.combat, nullptr);
    if (!battle)
        return;
    battle->destroy();
    if (main.battleCount >= 3)
        main.battleCount = 0;
    constexpr std::pair<const char*, int> mostKept[]{
        {"combat", 0}, {"assets", 0}, {"skills", 16}, {"talents", 8}, {"specialclass", 0}};
    // A queue over its limit is emptied, not trimmed: 16 skills stay, while 17 all go.
    for (const auto& [name, most] : mostKept)
        if (LoadQueue& queue = LoadQueue::named(name); queue.size() > most)
            queue.clear();
}

void leaveGroup(GroupService& group)
{
    group.delayDestroy(false);
    group.destroy();
}

// A skipped hunt has left the old village and HUD standing, with the figures from before it.
void rebuildVillage(Main& main)
{
    main.stopAllBgm();
    main.startBgm();
    // The old panels must go before the new ones are loaded, or the new village and HUD would be
    // removed with them.
    main.removeAllLoadedPanels();
    main.loadPanel("Panels.Village");
    main.loadPanel("Panels.HUD");
}

void reopenOrigin(Main& main)
{
    // An empty name means that no panel is to be reopened, and the player stays in the village.
    const QString panel = main.rpTake();
    if (panel == LinkMenu::CrewWar)
        LinkMenu::open(main, panel);
    else if (!panel.isEmpty())
        main.loadExternalSwfPanel(panel);
}

} // namespace

void battleRewards(Main& main, const QString& xp, const QString& gold, const Value& rewards, bool levelUp,
                   const Value& record)
{
    // A word such as "Lost" is no list, so it adds nothing here and is only handed to the popup.
    if (rewards.isList())
        for (const QString& entry : rewards.toStringList())
            take(parseBattleReward(entry));
    Character.addGold(Value(gold).toInt64());

    main.openPopup("Popups.MissionReward",
                   Value::record({{"xp", xp}, {"gold", gold}, {"rewards", rewards}, {"record", record}}));
    if (levelUp)
        main.levelUp();
}

void returnFromBattle(Main& main)
{
    main.removeAllChildsFromLoader();
    closeBattle(main);
    leaveGroup(Clan);
    leaveGroup(Crew);
    rebuildVillage(main);
    // This comes last, since rebuilding the village removes every loaded panel.
    reopenOrigin(main);
}

void putBattleAway(Main& main)
{
    main.removeAllChildsFromLoader();
    closeBattle(main);
    // Here the count starts anew after any battle, not only once it has reached three.
    main.battleCount = 0;
    main.stopAllBgm();
    main.startBgm();
}

Reward parseBattleReward(const QString& entry)
{
    for (const auto& [mark, kind] : battleCurrencies)
        if (entry.contains(mark))
            return {.kind = kind, .id = entry, .amount = Value(entry.section('_', 1, 1)).toInt64()};

    Reward reward = Reward::parse(entry, Character.character_gender);
    // In a battle only the marks above make a currency, so anything else that parses as one is
    // turned into Other.
    if (reward.isCurrency())
        reward.kind = Reward::Kind::Other;
    const QStringList words = reward.id.split('_');
    const bool endsInGender = reward.kind == Reward::Kind::Hair || reward.kind == Reward::Kind::Set;
    // "material_69_2" becomes two of "material_69". For hair and sets the third word is the gender
    // and belongs to the id, and an entry with a colon keeps the quantity that Reward::parse gave
    // it.
    if (words.size() == 3 && !entry.contains(':') && !endsInGender) {
        reward.id = words[0] + '_' + words[1];
        reward.quantity = Value(words[2]).toInt();
    }
    reward.quantity = std::max(reward.quantity, 1);
    return reward;
}
