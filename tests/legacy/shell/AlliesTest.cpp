/*
 * Checks how companions and opponents come into being from records: hired NPCs at start-up,
 * recruited friends, and the characters of a live battle. Each test makes a request, then lets the
 * loads or replies arrive with awaitLoads or awaitReplies, and looks at the state before and
 * after. What happened in between is read from heard(), which returns what was told since it was
 * last called. The player has to exist first, so the fixture creates it in its constructor.
 */
#include "legacy/client/objects/AICharacter.h"
#include "legacy/client/objects/Npc.h"
#include "legacy/client/objects/PvPCharacter.h"
#include "legacy/client/shell/BattleLaunch.h"
#include "legacy/client/shell/PartyServerLink.h"
#include "legacy/objects/PlayerTest.h"

namespace {

using legacy::Party;
using testing::Contains;
using testing::ElementsAre;

// Those with whom, and against whom, the player fights. Some classes of theirs are still to come.
struct AlliesTest : PlayerTest {
    AlliesTest() { player({{Key::XP, 100}}); }
};

TEST_F(AlliesTest, ThoseWhomThePlayerHiredEarlierComeAlong)
{
    the<Party>().activeNpc =
        Value::list({Value::record({{"id", 4}, {"swfName", "npc_6"}, {"clsName", "Npc_6"}, {"token", 40}})});
    // The movie has to define the class that clsName names, as the NPC is made from it.
    loader->known["swf/npc/npc_6.swf"] = documents::defining("Npc_6");
    the<legacy::Shell>().preloadData();
    awaitLoads();
    EXPECT_THAT(heard(), Contains("load swf/npc/npc_6.swf"));
    // The map waits for the NPC's movie: one round of loads isn't enough, and the second one opens
    // it.
    EXPECT_NE(document.currentLabel(), "map");
    awaitLoads();
    EXPECT_EQ(document.currentLabel(), "map");
    ASSERT_EQ(the<Party>().getPartyNpc().size(), 1u);
    EXPECT_EQ(the<Party>().getPartyNpc()[0]->npcDataId, 4);
    // The 40 tokens of the record are not charged again for someone hired before.
    EXPECT_EQ(the<legacy::Account>().getAccountBalance(), 500);
}

TEST_F(AlliesTest, RecruitsAreDressedBeforeTheyJoin)
{
    // The callback runs after the clothes have arrived, which are asked for in a single request.
    the<Party>().recruitFriends({record({{Key::ID, 8}})}, note("joined"));
    EXPECT_THAT(heard(), ElementsAre("load swf/items/face_01_0.swf swf/items/hair_01_0.swf swf/items/set_01_0.swf"));
    awaitLoads();
    EXPECT_THAT(heard(), ElementsAre("joined"));
    ASSERT_EQ(the<Party>().partyMembers.size(), 1u);
    // If the member were of another class, the cast would give null and the test would crash here
    // instead of failing.
    EXPECT_TRUE(std::dynamic_pointer_cast<legacy::AICharacter>(the<Party>().partyMembers[0])->friendly);
}

TEST_F(AlliesTest, TheFightersOfALiveBattleAreCounted)
{
    the<legacy::Outside>().partyServer = std::make_shared<Server>(*this);
    the<legacy::PvpState>().PvpPlayerPlace = "quick";
    the<legacy::PvpState>().PvpQMMode = 2;
    legacy::PartyServerLink& link = the<legacy::PartyServerLink>();
    // In mode 2 the server is told once, at the third character. The list then starts afresh, so
    // the fourth is alone in it.
    for (const int id : {21, 22, 23, 24}) {
        gateway.answers["CharacterDAO.getPvpCharacter"] = Value::record(
            {{"status", 1}, {"result", Value::record({{"character_id", id}, {"character_name", "Mole"}})}});
        link.loadDBCharForBattle(unsigned(id));
        EXPECT_TRUE(indicator->isShown);
        awaitReplies();
        EXPECT_FALSE(indicator->isShown);
        EXPECT_EQ(heard(), id == 23 ? Log{"server loadDBCompleted"} : Log{}) << id;
    }
    EXPECT_EQ(the<legacy::BattleLaunch>().battleChars().size(), 1u); // of the next battle
    // Names outlive the list: 21 is still known after its battle was complete, and an id that was
    // never loaded gives null.
    EXPECT_EQ(link.getCharNameFromMap(21), "Mole");
    EXPECT_TRUE(link.getCharNameFromMap(5).isNull());
}

TEST_F(AlliesTest, AnOpponentsClassSkillsAreItsOwn)
{
    tables.SKILL_DATA = Value::record({{"skill2001", Value::record({{"id", "skill2001"}, {"special_class", 2}})}});
    gateway.answers["CharacterDAO.getPvpCharacter"] =
        Value::record({{"status", 1},
                       {"result", Value::record({{"character_id", 21},
                                                 {"character_xp", 100},
                                                 {"character_control", 2},
                                                 {"character_equipped_skills", ""},
                                                 {"character_skill", "2001,skill2001"}})}});
    the<legacy::PartyServerLink>().loadDBCharForBattle(21);
    awaitReplies();
    EXPECT_THAT(the<legacy::BattleLaunch>().battleChars().at(0)->getClassSkillListArr(), ElementsAre("skill2001"));
    // The player's own list must stay empty, or the opponent's skills would have leaked into it.
    EXPECT_THAT(the<Party>().getMainChar()->getClassSkillListArr(), testing::IsEmpty());
}

} // namespace
