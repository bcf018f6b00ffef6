/*
 * Checks how replies from the server are judged and what a fatal error does to the rest of the
 * client. validateAmfResponse() either accepts a reply and applies its changes to the player, or
 * records an error code and locks the game; from then on popups, loads and the loading sign stay
 * away. Further tests cover request signatures, button texts and the filter on game data.
 */
#include "legacy/client/shell/Requests.h"
#include "legacy/Main.h"
#include "legacy/client/shell/Movies.h"
#include "legacy/client/shell/Popups.h"
#include "legacy/data/AppData.h"
#include "legacy/objects/PlayerTest.h"

namespace {

using legacy::Requests;
using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;

TEST_F(ShellTest, EachSignedRequestCarriesTheNextNumber)
{
    legacy::Shell& shell = the<legacy::Shell>();
    EXPECT_EQ(shell.updateSequence(), "<1>");
    EXPECT_EQ(shell.updateSequence(), "<2>");
    // Values are joined by commas inside the brackets; the number from updateSequence() stands in
    // the same brackets.
    EXPECT_EQ(shell.getArrayHash({"a", 1}), "<a,1>");
}

TEST_F(ShellTest, ADisabledButtonSpeaksThePlayersLanguage)
{
    struct Spanish : legacy::LanguageLibrary {
        // Gives a null text for other keys, so the button reads Cerrar only if close was asked
        // for.
        QString btnTxt(const QString& key) const override { return key == "close" ? "Cerrar" : QString(); }
    };
    the<legacy::Outside>().language = std::make_shared<Spanish>();
    const Clip button = Clip::container();
    button.add(Clip::textField({})).setName("txt");
    legacy::Handler handler(note("unheard"));
    legacy::Main::disableButton(button, &handler, "close");
    EXPECT_EQ(button["txt"].text(), "Cerrar");
}

TEST(ServerReply, IsASuccessOrTheEndOfTheGame)
{
    const auto reply = [](std::initializer_list<Value::Field> fields) { return Value::record(fields); };
    // Status 1 is a success as number or text. With no record or no status the code is "0", even
    // where an error such as "7" is given. The other failures pass on their error as text, and the
    // message is kept for 1100 but dropped for 100.
    const struct {
        const char* about;
        Value reply;
        bool succeeds;
        const char *code = nullptr, *message = "";
    } cases[] = {
        {"a number", reply({{"status", 1}}), true},
        {"a text", reply({{"status", "1"}}), true},
        {"nothing", {}, false, "0"},
        {"no record", "gone", false, "0"},
        {"no status", reply({{"error", "7"}}), false, "0"},
        {"a refusal", reply({{"status", "0"}, {"error", 100}, {"error_message", "unread"}}), false, "100"},
        {"another status", reply({{"status", "2"}, {"error", "55"}}), false, "55"},
        {"a disabled character", reply({{"status", 0}, {"error", "1100"}, {"error_message", "Cheating at cards."}}),
         false, "1100", "Cheating at cards."},
    };
    for (const auto& [about, reply, succeeds, code, message] : cases) {
        SCOPED_TRACE(about);
        // A new context for each case, because the first fatal code stays and would hide the later
        // ones.
        legacy::Context context;
        Requests& requests = context.the<Requests>();
        EXPECT_EQ(requests.validateAmfResponse(reply), succeeds);
        EXPECT_EQ(requests.errorCode(), code);
        EXPECT_EQ(requests.errorMessage(), message);
        EXPECT_EQ(context.the<legacy::Shell>().gameLockout, !succeeds);
        EXPECT_FALSE(requests._errorRecover);
    }
}

TEST(ServerReply, NamesTheDisabledCharacterIfItCanBeRecovered)
{
    legacy::Context context;
    Requests& requests = context.the<Requests>();
    const Value who = Value::record({{"character_id", 7}, {"character_name", "Aska"}, {"character_level", 20}});
    // A copy, so the fields added next don't get into who, which is compared with the recovered
    // record at the end.
    Value reply = who.copy();
    reply.set("status", "0").set("error", "1100").set("recover", 1);
    EXPECT_FALSE(requests.validateAmfResponse(reply));
    EXPECT_TRUE(requests._errorRecover);
    EXPECT_EQ(requests._errorRecoverObj, who);
}

Value changes(std::initializer_list<Value::Field> fields)
{
    return Value::record({{"status", 1}, {"update_inventory", Value::record(fields)}});
}

TEST_F(PlayerTest, AReplyMayChangeWhatThePlayerHas)
{
    tables.ITEM_DATA =
        Value::record({{"item7", Value::record({{"id", "item7"}})}, {"item8", Value::record({{"id", "item8"}})}});
    const auto owner = player({{Key::XP, 100}});
    const auto apply = [&](const Value& reply) { EXPECT_TRUE(the<legacy::Requests>().validateAmfResponse(reply)); };
    the<legacy::EventState>().extraData = Value::record({{"emblem_xp_bonus_times", 3}});
    legacy::AppData::lang = "en";

    // Gold 0 is an amount to set, not a missing one, and token sets the balance to 90 rather than
    // adding to it.
    apply(changes({{"add_item_id", Value::list({"item7"})}, {"gold", 0}, {"token", 90}}));
    EXPECT_THAT(heard(), ElementsAre("showInfo Get Reward", "showGetReward item7"));
    EXPECT_EQ(owner->getItemCount(legacy::InventoryData::TYPE_ITEM, "item7"), 1u);
    EXPECT_EQ(owner->getGold(), 0u);
    EXPECT_EQ(the<legacy::Account>().getAccountBalance(), 90);

    // showPopup false keeps the new item quiet, and the gold, which is not given here, stays as it
    // was.
    apply(changes(
        {{"add_item_id", Value::list({"item8"})}, {"showPopup", false}, {"remove_item_id", Value::list({"item7"})}}));
    EXPECT_THAT(heard(), IsEmpty());
    EXPECT_EQ(owner->getItemCount(legacy::InventoryData::TYPE_ITEM, "item7"), 0u);
    EXPECT_EQ(owner->getGold(), 0u);

    // However far the level rises in one reply, the level-up is shown once.
    apply(changes({{"xp", 5000}}));
    EXPECT_GT(owner->getLevel(), 2u);
    EXPECT_THAT(heard(), Contains("showLevelUp").Times(1));

    // This field stands beside update_inventory, not in it: 3 - 1 leaves 2.
    apply(Value::record({{"status", "1"}, {"reduce_xp_bonus_time", 1}}));
    EXPECT_EQ(the<legacy::EventState>().extraData["emblem_xp_bonus_times"], 2);
}

TEST_F(ShellTest, OnlyTheFirstFatalErrorIsShownAndNothingFollowsIt)
{
    Requests& requests = the<Requests>();
    requests.onError("2000");
    // Logged with its own code 1100, but _errorCode stays 2000 and the message is dropped.
    requests.onError("1100", "You are banned.");
    EXPECT_EQ(requests.errorCode(), "2000");
    EXPECT_EQ(requests.errorMessage(), "");
    EXPECT_THAT(legacy::Out::logger,
                ElementsAre("Out :: Error :: Main :: onError :: code 2000 :: _errorCode 2000 :: _error_message ",
                            "Out :: Error :: Main :: onError :: code 1100 :: _errorCode 2000 :: _error_message "));
    heard();

    the<legacy::Popups>().showInfo("Hello?");
    the<legacy::Movies>().loadSwf({"swf/library/late.swf"}, [](const auto&) { FAIL() << "the game is over"; });
    requests.showAmfLoading();
    awaitLoads();
    EXPECT_FALSE(indicator->isShown);
    EXPECT_THAT(heard(), IsEmpty());
}

TEST_F(ShellTest, AMovieThatCausesTheFatalErrorOutlivesIt)
{
    struct Clumsy : legacy::PopupLibrary {
        explicit Clumsy(ShellTest& test) : test(test) {}
        void showInfo(const QString& text) override
        {
            // Ends the game in the middle of this method. The test holds no pointer to the
            // library, so if the error let go of it, the next line would read test from a
            // destroyed object.
            test.the<Requests>().onError("7");
            test.tell("said", {text});
        }
        ShellTest& test;
    };
    the<legacy::Outside>().popup = std::make_shared<Clumsy>(*this);
    the<legacy::Popups>().showInfo("Oops");
    the<legacy::Popups>().showInfo("Hello?");
    EXPECT_THAT(heard(), ElementsAre("said Oops"));
}

TEST_F(ShellTest, ACharacterIsChosenOnceTheServerKnowsTheClient)
{
    the<Requests>().cls = "umbravel";
    the<Requests>().checkAmf();
    EXPECT_TRUE(indicator->isShown);
    awaitReplies();
    // The third value is the second one in the brackets of a signature.
    EXPECT_EQ(gateway.take("SystemService.checkAmf").at(0), Value({"3.2.00551", "umbravel", "<umbravel>", ""}));
    EXPECT_EQ(document.currentLabel(), "selchar");
    EXPECT_FALSE(indicator->isShown);
}

TEST(GameTables, KeepWhatIsStillUnderDevelopmentToTestBuilds)
{
    // Unset, null, 0, "0" and "" count as released; 1 and "1" hold the entry back with error 106.
    const struct {
        Value development;
        bool isReleased;
    } cases[] = {{{}, true}, {nullptr, true}, {0, true}, {"0", true}, {"", true}, {1, false}, {"1", false}};
    for (const auto& [development, isReleased] : cases) {
        SCOPED_TRACE(development.toString().toStdString());
        legacy::Context context;
        Requests& requests = context.the<Requests>();
        const Value weapon = Value::record({{"id", "wpn900"}, {"development", development}});
        EXPECT_EQ(requests.dataFilter(weapon), isReleased);
        EXPECT_EQ(requests.errorCode(), isReleased ? nullptr : "106");
        // Once the running version is listed, the entry passes even if it was held back before.
        requests.testBuild << "3.2.00551";
        EXPECT_TRUE(requests.dataFilter(weapon));
    }
}

} // namespace
