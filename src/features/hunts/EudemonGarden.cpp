/*
 * Fits the general board of bosses to the garden, with its own bosses, price of tries, drops and
 * battle. Choosing a boss also decides whether SkipBattle may offer that boss for skipping. A
 * started battle closes the screen once its hash has been checked.
 */
#include "features/hunts/EudemonGarden.h"

#include "Combat/StartMission.h"
#include "Storage/Character.h"
#include "Storage/GameData.h"
#include "app/kit/QuietClicks.h"
#include "features/hunts/Hunt.h"

EudemonGarden::EudemonGarden(Main& main, Clip content)
    : BossBoard(main, std::move(content), "EudemonGarden", GameData.get("eudemon")["bosses"]),
      skip(*this, {.feature = "eudemon",
                   .panel = "EudemonGarden",
                   .fightButton = clip["btn_fight"],
                   .overhang = -51,
                   .scale = 1.7,
                   .fee = [this] { return skipFee(); },
                   .reload = [this] { getData(); }})
{
    quietClicksWithin(clip);
}

// Level 79 still pays 50, and from level 80 on it is 80.
int EudemonGarden::priceOfTries() const
{
    return Character.level() >= 80 ? 80 : 50;
}

void EudemonGarden::onSelected()
{
    constexpr int drops = 14;
    showDrops(icons, numberedClips(clip["dropMC"], "iconMC", drops), selected()["rewards"]);
    // Withdrawing matters as much as offering, or the button would go on standing for the boss
    // chosen before.
    if (triesOfSelected() > 0 && isOpen(selected()))
        skip.offer(selected()["num"].toInt());
    else
        skip.withdraw();
}

SkipBattle::Fee EudemonGarden::skipFee() const
{
    // A skip uses one try, so the tries left are themselves the limit: 3 tries pay for 3 skips.
    return {.enoughFor = triesOfSelected(),
            .lacking = "No tries left!",
            .each = "Each skip uses 1 try + 1 skip.",
            .left = "Tries left: " + QString::number(triesOfSelected())};
}

bool EudemonGarden::mayStart()
{
    return hasSkillEquipped(main);
}

void EudemonGarden::onStarted(const Value& reply)
{
    const Value boss = selected();
    if (!hashFits(main, reply, {Character.char_id, reply["code"], boss["num"]}, invalidHash))
        return;
    fightAgainst(main,
                 {.code = reply["code"],
                  .finish = "EudemonGarden.finishHunting",
                  .arguments = "id target code digest key report",
                  .target = boss["num"],
                  .origin = "EudemonGarden"},
                 boss["id"].toStringList(), boss["bg"].toString());
    destroy();
}
