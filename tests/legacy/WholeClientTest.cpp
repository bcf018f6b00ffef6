// From the document's first frame to the end of a mission: all that the old client loads is a stand-in with code, and
// its server is the gateway on this machine.
#include "legacy/client/data/DataParser.h"
#include "legacy/client/link/AMFConnector.h"
#include "legacy/client/missions/Mission.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/outside/MapMenuMovie.h"
#include "legacy/client/shell/Movies.h"
#include "legacy/client/shell/Panel.h"
#include "legacy/client/shell/Party.h"
#include "legacy/client/shell/Requests.h"
#include "legacy/client/shell/State.h"
#include "legacy/data/GameEvents.h"
#include "legacy/shell/StartTest.h"

namespace {

using namespace legacy;
using testing::Contains;
using testing::ElementsAre;

// Holds the movies that the client loads, written as classes with the interfaces it expects of
// them. Those that open or speak report through test.tell, and the test reads that back with
// heard().
struct LegacyWholeClient : StartTest {
    struct Words : LoadedMovie, Language {};
    struct Signs : LoadedMovie, Signer {};
    struct Tables : LoadedMovie, DataLibrary {
        Value getMissionDetail() const override
        {
            // The xp of 40 and gold of 25 are the rewards that the end of the test adds up.
            const auto mission = [](const char* id, int level) {
                return Value::record(
                    {{"id", id}, {"level", level}, {"xp", 40}, {"gold", 25}, {"swfName", "mission_5"}});
            };
            return Value::record({{"msn5", mission("msn5", 3)}, {"msn0", mission("msn0", 1)}});
        }
        Value records(const QString& operation, int) const override
        {
            // skill7 belongs to the 7 in the character's skills; other operations get an empty
            // record.
            if (operation == "getSkill")
                return Value::record({{"skill7", Value::record({{"name", "Gust"}, {"level", 1}, {"type", "wind"}})}});
            return Value::record();
        }
    };
    struct Village : VillageMovie {
        explicit Village(ClientTest& test) : VillageMovie(documents::village()), test(test) {}
        void initBuildings() override { test.tell("buildings", {}); }
        ClientTest& test;
    };
    struct Shop : PanelMovie {
        explicit Shop(ClientTest& test) : PanelMovie(documents::panel()), test(test) {}
        void show(const QString&) override { test.tell("the shop opens", {}); }
        ClientTest& test;
    };
    struct Notice : LoadedMovie {
        struct Popup : legacy::PopupMovie {
            explicit Popup(ClientTest& test) : test(test) {}
            void show() override { test.tell("a notice opens", {}); }
            ClientTest& test;
        };
        explicit Notice(ClientTest& test) : test(test) {}
        // Whatever class is asked for, a Popup comes back.
        MovieObjectPtr create(const QString&) const override { return std::make_shared<Popup>(test); }
        ClientTest& test;
    };
    struct Errand : MissionClip {
        Errand() : MissionClip(std::make_shared<movie::Movie>()) { type = MissionData::TYPE_NORMAL; }
        // Step 0 has two lines of dialogue for whatever event; step 1 answers the entry to a map
        // with one line and the end of the mission. Anything else gives no events.
        Value getData(unsigned step, const QString& event) override
        {
            const auto says = [](const char* text) {
                return Value::record({{"type", MissionData::EVT_TEXT}, {"text", text}});
            };
            if (step == 0)
                return {says("Bring this to the well."), says("Which well?")};
            if (step == 1 && event == GameEvents::MAP_ENTER)
                return {says("This one."), Value::record({{"type", MissionData::EVT_FINISH}})};
            return {};
        }
    };
    struct Dialogue : DialogueMovie {
        explicit Dialogue(ClientTest& test) : test(test) {}
        // Tells the line and goes no further: the test has to call dialogueFinish itself.
        void show(const Value& events, unsigned step) override
        {
            test.tell("says", {events[int(step)]["text"].toString()});
        }
        ClientTest& test;
    };

    LegacyWholeClient()
    {
        Outside& outside = the<Outside>();
        outside.language = std::make_shared<LanguageLibrary>();
        outside.client = std::make_shared<ClientLibrary>();
        outside.dialogue = std::make_shared<Dialogue>(*this);
        // The client finds its movies by these paths, so known must be filled before open starts
        // it.
        loader->known = {{"swf/language/en.swf", std::make_shared<Words>()},
                         {"swf/library/client_library.swf", std::make_shared<Signs>()},
                         {"swf/language/data_library_en.swf", std::make_shared<Tables>()},
                         {"swf/maps/map_xmas2015.swf", std::make_shared<Village>(*this)},
                         {"swf/library/menu.swf", std::make_shared<MapMenuMovie>(documents::menuBar())},
                         {"swf/panels/shop_new.swf", std::make_shared<Shop>(*this)},
                         {"swf/panels/Popup_IngameNotice_Menu_2014.swf", std::make_shared<Notice>(*this)},
                         {"swf/mission/mission_5.swf", std::make_shared<Errand>()}};
        // The signature repeats the four values of the result, so a change to one needs the same
        // change in the other. The key among them is also what chooseCharacter sends.
        gateway.answers["SystemService.snsLogin"] =
            Value::record({{"status", "1"}, {"result", {12, 1, 500, "key"}}, {"signature", "key<12,1,500,key>"}});
    }

