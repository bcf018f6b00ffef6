/*
 * Checks how a character learns, equips, loads and trains skills, and what the server is told
 * about it. The fixture lays out a small table of skills; the tests then build a character, call
 * one or two of its methods and compare its data with the calls the gateway recorded. Callbacks
 * made with note() write into one shared log: heard() hands it over and empties it, while reading
 * log leaves it as it is. An answer has to be laid in gateway.answers before the request, and it
 * arrives when awaitReplies() runs.
 */
#include "legacy/client/base/SkillRegistry.h"
#include "legacy/client/battle/Battle.h"
#include "legacy/client/shell/Requests.h"
#include "legacy/objects/PlayerTest.h"

namespace {

using namespace legacy;
using testing::ElementsAre;
using testing::IsEmpty;

struct LearningTest : PlayerTest {
    LearningTest()
    {
        // The first row names std::tuple and so fixes the element type for the rows of bare
        // braces; its 0.0 makes the hours a double. The tests lean on these values: skill3 is one
        // level above skill2, skill2 alone has a training time, and skill2001 is the one class
        // skill.
        for (const auto& [number, type, level, specialClass, hours] : {std::tuple{1, "fire", 1, 0, 0.0},
                                                                       {2, "fire", 10, 0, 4.0},
                                                                       {3, "taijutsu", 11, 0, 0.0},
                                                                       {2001, "class", 1, 2, 0.0}}) {
            const QString id = QString("skill%1").arg(number);
            tables.SKILL_DATA.set(id, Value::record({{"id", id},
                                                     {"name", id.toUpper()},
                                                     {"swfName", "skill_" + QString::number(number)},
                                                     {"type", type},
                                                     {"level", level},
                                                     {"special_class", specialClass},
                                                     {"train_time", hours}}));
        }
        // Only 3001 gets a row, so senjutsu_skill3002 is unknown unless a test replaces the table.
        tables.SENJUTSU_SKILL_DATA.set("senjutsu_skill3001", Value::record({{"swf_name", "skill_3001"}}));
    }

