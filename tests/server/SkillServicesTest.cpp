/*
 * Tries the calls that teach, upgrade, equip and reset a character's skills and sell the supplies
 * for them, mostly by asking for what must be refused. A test first shapes Heron's record, account
 * and belongings on the server, then sends its calls through play or, where the key comes before
 * the id, through keyFirst. expectRefusal compares the status and both records, so many refusals
 * can follow one another on the same prepared state. Permitted calls in between show that the
 * state would have allowed the right request.
 */
#include "server/ServerTest.h"

// Heron, of level 40, has wind, fire and water.
class SkillServices : public ServerTest {
protected:
    Value keyFirst(const QString& method, const Value& argument)
    {
        // These methods want the session key before the id, the reverse of what play sends.
        return call("CharacterService." + method, {sessionKey, LocalServer::readyId, argument});
    }

    // Takes the request as a function, because the records have to be read before it is sent.
    void expectRefusal(int status, const std::function<Value()>& ask)
    {
        const Value character = server.character(), account = server.account();
        EXPECT_EQ(ask()["status"].toInt(), status);
        EXPECT_EQ(server.character(), character);
        EXPECT_EQ(server.account(), account);
    }
};

TEST_F(SkillServices, ASetIsOneToEightOwnedSkillsWithinReach)
{
    // Owning these two doesn't help: they are refused in a set all the same, so it isn't a lack of
    // ownership that stops them.
    server.grant({"skill_438", "skill_4000"});
    play("CharacterService.createSkillSet");
    // Besides an empty set, a repeated skill and a weapon, the list ends with nine skills, one
    // more than a set holds.
    for (const char* set : {"", "skill_01,skill_01", "skill_04", "skill_438", "skill_4000", "wpn_01",
                            "skill_01,skill_39,skill_85,skill_414,skill_02,skill_86,skill_36,skill_60,skill_06"}) {
        SCOPED_TRACE(set);
        expectRefusal(2, [&] { return play("CharacterService.equipSkillSet", {set}); });
        expectRefusal(2, [&] { return play("CharacterService.saveSkillSet", {1, set}); });
    }
    // skill_01 alone is a good set, so what is refused is the number 2: just one set has been made
    // so far.
    expectRefusal(2, [&] { return play("CharacterService.saveSkillSet", {2, "skill_01"}); });
    for (int more = 0; more < 3; ++more)
        play("CharacterService.createSkillSet");
    // One set from the start of the test and three from the loop make four, and a fifth is
    // refused.
    expectRefusal(2, [&] { return play("CharacterService.createSkillSet"); });
}

TEST_F(SkillServices, APresetIsOfferedWithoutWhatAnUpdateHasDropped)
{
    const Value preset = {"skill_01", "skill_dropped", "skill_39"};
    server.setCharacter(Value::record({{"skill_presets", Value::record({{"1", preset}})}}));
    const Value offered = play("CharacterService.getSkillSets")["skillsets"][0]["skills"];
    EXPECT_EQ(offered, "skill_01,skill_39");
    // The offered text has to be fit to be sent back as it is, or the player couldn't put on a
    // preset that the server itself has offered.
    EXPECT_EQ(play("CharacterService.equipSkillSet", {offered})["status"], 1);
}

TEST_F(SkillServices, TheAcademySaysByItsStatusWhyItWontTeach)
{
    // Comes before premium and gold are taken away, since the upgrade is part of what the cases
    // below start from.
    play("AdvanceAcademy.upgradeSkill", {"skill_271"});
    server.setAccount(Value::record({{"premium", false}}));
    // The third element is left open and there is no gold, so the cases can differ in their reason
    // while the character stays the same.
    server.setCharacter(Value::record({{"gold", 0}, {"elements", {1, 2, 0}}}));
    const std::pair<const char*, int> cases[]{{"skill_01", 2},  {"skill_39", 2},  {"skill_531", 3}, {"skill_04", 4},
                                              {"skill_437", 5}, {"skill_438", 6}, {"skill_272", 8}, {"wpn_02", 8}};
    for (const auto& [skill, status] : cases) {
        SCOPED_TRACE(skill);
        expectRefusal(status, [&] { return keyFirst("buySkill", skill); });
    }
}

TEST_F(SkillServices, AnUpgradeGoesOneRankAtATime)
{
    server.grant({"skill_227"});
    for (const char* skill : {"skill_272", "skill_39", "skill_225", "skill_228", "wpn_02"}) {
        SCOPED_TRACE(skill);
        expectRefusal(2, [&] { return play("AdvanceAcademy.upgradeSkill", {skill}); });
    }
    server.setAccount(Value::record({{"tokens", 1}}));
    // The same call that opens the academy's test is refused here with a single token left, so it
    // is the price that stops it.
    expectRefusal(2, [&] { return play("AdvanceAcademy.upgradeSkill", {"skill_271"}); });
}

TEST_F(SkillServices, SuppliesAreSoldWholeAndAtTheirPrice)
{
    const int tokens = server.account()["tokens"].toInt();
    // 4294967297 is 2 to the power of 32 plus 1: cut down to 32 bits it would pass for 1.
    // Fractions, zero and negative counts get the same status 3.
    for (const double count : {0.0, -1.0, 1.5, 4294967297.0})
        expectRefusal(3, [&] { return keyFirst("buyRenameBadge", count); });
    // A whole number, but far beyond what the account can pay, so the status is 2 and not 3.
    expectRefusal(2, [&] { return keyFirst("buyTalentEssential", 2'000'000'000); });
    // Two badges bring the count from 3 to 5 and cost 400 tokens, 200 each.
    EXPECT_EQ(keyFirst("buyRenameBadge", 2)["badge"].toInt(), 5);
    EXPECT_EQ(server.account()["tokens"].toInt(), tokens - 400);
}

TEST_F(SkillServices, AnElementResetCostsItsSealsAndLeavesOneSkill)
{
    const Value windAndWater{"1", "5"};
    // Refused because no seal is held yet; the same request goes through once there are some.
    expectRefusal(2, [&] { return play("CharacterService.resetElements", {windAndWater}); });
    server.grant({"material_1001:2"});
    for (const char* method : {"resetElements", "resetTalents", "resetSenjutsu"})
        for (const char* notHeld : {"4", "0", ""})
            expectRefusal(0, [&] { return play(QString("CharacterService.") + method, {Value::list({notHeld})}); });

    play("CharacterService.createSkillSet");
    // With just this skill equipped, the reset would leave nothing to fight with, so the server
    // has to put an owned skill in its place.
    server.setCharacter(Value::record({{"equipped_skills", QStringList{"skill_60"}}}));
    play("CharacterService.resetElements", {windAndWater});
    const Value heron = server.character();
    // Elements 1 and 5 are gone, and 2 moves up to the first place. Both together have cost one of
    // the two seals.
    EXPECT_EQ(heron["elements"], Value({2, 0, 0}));
    EXPECT_EQ(heron["skill_presets"]["1"].toString(), "skill_02,skill_86,skill_36");
    EXPECT_EQ(heron["inventory"]["material_1001"].toInt(), 1);
    EXPECT_FALSE(heron["inventory"].has("skill_161"));
    // The text of a list is its entries joined by commas, so it is a single id only if the list
    // has exactly one entry.
    ASSERT_EQ(heron["equipped_skills"].size(), 1);
    EXPECT_TRUE(heron["inventory"].has(heron["equipped_skills"].toString()));
}
