/*
 * Plays the screen where the worn skills are chosen, ordered, searched and saved as presets. Edits
 * stay on the screen until it closes or a preset is saved; only then does the server get the set,
 * and Character follows. A refused or empty set therefore keeps the screen open with the old set
 * in force. The helpers find a row by the skill's name, since rows move with the tab and the
 * search.
 */
#include "Storage/SkillLibrary.h"
#include "app/kit/ToolTip.h"
#include "features/skills/SkillsTest.h"

class SkillSet : public SkillsTest {
protected:
    void openSet()
    {
        enterVillage();
        click("btn_UI_Skillset");
    }
    bool stands() { return bool(screen("Panels.UI_Skillset")); }

    // Hidden rows are left out, so a position in the result equals the row number only while the
    // shown rows have no gap between them.
    QStringList listed()
    {
        QStringList names;
        for (int place = 0; place < 12; ++place)
            if (shown(QString("item_%1").arg(place)))
                names << text(QString("item_%1.txt_name").arg(place));
        return names;
    }
    QString nameOf(const QString& id) { return SkillLibrary.getSkillInfo(id)["skill_name"].toString(); }
    // Works only for a skill on the current page: for any other, indexOf gives -1 and the path
    // names no row. It has to be asked again after the list changes.
    QString rowOf(const QString& id) { return QString("item_%1").arg(listed().indexOf(nameOf(id))); }
};

TEST_F(SkillSet, ASetIsEditedAndSentInItsOrderAsTheScreenCloses)
{
    openSet();
    // heronsSet already fills all eight slots, so this click must change nothing.
    click(rowOf("skill_161") + ".btn_equip_skill"); // a ninth
    EXPECT_FALSE(shown(rowOf("skill_161") + ".txt_equipped"));

    // Emptying slot 2 removes skill_85 and moves the later skills up, which leaves the last slot
    // free for skill_161.
    click("btn_close_slot2");
    EXPECT_TRUE(shown(rowOf("skill_85") + ".btn_equip_skill"));
    click(rowOf("skill_161") + ".btn_equip_skill");
    EXPECT_TRUE(shown(rowOf("skill_161") + ".txt_equipped"));
    // Two clicks on slot 1 pick it and let it go again. Slots 0 and 5 then change places: skill_01
    // and skill_36, the latter having moved from 6 to 5.
    EXPECT_EQ(at("skill_7.iconHolder").childCount(), 1);
    for (const char* slot : {"skill_1", "skill_1", "skill_0", "skill_5"})
        click(slot);
    // Nothing has been sent yet; the server hears of the edits only as the screen closes.
    EXPECT_EQ(storedSet(), heronsSet);

    click("btn_close");
    const QString expected = "skill_36,skill_39,skill_414,skill_02,skill_86,skill_01,skill_60,skill_161";
    EXPECT_FALSE(stands());
    EXPECT_EQ(storedSet().join(','), expected);
    EXPECT_EQ(Character.character_skill_set, expected);
    EXPECT_EQ(Character.character_equipped_skills, expected);
}

TEST_F(SkillSet, TabsAndTheSearchListWhatIsOwned)
{
    server.setCharacter(Value::record({{"elements", {2, 0, 0}}}));
    server.grant({"skill_438"}); // far above level 40
    openSet();
    EXPECT_FALSE(shown("element_mc1"));
    EXPECT_THAT(listed(), testing::UnorderedElementsAre(nameOf("skill_02"), nameOf("skill_86"), nameOf("skill_36"),
                                                        nameOf("skill_438")));
    // A skill above the character's level is listed because it is owned, but cannot be put on.
    EXPECT_FALSE(shown(rowOf("skill_438") + ".btn_equip_skill"));

    for (const QString& slot : {rowOf("skill_86"), QString("skill_5")}) {
        // Hovering over btn_clear first puts the tooltip away, so the one seen afterwards cannot
        // be left over from the round before.
        hover("btn_clear");
        EXPECT_FALSE(main().tooltip().clip.isShown());
        hover(slot);
        EXPECT_TRUE(main().tooltip().clip.isShown());
    }

    click(rowOf("skill_86"));
    type("txt_search", "PEPPER");
    click("btn_search");
    // The search stays within the open tab until btn_filter is clicked. It ignores case, and it
    // looks beyond names, since "Extra Spicy" does not contain the word.
    EXPECT_THAT(listed(), testing::IsEmpty());
    click("btn_filter");
    click("btn_search");
    EXPECT_EQ(listed(), QStringList{"Extra Spicy"});
    EXPECT_EQ(text("skillInfoMC.txt_name"), "Extra Spicy");

    click("btn_preview");
    EXPECT_EQ(at("preview.skillMc").childCount(), 1);
    click("preview.exitBtn");
    click("element_mc3");
    EXPECT_EQ(listed(), QStringList{nameOf("skill_06")});
    EXPECT_FALSE(shown("skillInfoMC") || shown("btn_preview"));
}

