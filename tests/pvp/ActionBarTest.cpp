/*
 * Plays battles against a staged server and checks the action bar: which skill stands in which
 * slot, what a click sends and what the player is told. A test enters the foyer, starts and loads
 * a battle, or has beginBattle do it all, and begins a turn before it picks a skill. What the
 * client sent is read back through said and newlySaid, while the bar is read from its clips.
 */
#include "StagedBattle.h"

#include "Storage/SkillLevels.h"
#include "app/kit/ToolTip.h"

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

class LiveActionBar : public StagedBattle {
protected:
    QString idIn(const QString& slot) { return at("actionBar." + slot).property("item_id").toString(); }
    QString tooltip()
    {
        // A hidden tooltip may still hold old text, so it counts as empty.
        return main().tooltip().clip.isShown() ? main().tooltip().clip["label_txt"].text() : QString();
    }
    // The player's own word about its own fighter.
    Value lastReady()
    {
        Value last;
        // Goes on to the end for the latest word and passes over those about the other fighter.
        // Without one the result is none.
        for (const Value& ready : said("Battle.readyToFight"))
            if (ready["char_id"] == own)
                last = ready;
        return last;
    }
};

TEST_F(LiveActionBar, NoMovieHoldsTheBattleUp)
{
    enterFoyer();
    server.silent("/assets/skills/skill_39.swf");
    start();
    // The blank entry keeps its place, so skill_none stands in slot 2 and skill_39 in slot 3.
    load(R"({"skills": "skill_01, ,skill_none,skill_39", "talents": "", "senjutsus": ""})");
    EXPECT_EQ(idIn("skill_0"), "skill_01");
    EXPECT_EQ(idIn("skill_2"), "skill_none");
    EXPECT_TRUE(lastReady().isNone());

    // Long enough for the client to report itself ready without the movie the server holds back.
    // That one is named as stuck, while the one that can't be read is named as failed.
    wait(15'000);
    EXPECT_EQ(lastReady()["stuck"], "skill:skill_39#loading");
    EXPECT_EQ(lastReady()["failed"], "skill:skill_none(io)");
    beginTurn();
    click("actionBar.skill_3");
    EXPECT_THAT(told(), Contains("Jutsu belum termuat, coba lagi."));
    EXPECT_TRUE(shown("actionBar"));

    wait(10'000); // it is given up, which nobody has to know
    EXPECT_EQ(idIn("skill_3"), "skill_39");
    EXPECT_TRUE(said("Battle.readyToFight").size() == 2);
    // After reconnecting the client says again that it is ready. By now the held movie has been
    // given up, so it has moved from stuck to failed.
    server.breakSockets();
    wait(2000);
    EXPECT_TRUE(lastReady()["stuck"].isNone());
    EXPECT_THAT(lastReady()["failed"].toString().toStdString(), HasSubstr("skill:skill_none(io),skill:skill_39("));
    EXPECT_EQ(lastReady()["cap"], "pvp2");
}

TEST_F(LiveActionBar, TalentsStandInTheirOrderWhicheverArrivesFirst)
{
    enterFoyer("Bittern");
    const pvp::CharacterManager bittern(recordOf(own));
    // The first talent in the character's order that isn't secret and has a cooldown belongs in
    // bl_0. Its movie is the one held back, so the others arrive before it.
    const auto isActive = [](const auto& talent) {
        const Value record = TalentSkillLevel.getCopy(talent.id, talent.level);
        return record["type"] != "secret" && record["skill_cooldown"].toInt() > 0;
    };
    const QString first = std::ranges::find_if(bittern.getTalentsSkills(), isActive)->id;
    server.silent("/assets/skills/" + first + ".swf");
    start();
    load();
    // The slot waits empty for its own talent instead of taking the next that is loaded.
    EXPECT_EQ(idIn("bl_0"), "");
    EXPECT_FALSE(idIn("skill_7").isEmpty()) << "equipped skills don't wait";
    server.releaseHeldCalls();
    settle();
    EXPECT_EQ(idIn("bl_0"), first);
    EXPECT_FALSE(idIn("bl_1").isEmpty() || idIn("pass_0").isEmpty());

    beginTurn();
    click("actionBar.se_4");
    EXPECT_EQ(said("Battle.action.skill").back()["skill_id"], idIn("se_4"));
}

TEST_F(LiveActionBar, ATalentWhoseLevelNoTableHasCanBeUsed)
{
    enterFoyer("Bittern");
    // Empties the table before the battle starts, so the talents have no record of their level.
    // The gap is reported as failed talent data, but the slot still works.
    TalentSkillLevel.constructData({});
    start();
    load();
    beginTurn();
    click("actionBar.bl_0");
    EXPECT_EQ(said("Battle.action.skill").back()["skill_id"], idIn("bl_0"));
    EXPECT_THAT(lastReady()["failed"].toString().toStdString(), HasSubstr("talent-data:" + idIn("bl_0").toStdString()));
}

TEST_F(LiveActionBar, NothingIsChosenForALaterTurnWithoutAConnection)
{
    beginBattle();
    server.breakSockets();
    settle();
    click("actionBar.skill_0");
    EXPECT_THAT(told(), Contains("The connection is lost. One moment."));
    EXPECT_TRUE(shown("actionBar"));
    // Time enough to reconnect: the refused click must not have been kept and sent later.
    wait(2000);
    EXPECT_THAT(said("Battle.action.skill"), IsEmpty());
}

TEST_F(LiveActionBar, ShowsWhatTheServerSaysOfCooldownsAndStillAsksIt)
{
    beginBattle();
    const QString first = idIn("skill_0"), second = idIn("skill_1"), third = idIn("skill_2");
    const auto update = [&](const QString& cooldowns) {
        say("Battle.updateInfo", R"({"id": OWN, "skillCooldowns": )" + cooldowns + "}");
    };
    update(QString(R"({"%1": {"cd": 2, "cost": 77}, "%2": {"cd": -1}})").arg(first, second));
    // The second update names just the third skill, and what the first said of the others has to
    // last.
    update(QString(R"({"%1": {"cd": 0}})").arg(third));
    EXPECT_EQ(text("actionBar.skill_0.cdTxt"), "2");
    EXPECT_EQ(text("actionBar.skill_1.cdTxt"), "");
    EXPECT_TRUE(shown("actionBar.skill_0.wash") && shown("actionBar.skill_1.wash"));
    EXPECT_FALSE(shown("actionBar.skill_2.wash"));
    // The wash doesn't block the click; the server decides whether the skill may be used.
    click("actionBar.skill_0");
    EXPECT_EQ(said("Battle.action.skill").back()["skill_id"], first);
}

TEST_F(LiveActionBar, ASageTurnsThePageAndEntersSageModeWhenFull)
{
    beginBattle("Bittern");
    click("actionBar.btn_senjutsu");
    wait(1100);
    EXPECT_TRUE(shown("actionBar.senjutsu_0"));
    EXPECT_FALSE(shown("actionBar.skill_0"));
    click("char_hpcp.btn_activate_senjutsu");
    EXPECT_THAT(newlySaid(), IsEmpty());

    say("Battle.updateInfo", R"({"id": OWN, "stat": {"sp": 500}})");
    click("char_hpcp.btn_activate_senjutsu");
    EXPECT_EQ(said("Battle.action.skill").back()["skill_id"], "skill_3000");
    click("char_hpcp.btn_activate_senjutsu");
    // Two clicks with full sage points send one action, so the second is ignored.
    EXPECT_THAT(newlySaid(), ElementsAre("action.skill"));
}

TEST_F(LiveActionBar, TheIntelligenceClassSeesTheEnemy)
{
    server.setCharacter(Value::record({{"class", "skill_4002"}}), server.characterId("Bittern"));
    beginBattle("Bittern");
    // OWN and OTHER are no JSON; say has to put the fighters' ids in their place.
    say("Battle.updateInfo",
        R"({"stats": [{"id": OTHER, "stat": {"hp": 15000, "maxHp": 20000, "cp": 10000, "maxCp": 10001},
                                            "es": {"skill_01": 3, "skill_39": 0}}]})");
    hover("actionBar.btnClassSkill_1");
    const QString panel = "actionBar.enemyMcInfo_0.";
    EXPECT_EQ(text(panel + "txt_hp"), "15.0k/20.0k");
    // Numbers are shortened above 10000: that one stays whole, while 10001 becomes 10.0k.
    EXPECT_EQ(text(panel + "txt_cp"), "10000/10.0k");
    EXPECT_EQ(text(panel + "skill_1.cdTxt"), "3");
    // A skill with a cooldown of 0 is listed too, so two skills fill two slots and the third stays
    // hidden.
    EXPECT_TRUE(shown(panel + "skill_2"));
    EXPECT_FALSE(shown(panel + "skill_3"));
    EXPECT_EQ(tooltip(), "");

    // A click puts the panel away without sending anything, and ordinary tooltips work again.
    click("actionBar.btnClassSkill_1");
    EXPECT_FALSE(shown(panel + "txt_hp"));
    hover("actionBar.skill_0");
    EXPECT_THAT(tooltip().toStdString(), HasSubstr("CP Cost: "));
    EXPECT_THAT(newlySaid(), IsEmpty());
}

} // namespace
