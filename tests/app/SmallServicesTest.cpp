/*
 * Exercises the small helpers that load movies, dress the player's head and figure, and hand out
 * promotions, in a game that has already entered the village. Loads are asynchronous, so a test
 * starts them, lets them settle and then looks at the clips or at what the callbacks wrote into
 * the shared list.
 */
#include "app/kit/AssetLoads.h"
#include "app/kit/PlayerArt.h"
#include "app/kit/Ranks.h"
#include "support/GameTest.h"

namespace {

class Services : public GameTest {
protected:
    Services() { enterVillage(); }

    const Clip holder = main().loader.add(Clip::container());
    QStringList heard;
};

TEST_F(Services, AFightersMovieArrivesOrItsFailureIsTold)
{
    const auto arrived = [this](const Loaded& loaded) { heard << loaded.path; };
    loadSwf("enemy", "ene_01", arrived);
    // This one fails as well, but was given no failure handler, so it leaves no trace in the list.
    loadSwf("mission", "nowhere", arrived);
    loadSwf("enemy", "nobody", arrived, [this](const Loaded&) { heard << "failed"; });
    settle();
    EXPECT_THAT(heard, testing::UnorderedElementsAre("enemy/ene_01.swf", "failed"));

    heard.clear();
    loadSwf("enemy", "ene_01", arrived);
    // Logging out while the load is under way drops it: neither callback may run afterwards.
    main().logout();
    settle();
    EXPECT_THAT(heard, testing::IsEmpty());
}

TEST_F(Services, HeadsAreDressedWithoutAnybodyKeepingThem)
{
    const Clip heads[]{getPlayerHead(main(), holder), getPlayerHead(main(), holder)};
    settle();
    for (const Clip& head : heads)
        EXPECT_TRUE(head.find("hair.hair") && head.find("face.face"));
}

TEST_F(Services, TheFigureIsDressedAndUnarmedWhateverTheServerSays)
{
    for (const bool refused : {false, true}) {
        // From the second round on the server refuses the character's data. The figure must still
        // be dressed, and no error screen may open.
        if (refused)
            answer("CharacterService.getInfo", Value::record({{"status", 0}}));
        const auto figure = createPlayerMc(main());
        settle();
        holder.add(figure->clip).gotoAndPlay("run");
        wait(200);
        EXPECT_TRUE(figure->clip.find("head.hair.hair"));
        EXPECT_FALSE(figure->clip["weapon"].isVisible());
        EXPECT_FALSE(screen("ErrorManager"));
    }
    EXPECT_EQ(server.calls("CharacterService.getInfo").size(), 2);
}

TEST_F(Services, APromotionSetsTheRankAndOnlyAJouninGetsMaterials)
{
    const Value rewards{"wpn_12", "set_08_%s", "skill_227", "material_06:3", "tokens_50", "token_7"};
    // The %s in a set's name stands for the gender's number.
    const QString set = "set_08_" + QString::number(Character.character_gender);
    const int materials = Character.ownedCount("material_06");
    Character.character_rank = "1";
    Character.account_tokens = 0;

    makeChunin(main(), Value::list());
    EXPECT_EQ(Character.character_rank, "1");
    EXPECT_FALSE(screen("GetReward"));

    makeChunin(main(), rewards);
    EXPECT_EQ(Character.character_rank, "3");
    EXPECT_TRUE(Character.isItemOwned("wpn_12") && Character.isItemOwned(set) && Character.hasSkill("skill_227"));
    EXPECT_EQ(Character.ownedCount("material_06"), materials);
    EXPECT_EQ(at("rewardMC").currentFrame(), 6);

    makeJounin(main(), rewards);
    EXPECT_EQ(Character.character_rank, "5");
    EXPECT_EQ(Character.ownedCount("material_06"), materials + 3);
    // Two promotions at 50 tokens each, counted from 0, make 100. The entry "token_7" adds
    // nothing.
    EXPECT_EQ(text("txt_token"), "100");
}

} // namespace
