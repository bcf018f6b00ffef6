#include "features/skills/ResetKinds.h"

#include "Storage/Character.h"
#include "Storage/GameData.h"
#include "Storage/Lists.h"
#include "Storage/SenjutsuInfo.h"
#include "Storage/tables/SageTrees.h"
#include "app/kit/Badges.h"
#include "features/skills/SkillFacts.h"
#include "features/talents/Talents.h"

namespace {

QStringList heldElements()
{
    QStringList held;
    for (const int element : characterElements())
        held << (element > 0 ? QString::number(element) : QString());
    return held;
}

QString drawHeldElement(Main&, Kestrova&, const Clip& mark, const QString& element)
{
    showElement(mark["skill"], element);
    return skillTypeName(element.toInt());
}

QStringList heldTalents()
{
    QStringList held;
    for (const QString* talent : talentPlaces())
        held << *talent;
    return held;
}

QString drawHeldTalent(Main& main, Kestrova&, const Clip& mark, const QString& talent)
{
    showTalent(main, mark["talent"], talent);
    return talent.isEmpty() ? "No Talent" : TalentInfo.getTalentInfos(talent)["talent_name"].orElse(talent).toString();
}

// Its skills go with it, or they would still raise the stats. The second secret talent moves up.
void forgetTalent(const QString& talent, const Value&)
{
    for (QString* place : talentPlaces())
        if (*place == talent)
            place->clear();
    if (Character.character_talent_2.isEmpty())
        std::swap(Character.character_talent_2, Character.character_talent_3);
    for (const auto& [key, skill] : GameData.get("talent_description").fields())
        if (key.startsWith("talent_" + talent + "_skill_"))
            lists::removeId(Character.character_talent_skills, skill["talent_skill_id"].toString());
}

QStringList heldSageMode()
{
    return {Character.character_senjutsu};
}

// A sage mode is shown by the first skill of its tree.
QString drawHeldSageMode(Main&, Kestrova& icons, const Clip& mark, const QString& mode)
{
    const auto tree = std::ranges::find_if(sageTrees, [&](const SageTree& each) { return mode == each.type; });
    const Clip badge = mark["senjutsu"];
    badge.gotoAndStop(tree == sageTrees.end() ? "free" : "talent");
    badge["iconHolder"].setVisible(tree != sageTrees.end());
    if (tree != sageTrees.end())
        icons.loadIconSWF("skills", tree->skills.front().id, badge["iconHolder"]);
    return mode.isEmpty() ? "No Sage Mode" : SenjutsuInfo::displayName(mode).remove(" Mode");
}

void forgetSageMode(const QString&, const Value& reply)
{
    Character.character_senjutsu = QString();
    Character.character_ss = reply["ss"].orElse(Character.character_ss).toInt64();
    Character.character_equipped_senjutsu_skills = reply["senjutsu_equipped_skills"].toString();
    Character.character_senjutsu_skills = reply["senjutsu_skills"].toString();
}

} // namespace

const ResetKind elementReset{
    .title = "Reset Element Jutsu",
    .subtitle = "Reset Element Jutsu",
    .description = "You can reset all the Elements Ninjutsu once you have enough Diduv Seal Gan.",
    .titleWhileBuying = "Reset Jutsu",
    .seal = "material_1001",
    .buyMethod = "CharacterService.buyGanMaterial",
    .resetMethod = "CharacterService.resetElements",
    .chooseFirst = "Please Select Element First!",
    .done = "Your Element Has Been Reset",
    .held = heldElements,
    .draw = drawHeldElement,
    .choosesSeveral = true,
    .startsAnew = true,
};

const ResetKind talentReset{
    .title = "Reset Talent",
    .subtitle = "Reset Talent",
    .description = "You can reset your Talent once you have enough Diduv Seal Gan.",
    .seal = "essential_02",
    .buyMethod = "CharacterService.buyTalentEssential",
    .resetMethod = "CharacterService.resetTalents",
    .chooseFirst = "Please Select Talent First!",
    .done = "Your Talent Has Been Reset.",
    .held = heldTalents,
    .draw = drawHeldTalent,
    .forget = forgetTalent,
};

const ResetKind sageReset{
    .title = "Secret Kinjutsu Ritual",
    .subtitle = "Sage Mode Reset",
    .description = "You can reset Sage Mode once you have enough Diduv Seal Gan.",
    .seal = "essential_11",
    .buyMethod = "CharacterService.buySenjutsuEssential",
    .resetMethod = "CharacterService.resetSenjutsu",
    .chooseFirst = "Please Select Senjutsu First!",
    .done = "Your Senjutsu Has Been Reset",
    .held = heldSageMode,
    .draw = drawHeldSageMode,
    .forget = forgetSageMode,
    .isRitual = true,
};
