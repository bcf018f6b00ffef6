/*
 * Sets up battles on a test screen and checks what stands where once they have begun: fighters,
 * turn bar markers, clan bonuses, scrolls, background, chat and tutorial tips. The path is mostly
 * the same: a test prepares fighters and the shared objects it reaches through the<...>(), calls
 * begin() or initBattle(), then reads the clips of the screen and the log that heard() returns.
 * What is prepared has to be in place before that call, since the battle takes it up while it
 * starts. ARematchHealsEveryone goes on from a running battle and resets it.
 */
#include "legacy/client/battle/AgilityBar.h"
#include "legacy/client/battle/PvpResult.h"
#include "legacy/client/data/BattleData.h"
#include "legacy/client/data/SenjutsuData.h"
#include "legacy/client/link/Clan.h"
#include "legacy/client/missions/Mission.h"
#include "legacy/client/shell/Umbravel.h"
#include "legacy/support/BattleTest.h"

namespace {

using namespace legacy;
using testing::AllOf;
using testing::Contains;
using testing::ElementsAre;
using testing::EndsWith;
using testing::Not;

struct LegacyBattleSetUp : BattleTest {
    // Gives the names in child order, so comparing the whole list also proves that no marker is
    // left over or out of place.
    QStringList markers() const
    {
        QStringList names;
        for (const Clip& marker : screen->clip["atbBar.holder"].children())
            names << marker.name();
        return names;
    }
    // The side is set after construction, so a pet has to come from here complete before addPet()
    // sees it. The id is the number that getCharacterById() later finds it by.
    std::shared_ptr<Pet> pet(int id, unsigned side)
    {
        const auto pet = std::make_shared<Pet>(context, record({{Key::ID, id}, {Key::NAME, "Fox"}}), "fox", "Fox");
        pet->side = side;
        return pet;
    }
};

TEST_F(LegacyBattleSetUp, ALocalBattleBeginsWithEveryoneInTheirPlace)
{
    const auto boar = enemy({{Key::NAME, "Boar"}}), heron = enemy({{Key::NAME, "Heron"}}),
               friendly = fighter(FighterType::TYPE_AICHARACTER, {{Key::NAME, "Wren"}});
    begin(Battle::TYPE_LOCAL, {boar, heron}, {friendly});
    // The match covers the whole log in order: enemies first, then the party, and the bar starts
    // only after everyone has been announced. The hero has no entry of its own.
    EXPECT_THAT(heard(),
                ElementsAre("enemy Boar as a text", "enemy Heron as a text", "party Wren as a text", "start_atb"));
    EXPECT_EQ(told()["charId"], hero->getCharacterId());
    EXPECT_EQ(markers(), (QStringList{"main_char", "enemy_0", "enemy_1", "party_0"}));
    // Slots on the screen count from 1 while markers count from 0, so the second enemy stands in
    // enemyMc_2 but is marked enemy_1.
    EXPECT_EQ(heron->charMc.parent().name(), "enemyMc_2");
    EXPECT_EQ(hero->charMc.parent().name(), "playerMc_1");
    EXPECT_EQ(boar->side, BattleData::SIDE_HOSTILE);
    EXPECT_EQ(boar->charMc.parent()["nameTxt"].text(), "title lv1 Boar");
    EXPECT_FALSE(screen->clip["chatDisplayMc"].isVisible());
    // This battle has no clan subtype, so no bonus may appear; BuildingsHelpEachClansFighters
    // covers the other case.
    EXPECT_TRUE(boar->getClanEffect().isEmpty());

    // Beginning again on the same battle has to replace the rosters and not add to them. Heron
    // moves up from enemy_1 to enemy_0, and no marker of Boar or Wren stays behind.
    begin(Battle::TYPE_LOCAL, {heron});
    EXPECT_EQ(battle.characterArr, (std::vector<FighterPtr>{hero, heron}));
    EXPECT_EQ(markers(), (QStringList{"main_char", "enemy_0"}));
}

TEST_F(LegacyBattleSetUp, PetsFightByTheirNumbers)
{
    battle.initBattle(screen);
    battle.addPet(pet(7, BattleData::SIDE_FRIENDLY));
    EXPECT_THAT(heard(), ElementsAre("pet Fox as a number"));
    EXPECT_EQ(battle.getCharacterById(7), battle.petArr[0]);
    // A pet is kept in petArr alone, yet the lookup by id still finds it; characterArr must not
    // grow when one is added.
    EXPECT_EQ(battle.characterArr.size(), 1u);
}

TEST_F(LegacyBattleSetUp, BuildingsHelpEachClansFighters)
{
    const auto owned = [](int building, int level) { return Value::record({{"id", building}, {"level", level}}); };
    // Looks the id up by its bonus, so the test holds whatever ids the table uses. It gives 0 if
    // no building has that bonus.
    const auto building = [](const char* bonus) {
        for (const ClanData::Building& one : ClanData::BUILDING_DATA)
            if (QString(one.bonusType) == bonus)
                return one.id;
        return 0;
    };
    // Each clan gets a different bonus, CP for the player's and HP for the other, so a bonus given
    // to the wrong side shows at once.
    the<Clan>().buildingData = Value::list({owned(building(ClanData::CLAN_CP_BONUS), 2)});
    the<Clan>().battleBuildingData = Value::list({owned(building(ClanData::CLAN_HP_BONUS), 1)});
    battle.subType = BattleData::SUBTYPE_CLAN;
    const auto theirs = enemy();
    // Read before begin(), because the clan's bonus raises the HP during set-up and the old value
    // is needed for the comparison.
    const unsigned plain = theirs->hp();
    begin(Battle::TYPE_LOCAL, {theirs});
    // The number serves as both id and side. Side 1 must share the hero's bonus and side 2 the
    // enemy's, while side 3 belongs to neither clan and gets nothing.
    for (const unsigned side : {1, 2, 3})
        battle.addPet(pet(int(side), side));

    const auto bonuses = [](const FighterPtr& fighter) { return fighter->getClanEffect().keys(); };
    EXPECT_EQ(bonuses(hero), QStringList{ClanData::CLAN_CP_BONUS});
    EXPECT_EQ(hero->getClanEffect()[ClanData::CLAN_CP_BONUS]["amount"], 60);
    EXPECT_EQ(bonuses(theirs), QStringList{ClanData::CLAN_HP_BONUS});
    EXPECT_GT(theirs->hp(), plain); // and it begins with all of it
    EXPECT_EQ(bonuses(battle.petArr[0]), bonuses(hero));
    EXPECT_EQ(bonuses(battle.petArr[1]), bonuses(theirs));
    EXPECT_TRUE(bonuses(battle.petArr[2]).isEmpty());
}

TEST_F(LegacyBattleSetUp, APlayersPlaceInTheTeamSaysWhereItsScrollsAre)
{
    PvpState& pvp = the<PvpState>();
    // These values stay the same through all the cases below, so only PvpBattleType can change
    // which scroll display is used. The hero is second in team B, and the slot named here is where
    // its figure must stand at the end.
    pvp.PvpMainCharMc = "partyMc_2";
    pvp.PvpPlayerPost = "tournament"; // of the last battle
    pvp.PvpPVMode = 2;
    pvp.PvpTeamA = {1, 2};
    pvp.PvpTeamB = {3, hero->getCharacterId()};
    const struct {
        const char* kind;
        int display; // 0: none
    } cases[] = {{"quickMatch", 1}, {"tournament", 1}, {"private", 2}, {"PVE", 0}};
    // Both displays are put on frame 2 before each start, and only the one in use may go back to
    // frame 1. For "private" display is 2, so place 2 reads 1 and place 1 still reads 2. For "PVE"
    // display is 0, which matches no place, so both stay on 2.
    for (const auto& [kind, display] : cases) {
        SCOPED_TRACE(kind);
        pvp.PvpBattleType = kind;
        const auto scroll = [&](int place) { return screen->clip.numbered("scrollDisplayMc_", place)["scroll_5"]; };
        for (const int place : {1, 2})
            scroll(place).gotoAndStop(2);
        begin(Battle::TYPE_NETWORK, {enemy()});
        for (const int place : {1, 2})
            EXPECT_EQ(scroll(place).currentFrame(), place == display ? 1 : 2);
    }
    EXPECT_EQ(hero->charMc.parent().name(), "partyMc_2");
    EXPECT_TRUE(screen->clip["chatDisplayMc"].isVisible());
    EXPECT_NE(battle.start_battle_time, 0);
}

TEST_F(LegacyBattleSetUp, AMissionMayHoldTheStart)
{
    // Answers the start of the battle with one entry of talk and every other event with an empty
    // value. That single entry is enough to keep the bar from starting.
    struct Script : MissionClip {
        Value getData(unsigned, const QString& event) override
        {
            return event == "BattleStart" ? Value::list({Value::record({{"type", "talk"}})}) : Value();
        }
    };
    the<Mission>().setMission("msn4", std::make_shared<Script>());
    const auto boar = enemy();
    begin(Battle::TYPE_LOCAL, {boar});
    EXPECT_THAT(heard(), Not(Contains("start_atb")));
    // Only the bar is held back: the fighters already have their figures, and a later startATB()
    // sets it going.
    EXPECT_TRUE(boar->charMc);
    the<AgilityBar>().startATB();
    EXPECT_THAT(heard(), Contains("start_atb"));
}

TEST_F(LegacyBattleSetUp, ARematchHealsEveryone)
{
    const auto rival = enemy();
    begin(Battle::TYPE_NETWORK, {rival});
    // HP and the dead flag are separate state, so the test sets both and the reset has to restore
    // both.
    rival->updateHP(-int(rival->hp()));
    rival->isDead = true;
    hero->updateHP(-10);
    battle.round = 4;
    battle.consumablesUsed = 5;
    battle.selectedTarget = rival;
    // Moves the marker away from the start of the bar; without this the check for 0 at the end
    // would prove nothing.
    screen->clip["atbBar.holder.enemy_0"].setX(600);

    battle.resetBattleSetting();
    EXPECT_FALSE(rival->isDead);
    EXPECT_EQ(rival->hp(), rival->maxHP());
    EXPECT_EQ(rival->actor->move, "standby");
    EXPECT_EQ(hero->hp(), hero->maxHP());
    EXPECT_EQ(battle.round + battle.consumablesUsed, 0u);
    EXPECT_FALSE(battle.selectedTarget);
    EXPECT_EQ(screen->clip["atbBar.holder.enemy_0"].x(), 0);
}

// ---- What is around the fighters.

TEST_F(LegacyBattleSetUp, AChosenBackgroundGoesBeforeTheArenas)
{
    // The arena file offers a class for number 3 only, so asking for 4 has to leave the holder
    // without a background.
    auto arena = std::make_shared<movie::Movie>();
    arena->classes["background3"] = sketch::sprite({.className = "background3"});
    loader->known["swf/panels/arena_bg.swf"] = std::make_shared<LoadedMovie>(arena);
    // Loading has to finish before the holder is read. The name and the class name are joined
    // because the loaded sprite is known by its class and the chosen container by its name, so one
    // string tells which of them is there.
    const auto shown = [&](const char* number) {
        battle.syncBackground(number);
        awaitLoads();
        const Clip background = screen->clip["bgHolder"].childAt(0);
        return background.name() + background.className();
    };
    battle.initBattle(screen);
    EXPECT_EQ(shown("4"), "");
    EXPECT_EQ(shown("3"), "background3");

    // Number 3 can still be loaded here, so "fire" shows that a background chosen beforehand wins
    // over the arena's.
    battle.setBattleBg(Clip::container("fire"));
    battle.initBattle(screen);
    EXPECT_EQ(shown("3"), "fire");
    EXPECT_EQ(battle.getBattleBackground().name(), "fire");
}

TEST_F(LegacyBattleSetUp, WordsOfOthersAreShownAsTheyWereSaid)
{
    // Messages arrive as base64 of UTF-8 bytes, so the umlauts also test the decoding.
    const auto say = [&](const QString& words) { battle.onIncomingRoomMessage(words.toUtf8().toBase64()); };
    // Spoken before any battle has begun: it must do no harm, and it is missing from the text
    // checked below.
    say("too soon");
    begin(Battle::TYPE_NETWORK, {enemy()});
    const Clip chat = screen->clip["chatDisplayMc"];
    say("<b>Grüße</b> & all");
    say("bye");
    EXPECT_EQ(chat.text(), "<b>Grüße</b> & all\nbye\n");

    // The log has to stay bounded. Text that still begins with "line " shows that the two earlier
    // messages are gone and that the cut falls at the start of a line, while the newest line is
    // kept.
    for (int line = 0; line < 200; ++line)
        say(QString("line %1").arg(line));
    EXPECT_LT(chat.html().size(), 5200);
    EXPECT_THAT(chat.text().toStdString(), AllOf(testing::StartsWith("line "), EndsWith("line 199\n")));
}

TEST_F(LegacyBattleSetUp, ANewPlayerIsToldWhatToDo)
{
    // Builds the tips by hand with one labelled frame for each topic. The fields need exactly
    // these names, since the tips are written by name.
    const Clip tips = document["tutorialHintMc"].add(
        Clip::of(sketch::sprite({.frames = 2, .labels = {{"attack", 1}, {"charge", 2}}})));
    tips.setName("tutorialTipsMc");
    for (const char* field : {"attack", "useskill", "charge", "run", "skill"})
        tips.add(Clip::textField({.box = {0, 0, 50, 20}})).setName(QString("lbl_tutorial_") + field);
    battle.showTutorialTips("attack");
    // The second call follows without anything between, so it has to change the frame and leave no
    // text in the field for "attack".
    battle.showTutorialTips("charge");
    EXPECT_EQ(tips.currentLabel(), "charge");
    EXPECT_EQ(tips["lbl_tutorial_useskill"].text() + tips["lbl_tutorial_charge"].text(), "text 413text 412");
    EXPECT_EQ(tips["lbl_tutorial_attack"].text(), "");
}

} // namespace