    // Repeating one id fills places without a table row for each; a count of 0 gives an empty
    // list.
    static Value times(const char* id, int count)
    {
        Value ids = Value::list();
        while (ids.size() < count)
            ids.push(id);
        return ids;
    }
    // A movie whose clip is there.
    void haveMovie(const QString& key)
    {
        auto movie = std::make_shared<movie::Movie>();
        // The key skill2 becomes the class Skill_2, the name its clip reports later.
        const QString name = QString(key).replace("skill", "Skill_");
        movie->classes[name] = sketch::sprite({.className = name});
        // A registered movie needs no load, which lets a test tell ready skills from those still
        // to be fetched.
        the<SkillRegistry>().setSkill(key, std::make_shared<LoadedMovie>(movie));
    }
    // The order of the clips is kept, so a comparison also checks the place of each skill.
    static QStringList clips(const std::vector<SkillClipPtr>& of)
    {
        QStringList ids;
        for (const SkillClipPtr& clip : of)
            ids << clip->skillId;
        return ids;
    }
};

TEST_F(LearningTest, ALearnedSkillIsEquippedIfThereIsAPlaceAndTheLevelAllowsIt)
{
    // At level 11 skill2, of level 10, is equipped but skill3, of level 11, is not: addNewSkill
    // wants a skill below the player's level. addEventSkill passes over the level, yet eight
    // places are the limit for both, so 7 filled leave room and 8 do not.
    const struct {
        const char *about, *id;
        int equipped;
        bool isEvent, isEquipped;
    } cases[] = {{"the eighth", "skill2", 7, false, true},
                 {"the ninth", "skill2", 8, false, false},
                 {"too hard", "skill3", 0, false, false},
                 {"at an event", "skill3", 7, true, true},
                 {"at an event, full", "skill3", 8, true, false}};
    language->entries[383] = "[valskillname] learned";
    for (const auto& [about, id, equipped, isEvent, isEquipped] : cases) {
        SCOPED_TRACE(about);
        const auto pupil = player({{Key::LEVEL, 11}, {Key::SKILLS, times("skill1", equipped)}});
        // Drops what making the player may have logged. A call through a member pointer cannot use
        // default arguments, so the callback is spelled out for both methods.
        heard();
        (pupil.get()->*(isEvent ? &Character::addEventSkill : &Character::addNewSkill))(id, note("done"));
        EXPECT_TRUE(pupil->hasSkill(id));
        EXPECT_EQ(pupil->getData(Key::SKILLS).contains(id), isEquipped);
        // Read through log, since heard() would empty it before the next check.
        EXPECT_THAT(log, testing::Contains("done").Times(1));
        // Times() takes the bool as 1 or 0: one message outside an event, even if the skill found
        // no place, and none at an event. The name comes from the table, so skill2 gives "SKILL2
        // learned".
        EXPECT_THAT(heard(),
                    testing::Contains("showInfo " + QString(id).toUpper().toStdString() + " learned").Times(!isEvent));
        awaitReplies();
        EXPECT_EQ(gateway.take("CharacterService.updateCharacter").size(), size_t(isEvent));
    }
}

TEST_F(LearningTest, SkillsAreCountedByTheirType)
{
    const auto pupil = player({{Key::INVENTORY, owning("skill", {"skill1", "skill2", "skill3"})}});
    EXPECT_EQ(pupil->getSkillTypes(), Value::record({{"fire", 2}, {"taijutsu", 1}}));
    // With true the taijutsu skill is left out of the count.
    EXPECT_EQ(pupil->getSkillTypes(true), Value::record({{"fire", 2}}));
    EXPECT_TRUE(pupil->hasSkillType("taijutsu"));
    // skill4 has no row in SKILL_DATA, and one such skill turns the whole result into none instead
    // of a partial count.
    pupil->addInventory("skill", "skill4");
    EXPECT_TRUE(pupil->getSkillTypes().isNone());
}

// ---- The clips of skills

TEST_F(LearningTest, ThePlayersMoviesWaitForTheNextBattle)
{
    const auto pupil = player();
    // The class skill is set first, yet its movie is queued behind the two ordinary ones.
    pupil->setClassSkillListArr("skill2001");
    pupil->setSkillList({"skill2", "skill1"}, note("done"));
    // The callback comes at once and no load is logged: for the player the paths are just queued
    // in pendingSkills.
    EXPECT_THAT(heard(), ElementsAre("done"));
    EXPECT_EQ(pupil->pendingSkills,
              Value({"swf/skills/skill_2.swf", "swf/skills/skill_1.swf", "swf/skills/skill_2001.swf"}));
    // 3002 has no row and is dropped, so the queue grows by one, from 3 to 4.
    pupil->setSenjutsuList({"senjutsu_skill3001", "senjutsu_skill3002"});
    EXPECT_EQ(pupil->getData(Key::SENJUTSU), Value::list({"senjutsu_skill3001"}));
    EXPECT_EQ(pupil->pendingSkills.size(), 4);
    EXPECT_TRUE(pupil->getSkillSwfArr().empty());

    // Neither id can be equipped, one being a class skill and the other having no row, and the
    // earlier list stays. An empty list is different: it clears the skills.
    pupil->setSkillList({"skill2001", "skill99"});
    EXPECT_EQ(pupil->getData(Key::SKILLS), Value({"skill2", "skill1"}));
    pupil->setSkillList(Value::list());
    EXPECT_TRUE(pupil->getData(Key::SKILLS).isEmpty());
}

TEST_F(LearningTest, ASkillWhoseMovieIsLostStillStrikesFromItsPlace)
{
    // An id one above the player's makes this a stranger, whose movies are fetched at once instead
    // of being queued.
    const auto stranger = std::make_shared<Character>(context, record({{Key::ID, id + 1}}));
    // Only skill2 is ready beforehand, so a single load is logged, the one for skill1.
    haveMovie("skill2");
    stranger->setSkillList({"skill1", "skill2"}, note("done"));
    EXPECT_THAT(heard(), ElementsAre("load swf/skills/skill_1.swf"));
    awaitLoads();
    EXPECT_THAT(log, testing::Contains("done"));
    // skill1 keeps the first place without a movie, so positions still match the skill list.
    EXPECT_EQ(clips(stranger->getSkillSwfArr()), QStringList({"skill1", "skill2"}));
    EXPECT_EQ(stranger->getSkillSwfArr()[1]->className(), "Skill_2");

    heard();
    stranger->setBattleAttackHitCB(note("hit"));
    stranger->setBattleActionCB(note("finished"));
    // The clip without a movie still reports the hit and then the end, but on the next frame and
    // not inside playAnimation().
    stranger->getSkillSwfArr()[0]->playAnimation({}, {});
    EXPECT_THAT(heard(), IsEmpty());
    frames(1);
    EXPECT_THAT(heard(), ElementsAre("hit", "finished"));
}

// ---- Talents

TEST_F(LearningTest, TalentsAreListedByTheirKind)
{
    // Both type fields are filled so that one helper serves the bloodline and the senjutsu table;
    // 0 marks a passive skill, 1 an active one.
    const auto skill = [](int isActive) {
        return Value::record({{"bloodline_type", isActive}, {"senjutsu_type", isActive}});
    };
    const auto learned = [](int skill, int line) {
        return Value::record({{"skill_id", skill}, {"bloodline_id", line}, {"senjutsu_id", line}});
    };
    tables.BLOODLINE_DATA =
        Value::record({{"bloodline1", Value::record({{"type", 0}})}, {"bloodline2", Value::record({{"type", 1}})}});
    tables.BLOODLINE_SKILL_DATA = Value::record({{"bloodline_skill1001", skill(0)}, {"bloodline_skill1002", skill(1)}});
    tables.SENJUTSU_DATA = Value::record({{"senjutsu1", Value::record()}});
    tables.SENJUTSU_SKILL_DATA = Value::record({{"senjutsu_skill3002", skill(0)}, {"senjutsu_skill3003", skill(1)}});
    // copied and passive are the same skill 1001 and differ only in their bloodline: the first has
    // type 0, the second type 1.
    const Value copied = learned(1001, 1), passive = learned(1001, 2), secret = learned(1002, 2),
                sage = learned(3002, 1);
    // The unnamed entries belong in neither list: 1002 is taken from bloodline1, 1009 and senjutsu
    // 9 have no rows, and 3003 is an active sage skill.
    const auto pupil = player({{"bloodline", {copied, passive, secret, learned(1002, 1), learned(1009, 2)}},
                               {"senjutsu", {sage, learned(3003, 1), learned(3002, 9)}}});

    EXPECT_EQ(pupil->getSecretListArr(), Value::list({secret}));
    EXPECT_EQ(pupil->getPassiveListArr(), Value({passive, sage}));
    // From here the settings build on each other. A network battle lets copied in, resurrection
    // shuts it out again within that battle, and the buff brings it back while resurrection stays
    // set.
    the<Battle>().type = Battle::TYPE_NETWORK;
    EXPECT_EQ(pupil->getPassiveListArr(), Value({copied, passive, sage}));
    the<BattleFlags>().resurrection = true;
    EXPECT_EQ(pupil->getPassiveListArr(), Value({passive, sage}));
    pupil->setActiveBuff(Value::record({{"bl_copy_jutsu.skill1023", Value::record({{"duration", 2}})}}));
    EXPECT_EQ(pupil->getPassiveListArr(), Value({copied, passive, sage}));
}

TEST_F(LearningTest, ASageSkillIsLearnedAndEquippedOnce)
{
    const auto pupil = player();
    const Value sage = Value::record({{"skill_id", 3001}, {"level", 1}});
    // Without the last argument nothing is equipped.
    pupil->addNewSenjutsu(sage);
    EXPECT_TRUE(pupil->getData(Key::SENJUTSU).isEmpty());
    // The copies are separate records with equal content, so a repeat cannot be told by identity.
    // Three calls in all leave one entry, yet both callbacks run.
    for (int time = 0; time < 2; ++time)
        pupil->addNewSenjutsu(sage.copy(), note("done"), true);
    EXPECT_EQ(pupil->senjutsu, Value::list({sage}));
    EXPECT_EQ(pupil->getData(Key::SENJUTSU_SKILL), pupil->senjutsu);
    EXPECT_EQ(pupil->getData(Key::SENJUTSU), Value::list({"senjutsu_skill3001"}));
    EXPECT_THAT(heard(), ElementsAre("done", "done"));
}

// ---- Training

TEST_F(LearningTest, TheServerKnowsHowFarATrainingIs)
{
    // A result of 5 is stored as the time, and 0 ends the training and teaches the skill. A
    // recall, a reply without a result and a refusal leave the training as it was and do not run
    // the callback, so a caller cannot count on being called.
    const struct {
        const char* about;
        Value reply;
        Value training;
        bool isLearned, isAnswered;
    } cases[] = {
        {"going on", Value::record({{"status", "1"}, {"result", 5}}), Value::record({{"id", "skill2"}, {"time", 5}}),
         false, true},
        {"finished", Value::record({{"status", "1"}, {"result", 0}}), nullptr, true, true},
        {"called back", Value::record({{"status", "1"}, {"recall", 1}}), Value::record({{"id", "skill2"}, {"time", 0}}),
         false, false},
        {"without a word on it", Value::record({{"status", "1"}}), Value::record({{"id", "skill2"}, {"time", 0}}),
         false, false},
        {"refused", Value::record({{"status", "0"}, {"error", "17"}}), Value::record({{"id", "skill2"}, {"time", 0}}),
         false, false},
    };
    for (const auto& [about, reply, training, isLearned, isAnswered] : cases) {
        SCOPED_TRACE(about);
        const auto pupil = player();
        pupil->setTrainingSkill(Value::record({{"id", "skill2"}, {"time", 0}}));
        // A training is already under way, so skill3 is ignored and the request below asks about
        // skill2.
        pupil->setTrainingSkill(Value::record({{"id", "skill3"}, {"time", 9}}));
        gateway.answers["CharacterDAO.verifyTrainingSkill"] = reply;
        pupil->verifyTrainingSkill(note("done"));
        // The indicator is up between request and reply, and comes down after a refusal too.
        EXPECT_TRUE(indicator->isShown);
        awaitReplies();
        EXPECT_FALSE(indicator->isShown);
        EXPECT_THAT(gateway.take("CharacterDAO.verifyTrainingSkill"), ElementsAre(Value({"key", "skill2"})));
        EXPECT_EQ(pupil->trainingSkill(), training);
        EXPECT_EQ(pupil->hasSkill("skill2"), isLearned);
        EXPECT_THAT(heard(), testing::Contains("done").Times(isAnswered));
    }
    // The refusal is the last case, so its code is the one read after the loop.
    EXPECT_EQ(the<Requests>().errorCode(), "17");
}

TEST_F(LearningTest, AFriendTeachesForHours)
{
    const auto pupil = player();
    // With no friend's training set, the callback still runs.
    pupil->verifyTrainingFdSkill(note("nothing to ask"));
    // The list holds target, skill, progress, last visit and server time, in that order. skill1
    // has a train_time of 0 but counts as one hour, which leaves 1000 + 3600 - 1600 = 3000.
    pupil->setLearningStatus({"owl", "skill1", 0, 1000, 1600});
    EXPECT_EQ(pupil->trainingFdSkill()["remainingTime"], 1000 + 3600 - 1600);

    // The last visit comes and is kept as text but still takes part in the sum. skill2 needs 8
    // hours here, twice its train_time of 4: 1000 + 28800 - 1600 = 28200.
    gateway.answers["VisitFriendService.getLearningStatus"] =
        Value::record({{"status", "1"}, {"result", {"owl", "skill2", 40, "1000", 1600}}});
    pupil->verifyTrainingFdSkill(note("asked"));
    awaitReplies();
    EXPECT_EQ(pupil->trainingFdSkill(), Value::record({{"target", "owl"},
                                                       {"skill", "skill2"},
                                                       {"skillType", "fire"},
                                                       {"progress", 40},
                                                       {"lastVisitTime", "1000"},
                                                       {"serverTime", 1600},
                                                       {"trainingTime", 8},
                                                       {"remainingTime", 1000 + 8 * 3600 - 1600}}));

    // A successful reply without a result ends the training and clears the stored status.
    gateway.answers["VisitFriendService.getLearningStatus"] = Value::record({{"status", "1"}});
    pupil->verifyTrainingFdSkill(note("over"));
    awaitReplies();
    EXPECT_TRUE(pupil->trainingFdSkill().isNone());
    EXPECT_FALSE(indicator->isShown);
    EXPECT_THAT(heard(), testing::IsSupersetOf({"nothing to ask", "asked", "over"}));
}

TEST_F(LearningTest, AttributePointsComeBack)
{
    const auto pupil = player({{Key::FIRE, 3}, {Key::LIGHTNING, 4}});
    EXPECT_EQ(pupil->apInvested(), 7u);
    // The points go from 3 + 4 = 7 to 0 before the reply arrives; the request carries the number
    // passed in.
    pupil->resetAP(300);
    EXPECT_EQ(pupil->apInvested(), 0u);
    awaitReplies();
    EXPECT_THAT(gateway.take("CharacterDAO.saveResetAP"), ElementsAre(Value({"key", 300})));
}

} // namespace
