#include "features/skills/SkillFacts.h"

#include "Storage/Character.h"
#include "Storage/SkillLibrary.h"
#include "app/kit/ItemTexts.h"

void showSkillFacts(Kestrova& icons, const Clip& panel, const QString& skillId, const SkillFactNames& names)
{
    const Value skill = SkillLibrary.getSkillInfo(skillId);
    panel.show();
    panel[names.icon]["iconHolder"].removeChildren();
    icons.loadItemIcon(panel[names.icon]["iconHolder"], skillId, "icon");
    showSkillType(panel["iconType"], skill["skill_type"].toInt());
    panel[names.name].setText(skill["skill_name"].toString());
    panel[names.level].setText(skill["skill_level"].toInt());
    panel[names.cost].setText(skill["skill_cp_cost"].toInt());
    panel[names.damage].setText(skill["skill_damage"].toInt());
    panel[names.cooldown].setText(skill["skill_cooldown"].toInt());
    panel[names.description].setText(skillDescription(skill));
}

void showSkillType(const Clip& mark, int type)
{
    mark.setVisible(type >= 1 && type <= mark.totalFrames());
    mark.gotoAndStop(type);
}

std::array<int, 3> characterElements()
{
    return {Character.character_element_1.toInt(), Character.character_element_2.toInt(),
            Character.character_element_3.toInt()};
}

QString skillTypeName(int type)
{
    static const QStringList names{"Wind", "Fire", "Lightning", "Earth", "Water", "Taijutsu", "Genjutsu"};
    return names.value(type - 1, "No Element");
}

std::vector<Clip> arrangeElementTabs(Kestrova& icons, const Clip& art)
{
    std::vector<Clip> tabs;
    QList<QPointF> places;
    while (const Clip tab = art.find("element_mc" + QString::number(tabs.size()))) {
        tabs.push_back(tab);
        places << tab.position();
    }
    for (auto tab = tabs.begin(); const int element : characterElements()) {
        tab->setVisible(element > 0);
        showSkillType((*tab)["element"], element);
        icons.showDynamicTooltip(*tab++, skillTypeName(element));
    }
    for (const Clip& tab : tabs) {
        if (tab.isVisible()) {
            const QPointF place = places.takeFirst();
            tab.moveTo(place.x(), place.y());
        }
    }
    return tabs;
}
