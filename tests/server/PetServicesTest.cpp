#include "server/ServerTest.h"

#include <set>

using testing::HasSubstr;

namespace {

Value keptPet(int id, const char* kind, int level, int mp = 0)
{
    return Value::record({{"pet_id", id},
                          {"pet_swf", kind},
                          {"pet_name", "Sock"},
                          {"pet_level", level},
                          {"pet_xp", 0},
                          {"pet_mp", mp},
                          {"pet_skills", "1,1,0,0,0,0"}});
}

// Their master is of level 40.
class PetServices : public ServerTest {
protected:
    enum { Young = 901, Ripe, AlsoRipe, Legend };

    PetServices() { bringPets(); }

    void bringPets()
    {
        const Value pets{keptPet(Young, "pet_05", 10), keptPet(Ripe, "pet_01", 30, 100),
                         keptPet(AlsoRipe, "pet_09", 40, 100), keptPet(Legend, "pet_13", 30, 100)};
        server.setCharacter(Value::record({{"pets", pets}, {"pet", int(Ripe)}}));
    }

    Value act(const char* action, std::initializer_list<Value> rest = {})
    {
        Value arguments = {LocalServer::readyId, sessionKey};
        for (const Value& argument : rest)
            arguments.push(argument);
        return call("PetService.executeService", {action, arguments});
    }

    QString refusal(const Value& reply) { return reply["status"].toInt() > 1 ? reply["result"].toString() : "none"; }
    Value room(int number) { return act("getVillaData")["slots"][number]; }
    qint64 gold() { return server.character()["gold"].toInt64(); }
    qint64 tokens() { return server.account()["tokens"].toInt64(); }
};

TEST_F(PetServices, WhatIsRefusedChangesNothing)
{
    server.setAccount(Value::record({{"premium", false}}));
    const Value before = server.character();
    const int young = Young, ripe = Ripe, legend = Legend;
    const std::pair<Value, const char*> cases[]{
        {act("equipPet", {1}), "isn't yours"},
        {act("learnSkill", {young, 1, "mc2"}), "no such lesson"},
        {act("learnSkill", {young, 2, "free"}), "no such lesson"},
        {act("learnSkill", {young, 2, "mc2"}), "already knows"},
        {act("learnSkill", {young, 6, "mc1"}), "at level 25"},
        {act("feed", {young, "material_01"}), "would eat"},
        {act("feed", {ripe, "material_91"}), "is full"},
        {act("feed", {legend, "material_91"}), "A legend"},
        {act("buyPet", {"pet_16"}), "isn't for sale"},
        {act("buyPet", {"pet_13"}), "below level 50"},
        {act("trainPet", {int(AlsoRipe)}), "outgrow"},
        {act("checkoutPet", {young}), "isn't at the villa"},
        {act("unlockSlots", {"kunai"}), "enough Friendship Kunai"},
        {play("PetService.renamePet", {young, "<b>Sock"}), "A name has"},
        {play("PetCombination.combinePet", {ripe, ripe}), "same pet"},
        {play("PetCombination.combinePet", {ripe, young}), "not mature"},
        {play("PetCombination.combinePet", {ripe, legend}), "can't be combined"},
    };
    for (const auto& [reply, words] : cases)
        EXPECT_THAT(refusal(reply).toStdString(), HasSubstr(words));
    EXPECT_EQ(server.character(), before);

    server.setCharacter(Value::record({{"level", 50}}));
    EXPECT_EQ(refusal(act("buyPet", {"pet_12"})), "This pet is for premium accounts.");
    server.setCharacter(Value::record({{"level", 19}, {"rank", 1}}));
    EXPECT_EQ(refusal(act("buyPet", {"pet_01"})), "This pet follows nobody below level 20.");
}

TEST_F(PetServices, ATrainingEndsByTheClockAndTheLevelRisesAtCheckout)
{
    const int young = Young;
    act("trainPet", {young});
    server.setTime(server.time().addSecs(14'399));
    EXPECT_EQ(room(0)["completed_at"].toInt(), 1);
    EXPECT_EQ(refusal(act("checkoutPet", {young})), "The training isn't over yet.");
    EXPECT_EQ(refusal(act("trainPet", {young})), "Sock is staying at the villa.");
    EXPECT_EQ(refusal(act("releasePet", {young})), "Sock is staying at the villa.");

    server.setTime(server.time().addSecs(1));
    EXPECT_EQ(room(0)["status"].toInt(), 3);
    EXPECT_EQ(refusal(act("skipTraining", {young})), "The training is already over.");
    EXPECT_EQ(act("getPets")["pets"][0]["pet_level"].toInt(), 10);
    act("checkoutPet", {young});
    EXPECT_NE(refusal(act("checkoutPet", {young})), "none");
    EXPECT_EQ(act("getPets")["pets"][0]["pet_level"].toInt(), 11);
    EXPECT_EQ(room(0)["status"].toInt(), 1);
}

TEST_F(PetServices, AFreeAccountBuysItsRoomsOneByOne)
{
    server.setAccount(Value::record({{"premium", false}, {"tokens", 2000}}));
    act("trainPet", {int(Young)});
    EXPECT_EQ(refusal(act("trainPet", {int(Ripe)})), "Every room is taken.");
    for (int number = 1; number < 4; ++number) {
        EXPECT_EQ(room(number)["status"].toInt(), 0);
        act("unlockSlots", {"tokens"});
        EXPECT_EQ(room(number)["status"].toInt(), 1);
    }
    EXPECT_EQ(refusal(act("unlockSlots", {"tokens"})), "All rooms are already yours.");
    EXPECT_EQ(tokens(), 800);
}

TEST_F(PetServices, ACombinationConsumesBothParentsOrHalvesTheirMaturity)
{
    std::set<bool> outcomes;
    for (int attempt = 0; attempt < 40 && outcomes.size() < 2; ++attempt) {
        bringPets();
        server.setCharacter(Value::record({{"gold", 36'000}}));
        const Value reply = play("PetCombination.combinePet", {int(Ripe), int(AlsoRipe)});
        ASSERT_EQ(reply["status"].toInt(), 1);
        EXPECT_EQ(gold(), 500);
        outcomes.insert(reply["success"].toBool());

        const Value pets = server.character()["pets"];
        if (reply["success"].toBool()) {
            EXPECT_TRUE(Value({"pet_05", "pet_06", "pet_07", "pet_08"}).contains(reply["pets"]));
            EXPECT_EQ(pets.size(), 3);
            EXPECT_EQ(pets[2]["pet_swf"], reply["pets"]);
            EXPECT_FALSE(server.character().has("pet"));
        } else {
            EXPECT_EQ(pets[1]["pet_mp"].toInt(), 50);
            EXPECT_EQ(pets[2]["pet_mp"].toInt(), 50);
        }
    }
    EXPECT_EQ(outcomes.size(), 2u);
}

TEST_F(PetServices, ABoostRunsOutAndIsNotSoldTwice)
{
    play("PetCombination.boostRate");
    server.setTime(server.time().addSecs(10'000));
    EXPECT_EQ(play("PetCombination.getData")["boost"].toInt(), 800);
    EXPECT_NE(refusal(play("PetCombination.boostRate")), "none");
    server.setTime(server.time().addSecs(800));
    EXPECT_EQ(play("PetCombination.boostRate")["boost"].toInt(), 10'800);
}

} // namespace
