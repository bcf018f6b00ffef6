/*
 * Checks the HTML that TooltipData builds for each kind of thing: getItemTooltip looks the id up
 * in the matching game table, takes its words from the language library and fills in numbers from
 * the entry. Some numbers also depend on the main character held by Party, and test mode adds
 * lines about effects. The fixture fills the tables with one or more small entries per kind and
 * lets Labels return keys as words, so the expected strings show which label was asked for. The
 * chakra cost in shownCp is tested apart, on a fighter with buffs and debuffs.
 */
#include "legacy/client/base/CharacterBase.h"
#include "legacy/client/data/TooltipData.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/outside/Libraries.h"
#include "legacy/client/shell/Party.h"
#include "legacy/client/shell/State.h"
#include "legacy/client/shell/Umbravel.h"
#include "legacy/data/AppData.h"
#include "support/Printers.h"

#include <gmock/gmock.h>

namespace {

using namespace legacy;
using testing::HasSubstr;

// Labels read as their keys, in capitals if they are a button's.
struct Labels : LanguageLibrary {
    // Entry 1580 holds the class names and is counted from one: special_class 2 reads as Healer.
    // For any other entry, place 0 is the reward heading and place 5 the line shown for a pet.
    Value txt(int entry) const override
    {
        return entry == 1580 ? Value{"Scout", "Healer"} : Value{"Reward:", "", "", "", "", "A pet"};
    }
    QString titleTxt(const QString& key) const override { return key; }
    QString btnTxt(const QString& key) const override { return key.toUpper(); }
    // An effect with no text gives an empty string, and that makes the tooltip fall back to
    // listing the raw fields.
    QString effectDataTxt(const QString& effect) const override { return effects.value(effect); }

    // Filled by a test after the fixture has handed the library over; this works because both hold
    // the same object.
    QHash<QString, QString> effects;
};

struct LegacyTooltips : testing::Test {
    LegacyTooltips()
    {
        context.the<Outside>().language = labels;
        // Puts name, level and id before the given fields. The id is the name, not the key of the
        // table.
        const auto thing = [](const char* name, std::vector<Value::Field> more) {
            more.insert(more.begin(), {{"name", name}, {"level", 7}, {"id", name}});
            return Value::recordOf(more);
        };
        // Bald has no description, and a hairstyle shows nothing else, so its tooltip is empty.
        tables.HAIR_DATA =
            Value::record({{"bun", thing("Bun", {{"description", "A bun"}})}, {"bald", thing("Bald", {})}});
        tables.BODY_SET_BOY.set("coat", thing("Coat", {{"description", "Warm"}}));
        tables.WEAPON_DATA.set("stick", thing("Stick", {{"damage", 12}}));
        tables.BACK_ITEM_DATA.set("bag", thing("Bag", {}));
        tables.ACCESSORY_DATA.set("ring", thing("Ring", {{"description", "+1"}}));
        tables.ITEM_DATA.set("tea", thing("Tea", {{"description", "Hot"}}));
        tables.ESSENCE_DATA.set("dew", thing("Dew", {}));
        tables.MATERIAL_DATA.set("peat", thing("Peat", {{"description", "Wet"}}));
        tables.CURRENCY_DATA.set("egg", thing("Egg", {{"description", "Blue"}}));
        // The test asks for this pet as Hare, so it is found by its name or id and not by its key
        // pet3.
        tables.PET_DATA.set("pet3", thing("Hare", {{"description", "Fast"}}));
        // Damage is shown for all hits together and rounded: 100.5 times 3 is 301.5, shown as 302.
        // The type lightning is labelled THUNDER.
        tables.SKILL_DATA.set("skill3", thing("Gust", {{"type", "lightning"},
                                                       {"cp", 30},
                                                       {"damage", 100.5},
                                                       {"skill_hit_num", 3},
                                                       {"cooldown", 4},
                                                       {"description", "Blows"}}));
        // An unknown type leaves the brackets empty. The heal effect turns the red damage line
        // into a green heal line with the same amount, 50 times 1, and without a description the
        // text ends at the cooldown.
        tables.SKILL_DATA.set("skill4", thing("Balm", {{"type", "odd"},
                                                       {"cp", 30},
                                                       {"damage", 50},
                                                       {"skill_hit_num", 1},
                                                       {"cooldown", 4},
                                                       {"effect", Value::record({{"type", "heal"}})}}));
        // There is one mark too many on purpose: only the first two are filled, so the third stays
        // in the text as it stands.
        tables.SKILL_DATA.set("skill2000", thing("Watch", {{"special_class", 2},
                                                           {"description", "[valamount] [valamount] [valamount]"}}));
    }

