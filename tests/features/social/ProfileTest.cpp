#include "SocialTest.h"
#include "Storage/GearBuffs.h"
#include "app/kit/FriendProfile.h"
#include "features/social/ProfileStats.h"
#include "platform/data/Json.h"

#include <QClipboard>
#include <QGuiApplication>

using testing::HasSubstr;

namespace {

class PublicProfile : public SocialTest {
protected:
    void look(const Value& id)
    {
        openFriendProfile(main(), id);
        settle();
    }

    Value recordOf(const QString& name)
    {
        Value record;
        main().service("CharacterService.getInfo", asPlayer(characterId(name)),
                       [&](const Value& got) { record = got; });
        settle();
        return record;
    }
};

TEST_F(PublicProfile, TheStatsFollowFromTheRecordAlone)
{
    WeaponBuffs.constructData(*json::read(R"([
        {"id": "pools", "effects": [{"effect": "max_hp_increase", "amount": 10, "calc_type": "percent"},
                                    {"effect": "max_hp_increase", "amount": 100.9, "calc_type": "number"}]},
        {"id": "bare", "effects": [{"effect": "max_cp_decrease", "amount": 5}, {"effect": "increase_agility", "amount": 5},
                                   {"effect": "critical_increase", "amount": 10, "calc_type": "percent"}]},
        {"id": "lead", "effects": [{"effect": "agility_decrease", "amount": 150, "calc_type": "percent"}]}])"));
    const struct {
        int level, earth, water, wind, lightning;
        const char *talents, *sage, *weapon, *stats;
    } cases[]{{50, 10, 20, 15, 5, "skill_1003:5,skill_1052:3", "", "", "2646 2660 78 7.0 11.0 8.0 0.0"},
              {50, 10, 20, 15, 5, "skill_1003:5,skill_1052:3", "", "pools", "3010 2660 78 7.0 11.0 8.0 0.0"},
              {50, 10, 20, 15, 5, "", "", "bare", "2360 2527 79 7.0 11.0 8.0 0.0"},
              {10, 2, 4, 3, 1, "skill_1051:3,skill_1102:10,skill_1061:2,skill_1006:4,skill_1010:10", "skill_3001:10",
               "", "582 696 22 5.4 10.2 5.6 4.0"},
              {1, 0, 0, 0, 0, "skill_1006:2,skill_1006:11,skill_1046:11,skill_3001:5", "", "lead",
               "100 100 -5 5.0 16.0 0.0 2.0"},
              {1, 0, 0, 0, 0, "skill_1046:5,skill_1046:1,skill_1009:10", "", "", "650 100 10 10.0 5.0 0.0 0.0"}};
    for (const auto& each : cases) {
        const ProfileStats stats(Value::record(
            {{"character_data", Value::record({{"character_level", each.level}})},
             {"character_points", Value::record({{"atrrib_earth", each.earth},
                                                 {"atrrib_water", each.water},
                                                 {"atrrib_wind", each.wind},
                                                 {"atrrib_lightning", each.lightning}})},
             {"character_sets", Value::record({{"weapon", each.weapon}})},
             {"character_inventory",
              Value::record({{"char_talent_skills", each.talents}, {"char_senjutsu_skills", each.sage}})}}));
        QStringList shown;
        for (const char* kind : {"hp", "cp", "agility", "critical", "dodge", "purify", "accuracy"})
            shown << stats.calculate_stats_with_data(kind).toString();
        EXPECT_EQ(shown.join(' '), each.stats);
    }
}

TEST_F(PublicProfile, AStrangerIsAskedAFriendLetGoAndOneselfNeither)
{
    enterVillage();
    open("Panels.UI_Profile");
    server.breakConnection("CharacterService.setPoints"); // which nobody has changed
    click("btn_viewAsFriend");
    EXPECT_EQ(text("profileTitle"), "Heron's Profile");
    EXPECT_FALSE(shown("btn_AddFriend") || shown("btn_unfriend"));
    click("txt_id");
    EXPECT_EQ(QGuiApplication::clipboard()->text(), "1");
    click("btn_close");

    look(characterId("Nib"));
    click("btn_AddFriend");
    click("btn_AddFriend");
    EXPECT_EQ(lastTold(), "Nib is your friend already.");
    click("btn_close");

    look(QString::number(characterId("Nib")));
    click("btn_unfriend");
    EXPECT_EQ(text("txtMc.txt"), "Are you sure want to unfriend Nib?");
    click("btn_confirm");
    EXPECT_FALSE(screen("Panels.UI_Friend_Profile"));
    EXPECT_FALSE(recordOf("Nib").has("friend"));

    look(9999);
    EXPECT_THAT(told(), testing::Contains("There is no such character."));
}

TEST_F(PublicProfile, AnOddRecordIsShownAsFarAsItGoes)
{
    enterVillage();
    Value record = recordOf("Bittern");
    record["character_data"].set("character_xp", 1e12).set("character_class", nullptr);
    record["character_data"].set("character_level", 59).set("character_rank", 6);
    record["character_sets"].set("skills", "skill_01,skill_06,skill_none,skill_01").set("back_item", "back_00");
    const QString banner = main().serverUrl("/assets/banners/hunt-poster.png");
    record.set("clan", Value::record({{"id", 3}, {"name", "<b>Reeds"}, {"banner", banner}}));
    server.answer("CharacterService.getInfo", record);
    server.answer("Achievement.getTitle", reply(1, {{"title", "Punctual"}}));
    look(6);

    EXPECT_EQ(text("achTitleText"), "« Punctual »");
    EXPECT_EQ(at("xpBar").scaleX(), 1);
    EXPECT_FALSE(shown("classMC"));
    EXPECT_EQ(at("skill_2.iconHolder").childCount() + at("skill_4.iconHolder").childCount(), 1);
    EXPECT_EQ(tooltipOf("clanLogoHolder"), "[3] <b>Reeds");

    click("btn_detail");
    click("detailMC.closeBtn");
    click("btn_detail");
    EXPECT_FALSE(shown("detailMC.item2"));
    EXPECT_THAT(tooltipOf("detailMC.item1").toStdString(), HasSubstr("(Clothes)"));
    EXPECT_THAT(tooltipOf("detailMC.item5").toStdString(), HasSubstr("Level 100"));
    hover("detailMC.closeBtn");
    wait(1000);
    EXPECT_FALSE(main().tooltip().clip.isShown());
}

} // namespace
