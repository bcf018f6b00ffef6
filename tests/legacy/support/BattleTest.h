// A battle screen with the player on it, and whom a test brings.
#pragma once

#include "legacy/client/objects/Pet.h"
#include "legacy/objects/PlayerTest.h"
#include "legacy/support/FighterTest.h"

struct BattleTest : PlayerTest {
    using Words = legacy::Overhead::Words;
    using FighterType = legacy::CharacterBase::Type;

    // It notes who joins, and keeps what it is told.
    struct Client : legacy::BattleClient {
        explicit Client(BattleTest& test) : test(test) {}
        void sendData(const Value& message, const QString& tag) override
        {
            // The whole message is kept for told(), since the log gets no more than its state and
            // tag.
            messages.push_back(message);
            // An empty tag is left out, so that the line is the bare state and has no space at its
            // end.
            test.tell(message["state"].toString(), tag.isEmpty() ? QStringList() : QStringList(tag));
        }
        void addEnemy(const Value& fighter) override { join("enemy", fighter); }
        void addParty(const Value& fighter) override { join("party", fighter); }
        void addPet(const Value& fighter) override { join("pet", fighter); }
        // Notes the kind of the id besides the name, as a text and a number would look alike in
        // the log: a fighter "Boar" with the id 101 as a number gives "enemy Boar as a number".
        void join(const QString& as, const Value& fighter)
        {
            test.tell(as, {fighter["name"].toString(), fighter["id"].isText() ? "as a text" : "as a number"});
        }
        BattleTest& test;
        std::vector<Value> messages;
    };
    // A screen whose clip has just the two labelled frames. Changes of the action bar, the results
    // and the countdown become lines such as "bar shown" or "countdown 10" and have no other
    // effect.
    struct Doc : legacy::BattleDoc {
        struct Bar : legacy::ActionBar {
            explicit Bar(BattleTest& test) : test(test) {}
            void show() override { test.tell("bar", {"shown"}); }
            void hide() override { test.tell("bar", {"hidden"}); }
            void enableButton(const QString& name) override { test.tell("bar", {name}); }
            BattleTest& test;
        };
        explicit Doc(BattleTest& test)
            : BattleDoc(Clip::of(sketch::sprite({.frames = 2, .labels = {{"init", 1}, {"idle", 2}}}))), test(test)
        {
            // actionBar belongs to the base class, so it can be set only here in the body and not
            // among the initializers.
            actionBar = std::make_shared<Bar>(test);
        }
        void gotoResult(const QString& entry) override { test.tell(entry, {}); }
        void startRematchCountdown(int seconds) override { test.tell("countdown", {QString::number(seconds)}); }
        void cancelRematchCountdown() override { test.tell("countdown", {"cancelled"}); }
        BattleTest& test;
    };

    // Runs after all members below are made. That matters for furnish(), which passes on words, a
    // member declared later than the screen and the client.
    BattleTest()
    {
        the<legacy::Outside>().battleClient = client;
        auto figures = std::make_shared<movie::Movie>();
        // A still figure of 80 by 160 under the one class name that this movie defines.
        figures->classes["StaticFullBody"] = sketch::plate({0, 0, 80, 160});
        the<legacy::Shell>().actionBase = std::make_shared<legacy::LoadedMovie>(figures);
        hero->setActionBase(actor);
        furnish(screen->clip);
        stage.root.add(screen->clip);
    }

    // Takes the fields by value, because it puts an id of its own in front of them. The ids count
    // up from lastId, so the first fighter of a test is 101 and the next 102.
    legacy::TestFighterPtr fighter(FighterType type, legacy::TestFighter::Fields fields = {})
    {
        fields.insert(fields.begin(), {Key::ID, ++lastId});
        const auto one = std::make_shared<legacy::TestFighter>(context, type, fields);
        one->restoreOriginalStatus();
        return one;
    }
    legacy::TestFighterPtr enemy(const legacy::TestFighter::Fields& fields = {})
    {
        return fighter(FighterType::TYPE_ENEMY, fields);
    }

    // The battle is on: the clip has taken its fighters, and the markers wait.
    void begin(const QString& type, const std::vector<legacy::TestFighterPtr>& enemies,
               const std::vector<legacy::TestFighterPtr>& party = {})
    {
        // The type is set before initBattle(), so that it is already there when the battle is set
        // up.
        battle.type = type;
        battle.initBattle(screen);
        for (const auto& one : enemies)
            battle.addEnemy(one);
        // Places count from 0 here but from 1 in the names of the clips: the first member stands
        // on partyMc_1. furnish() makes two such frames, so a party can have two members at the
        // most.
        for (size_t place = 0; place < party.size(); ++place) {
            battle.addParty(party[place]);
            party[place]->setCharMc(screen->clip.numbered("partyMc_", int(place) + 1)["charMc"]);
        }
        battle.onBattleStart();
        battle.startBattle();
    }

