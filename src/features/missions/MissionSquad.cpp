/*
 * Draws up to three figures with their cards. The player takes place 0 once, in the constructor,
 * while the recruits' places are emptied and filled anew with each call of show. Players and NPCs
 * load their pictures in different ways but meet in showCard, which reads one form of record for
 * both.
 */
#include "features/missions/MissionSquad.h"

#include "Storage/Character.h"
#include "Storage/NpcInfo.h"
#include "app/kit/Badges.h"
#include "app/kit/GF.h"

namespace {

// In the form in which the server describes a recruit.
Value ownSquadInfo()
{
    return Value::record({{"name", Character.character_name},
                          {"level", Character.character_lvl},
                          {"rank", Character.character_rank},
                          {"emblem", Character.account_type == 1},
                          {"element_1", Character.character_element_1},
                          {"element_2", Character.character_element_2},
                          {"element_3", Character.character_element_3}});
}

} // namespace

MissionSquad::MissionSquad(Screen& screen, const Clip& recruitPanel) : ScreenPart(screen), recruitPanel(recruitPanel)
{
    // resetRecruitUI starts at place 1, so the player's figure outlasts any change of the
    // recruits.
    loadPlayerCharacter(0, ownSquadInfo(), Outfit::ofCharacter());
    resetRecruitUI();
}

void MissionSquad::show(const Value& recruits)
{
    resetRecruitUI();
    // Recruit 0 goes to place 1 and recruit 1 to place 2. A third entry would be left out.
    for (int place = 1; place < places && place <= recruits.size(); ++place) {
        const Value recruit = recruits[place - 1];
        // Whatever isn't "char" is taken for an NPC, whose id is a record of its own with the
        // recruiter's id inside.
        if (recruit["type"] == "char")
            loadPlayerCharacter(place, recruit["info"], Outfit::ofSets(recruit["info"]["set"]));
        else
            loadNpcCharacter(place, recruit["id"]["recruiter_id"].toString());
    }
}

void MissionSquad::resetRecruitUI()
{
    for (int place = 1; place < places; ++place) {
        // The figure goes before the clip it stands in is emptied.
        figures[size_t(place)].reset();
        GF::removeAllChild(slot(place)["charMc"]);
        slot(place)["holder"].hide();
        slot(place)["card"].hide();
        slot(place).gotoAndStop("empty");
    }
}

void MissionSquad::loadPlayerCharacter(int place, const Value& info, const Outfit& outfit)
{
    figures[size_t(place)].emplace(screen, slot(place)["charMc"], outfit);
    showCard(place, info);
}

void MissionSquad::loadNpcCharacter(int place, const QString& npcId)
{
    slot(place)["holder"].show();
    icons.loadIconSWF("npcs", npcId, slot(place)["holder"], npcId);
    const Value npc = NpcInfo.getNpcStats(npcId);
    // The NPC's stats are renamed to the keys showCard reads. Emblem and elements are left out, as
    // they are for a recruit who lacks them.
    showCard(place, Value::record({{"name", npc["npc_name"]}, {"level", npc["npc_level"]}, {"rank", npc["npc_rank"]}}));
}

void MissionSquad::showCard(int place, const Value& info)
{
    slot(place).gotoAndStop("filled");
    const Clip card = slot(place)["card"];
    card.show();
    card["char_name"].setText(info["name"].toString());
    card["charLevelMC.levelTxt"].setText(info["level"].toString());
    card["emblemIcon"].setVisible(info["emblem"].toBool());
    showRank(card["rankIcon"], info["rank"]);
    for (int element = 1; element <= 3; ++element)
        showElement(card.numbered("skillBtn", element), info["element_" + QString::number(element)]);
}
