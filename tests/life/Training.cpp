/*
 * Raises a character through the game's own screens: spends points, learns and equips skills, and
 * buys and trains talents and sage skills. Each Hands method but growTree opens its screen and
 * sees to closing it, so that the next can start from the same place. The game's data tables give
 * the place of a skill or talent in its list, and division turns that place into a page and a
 * slot. growTree works inside a panel that its caller has opened.
 */
#include "Storage/GameData.h"
#include "Storage/SkillLibrary.h"
#include "life/Hands.h"

namespace life {
namespace {

// Of the screen that arranges skills: those of the character's elements, then of what needs none.
int tabOfSkill(const QString& id)
{
    constexpr int elementTabs = 3, taijutsu = 6;
    const int type = SkillLibrary.getSkillInfo(id)["skill_type"].toInt();
    const QStringList elements{Character.character_element_1, Character.character_element_2,
                               Character.character_element_3};
    // With elements 2 and 5, a skill of type 5 is on tab 1. Types 6 and 7 need no element and come
    // to tabs 3 and 4. An element that the character lacks gives -1, which is no tab, so the skill
    // must be one of the character's own.
    return type < taijutsu ? int(elements.indexOf(QString::number(type))) : elementTabs + type - taijutsu;
}

} // namespace

void Hands::spendPoints(const QString& element)
{
    tap("btn_UI_Profile", 500);
    click("max" + element);
    tap("btn_close");
}

void Hands::learn(const QString& skill)
{
    constexpr const char* subjects[]{"wind", "fire", "thunder", "earth", "water", "taijutsu", "genjutsu"};
    constexpr int slots = 7;
    click("btn_Scroll_Academy");
    tap("btn_Academy", 500);
    for (int tab = 0; const char* subject : subjects) {
        const int place = int(GameData.get("academy")[subject].toStringList().indexOf(skill));
        // The count goes up before the skip below; otherwise a subject without the skill would put
        // the later buttons out of step.
        const QString button = "btn_element_" + QString::number(tab++);
        if (place < 0)
            continue;
        tap(button, 100);
        // Pages count from 1 and slots from 0: place 16 is on page 3, as skill_2.
        turnTo("", place / slots + 1, "btn_next", "txt_page");
        click("skill_" + QString::number(place % slots));
        tap("skillInfoMC.btn_learn", 100);
        if (shown("btn_confirm")) // the first skill of an element
            tap("btn_confirm", 100);
    }
    tap("btn_close");
}

void Hands::useSkills(const QStringList& skills)
{
    tap("btn_UI_Skillset", 500);
    click("btn_clear");
    for (const QString& skill : skills) {
        click("element_mc" + QString::number(tabOfSkill(skill)));
        type("txt_search", SkillLibrary.getSkillInfo(skill)["skill_name"].toString());
        tap("btn_search", 100);
        // Takes the first entry found, so the name has to bring up the wanted skill first on the
        // chosen tab.
        click("item_0.btn_equip_skill");
    }
    tap("btn_close");
}

// ---- Talents and sage modes.

void Hands::discoverTalent(const QString& talent)
{
    constexpr int entries = 4;
    click("btn_TalentShop");
    tap("btnEnter", 300);
    for (const char* kind : {"extreme", "secret"}) {
        for (int place = 0; const Value& ware : GameData.get("talent_shop")[kind]) {
            if (ware["id"] == talent) {
                // kind is a plain pointer; with a QString on one side the text is compared and not
                // the address.
                if (kind == QString("secret"))
                    click("panelMC.btnSecret");
                // With four to a page, place 9 takes two steps and is then entry_1.
                for (int page = 0; page < place / entries; ++page)
                    click("panelMC.btnNextPage");
                click("panelMC.entry_" + QString::number(place % entries));
                tap("panelMC.offerMC.btnDiscover", 500);
                tap("btn_confirm", 5000);
            }
            ++place;
        }
    }
    click("panelMC.btnClose");
    tap("btnExit");
}

void Hands::trainTalents()
{
    tap("btn_TalentPanel", 500);
    growTree("panelMC.BloodlineMC.tree", 6);
    growTree("panelMC.SecretMC_1.tree", 3);
    growTree("panelMC.SecretMC_2.tree", 3);
    tap("panelMC.btnExit");
}

void Hands::learnSageMode()
{
    click("btn_Scroll_Senjutsu");
    tap("btn_SenjutsuShop", 500);
    click("introMC.btnEnter");
    click("pickerMC.stone_0");
    tap("typeMC.btnLearn", 500);
    tap("btn_confirm");
    click("typeMC.btnClose");
    tap("pickerMC.btnClose");
}

void Hands::trainSageSkills()
{
    tap("btn_SenjutsuProfile", 500);
    if (!shown("panelMC.treeMC"))
        click("panelMC.equipMC.tagMode");
    growTree("panelMC.treeMC.tree", 10);
    // Closing the tree can lead back to the panel for equipping, which then needs a close of its
    // own.
    while (canClick("panelMC.btnClose"))
        tap("panelMC.btnClose", 500);
}

void Hands::useSageSkills()
{
    constexpr int rows = 8;
    tap("btn_SenjutsuProfile", 500);
    if (shown("panelMC.treeMC"))
        tap("panelMC.btnClose", 500);
    for (int row = 0; row < rows; ++row)
        if (const QString button = QString("panelMC.equipMC.learnedSenjutsu_%1.btnEquip").arg(row); canClick(button))
            click(button);
    if (canClick("panelMC.btnClose"))
        tap("panelMC.btnClose", 500);
}

void Hands::growTree(const QString& tree, int skills)
{
    for (int skill = 0; skill < skills; ++skill) {
        const QString button = QString("%1.skill_%2.addBtn").arg(tree).arg(skill);
        if (!canClick(button))
            continue;
        click(button);
        click("sheet.upgradeMC.btnTrainMax");
        // A leading 0 in the price means that there is nothing to buy, so the sheet is closed
        // without confirming.
        if (text("sheet.upgradeMC.priceTxt").startsWith('0')) {
            click("sheet.btnClose");
        } else {
            tap("sheet.upgradeMC.btnTrain", 500);
            tap("btn_confirm", 500);
        }
    }
}

} // namespace life
