// Whoever leaves a screen that saves as it closes, in whatever way, finds their changes saved.
#include "support/GameTest.h"

namespace {

struct Change {
    const char* name;
    QStringList screen; // the buttons, or the panel, that lead to it
    QStringList change;
    const char* field; // of the character's record on the server
};

const QString beads = "panelMC.equipMC.", room = "panelMC.missionPanel.";

const Change changes[]{
    {"Gear", {"btn_UI_Gear"}, {"item_1.btn_equip"}, "wears"},
    {"Skills", {"btn_UI_Skillset"}, {"btn_close_slot2"}, "equipped_skills"},
    {"Points", {"btn_UI_Profile"}, {"maxLightning"}, "points"},
    {"Beads", {"btn_SenjutsuProfile"}, {beads + "btnClearSkill_0"}, "equipped_senjutsu_skills"},
    {"BeadsBelowTheirTree",
     {"btn_SenjutsuProfile"},
     {beads + "btnClearSkill_0", beads + "tagMode"},
     "equipped_senjutsu_skills"},
    {"Defender", {"ArenaPreset", "panelMC.preset_1.btn_edit"}, {"mcWeapon", "item_1.btn_equip"}, "defenders"},
    {"DefendersSkills", {"ArenaPreset", "panelMC.preset_1.btn_edit"}, {"btn_skill", "btn_close_slot0"}, "defenders"},
};

class UnsavedChange : public GameTest, public testing::WithParamInterface<Change> {
protected:
    UnsavedChange()
    {
        Value levels = Value::record();
        for (const char* id : {"skill_3001", "skill_3002", "skill_3003", "skill_3004"})
            levels.set(id, 5);
        server.setCharacter(Value::record({{"level", 85},
                                           {"rank", 8},
                                           {"senjutsu", "toad"},
                                           {"senjutsu_skills", levels},
                                           {"equipped_senjutsu_skills", {"skill_3002", "skill_3003"}}}));
        enterVillage();
        const QStringList& way = GetParam().screen;
        way.front().startsWith("btn_") ? click(way.front()) : open(way.front());
        for (const QString& button : way.mid(1) + GetParam().change)
            click(button);
    }

    // As the window does. Answers whether it has closed.
    bool closeWindow()
    {
        bool isClosed = false;
        main().runtime.closeWindow = [&] { isClosed |= !main().runtime.staysOpen(); };
        main().runtime.closeWindow();
        settle();
        return isClosed;
    }

    Value stored() { return server.character()[GetParam().field]; }
};

TEST_P(UnsavedChange, IsSavedBeforeTheWindowCloses)
{
    const Value before = stored();
    EXPECT_TRUE(closeWindow());
    EXPECT_NE(stored(), before);
}

TEST_P(UnsavedChange, HoldsTheWindowWhileItIsSavedButNotForAFrozenServer)
{
    server.silent("*");
    EXPECT_FALSE(closeWindow());
    EXPECT_FALSE(closeWindow()) << "it was a double click";
    wait(Stage::unhurried);
    EXPECT_TRUE(closeWindow());
}

TEST_P(UnsavedChange, IsSavedAtTheSecondTry)
{
    const Value before = stored();
    server.breakConnection("*");
    EXPECT_FALSE(closeWindow());
    if (shown("errorTitle")) // which leads to a new log-in
        return;
    EXPECT_FALSE(told().isEmpty());
    wait(Stage::unhurried);
    server.restoreAll();
    EXPECT_TRUE(closeWindow());
    EXPECT_NE(stored(), before);
}

INSTANTIATE_TEST_SUITE_P(Screens, UnsavedChange, testing::ValuesIn(changes),
                         [](const auto& change) { return std::string(change.param.name); });

} // namespace
