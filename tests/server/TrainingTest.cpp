// What the server lets a character learn of talents and sage modes, and what it charges.
#include "server/ServerTest.h"
#include "server/World.h"

namespace {

// The base character is chosen so that one step in several directions is closed to it: a talent
// skill already at 10, a link at 4 where 5 is asked, 40 SS that don't pay for the next level of
// skill_3001. A change to these numbers shifts which rule refuses first in the cases below.
class ServerTraining : public ServerTest {
protected:
    // A master of level 80 with one extreme talent and the toad's mode, and these fields on top.
    void become(const Value& fields = Value::record())
    {
        // Laid down whole before the test's own fields, so that nothing a former case changed is
        // left in them.
        server.setCharacter(
            Value::record({{"level", 80},
                           {"rank", 8},
                           {"gold", 50'000'000},
                           {"tp", 40},
                           {"ss", 40},
                           {"talents", {"legwork", "", ""}},
                           {"talent_skills", Value::record({{"skill_1000", 10}, {"skill_1003", 5}, {"skill_1004", 4}})},
                           {"senjutsu", "toad"},
                           {"senjutsu_skills", Value::record({{"skill_3001", 4},
                                                              {"skill_3500", 1},
                                                              {"skill_3501", 1},
                                                              {"skill_3502", 1},
                                                              {"skill_3503", 1},
                                                              {"skill_3504", 1}})}}));
        // Overrides field by field: a field that is named replaces the whole of its old value,
        // lists and records included, and the others keep the base. {"tp", 4} leaves level 80 and
        // the gold as they were.
        server.setCharacter(fields);
    }

    Value playWith(const QString& method, const Value& rest)
    {
        // The id and the session key come first, as in every call for a character here. The rest
        // is a Value and not a braced list, because the cases keep their arguments in a table, so
        // it is appended one by one.
        Value arguments = {LocalServer::readyId, sessionKey};
        for (const Value& argument : rest)
            arguments.push(argument);
        return call(method, arguments);
    }
};

TEST_F(ServerTraining, WhatIsNotAllowedIsRefusedInWordsAndCostsNothing)
{
    // Makes a state of one field. It returns a record, so a case that needs a second one chains
    // set to it, as with an empty mode and rank 7.
    const auto with = [](const char* field, const Value& value) { return Value::record({{field, value}}); };
    // equipSkill takes one argument that is itself a list. Without the outer list, playWith would
    // spread the ids out as separate arguments.
    const auto skills = [](const QStringList& ids) { return Value::list({Value(ids)}); };
    const QString talent = "TalentService.", sage = "SenjutsuService.", jars = "SenjutsuSkillShop.buy";
    // The words are a fragment of the refusal that tells it from the others, so each case proves
    // which rule spoke and not just that one did. Where no state is given, the base character is
    // refused as it stands.
    const struct {
        QString method;
        Value arguments;
        const char* words;
        Value state = Value::record();
    } cases[]{
        {talent + "upgradeSkill", {"skill_1000", 0}, "highest level"},
        {talent + "upgradeSkill", {"skill_1005", 0}, "must be at level 5"}, // one of its two links is at 4
        {talent + "upgradeSkill", {"skill_1006", 0}, "None of your talents"},
        {talent + "upgradeSkill", {"skill_1001", 1}, "enough TP", with("tp", 4)},
        {talent + "buyPackageTP", Value::list({4}), "no such pack"},
        {talent + "discoverTalent", {"Extreme", "backbone"}, "no room"},
        {talent + "discoverTalent", {"Secret", "backbone"}, "isn't for sale"},
        {talent + "discoverTalent", {"Secret", "allotment"}, "level 50", with("level", 49)},
        {talent + "discoverTalent", {"Secret", "allotment"}, "enough gold", with("gold", 1)},
        {talent + "discoverTalent", {"Secret", "allotment"}, "already", with("talents", {"", "allotment", ""})},
        {talent + "discoverTalent",
         {"Secret", "allotment"},
         "Special Jounin",
         with("talents", {"", "bad_news", ""}).set("rank", 5)},
        {sage + "upgradeSkill", {"skill_3002", 0}, "must be at level 5"},
        {sage + "upgradeSkill", {"skill_3101", 0}, "doesn't have"},
        {sage + "upgradeSkill", {"skill_3001", 0}, "enough SS"},
        {sage + "equipSkill", skills({"skill_3002"}), "haven't learned"},
        {sage + "equipSkill", skills({"skill_3001"}), "passive"},
        {sage + "equipSkill", skills({"skill_3500", "skill_3500"}), "only once"},
        {sage + "equipSkill", skills({"skill_3500", "skill_3501", "skill_3502", "skill_3503", "skill_3504"}),
         "so many"},
        {sage + "discoverSenjutsu", Value::list({"snake"}), "already"},
        {sage + "discoverSenjutsu", Value::list({"other"}), "Nobody teaches", with("senjutsu", "")},
        {sage + "discoverSenjutsu", Value::list({"snake"}), "Exam", with("senjutsu", "").set("rank", 7)},
        {jars, Value::list({"skill_3500"}), "level 80", with("level", 79)},
        {jars, Value::list({"skill_3500"}), "already", with("senjutsu_skills", Value::record({{"skill_3500", 10}}))},
        {jars, Value::list({"skill_3001"}), "no such jar"},
        {jars, Value::list({"skill_3000"}), "no such jar"},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.method.toStdString() + ": " + each.words);
        // Must run for each case, or the level 49 of one would decide the next.
        become(each.state);
        // Taken after become, so that a difference can only come from the request. Prices are
        // drawn from both: gold, TP and SS lie with the character, tokens with the account.
        const Value character = server.character(), account = server.account();
        const Value reply = playWith(each.method, each.arguments);
        EXPECT_EQ(reply["status"], 2);
        EXPECT_THAT(reply["result"].toString().toStdString(), testing::HasSubstr(each.words));
        EXPECT_EQ(server.character(), character);
        EXPECT_EQ(server.account(), account);
    }
}

