#include "features/arena/Arena.h"

#include "Storage/Character.h"
#include "Storage/GearBuffs.h"
#include "app/kit/Frames.h"
#include "net/GroupStates.h"

QString arenaSeasonNumber()
{
    return ArenaState.shadow_war_season["season"]["num"].toString();
}

void showSquad(const Clip& badge, const Value& squad)
{
    badge.setVisible(!squad.isNone() && gotoLabel(badge, Character.getSquadName(squad.toInt())));
}

void showLeague(const Clip& badge, const Value& league)
{
    badge.gotoAndStop(std::clamp(league.toInt(), 0, badge.totalFrames() - 1) + 1);
}

int standingOf(const Value& squad)
{
    for (int standing = 1; const Value& entry : ArenaState.squad_data["squads"]) {
        if (entry["squad"].toInt() == squad.toInt())
            return standing;
        ++standing;
    }
    return 0;
}

Value squadEffects(const Value& squad)
{
    return ArenaBuffs.getArenaBuff(Character.getSquadName(squad.toInt()));
}

QString describeSquadEffects(const Value& squad)
{
    const auto describe = [](const Value& effect) {
        return "<font color=\"#ffff00\"> " + effect["name"].toString() + "</font>\n" + effect["description"].toString();
    };
    const Value effects = squadEffects(squad);
    return "Debuff " + describe(effects["debuff"]) + "\n\nBuff " + describe(effects["buff"]);
}

void showContender(const Clip& row, const Value& player, int index)
{
    row["txt_name"].setHtml(Character.colorifyText(player["id"], player["name"].toString()));
    row["txt_rank"].setText(index + 1);
    row["txt_score"].setText(player["trophy"].toInt());
    row["ownMc"].setVisible(player["id"].toString() == Value(Character.char_id).toString());
    showLeague(row["leagueIcon"], player["rank"]);
    if (const Clip badge = row.find("squadMc"))
        showSquad(badge, player["squad"]);
}