    // Must come before the references below, which are taken from it as the members are
    // initialised in order.
    Context context;
    GameTables& tables = context.the<GameTables>();
    TooltipData& tooltips = context.the<TooltipData>();
    const std::shared_ptr<Labels> labels = std::make_shared<Labels>();
};

TEST_F(LegacyTooltips, EveryKindOfThingIsDescribed)
{
    // With extra text, the details give way to the name and a green note. Hair ignores the extra,
    // a pet shows its own line in place of it, and a skill shows it without the reward heading. An
    // unknown id, such as spoon, or an unknown kind, such as meal, gives an empty text.
    const struct {
        const char *kind, *id, *text, *withExtra;
    } cases[] = {
        {"hair", "bun", "<b>A bun</b><br>(hairstyle)", "<b>A bun</b><br>(hairstyle)"},
        {"hair", "bald", "", ""},
        {"set", "coat", "<b>Coat</b><br>(clothing_tooltip)<br><br>level: 7<br><br>Warm",
         "<b>Coat</b><br><br><font color='#00FF99'>Reward:<br>more</font>"},
        {"wpn", "stick", "<b>Stick</b><br>(weapon)<br><br>level: 7<br><font color='#FF0000'>damage: 12</font>",
         "<b>Stick</b><br><br><font color='#00FF99'>Reward:<br>more</font>"},
        {"backitem", "bag", "<b>Bag</b><br>(BACK_ITEM_BTN)<br><br>level: 7<br><br>effect: -",
         "<b>Bag</b><br><br><font color='#00FF99'>Reward:<br>more</font>"},
        {"accessory", "ring", "<b>Ring</b><br>(Accessories)<br><br>level: 7<br><br>effect: +1",
         "<b>Ring</b><br><br><font color='#00FF99'>Reward:<br>more</font>"},
        {"item", "tea", "<b>Tea</b><br>(item)<br><br>level: 7<br><br>Hot",
         "<b>Tea</b><br><br><font color='#00FF99'>Reward:<br>more</font>"},
        {"essence", "dew", "<b>Dew</b><br>(diduv_essence)",
         "<b>Dew</b><br><br><font color='#00FF99'>Reward:<br>more</font>"},
        {"material", "peat", "<b>Peat</b><br>(material)<br><br>Wet",
         "<b>Peat</b><br><br><font color='#00FF99'>Reward:<br>more</font>"},
        {"currency", "egg", "<b>Egg</b><br><br>Blue", "<b>Egg</b><br><br><font color='#00FF99'>Reward:<br>more</font>"},
        {"pet", "Hare", "<b>Hare</b><br>(pet)<br><br>Fast", "<b>Hare</b><br><br><font color='#00FF99'>A pet"},
        {"skill", "skill3",
         "<b>Gust</b><br>(THUNDER)<br><br>level: 7<br><font color='#0000FF'>chakra: 30</font>"
         "<br><font color='#FF0000'>damage: 302</font><br>cooldown: 4<br><br>Blows",
         "<b>Gust</b><br><br><font color='#00FF99'>more"},
        {"skill", "skill4",
         "<b>Balm</b><br>()<br><br>level: 7<br><font color='#0000FF'>chakra: 30</font>"
         "<br><font color='#00FF00'>heal: 50</font><br>cooldown: 4",
         "<b>Balm</b><br><br><font color='#00FF99'>more"},
        {"skill_class", "skill2000", "<b>Watch</b><br>(Healer)<br><br>1000 1000 [valamount]",
         "<b>Watch</b><br><br><font color='#00FF99'>Reward:<br>more</font>"},
        {"wpn", "spoon", "", ""},
        {"meal", "tea", "", ""},
    };
    for (const auto& [kind, id, text, withExtra] : cases) {
        EXPECT_EQ(tooltips.getItemTooltip(kind, id), text) << kind;
        EXPECT_EQ(tooltips.getItemTooltip(kind, id, "more"), withExtra) << kind;
    }
}

// Every result agrees with a percentage of the base cost of 35, with halves rounded up, and not
// with percentages applied one after another.
TEST_F(LegacyTooltips, ASkillCostsWhatEffectsMakeOfIt)
{
    const Value skill = Value::record({{"cp", 35}});
    // cube_illusion gives 140 percent, 49, but skill_341 at 150 takes its place: 52.5, shown as
    // 53. bl_extra_cp_use changes nothing alone and adds another 35 beside skill_341, making 70.
    // Buffs start from 35 again: saving 20 percent gives 28 and not 56, and a reduction of 50
    // percent overrides that with 17.5, shown as 18.
    const struct {
        std::vector<std::pair<const char*, double>> debuffs, buffs;
        double cp;
    } cases[] = {
        {{}, {}, 35},
        {{{"cube_illusion", 0}}, {}, 49},
        {{{"cube_illusion", 0}, {"skill_341", 150}}, {}, 53},
        {{{"skill_341", 70}}, {}, 25}, // 24.5
        {{{"bl_extra_cp_use", 0}}, {}, 35},
        {{{"skill_341", 100}, {"bl_extra_cp_use", 0}}, {}, 70},
        {{{"skill_341", 100}, {"bl_extra_cp_use", 0}}, {{"pet_save_cp", 20}}, 28},
        {{{"cube_illusion", 0}}, {{"pet_save_cp", 20}, {"reduce_cp_require", 50}}, 18},
    };
    for (const auto& [debuffs, buffs, cp] : cases) {
        // A new fighter for each case, since effects would otherwise pile up from one to the next.
        CharacterBase fighter(context);
        for (const auto& [type, amount] : debuffs)
            fighter.setBattleDebuff(Value::record({{"type", type}, {"duration", 2}, {"amount", amount}}));
        for (const auto& [type, amount] : buffs)
            fighter.setBattleBuff(Value::record({{"type", type}, {"duration", 2}, {"amount", amount}}));
        EXPECT_EQ(TooltipData::shownCp(skill, fighter), cp);
    }
}

// Traces each kind of mark through one effect record, then the same skill as a passive one.
TEST_F(LegacyTooltips, ASageSkillFillsEveryPlaceInItsText)
{
    Value skill = Value::record({{"name", "Calm"}, {"senjutsu_type", 1}, {"cooldown", 5}});
    // The first mark is written twice to show that here, unlike in a class skill's text, every
    // occurrence is filled. [valreqAMOUNT_1] has no requirement behind it and stays in the text.
    skill.set("tooltip", "[valAMOUNT_1] [valAMOUNT_1] [val100minusAMOUNT_1] [val100plusAMOUNT_1] [valTURN_1] "
                         "[valCHANCETOHIT_2] [valreqAMOUNT_3] [valreqAMOUNT_1] [valDAMAGE] [valLEVEL]");
    // The amount -20 loses its sign when shown alone, giving 20, but keeps it in the sums: 100
    // minus it is 120 and 100 plus it is 80. A duration of 1 shows as 0 turns. From "a|b|c|-9|d"
    // the fourth part is taken, again without its sign, giving 9. A damage of 0 reads as a dash in
    // the damage line but as 0 in the text.
    skill.set("effect", Value{Value::record({{"skill_damage", 0},
                                             {"skill_sp", 40},
                                             {"skill_level", 2},
                                             {"effect_amount_1", -20},
                                             {"duration_1", 1},
                                             {"effect_chancetohit_2", 35},
                                             {"effect_requirement_3", "a|b|c|-9|d"}})});
    tables.SENJUTSU_SKILL_DATA.set("senjutsu_skill3001", skill);
    const auto tooltip = [&] { return tooltips.getItemTooltip("senjutsu", "senjutsu_skill3001"); };
    EXPECT_EQ(tooltip(), "<font size='13'><b>Calm</b><br><br><font color='#FF0000'>damage: -</font>"
                         "<br><font color='#FF5300'>sp: 40</font><br><font color='#CC9900'>cooldown: 5</font>"
                         "<br>20 20 120 80 0 35 9 [valreqAMOUNT_1] 0 2</font>");
    // The table shares this record, so the change reaches the tooltip without setting the entry
    // again. Type 0 makes the skill passive, and then sp and cooldown are dashes although the
    // record still has both numbers.
    skill.set("senjutsu_type", 0);
    skill.set("tooltip", "");
    EXPECT_EQ(tooltip(), "<font size='13'><b>Calm</b><br><font color='#CC9900'>(passive skill)</font>"
                         "<br><br><font color='#FF0000'>damage: -</font><br><font color='#FF5300'>sp: -</font>"
                         "<br><font color='#CC9900'>cooldown: -</font></font>");
}

TEST_F(LegacyTooltips, SomeDependOnWhoReadsThem)
{
    // Only the name differs from the boy's coat, which is enough to tell which table was used.
    tables.BODY_SET_GIRL.set("coat", Value::record({{"name", "Wide coat"}}));
    tables.SKILL_DATA.set("skill2004", Value::record({{"name", "Ward"}, {"description", "[valamount]"}}));
    tables.SENJUTSU_SKILL_DATA.set(
        "senjutsu_skill3000",
        Value::record({{"name", "Awe"}, {"senjutsu_type", 1}, {"effect", Value{Value::record()}}}));
    // The expected pieces keep the characters around the number, so that 700 cannot match inside a
    // longer one. From level 55 to 85 the amounts rise from 1000 to 2750 and from 700 to 2300, and
    // the sp goes from a dash to 1200. Gender 1 reads the coat from the girls' table.
    const struct {
        int level, gender;
        const char *coat, *watch, *ward, *sp;
    } cases[] = {{55, 0, ">Coat<", ">1000 ", ">700", ": -<"}, {85, 1, ">Wide coat<", ">2750 ", ">2300", ": 1200<"}};
    for (const auto& [level, gender, coat, watch, ward, sp] : cases) {
        DBCharacter reader;
        reader.set(DBCharacterData::LEVEL, level);
        reader.set(DBCharacterData::GENDER, gender);
        // The tooltips take no reader as an argument; they ask Party, so this has to be set before
        // they are built.
        context.the<Party>().setMainChar(reader);
        EXPECT_TRUE(tooltips.getItemTooltip("set", "coat").contains(coat));
        EXPECT_TRUE(tooltips.getItemTooltip("skill_class", "skill2000").contains(watch));
        EXPECT_TRUE(tooltips.getItemTooltip("skill_class", "skill2004").contains(ward));
        EXPECT_TRUE(tooltips.getItemTooltip("senjutsu", "senjutsu_skill3000").contains(sp));
    }
}

TEST_F(LegacyTooltips, ATestRunListsWhatGearDoes)
{
    AppData::lang = AppData::EN;
    // The amount is marked twice, but only the first is filled. [100-amount] uses the amount
    // without its sign, so -20 and 20 both give 80, and a duration of 3 shows as 2.
    labels->effects["dodge"] = "[chance]%: [increase] by [amount], not [amount] [up], [100-amount] for [duration]";
    const auto effect = [](const char* type, int amount) {
        return Value::record({{"type", type}, {"amount", amount}, {"chance", 5}, {"duration", 3}});
    };
    // The sign of the amount chooses between decrease in red and increase in blue. hum has no text
    // among the labels, so its fields are listed as they are.
    tables.WEAPON_DATA["stick"].set("effect", Value{effect("dodge", -20), effect("dodge", 20), effect("hum", 1)});
    // Taken before test mode is on, so that its length can cut the common beginning off the longer
    // tooltip.
    const QString plain = tooltips.getItemTooltip("wpn", "stick");
    context.the<Umbravel>().isTestMode = true;
    EXPECT_EQ(tooltips.getItemTooltip("wpn", "stick").mid(plain.size()),
              "<br><br><font color='#FF0000'>5%: decrease by 20, not [amount] , 80 for 2</font>"
              "<br><font color='#0000FF'>5%: increase by 20, not [amount] , 80 for 2</font>"
              "<br>[type::hum, amount::1, chance::5, duration::3]");
    // [up] is dropped in English but becomes a word in Chinese, where the direction is translated
    // too.
    AppData::lang = AppData::ZH;
    EXPECT_TRUE(tooltips.getItemTooltip("wpn", "stick").contains("5%: 減少 by 20, not [amount] 下降, 80"));
}

TEST_F(LegacyTooltips, WhatIsStillInDevelopmentHasNone)
{
    tables.ITEM_DATA["tea"].set("development", 1);
    // A null string, which is stricter than the empty text expected for unknown things.
    EXPECT_TRUE(tooltips.getItemTooltip("item", "tea").isNull());
}

} // namespace