// Every common skill is to be had: with a mode, or from the pedlar. What was bought comes grown, and once.
TEST_F(ServerTraining, TheCommonSageSkillsAreBoughtForTokensAndOutlastTheMode)
{
    // Without a mode, so what is learned can only come from the shop. One skill is known at level
    // 1: begun isn't the same as grown, and only a skill at 10 is refused as already had in the
    // cases above.
    become(Value::record({{"senjutsu", ""}, {"senjutsu_skills", Value::record({{"skill_3501", 1}})}}));
    server.setAccount(Value::record({{"tokens", 20'000}}));
    const Value shop = play("SenjutsuSkillShop.getData")["skills"];
    // Reckoned from the prices that the shop shows, so the test fails if a jar costs anything else
    // than its label says. The 20,000 tokens must last for the whole shop, since each purchase is
    // expected to succeed.
    qint64 left = 20'000;
    for (const Value& ware : shop) {
        left -= ware["tokens"].toInt64();
        EXPECT_EQ(play("SenjutsuSkillShop.buy", {ware["id"]})["status"], 1) << ware["id"].toString().toStdString();
    }
    EXPECT_EQ(server.account()["tokens"], left);
    // Bought a moment ago, so it is refused, and the tokens are compared again because a refusal
    // mustn't charge.
    EXPECT_EQ(play("SenjutsuSkillShop.buy", {"skill_3501"})["status"], 2);
    EXPECT_EQ(server.account()["tokens"], left);

    // Learned after the purchases: taking up the mode must neither drop a bought skill nor add one
    // beyond the common ones.
    play("SenjutsuService.discoverSenjutsu", {"toad"});
    QStringList common;
    // Read straight from the tables, so that the expected list doesn't rest on what the shop says
    // of itself.
    server::World world(inContent("server"));
    // The table has a row for each level of a skill. Keeping only level 1 names each skill once.
    for (const auto& [key, skill] : world.table("senjutsu").fields())
        if (skill["type"] == "other" && skill["level"] == 1)
            common << skill["skill_id"].toString();
    EXPECT_THAT(server.character()["senjutsu_skills"].keys(), testing::UnorderedElementsAreArray(common));

    server.setAccount(Value::record({{"tokens", 10}}));
    // The skills are emptied so that the refusal can't be for a skill that is already had. Only
    // the 10 tokens are left as a reason, and the skill mustn't be handed over unpaid.
    server.setCharacter(Value::record({{"senjutsu_skills", Value::record()}}));
    EXPECT_EQ(play("SenjutsuSkillShop.buy", {"skill_3501"})["status"], 2);
    EXPECT_TRUE(server.character()["senjutsu_skills"].isEmpty());
}

TEST_F(ServerTraining, APremiumTalentIsForPremiumAccounts)
{
    // The places are cleared because the base character's extreme talent would have the request
    // refused for want of room. Then the same request is made twice with nothing but the premium
    // flag changed between.
    become(Value::record({{"talents", {"", "", ""}}}));
    server.setAccount(Value::record({{"premium", false}}));
    EXPECT_EQ(play("TalentService.discoverTalent", {"Extreme", "carbon_copy"})["status"], 2);
    server.setAccount(Value::record({{"premium", true}}));
    EXPECT_EQ(play("TalentService.discoverTalent", {"Extreme", "carbon_copy"})["newt"], 1);
}

} // namespace
