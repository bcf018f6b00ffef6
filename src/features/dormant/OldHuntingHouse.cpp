/*
 * Turns a fixed table of bosses into the records that the shared boss board lists, and adds the
 * drops of the chosen boss. Each selection refills the row of drop icons, and hovering over one
 * looks up its item for a tooltip. Once the board has its reply to a start, the record of the
 * selected boss and the code from the reply become a fight, and the screen closes.
 */
#include "features/dormant/OldHuntingHouse.h"

#include "Combat/StartMission.h"
#include "Storage/Character.h"
#include "Storage/Library.h"
#include "app/kit/ToolTip.h"

namespace {

// Its ores are those from "material_0" and the first number to the last.
struct OldBoss {
    // `enemies` and `weapons` may each hold several ids, parted by a single space: "ene_84 ene_85"
    // is one fight against two enemies.
    const char *enemies, *name;
    int level, rank;
    const char *background, *weapons;
    int firstOre, lastOre, gold, xp;
    const char* description;
};

// clang-format off
constexpr OldBoss oldBosses[]{
    {"ene_81", "Ginkotsu", 10, 4, "mission_21", "wpn_121", 1, 2, 4000, 1491,
     "Rings when it walks. Nobody has dared to answer."},
    {"ene_82", "Shikigami Yanki", 20, 4, "mission_22", "wpn_123", 1, 3, 5000, 4078,
     "A paper servant that has read its own contract."},
    {"ene_83", "Gedo Sessho Seki", 25, 3, "mission_83", "wpn_152", 1, 3, 6000, 6745,
     "A stone that it is unlucky to touch. It touches first."},
    {"ene_84 ene_85", "Tengu", 30, 3, "mission_84", "wpn_120 wpn_122", 1, 4, 7000, 10602,
     "Two brothers. One has been insulted, and the other carries the grudge."},
    {"ene_86", "Byakko", 40, 2, "mission_86", "wpn_124", 1, 5, 14000, 17834,
     "Guards the west. The west has not been told."},
    {"ene_106", "Ape King", 50, 2, "mission_106", "wpn_276", 1, 5, 20000, 48750,
     "Was crowned with a bucket, and no one will say so."},
    {"ene_120", "Battle Turtle", 55, 2, "mission_120", "wpn_330", 1, 5, 25000, 58152,
     "Set out for a war that ended in your grandmother's day."},
    {"ene_155", "Soul General Mutoh", 60, 1, "mission_155", "wpn_786", 3, 5, 30000, 68225,
     "Has outlived his army, and himself."},
};
// clang-format on

Value oldBossRecords()
{
    // The table's order is the board's order, since the records are pushed as they stand there.
    Value records = Value::list();
    for (const OldBoss& boss : oldBosses) {
        // Weapons come first, then the ores. The Tengu get wpn_120, wpn_122 and material_01 to
        // material_04: six drops, as many as the art has slots for.
        QStringList drops = QString(boss.weapons).split(u' ');
        for (int ore = boss.firstOre; ore <= boss.lastOre; ++ore)
            drops << "material_0" + QString::number(ore);
        // `num` is read before the push, so it is the boss's own position, from 0.
        records.push(Value::record({{"id", QString(boss.enemies).split(u' ')},
                                    {"num", records.size()},
                                    {"name", boss.name},
                                    {"desc", boss.description},
                                    {"lvl", boss.level},
                                    {"rank", boss.rank},
                                    {"xp", boss.xp},
                                    {"gold", boss.gold},
                                    {"rewards", drops},
                                    {"bg", boss.background}}));
    }
    return records;
}

QString oldDropText(const QString& id)
{
    const Value item = Library.getItemInfo(id);
    // The prefix of the id alone decides between weapon and material, here and for the icon folder
    // in `onSelected`.
    const bool isWeapon = id.startsWith("wpn_");
    return item["item_name"].toString() + (isWeapon ? "\n(Weapon)\n" : "\n(Material)\n") + "\nLevel " +
           item["item_level"].toString() + (isWeapon ? "\nDamage : " + item["item_damage"].toString() : QString()) +
           "\n\n" + item["item_description"].toString();
}

} // namespace

OldHuntingHouse::OldHuntingHouse(Main& main)
    : BossBoard(main, main.create("Hunting_House"), "HuntingHouse", oldBossRecords()),
      dropSlots(numberedClips(clip["dropMC"], "iconMC", 6))
{
    // Bound once for the whole life of the screen: a handler keeps only its slot's number and
    // looks up the selected boss when the pointer arrives.
    for (int index = 0; const Clip& slot : dropSlots)
        on(slot, Event::RollOver, &OldHuntingHouse::explainDrop, slot, index++);
}

void OldHuntingHouse::onSelected()
{
    for (int index = 0; const Clip& slot : dropSlots) {
        // The index moves on even for slots that stay hidden. Soul General Mutoh drops one weapon
        // and three ores, so the last two slots find no id and disappear.
        const QString id = selected()["rewards"][index++].toString();
        slot.setVisible(!id.isEmpty());
        if (slot.isVisible())
            icons.loadIconSWF(id.startsWith("wpn_") ? "items" : "materials", id, iconHolderOf(slot));
    }
}

void OldHuntingHouse::explainDrop(const Clip& slot, int index)
{
    // Escaped because the tooltip's text may be read as markup, and item names and descriptions
    // are plain text.
    main.tooltip().show(oldDropText(selected()["rewards"][index].toString()).toHtmlEscaped(),
                        {.fixedWidth = 350, .isTitled = true}, slot);
}

void OldHuntingHouse::onStarted(const Value& reply)
{
    // Held in a local value, so the fight is set up from one record before the screen goes.
    const Value boss = selected();
    fightAgainst(main, missionKind(boss["bg"], reply["code"]), boss["id"].toStringList(), boss["bg"].toString());
    destroy();
}