    // What the selection's movie does: it asks for the character, and hands it over.
    void chooseCharacter()
    {
        the<AMFConnector>().service("CharacterDAO.getCharacterById", {"key", 77}, [this](const Value& reply) {
            DataParser& parser = the<DataParser>();
            // A failed ASSERT leaves just this lambda: startInit is skipped, and the test goes on
            // to fail at its check for the map.
            ASSERT_TRUE(parser.parseSystemData(reply));
            the<Party>().setMainChar(parser.parseRawCharacter(reply["result"], false, true));
            ASSERT_TRUE(parser.parseCharacterData(reply["extra"]));
            the<legacy::Movies>().startInit();
        });
        // Replies come first, because the handler above is what starts the loads.
        awaitReplies();
        awaitLoads();
    }
};

TEST_F(LegacyWholeClient, PlaysFromTheFirstFrameToTheEndOfAMission)
{
    open(Value::record({{"lang", "en"}, {"source", "portal"}, {"session_key", "k"}}));
    ASSERT_EQ(screen(), "selchar");

    // Has to be in place before chooseCharacter asks for it. The 400 xp and 100 gold are what the
    // rewards are added to, and skill 7 is the one that Tables describes.
    gateway.answers["CharacterDAO.getCharacterById"] =
        Value::record({{"status", "1"},
                       {"result", Value::record({{"character_id", 77},
                                                 {"character_name", "Mo"},
                                                 {"character_level", 3},
                                                 {"character_xp", 400},
                                                 {"character_rank", 1},
                                                 {"character_gold", 100},
                                                 {"character_skill", "7"},
                                                 {"character_equipped_skills", "7"}})},
                       {"extra", Value::record({{"player_pet", Value::list()},
                                                {"bloodline", Value::list()},
                                                {"character_create_date", ""},
                                                {"popup_arr", {1}},
                                                {"layout", {1}}})}});
    chooseCharacter();
    ASSERT_EQ(screen(), "map");
    awaitLoads();
    EXPECT_THAT(heard(), Contains("a notice opens"));

    // An empty bag has a hint that leads to the shop.
    click(client.document->clip["hintsMc.itemHint"].boundsIn(stage.root).center());
    awaitLoads();
    EXPECT_EQ(screen(), "panel");
    EXPECT_THAT(heard(), Contains("the shop opens"));
    // Closing the shop brings the map back, from which the mission starts.
    the<Panel>().hide(the<Panel>().curPanel()->clip);
    ASSERT_EQ(screen(), "map");

    // What the mission room does.
    const auto player = the<Party>().getMainChar();
    the<legacy::Movies>().loadSwf({"swf/mission/mission_5.swf"}, [this](const LoadedMovies& loaded) {
        // codeOf gets the Errand out of the loaded movie; the mission has to be set before it is
        // started.
        the<Mission>().setMission("msn5", codeOf<MissionClip>(loaded.value("swf/mission/mission_5.swf")));
        the<Mission>().start();
    });
    awaitLoads();
    EXPECT_THAT(heard(), Contains("says Bring this to the well."));
    // 1 is the place of the last of step 0's two lines. Finishing it moves on to step 1, whose
    // line is looked for once the clock has advanced.
    the<Mission>().dialogueFinish(1);
    clock.advance(1);
    EXPECT_THAT(heard(), Contains("says This one."));
    the<Mission>().dialogueFinish(0);
    awaitReplies();
    EXPECT_THAT(heard(), Contains("showMissionComplete msn5 "));
    // 400 + 40 xp, and below it 100 + 25 gold.
    EXPECT_EQ(player->xp(), 440);
    EXPECT_EQ(player->getGold(), 125u);
    EXPECT_EQ(player->checkMissionRecord("msn5")["success"], 1);
    // The mission's end is saved in one call, not once for each reward.
    EXPECT_EQ(gateway.take("CharacterService.updateCharacter").size(), 1u);
    EXPECT_EQ(screen(), "map");
    EXPECT_TRUE(the<Requests>().errorCode().isNull());
}

} // namespace
