#include "features/skills/ScrollOfWisdom.h"

#include "Storage/Character.h"
#include "Storage/GameData.h"
#include "app/Registry.h"
#include "app/kit/Price.h"

namespace {

QStringList skillsOnScroll(const ElementNames& element)
{
    return GameData.get("sow")[element.dataKey].toStringList();
}

bool isOwnElement(int number)
{
    const QStringList own{Character.character_element_1, Character.character_element_2, Character.character_element_3};
    return own.contains(QString::number(number));
}

} // namespace

ScrollOfWisdom::ScrollOfWisdom(Main& main, Clip content)
    : Screen(main, std::move(content)), panelMC(clip["panelMC"]), confirmMC(panelMC["confirmMC"]),
      skillListMC(panelMC["skillListMC"])
{
    onClick(panelMC["btn_close"], &ScrollOfWisdom::destroy);
    onClick(skillListMC["btn_close"], &ScrollOfWisdom::closeSkillList);
    initButton(
        confirmMC["btn_close"], [this] { confirmMC.hide(); }, "Cancel");
    initButton(confirmMC["btn_confirm"], &ScrollOfWisdom::claimSkill, "Confirm");
    for (const ElementNames& element : elementNames) {
        const Clip tab = panelMC.numbered("tab", element.number);
        onClick(tab["btn_help"], &ScrollOfWisdom::openSkillList, &element);
        initButton(tab["btn_learn"], &ScrollOfWisdom::askToLearn, "Learn", element.number);
    }
    confirmMC.hide();
    skillListMC.hide();
    showElements();

    const auto getData = [this] { return ask("ScrollOfWisdom.getData", asPlayer(), &ScrollOfWisdom::onData); };
    reloadWith(getData);
    getData();
}

void ScrollOfWisdom::onData(const Value& reply)
{
    scrolls = reply["scrolls"].toInt();
    panelMC["scrollsTxt"].setText(scrolls);
    showElements();
}

void ScrollOfWisdom::showElements()
{
    for (const ElementNames& element : elementNames) {
        const Clip tab = panelMC.numbered("tab", element.number);
        const bool isOwn = isOwnElement(element.number);
        const bool isLearned =
            std::ranges::all_of(skillsOnScroll(element), [](const QString& id) { return Character.hasSkill(id); });
        tab["lockTxt"].setVisible(!isOwn);
        tab["learned"].setVisible(isLearned);
        for (const char* part : {"cost", "btn_learn"})
            tab[part].setVisible(isOwn && !isLearned);
    }
}

void ScrollOfWisdom::askToLearn(int element)
{
    chosenElement = element;
    confirmMC["typeIcon"].gotoAndStop(element);
    confirmMC.show();
}

void ScrollOfWisdom::claimSkill()
{
    confirmMC.hide();
    const auto learn = [](const Value& reply) { Character.character_skills = reply["skills"].toString(); };
    change("ScrollOfWisdom.claimSkill", asPlayer(chosenElement), paying({"essential_10", 1}, learn),
           &ScrollOfWisdom::onSkillsClaimed);
}

void ScrollOfWisdom::onSkillsClaimed(const Value&)
{
    panelMC["scrollsTxt"].setText(--scrolls);
    main.showMessage("They are yours. Put them on your fan under Skills!");
    showElements();
}

void ScrollOfWisdom::openSkillList(const ElementNames* element)
{
    const QString name = element->name;
    const QStringList ids = skillsOnScroll(*element);
    skillListMC["titleTxt"].setText("Ninjutsu - " + name.left(1).toUpper() + name.mid(1));
    skillListMC["totalTxt"].setText(QString("Total %1 Skills").arg(ids.size()));
    skillListMC["typeIcon"].gotoAndStop(name);
    skillListMC.show();
    skills.show(ids);
}

void ScrollOfWisdom::showSkill(const PagedList::Row& row)
{
    icons.loadItemIcon(row.slot["iconHolder"], row.entry.toString(), "icon");
    row.slot["learned"].setVisible(Character.hasSkill(row.entry.toString()));
}

void ScrollOfWisdom::closeSkillList()
{
    skillListMC.hide();
    skills.show(Value::list());
}

namespace {

void addScrollOfWisdom(Registry& registry)
{
    const QString name = "ScrollOfWisdom", learnFire = "panelMC.tab2.btn_learn";
    registry.add<ScrollOfWisdom>(name);
    registry.view(name + "-question", pressed(name, {learnFire}));
    registry.view(name + "-learned", pressed(name, {learnFire, "panelMC.confirmMC.btn_confirm"}));
    registry.view(name + "-list", pressed(name, {"panelMC.tab2.btn_help"}));
}

const Screens wisdomScreens{addScrollOfWisdom};

} // namespace