TEST_F(SkillSet, AnEmptyOrRefusedSetKeepsItOpen)
{
    openSet();
    server.refuse("CharacterService.equipSkillSet", "Not today.");
    click("btn_close");
    EXPECT_EQ(dismissNotice(), "Not today.");
    click("btn_clear");
    click("btn_close");
    EXPECT_EQ(dismissNotice(), "Equipped skill cannot empty");
    EXPECT_TRUE(stands());
    // The one call is the one refused above: an empty set is turned down without asking the
    // server.
    EXPECT_EQ(server.calls("CharacterService.equipSkillSet").size(), 1);
    EXPECT_EQ(Character.character_skill_set, heronsSet.join(','));
}

TEST_F(SkillSet, ItCanBeLeftWhileTheServerIsOutOfReach)
{
    openSet();
    click("btn_close_slot0");
    server.breakConnection("CharacterService.equipSkillSet");
    // The first attempt ends in a notice and the second offers to leave without saving, so a dead
    // connection cannot hold the player here. The removed skill stays in the set.
    click("btn_close");
    dismissNotice();
    click("btn_close");
    click("btn_confirm");
    EXPECT_FALSE(stands());
    EXPECT_EQ(Character.character_skill_set, heronsSet.join(','));
}

TEST_F(SkillSet, TheFirstPresetIsFreeAndThreeMoreCanBeBought)
{
    openSet();
    // The first preset is free and the second costs 200 with premium, while without it each costs
    // 600. The account type is set on the server and in Character alike, so that the price shown
    // and the price taken agree.
    for (const int price : {0, 200, 600, 600}) {
        server.setAccount(Value::record({{"premium", price < 600}}));
        Character.account_type = price < 600;
        const int before = storedTokens();
        click("btn_add_preset");
        EXPECT_EQ(text("txtMc.txt"), QString("Are you sure want to unlock new preset for %1 token?").arg(price));
        click("btn_confirm");
        EXPECT_EQ(storedTokens(), before - price);
        EXPECT_EQ(Character.account_tokens, before - price);
    }
    EXPECT_TRUE(shown("btn_preset_4"));
    EXPECT_FALSE(shown("btn_add_preset"));
}

TEST_F(SkillSet, APresetKeepsWhatWasSavedIntoIt)
{
    server.setCharacter(
        Value::record({{"skill_presets", Value::record({{"1", heronsSet}, {"2", {"skill_06", "skill_01"}}})}}));
    openSet();
    EXPECT_EQ(at("btn_preset_1").currentLabel(), "selected");
    // Preset 1 equals the worn set, so there is nothing to save yet.
    EXPECT_FALSE(shown("btn_save"));
    click("btn_preset_2");
    click("btn_close_slot0");
    click("btn_save");
    EXPECT_EQ(lastTold(), "Preset has been saved");
    EXPECT_EQ(storedSet(), QStringList{"skill_01"});

    click("btn_preset_1");
    click("btn_close_slot0");
    click("btn_close");
    // Closing sends the set as edited but leaves the preset as it was saved: skill_01 is gone from
    // the worn set and still in preset 1.
    EXPECT_EQ(storedSet(), heronsSet.mid(1));
    EXPECT_EQ(server.character()["skill_presets"], Value::record({{"1", heronsSet}, {"2", QStringList{"skill_01"}}}));
}

TEST_F(SkillSet, APresetWhoseReplyIsLostAppearsAllTheSame)
{
    openSet();
    // The server creates the preset, so its button has to appear even though no reply says so.
    server.loseReply("CharacterService.createSkillSet");
    click("btn_add_preset");
    click("btn_confirm");
    EXPECT_TRUE(shown("btn_preset_1"));
}