    // What has risen over the fighters, as "enemyMc_1 word: text 330".
    Words said() { return std::exchange(words, {}); }
    // What the battle client was told last, and then forgotten. Missing if it was nothing.
    Value told()
    {
        // A copy, taken before the messages are cleared. Earlier messages are dropped along with
        // the last: after three of them this gives the third, and the next call gives a missing
        // value.
        const Value last = client->messages.empty() ? Value() : client->messages.back();
        client->messages.clear();
        return last;
    }

    // Adds the clips under the names by which battle code finds them. A clip that a new test needs
    // has to be added here or by the test.
    void furnish(const Clip& clip)
    {
        for (const char* name : {"bgHolder", "atbBar", "autoBattleBtn", "petStatus", "displayHolder", "specialHolder"})
            clip.add(Clip::container(name));
        clip["atbBar"].add(Clip::container("holder"));
        clip.add(Clip::textField({.box = {0, 0, 300, 80}})).setName("chatDisplayMc");
        // All twelve frames write into the same words. The name and a space go before each entry,
        // which tells afterwards over whom it rose.
        for (const char* name :
             {"playerMc_1", "partyMc_1", "partyMc_2", "enemyMc_1", "enemyMc_2", "enemyMc_3", "playerPetMc",
              "partyPetMc1", "partyPetMc2", "enemyPetMc_1", "enemyPetMc_2", "enemyPetMc_3"})
            clip.add(legacy::battleFrame(name, std::make_shared<legacy::Overhead>(words, name + QString(" "))));
        // Three places, each with its detail box of two texts and four skills, and beside it a
        // display of five scrolls. Names count from 1, such as detail_box_1 and skill_4.
        for (int place = 1; place <= 3; ++place) {
            const Clip box = clip.add(Clip::container("detail_box_" + QString::number(place)));
            for (const char* text : {"txt_hp", "txt_cp"})
                box.add(Clip::textField({.box = {0, 0, 50, 20}})).setName(text);
            for (int skill = 1; skill <= 4; ++skill)
                box.add(Clip::container("skill_" + QString::number(skill))).add(Clip::container("holder"));
            const Clip scrolls = clip.add(Clip::container("scrollDisplayMc_" + QString::number(place)));
            for (int scroll = 1; scroll <= 5; ++scroll)
                scrolls.add(Clip::of(sketch::sprite({.frames = 2}))).setName("scroll_" + QString::number(scroll));
        }
    }

    // What the panels of its end consist of.
    void furnishResults()
    {
        // The constructor doesn't call this; a test that goes on to the results has to do so
        // itself.
        const Clip clip = screen->clip;
        // Takes the parent as an argument, since some texts lie straight on the screen and others
        // within a container.
        const auto text = [](const Clip& parent, const char* name) {
            parent.add(Clip::textField({.box = {0, 0, 300, 30}})).setName(name);
        };
        for (const char* name : {"lbl_battle_result",
                                 "xpTxt",
                                 "goldTxt",
                                 "itemTxt",
                                 "itemTitle",
                                 "lbl_battle_result_title",
                                 "lbl_battle_result_win",
                                 "lbl_battle_result_lose",
                                 "lbl_reputation_win",
                                 "lbl_reputation_lose",
                                 "winClanTxt",
                                 "loseClanTxt",
                                 "winRepTxt",
                                 "loseRepTxt",
                                 "SelfWinRepTxt",
                                 "selfLoseRepTxt",
                                 "winTotalRepTxt",
                                 "loseTotalRepTxt",
                                 "lbl_rematch_title",
                                 "lbl_disconnect"})
            text(clip, name);
        // Here the text is one level deeper: mc_pvp_point.txt_value.
        for (const char* name : {"mc_pvp_currency", "mc_pvp_point"})
            text(clip.add(Clip::container(name)), "txt_value");
        for (const char* name : {"defeatBarTxt", "rematchMc", "okBtn", "noBtn", "backBtn"})
            clip.add(Clip::of(sketch::plate())).setName(name);
        clip.add(Clip::of(sketch::sprite({.frames = 2, .labels = {{"show", 2}}}))).setName("signalMc");
    }
    // Sends the click straight to the named clip, so neither its position nor what lies over it
    // plays a part.
    void press(const char* button) { Stage::dispatch({.type = Event::Click, .target = screen->clip[button]}); }

    legacy::Battle& battle = the<legacy::Battle>();
    // Held here as well as in the context, so that told() can read its messages.
    const std::shared_ptr<Client> client = std::make_shared<Client>(*this);
    const std::shared_ptr<Doc> screen = std::make_shared<Doc>(*this);
    const std::shared_ptr<legacy::Actor> actor = std::make_shared<legacy::Actor>(); // the player's moves
    const std::shared_ptr<legacy::Character> hero = player();
    Words words;
    int lastId = 100;
};
