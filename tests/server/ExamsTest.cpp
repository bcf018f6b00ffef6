// The rank exams' services: what opens when, what counts once, and what is refused.
#include "server/ServerTest.h"

namespace examsTest {
namespace {

// One exam and the character who sits it. Stage numbers run on from exam to exam: 1 to 5, 6 to 10,
// 11 to 23 and 24 to 35, so an exam's last stage is firstStage + stages - 1.
struct Candidate {
    const char* name;
    QString service;
    const char* promotion;
    // Decides whether take() sends the session key before the character's id or after it.
    bool isKeyFirst;
    int firstStage, stages, newRank;
};
// The tests below pick rows by position (0 Stint, 1 Avocet, 2 Crake, 3 Godwit), so a new row
// belongs at the end.
const Candidate candidates[]{
    {"Stint", "ChuninExam", "promoteToChunin", true, 1, 5, 3},
    {"Avocet", "JouninExam", "promoteToJounin", true, 6, 5, 5},
    {"Crake", "SpecialJouninExam", "promoteToSpecialJounin", true, 11, 13, 7},
    {"Godwit", "DiduvTutorExam", "promoteToDiduvTutor", false, 24, 12, 9},
};

// As the game reports a stage that was passed.
Value reportOf(int stage)
{
    const auto question = [](int id) { return Value::record({{"id", id}}); };
    switch (stage) {
    // Questions and answers are two lists side by side: question 3 gets 1, question 5 gets 1,
    // question 1 gets 2, question 2 gets false and question 4 gets 0. Enough of these are right to
    // pass, not necessarily all.
    case 1: return {true, {question(3), question(5), question(1), question(2), question(4)}, {1, 1, 2, false, 0}};
    case 2: return {true, true, 2};
    case 3: return {0, {"ene_65", "ene_63", "ene_64"}};
    case 4: return Value::list({{"ene_68", "ene_67", "ene_66"}});
    case 6: return {true, 7};
    case 7: return {true, true, true, true};
    case 8: return Value::list({4});
    case 5:
    case 9:
    case 10: return Value::list({{"ene_45", "ene_59"}});
    // Stages 11 to 35, those of the last two exams, all get by with a single empty list.
    default: return Value::list({Value::list()});
    }
}

class ServerExams : public ServerTest {
protected:
    // Puts the session key and the id in the order this exam expects and appends the rest one by
    // one. For Stint and {1} the arguments are key, id, 1; for Godwit and {24} they are id, key,
    // 24.
    Value take(const Candidate& who, const QString& method, const Value& rest = {})
    {
        const int id = server.characterId(who.name);
        Value arguments = who.isKeyFirst ? Value::list({sessionKey, id}) : Value::list({id, sessionKey});
        for (const Value& argument : rest)
            arguments.push(argument);
        return call(who.service + u'.' + method, arguments);
    }

    Value finish(const Candidate& who, int stage)
    {
        // The stage number goes before the report, so stage 6 is sent as 6, true, 7 after the key
        // and the id.
        return take(who, "finishStage", reportOf(stage).copy().insertAt(0, stage));
    }

    // One digit per stage, in the order of the records: 0 is closed, 1 is open and 2 is passed.
    // "21000" means that the first stage is passed, the second is open and three are still closed.
    QString statuses(const Candidate& who)
    {
        QString all;
        for (const Value& record : take(who, "getData")["data"])
            all += record["status"].toString();
        return all;
    }

    // Starts each stage before finishing it, since a stage that wasn't started can't be finished.
    // Stages must go in ascending order, because each opens only after the one before.
    void passAll(const Candidate& who)
    {
        for (int stage = who.firstStage; stage < who.firstStage + who.stages; ++stage) {
            // The reply counts from 1 within the exam: for Crake, stage 11 gives 11 - 11 + 1,
            // hence start_stage_1.
            EXPECT_EQ(take(who, "startStage", Value::list({stage}))["result"],
                      QString("start_stage_%1").arg(stage - who.firstStage + 1));
            EXPECT_EQ(finish(who, stage)["status"], 1) << stage;
        }
    }

