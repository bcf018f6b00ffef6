#include "app/kit/AssetLoads.h"
#include "app/kit/PlayerArt.h"
#include "app/kit/Ranks.h"
#include "support/GameTest.h"

#include "Storage/SkillLibrary.h"

using testing::ElementsAre;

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
    loadEnemySWF("ene_01", arrived);
    loadNpcSWF("npc_1", arrived);
    loadSkillSWF("skill_01", arrived);
    loadPetSWF("pet_01", arrived);
    loadSwf("mission", "nowhere", arrived);
    loadEnemySWF("nobody", arrived, [this](const Loaded&) { heard << "failed"; });
    settle();
    EXPECT_THAT(heard, testing::UnorderedElementsAre("enemy/ene_01.swf", "npcs/npc_1.swf", "skills/skill_01.swf",
                                                     "pets/pet_01.swf", "failed"));

    heard.clear();
    loadEnemySWF("ene_01", arrived);
    main().logout();
    settle();
    EXPECT_THAT(heard, testing::IsEmpty());
}

TEST_F(Services, ABatchOfSkillsAnswersItsLastCallerOnce)
{
    loadSkillSWF2({"skill_01"}, [this](const auto&) { heard << "replaced"; });
    loadSkillSWF2({"skill_227", "skill_269"}, [this](const auto& all) { heard << QString::number(all.size()); });
    settle();
    LoadQueue::named("etc").add({"skills/skill_01.swf"});
    settle();
    EXPECT_THAT(heard, ElementsAre("3"));
}

TEST_F(Services, ASkillsIconReplacesWhatTheHolderHolds)
{
    const Clip name = Clip::textField({});
    getSkillAnimation("skill_01", holder);
    settle();
    EXPECT_GT(holder.childAt(0).totalFrames(), 1);

    getSkillIcon("skill_227", holder, name);
    EXPECT_EQ(name.text(), SkillLibrary.getSkillInfo("skill_227")["skill_name"].toString());
    settle();
    ASSERT_EQ(holder.childCount(), 1);
    EXPECT_EQ(holder.childAt(0).name(), "icon");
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
    EXPECT_EQ(text("txt_token"), "100");
}

} // namespace
