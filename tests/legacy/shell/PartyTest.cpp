/*
 * Checks what hiring helpers costs and when the game goes on after it. setNpcParty() gets the
 * helpers, a callback and the server's reply; the payment is settled at once, while the callback
 * waits for the movies. A signature that doesn't fit stops both.
 */
#include "legacy/client/shell/Party.h"
#include "legacy/client/missions/Mission.h"
#include "legacy/client/shell/Requests.h"
#include "legacy/shell/ShellTest.h"

namespace {

using legacy::Account;
using legacy::Party;
using testing::ElementsAre;
using testing::IsEmpty;

struct PartyTest : ShellTest {
    PartyTest() { logIn(); }

    static Value npc(int id, const char* movie, int tokens)
    {
        return Value::record({{"id", id}, {"name", movie}, {"swfName", movie}, {"clsName", "Npc"}, {"token", tokens}});
    }
    static Value hired(const char* signature)
    {
        return Value::record({{"status", "1"}, {"npc_id", "1,2"}, {"signature", signature}});
    }

    // Both use the same movie, which is loaded once; their prices add up to 20 + 40 = 60 tokens,
    // so 500 goes down to 440.
    const Value npcs = Value::list({npc(1, "npc_3", 20), npc(2, "npc_3", 40)});
};

TEST_F(PartyTest, AHireIsPaidForWhenTheServerHasSignedIt)
{
    // The movie is listed as lost, and the callback still has to run.
    loader->lost << "swf/npc/npc_3.swf";
    the<Party>().setNpcParty(npcs, note("hired"), hired("key<11,2500>"));
    EXPECT_EQ(the<Account>().getAccountBalance(), 440);
    EXPECT_TRUE(indicator->isShown);
    awaitLoads();
    EXPECT_THAT(heard(), testing::IsSupersetOf({"load swf/npc/npc_3.swf", "hired"}));
    EXPECT_FALSE(indicator->isShown);
}

TEST_F(PartyTest, ThoseHiredEarlierComeForNothing)
{
    loader->lost << "swf/npc/npc_3.swf";
    Value reply = hired("key<11,2500>");
    // Helpers and signature are the same as before; this mark alone spares the 60 tokens.
    reply.set("old_recruit", true);
    the<Party>().setNpcParty(npcs, note("here"), reply);
    awaitLoads();
    EXPECT_EQ(the<Account>().getAccountBalance(), 500);
    EXPECT_THAT(heard(), ElementsAre("load swf/npc/npc_3.swf", "here"));
}

TEST_F(PartyTest, AForgedHireEndsTheGameAndCostsNothing)
{
    the<Party>().setNpcParty(npcs, note("hired"), hired("key<11,2900>"));
    EXPECT_EQ(the<legacy::Requests>().errorCode(), "120");
    EXPECT_EQ(the<Account>().getAccountBalance(), 500);
    awaitLoads();
    EXPECT_THAT(heard(), IsEmpty());
}

TEST_F(PartyTest, WhoAsksForHelpersOfNoEventGoesOnWithTheNextOnes)
{
    loader->lost << "swf/npc/npc_1.swf"
                 << "swf/npc/npc_2.swf";
    // With event 0 the callback is kept; it runs after setMissionNpc() has brought its two movies.
    the<Party>().setEventFreeNpc(0, note("goes on"));
    EXPECT_THAT(heard(), IsEmpty());
    the<legacy::Mission>().curMissionID = "msn59";
    the<Party>().setMissionNpc(0);
    awaitLoads();
    EXPECT_THAT(heard(), ElementsAre("load swf/npc/npc_1.swf swf/npc/npc_2.swf", "goes on"));
}

} // namespace
