#include "features/skills/AdvancedAcademy.h"

#include "Storage/Character.h"
#include "Storage/SkillLibrary.h"
#include "app/kit/ItemTexts.h"
#include "app/kit/ToolTip.h"
#include "features/skills/SkillFacts.h"

namespace {

constexpr int mostChainsOfAType = 5;
const SkillFactNames rankCard{"iconMC0", "nameTxt", "levelTxt", "cpTxt", "damageTxt", "cooldownTxt", "descriptionTxt"};

std::array<int, 5> typesOfChainTabs()
{
    const auto [first, second, third] = characterElements();
    return {first, second, third, taijutsuType, genjutsuType};
}

void takeUpgrade(const QString& current, const QString& next, const Value& reply)
{
    Character.account_tokens = reply["account_tokens"].toInt64();
    Character.character_equipped_skills = reply["character_skills"].toString();
    Character.character_skill_set = reply["character_set_skills"].toString();
    Character.updateSkills(current, false);
    Character.updateSkills(next);
}

} // namespace

AdvancedAcademy::AdvancedAcademy(Main& main)
    : Screen(main, "AdvancedAcademy"), chainSlots(numberedClips(clip, "skill_", mostChainsOfAType)),
      tabs(*this, {.tabs = arrangeElementTabs(icons, clip), .chosen = [this](int) { showSkills(); }})
{
    onClick(clip["btn_close"], &AdvancedAcademy::destroy);
    onClick(clip["costBar.btn_upgrade"], &AdvancedAcademy::onUpgradeSkillAmf);
    for (const Clip& slot : chainSlots) {
        on(slot, Event::RollOver, [&main, slot] {
            main.tooltip().show(getTooltipTextForItem(slot.property("skill").toString()),
                                {.fixedWidth = 350, .isTitled = true}, slot);
        });
    }
    reloadWith(&AdvancedAcademy::showSkills);

    const auto types = typesOfChainTabs();
    tabs.choose(int(std::ranges::find_if(types, [](int type) { return type > 0; }) - types.begin()));
}

void AdvancedAcademy::showSkills()
{
    const int type = typesOfChainTabs()[size_t(tabs.current())];
    showSkillType(clip["iconType"], type);
    clip["txt_type"].setText(skillTypeName(type));
    showDetail(false);
    for (const Clip& slot : chainSlots)
        slot.hide();
    auto slot = chainSlots.begin();
    for (const SkillChain& chain : skillChains)
        if (chain.type == type)
            showChain(*slot++, chain);
    clip["emptyMC"].setVisible(slot == chainSlots.begin());
}

// A chain that isn't begun stands grey, as a hint at what the academy teaches.
void AdvancedAcademy::showChain(const Clip& slot, const SkillChain& chain)
{
    const int step = chain.step(), steps = int(chain.skills.size());
    const bool goesOn = step > 0 && step < steps;
    slot.show();
    slot.setProperty("skill", chain.current());
    Looks().show(slot, false);
    enableButton(slot, step > 0);
    iconHolderOf(slot).removeChildren();
    icons.loadIconSWF("skills", chain.current(), iconHolderOf(slot));
    slot["txt_name"].setText(SkillLibrary.getSkillInfo(chain.current())["skill_name"].toString());
    slot["percentBar"].setScaleX(double(step) / steps);
    slot["lvTxt"].setText(goesOn ? QString("%1 / %2").arg(step).arg(steps) : "");
    slot["maxTxt"].setText(goesOn ? "" : step == 0 ? "LEARN." : "MAX.");
    offClick(slot);
    if (goesOn)
        onClick(slot, &AdvancedAcademy::onUpgradeSkill, slot, &chain);
}

void AdvancedAcademy::showDetail(bool isShown) const
{
    for (const char* part : {"curSkill", "upgrSkill", "upIcon", "costBar"})
        clip[part].setVisible(isShown);
    clip["hintMC"].setVisible(!isShown);
}

void AdvancedAcademy::onUpgradeSkill(const Clip& slot, const SkillChain* chain)
{
    chosen = chain;
    for (const Clip& each : chainSlots)
        Looks().show(each, each == slot);
    showDetail(true);
    showSkillFacts(icons, clip["curSkill"], chain->current(), rankCard);
    showSkillFacts(icons, clip["upgrSkill"], chain->next(), rankCard);

    const Value next = SkillLibrary.getSkillInfo(chain->next());
    const int level = next["skill_level"].toInt(), price = next["skill_price_tokens"].toInt();
    const Clip costBar = clip["costBar"];
    icons.loadIconSWF("skills", chain->current(), costBar["iconMC0.iconHolder"]);
    costBar["levelTxt"].setText(level);
    costBar["tokenTxt"].setText(price);
    costBar["btn_upgrade"].setVisible(Character.level() >= level && Character.account_tokens >= price);
}

void AdvancedAcademy::onUpgradeSkillAmf()
{
    change("AdvanceAcademy.upgradeSkill", asPlayer(chosen->next()),
           std::bind_front(takeUpgrade, chosen->current(), chosen->next()), &AdvancedAcademy::onUpgradeResponse);
}

void AdvancedAcademy::onUpgradeResponse(const Value& reply)
{
    main.showMessage(reply["result"].toString());
    showSkills();
}