    // A refusal is an ordinary reply with status 2 and a sentence. Only a part of the sentence is
    // compared, so the rest of its wording may change.
    void expectRefusal(const Value& reply, const char* words)
    {
        EXPECT_EQ(reply["status"], 2) << words;
        EXPECT_THAT(reply["result"].toString().toStdString(), testing::HasSubstr(words));
    }
};

TEST_F(ServerExams, EachLeadsStageByStageToOnePromotion)
{
    for (const Candidate& who : candidates) {
        SCOPED_TRACE(who.name);
        const int id = server.characterId(who.name);
        // Sent with each promotion, but only Crake's class is checked against it at the end.
        const Value chosen = Value::list({"skill_4003"});
        EXPECT_EQ(statuses(who), "1" + QString("0").repeated(who.stages - 1));
        expectRefusal(take(who, who.promotion, chosen), "Pass all stages");

        // Gives the team someone to lose, so that the empty recruits expected of Stint below show
        // a change and not just the initial state.
        server.setCharacter(Value::record({{"recruits", {"npc_3", "npc_4"}}}), id);
        passAll(who);
        EXPECT_EQ(statuses(who), QString("2").repeated(who.stages));
        EXPECT_EQ(take(who, "getData")["data"][0]["claimed"], "0");

        EXPECT_FALSE(take(who, who.promotion, chosen)["rewards"].isEmpty());
        // Kept to compare with the character after the two refused calls: neither may pay or
        // change anything again.
        const Value promoted = server.character(id);
        EXPECT_EQ(promoted["rank"], who.newRank);
        EXPECT_EQ(take(who, "getData")["data"][0]["claimed"], "1");

        expectRefusal(take(who, who.promotion, chosen), "already");
        expectRefusal(take(who, "startStage", Value::list({who.firstStage})), "already");
        EXPECT_EQ(server.character(id), promoted);
    }
    EXPECT_EQ(server.character(server.characterId("Crake"))["class"], "skill_4003");
    EXPECT_TRUE(server.character(server.characterId("Stint"))["recruits"].isEmpty());
}

TEST_F(ServerExams, AStageOpensInItsTurnAndCountsOnceHoweverOftenItIsReported)
{
    const Candidate& who = candidates[1];
    expectRefusal(take(who, "startStage", Value::list({7})), "before this one");
    // Stage 11 exists, but in Crake's exam; this service answers for 6 to 10 only.
    expectRefusal(take(who, "startStage", Value::list({11})), "no such stage");
    // Stage 6 is open from the beginning, yet being open isn't enough: it has to be started, too.
    expectRefusal(finish(who, 6), "hasn't been started");

    take(who, "startStage", Value::list({6}));
    // The report that passes has 7 where this one has 5. The refusal leaves the stage started, so
    // the loop below can still finish it.
    expectRefusal(take(who, "finishStage", {6, true, 5}), "miss something");
    // The second report is answered like the first, so a repeated request does no harm, and the
    // statuses stay as they were.
    for (int attempt = 0; attempt < 2; ++attempt) {
        EXPECT_EQ(finish(who, 6)["status"], 1);
        EXPECT_EQ(statuses(who), "21000");
    }
    // Passing stage 6 has opened stage 7 but not started it.
    expectRefusal(finish(who, 7), "hasn't been started");
}

TEST_F(ServerExams, NobodySitsAnExamBeforeTheirTime)
{
    const int id = server.characterId("Avocet");
    const auto start = [&] { return take(candidates[1], "startStage", Value::list({6})); };
    // One level short of the limit; the next step reaches it exactly and leaves only the rank to
    // object to.
    server.setCharacter(Value::record({{"level", 39}}), id);
    expectRefusal(start(), "begins at level 40");
    server.setCharacter(Value::record({{"level", 40}, {"rank", 1}}), id);
    expectRefusal(start(), "exam before");
    // Even the first stage stays closed, while a candidate who may sit the exam sees it as 1.
    EXPECT_EQ(statuses(candidates[1]), "00000");
}

// It says whether it was passed, and which answers would be right; neither is believed.
TEST_F(ServerExams, TheWrittenTestIsMarkedByTheServersOwnKey)
{
    // Hands in a sheet that claims to have passed and names each given answer as the right one, so
    // a pass can come only from the server's own marking.
    const auto hand = [&](const std::vector<std::pair<int, Value>>& sheet) {
        Value questions = Value::list(), answers = Value::list();
        for (const auto& [id, answer] : sheet) {
            questions.push(Value::record({{"id", id}, {"a", answer}}));
            answers.push(answer);
        }
        return take(candidates[0], "finishStage", {1, true, questions, answers});
    };
    take(candidates[0], "startStage", Value::list({1}));
    expectRefusal(hand({{1, 2}, {2, 3}, {3, 0}, {4, 0}, {5, false}}), "2 right, and it takes 3");
    // A right answer to question 1, handed in five times, counts once.
    expectRefusal(hand({{1, 2}, {1, 2}, {1, 2}, {1, 2}, {1, 2}}), "1 right");
    // Only question 3 differs from the first sheet, 1 in place of 0, which raises the count from 2
    // to the 3 that are needed.
    EXPECT_EQ(hand({{1, 2}, {2, 3}, {3, 1}, {4, 0}, {5, false}})["status"], 1);
}

TEST_F(ServerExams, TimeIsSoldOnlyWhileAMiniGameRunsAndInEitherOrderOfArguments)
{
    const Candidate& who = candidates[2];
    const int id = server.characterId(who.name);
    // Calls the service directly, because take() would fix the order of the key and the id.
    const auto buy = [&](const Value& arguments) { return call("SpecialJouninExam.extraTime", arguments); };
    expectRefusal(buy({id, sessionKey}), "no clock");
    take(who, "startStage", Value::list({11}));
    EXPECT_EQ(buy({id, sessionKey})["status"], 1);
    EXPECT_EQ(buy({sessionKey, id})["status"], 1);
    // Two purchases at 30 tokens each have taken 60 from 20000.
    EXPECT_EQ(server.account()["tokens"], 19940);
    EXPECT_EQ(buy({id, "wrong"})["error"], "666");

    // One token less than the price; further down, exactly 30 is enough.
    server.setAccount(Value::record({{"tokens", 29}}));
    expectRefusal(buy({id, sessionKey}), "enough tokens");
    // Finishing the stage stops its clock, so the next refusal is about the clock and no longer
    // about tokens.
    finish(who, 11);
    expectRefusal(buy({id, sessionKey}), "no clock");

    server.setAccount(Value::record({{"tokens", 30}}));
    const Candidate& tutor = candidates[3];
    take(tutor, "startStage", Value::list({24}));
    EXPECT_EQ(buy({server.characterId(tutor.name), sessionKey})["status"], 1) << "the tutors' games ask here, too";
}

TEST_F(ServerExams, TheChuninPackageIsSoldOnce)
{
    EXPECT_EQ(play("PackageEvent.buyChuninPackage")["status"], 1);
    const Value inventory = server.character()["inventory"];
    for (const char* item : {"skill_399", "wpn_864", "back_536"})
        EXPECT_EQ(inventory[item], 1);
    EXPECT_EQ(server.account()["tokens"], 18000);
    expectRefusal(play("PackageEvent.buyChuninPackage"), "already");
}

} // namespace
} // namespace examsTest
