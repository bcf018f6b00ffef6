/*
 * Checks what a character's record turns into when the character is made, when its class skills
 * are ready, and how it keeps its pets. The first tests vary the record, or what surrounds the
 * character, and read the outcome back. The pet tests share one owner, made before each test body,
 * and follow its pets as they are added, activated and removed. Pets come back ordered by ID
 * whichever of them is active.
 */
#include "legacy/client/data/CoreData.h"
#include "legacy/client/objects/AICharacter.h"
#include "legacy/client/social/FeatureControl.h"
#include "legacy/objects/PlayerTest.h"

namespace {

using namespace legacy;
using testing::ElementsAre;
using testing::IsEmpty;

using CharacterTest = PlayerTest;

TEST_F(CharacterTest, OnlyAdministratorsKeepThePrivilegedSkill)
{
    // Learned is the skill list expected in the inventory, equipped the one expected in the
    // record's skills.
    const struct {
        const char* about;
        bool isAdministrator;
        int xp;
        QStringList learned, equipped;
    } cases[] = {
        {"an administrator", true, 100, {"skill3", "skill91"}, {"skill3", "skill91"}},
        {"anybody else", false, 100, {"skill3"}, {}},
        {"a new administrator", true, 0, {}, {"skill3", "skill91"}},
    };
    for (const auto& [about, isAdministrator, xp, learned, equipped] : cases) {
        SCOPED_TRACE(about);
        // Set before the character is made, as the skills are read straight afterwards.
        the<CoreData>().ADMIN_CHARACTERS = isAdministrator ? QList<int>{id} : QList<int>();
        const auto character = player({{Key::XP, xp},
                                       {Key::SKILLS, {"skill3", "skill91"}},
                                       {Key::INVENTORY, owning("skill", {"skill91", "skill3", "skill91"})}});
        // The inventory starts with "skill91" twice. An administrator keeps it once, anybody else
        // not at all. With 0 XP even an administrator has learned nothing, yet the equipped skills
        // stay.
        EXPECT_EQ(character->getInventory("skill").toStringList(), learned);
        EXPECT_EQ(character->getData(Key::SKILLS).toStringList(), equipped);
    }
}

TEST_F(CharacterTest, AGeninWhoPassedTheExamIsPromoted)
{
    // The two failures are there to show that they do not stand in the way: one success is enough.
    const auto exam = [](int successes) {
        return owning("mission", Value::record({{"msn59", Value::record({{"success", successes}, {"fail", 2}})}}));
    };
    // Rank 1 without a success stays, and so does rank 4 with one. Only rank 1 with a success
    // moves, to 2.
    EXPECT_EQ(player({{Key::RANK, 1}, {Key::INVENTORY, exam(0)}})->getData(Key::RANK), 1);
    EXPECT_EQ(player({{Key::RANK, 4}, {Key::INVENTORY, exam(1)}})->getData(Key::RANK), 4);
    EXPECT_EQ(player({{Key::RANK, 1}, {Key::INVENTORY, exam(1)}})->getData(Key::RANK), 2);
    awaitReplies();
    // Three characters were made, but only the promoted one is reported to the server.
    EXPECT_THAT(gateway.take("CharacterDAO.rankup"), ElementsAre(Value::list({"key"})));
}

TEST_F(CharacterTest, AClassSkillIsReadyInABattleUnlessItHasToBeCharged)
{
    const auto character = player();
    character->setClassSkillListArr("skill2003");
    character->setClassSkillListArr("skill2004");
    // With an empty clip no class skill is active, not even one that needs no charging.
    character->setCharMc({});
    EXPECT_FALSE(character->isClassSkillActive("skill2004"));
    // Now the character stands on the stage, so "skill2004" is ready at once, while "skill2003"
    // still waits for its charge.
    character->setCharMc(stage.root.add(Clip::container("playerMc_1")).add(Clip::container("charMc")));
    EXPECT_FALSE(character->isClassSkillActive("skill2003"));
    EXPECT_TRUE(character->isClassSkillActive("skill2004"));
}

// ---- Pets

struct OwnedPetsTest : PlayerTest {
    static DBCharacter pet(int petId) { return record({{Key::ID, petId}}); }
    static std::vector<unsigned> idsOf(const Character& owner)
    {
        std::vector<unsigned> ids;
        for (const PetPtr& pet : owner.pets())
            ids.push_back(pet->petId());
        return ids;
    }

    const std::shared_ptr<Character> owner = player();
};

TEST_F(OwnedPetsTest, OneIsActiveAndTheOthersStandBy)
{
    owner->initStandbyPet(pet(50), "fox", "Fox");
    owner->initPet(pet(30), "owl", "Owl");
    owner->initStandbyPet(pet(10), "hare", "Hare");
    // Added as 50, 30, 10 but listed by ID, with the active pet 30 among the others.
    EXPECT_THAT(idsOf(*owner), ElementsAre(10, 30, 50));
    // Pets are found by their name, "Hare", and not by the movie "hare". Case matters.
    EXPECT_TRUE(owner->hasPet("Hare"));
    EXPECT_FALSE(owner->hasPet("hare"));
    EXPECT_EQ(owner->getPetById(30), owner->pet());
    EXPECT_EQ(owner->pet()->hp(), owner->pet()->maxHP());

    owner->activatePet(50);
    EXPECT_EQ(owner->pet()->petId(), 50u);
    EXPECT_THAT(idsOf(*owner), ElementsAre(10, 30, 50));
    // An unknown ID leaves no pet active. The one active before is not lost but joins those
    // standing by.
    owner->activatePet(99);
    EXPECT_FALSE(owner->pet());
    EXPECT_THAT(idsOf(*owner), ElementsAre(10, 30, 50));
    owner->removeAllPets();
    EXPECT_THAT(idsOf(*owner), IsEmpty());
}

TEST_F(OwnedPetsTest, ALostPetNoLongerExpires)
{
    the<FeatureControl>().FEATURE_EXPIRY_ITEM = true;
    // Entries join kind and ID to a number. "pet_100" begins like "pet_10", so a match on the
    // beginning alone would drop the wrong one.
    owner->updateData(Key::EXPIRY_ITEM_CURRENT_EXPIRY_ARR, {"wpn_10:5", "pet_100:7", "pet_10:9", "pet_30:9"});
    for (const int petId : {10, 100})
        owner->initStandbyPet(pet(petId), "hare", "Hare");
    owner->initPet(pet(30), "owl", "Owl");

    owner->removePet(10);
    EXPECT_THAT(idsOf(*owner), ElementsAre(30, 100));
    owner->removePet(30);
    EXPECT_THAT(idsOf(*owner), ElementsAre(100));
    // Of the two removed pets, the one standing by, 10, took its entry along. The entry of 30,
    // which was active, is still there.
    EXPECT_EQ(owner->getData(Key::EXPIRY_ITEM_CURRENT_EXPIRY_ARR), Value({"wpn_10:5", "pet_100:7", "pet_30:9"}));
}

} // namespace
