/*
 * Turns the boss entries of an event's record into figures for the current player, shows them on a
 * sheet and prepares the call that starts a battle. Levels and gold are worked out once, when the
 * list is built, so they hold the character's level of that moment. Starting is a pair of steps:
 * startArguments signs the request, and isAnsweredBy checks that the reply is signed for the same
 * boss and character.
 */
#include "features/seasons/SeasonBoss.h"

#include "Combat/StartMission.h"
#include "Storage/Character.h"
#include "Storage/EnemyInfo.h"
#include "Storage/StatManager.h"
#include "Storage/Util.h"
#include "platform/data/Integrity.h"

namespace {

SeasonBoss seasonBossOf(const Value& entry, const Value& ids)
{
    // The record gives levels as offsets: at level 40, offsets of -2 and 3 make a range of 38 to
    // 43. The gold is a formula in which "level" stands for the same number.
    const int level = Character.level();
    return {.ids = ids.toStringList(),
            .name = entry["name"].toString(),
            .description = entry["description"].toString(),
            .lowLevel = level + entry["levels"][0].toInt(),
            .highLevel = level + entry["levels"][1].toInt(),
            .gold =
                Value(Util::calculateFromString(entry["gold"].toString(), Value::record({{"level", level}}))).toInt64(),
            .rewards = entry["rewards"].toStringList(),
            .background = entry["background"].toString()};
}

} // namespace

std::vector<SeasonBoss> SeasonBoss::listOf(const Value& bosses)
{
    // A record is a single boss, whose ids lie one step deeper, under the battle. Walking it as a
    // list would take its fields for bosses.
    if (bosses.isRecord())
        return {seasonBossOf(bosses, bosses["id"]["battle_2"])};
    std::vector<SeasonBoss> list;
    for (const Value& entry : bosses)
        list.push_back(seasonBossOf(entry, entry["id"]));
    return list;
}

// A sheet shows either the range of levels or its upper end.
void SeasonBoss::showOn(const Clip& sheet, Kestrova& icons) const
{
    sheet["txt_name"].setText(name);
    // Parts reached with find are those that not every sheet has; name and rewards are expected on
    // all.
    sheet.find("txt_description").setText(description);
    sheet.find("lvMc.lvLow.txt").setText(lowLevel);
    sheet.find("lvMc.lvHigh.txt").setText(highLevel);
    sheet.find("txt_level").setText("Lv. " + QString::number(highLevel));
    sheet["rewardMC.goldMc.txt"].setText(gold);
    sheet["rewardMC.xpMc.txt"].setText(gold);
    // The slots are counted until one is missing. With two rewards and four slots, the last two
    // are hidden; rewards beyond the slots are not shown.
    for (int index = 0; const Clip slot = sheet["rewardMC"].find("iconMc_" + QString::number(index)); ++index) {
        slot.setVisible(index < rewards.size());
        if (slot.isVisible())
            icons.loadItemIcon(slot, rewards[index]);
    }
}

Value SeasonBoss::startArguments() const
{
    const Value agility = StatManager.calculate_stats_with_data("agility");
    const QString stats = describeEnemy(EnemyInfo.getCopy(id()));
    // The digest and the argument list must use the same stats and agility, so each is computed
    // once. Their order differs: stats come first in the digest, agility first in the arguments.
    const QString digest = digestOf({Character.char_id, id(), stats, agility});
    return {Character.char_id, id(), agility, stats, digest, Character.sessionkey};
}

bool SeasonBoss::isAnsweredBy(const Value& reply) const
{
    // The hash ties the battle code to this boss and this character, so a reply made for another
    // of either does not match.
    return reply["hash"].toString() == digestOf({id(), reply["code"], Character.char_id});
}
