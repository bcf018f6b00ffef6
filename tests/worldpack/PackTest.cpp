// worldpack on a world of a few records.
#include "worldpack/Pack.h"

#include "platform/data/Bytes.h"
#include "platform/data/Json.h"
#include "platform/io/Files.h"
#include "support/Checkout.h"
#include "support/Printers.h"
#include "worldpack/Curve.h"

#include <QTemporaryDir>
#include <gmock/gmock.h>

using namespace worldpack;

namespace {

// The result is taken without a check, so the text must be well-formed JSON.
Value parsed(const QByteArray& text)
{
    return *json::read(text);
}

// Writes a small source folder for each test, which then adds the few records it is about.
// expanded() turns the folder into tables or into an error. Nothing passes from one test to the
// next, as each has its own temporary folder.
class SmallWorld : public testing::Test {
protected:
    void SetUp() override
    {
        // The "#" in "says" is where the amount goes, and a name in braces takes a number of that
        // name. "comesLast" and "takes" are rules for whoever uses the effect, and the test of
        // mistakes breaks both.
        put("effects/battle/all.json", R"([
            {"id": "burn", "name": "Burn", "type": "Debuff", "says": "burns for # HP a turn"},
            {"id": "sleep", "type": "Debuff", "says": "asleep", "comesLast": true},
            {"id": "shield", "says": "a shield of # HP", "takes": "number"},
            {"id": "revive_teammates", "says": "friends get up with {revive_prc}% HP"}])");
        put("effects/gear.json", R"([{"id": "inflict_burn", "type": "Debuff", "says": "burns for # HP a turn"}])");
        put("effects/stats.json", R"([{"id": "dodge", "says": "+#% dodge"}])");
        // "hit" lists the frames at which the effect strikes, and the number in "pose" is the
        // effect's frame at which the figure's own blow should land.
        put("art/effects/effects.json", R"({"effects": {
            "fire_column": {"at": "target", "frames": 40, "hit": [15, 22, 29], "pose": ["cast", 11]},
            "combo": {"at": "target", "frames": 30, "hit": [20], "pose": ["slash", 20]}}})");
        put("art/figures/creatures.svg", R"(<g id="hook_rat" data-build="beast"/>)");
        put("art/figures/poses.json", R"({"own": {"hook_rat": {"standby": {"frames": 10}}}, "builds": {
            "human": {"poses": {"cast": {"frames": 50, "hit": [27]}, "slash": {"label": "attack_01"}, "dodge": {"frames": 24}}},
            "beast": {"poses": {"standby": {"frames": 40}, "attack": {"frames": 36, "hit": [15]}}}}})");
        // These files hold nothing the tests need, but they are there as empty lists so that the
        // folder is complete.
        for (const char* path : {"people.json", "pets.json", "poses.json", "squads.json"})
            put(path, "[]");
        put("backgrounds.json", R"([{"id": "mission_1", "place": "harbour"}])");

        // Round numbers, so that tuning the game breaks no test.
        Value curve = *json::readFile(inCheckout("world/curve.json"));
        // Damage runs from 0 at level 0 to 1000 at level 100, so level 10 gives 100. The price has
        // a single point and is 1000 at all levels.
        curve["byLevel"].set("skillDamage", parsed(R"({"0": 0, "100": 1000})")).set("price", parsed(R"({"1": 1000})"));
        curve["byName"]
            .set("power", parsed(R"({"none": 0, "plain": 1, "heavy": 2})"))
            .set("aim", parsed(R"({"one": 1, "all": 0.5, "self": 0, "team": 0})"));
        curve["byName"]["priceOfKind"].set("skill", 2);
        curve["byName"]["shop"].set("tokens", 100);
        put("curve.json", json::write(curve));
    }

    // Paths are relative to the temporary folder. Tests put files into folders such as "items"
    // without making them first, so write has to create them.
    void put(const QString& path, const QByteArray& content) { files::write(folder.filePath(path), content); }
    Result<Pack> expanded() const { return expand(folder.path(), folder.filePath("art")); }

    // Qt deletes the folder and all it holds when the fixture goes, including what a test wrote to
    // "out".
    QTemporaryDir folder;
};

TEST_F(SmallWorld, ASkillGetsItsNumbersEffectsWordsAndRanks)
{
    // One record describes three skills: skill_1 itself and the two ranks after it. The range 2..6
    // is spread over the three, so burn gets 2, 4 and 6.
    put("skills/fire.json",
        R"([{"id": "skill_1", "name": "Toast", "text": "Crisp.", "level": 10, "aim": "all", "power": "heavy",
        "hits": 2, "does": ["burn 2..6% for 3 chance 40", "shield 1.5x", "burn 5 self"], "picture": "fire-bolt", "effect": "fire_column",
        "ranks": ["skill_2", "skill_3"]}])");
    const auto pack = expanded();
    ASSERT_TRUE(pack) << pack.error().toStdString();

    const Value first = pack->tables["skills"][0];
    // Level 10 gives 100, heavy doubles it, aiming at all halves it, and the two hits share the
    // rest: 100 * 2 * 0.5 / 2 = 50.
    EXPECT_EQ(first["damage"], Value(50));
    // The base price of 1000 is doubled for a skill.
    EXPECT_EQ(first["price_gold"], Value(2000));
    // The cast lands its blow at frame 27 and the effect expects it at 11, hence the wait of 27 -
    // 11 = 16. The first two of the three drawn hits are used. Counted from frame 10, as in the
    // rat's attack below, they fall at 10 + 16 + 15 - 1 = 40 and 10 + 16 + 22 - 1 = 47.
    EXPECT_EQ(first["anims"]["hit"], Value({40, 47})); // the effect waits 16 frames for the pose
    // The sentence sorts the effects by whom they reach, not by their order in "does". The shield
    // goes to the user without being told to. Its 1.5x becomes 150, so it is a multiple of 100 and
    // not of the 50 that one hit does.
    EXPECT_EQ(first["description"].toString(),
              "Crisp.\nStrikes all enemies 2 times, and each hit does this. Each enemy: burns for 2% HP a turn "
              "for 3 turns (40% chance). Self: a shield of 150 HP; burns for 5 HP a turn.");
    EXPECT_EQ(pack->tables["skill-effect"][0]["skill_effect"][0],
              parsed(R"({"effect": "burn", "effect_name": "Burn", "type": "Debuff", "calc_type": "percent", "amount": 2,
                         "reduce_type": "MAX", "duration": 3, "chance": 40, "target": "enemy", "multi_hit": true, "passive": false})"));

    // The second rank is built from the first: its name gets a "II" and its damage doubles. It
    // costs tokens instead of gold, 2000 / 100 = 20.
    const Value second = pack->tables["skills"][1];
    EXPECT_EQ(second["name"], Value("Toast II"));
    EXPECT_EQ(second["damage"], Value(100));
    EXPECT_EQ(second["price_gold"], Value(0));
    EXPECT_EQ(second["price_tokens"], Value(20));
    EXPECT_EQ(pack->tables["skill-effect"][1]["skill_effect"][0]["amount"], Value(4));
    EXPECT_EQ(pack->tables["skill-effect"][2]["skill_effect"][0]["amount"], Value(6));
}

TEST_F(SmallWorld, ATalentGrowsOverTenLevels)
{
    // Numbers can be given as a range or as a list with one value for each level. The names under
    // "numbers" fill the braces in "says".
    put("talents/tea.json", R"({"name": "Tea", "text": "Hot.", "type": "secret", "picture": "poison", "skills": [
        {"id": "skill_1", "name": "Sip", "text": "Ah.", "picture": "poison", "does": ["dodge 1..10"],
         "numbers": {"chance": [1, 1, 2, 3, 5, 8, 13, 21, 34, 55], "amount": "10..100"}, "outrolls": "chance",
         "says": "Heals {amount} HP ({chance}% chance)."}]})");
    const auto pack = expanded();
    ASSERT_TRUE(pack) << pack.error().toStdString();

    // The ten levels become ten rows, so index 6 is level 7, which is also the end of its id.
    // There 1..10 gives 7 and 10..100 gives 70.
    const Value seventh = pack->tables["talents"][6];
    EXPECT_EQ(seventh["id"], Value("skill_1:7"));
    EXPECT_EQ(seventh["skill_cooldown"], Value(0));
    EXPECT_EQ(seventh["amount"], Value(70));
    // The seventh value in the list is 13. "outrolls" raises the stored number by one, and the
    // words for the player keep the 13.
    EXPECT_EQ(seventh["chance"], Value(14)); // it must be above the roll
    EXPECT_EQ(seventh["passive_stats"], parsed(R"([{"field": "dodge", "calc": "number", "amount": 7}])"));
    EXPECT_EQ(seventh["talent_skill_description"].toString(), "Ah.\n+7% dodge. Heals 70 HP (13% chance).");
}

TEST_F(SmallWorld, AnEnemyStrikesWhenItsPoseAndItsEffectDo)
{
    // The second rat takes all it does not state from the first, including the attack. The first
    // states no health and so has 0 hp; the second is only expected to have more than that, as the
    // exact number depends on the real curve.
    put("enemies/rats.json", R"([
        {"id": "ene_1", "name": "Rat", "text": "Small.", "level": 1, "picture": "hook_rat", "attacks": [{"name": "Nip", "effect": "combo"}]},
        {"id": "ene_2", "like": "ene_1", "name": "Big Rat", "health": 2}])");
    const auto pack = expanded();
    ASSERT_TRUE(pack) << pack.error().toStdString();

    const Value big = pack->tables["enemy"][1];
    EXPECT_EQ(pack->tables["enemy"][0]["hp"], Value(0));
    EXPECT_GT(big["hp"].toInt(), 0);
    // The attack begins at frame 10 and its effect strikes on its 20th frame, which is 29. The
    // pose starts 20 - 15 = 5 frames later, at 15, and lands its blow on its own 15th frame, which
    // is 29 again. So both strike together.
    EXPECT_EQ(big["attacks"][0]["anims"]["hit"], Value::list({29}));
    EXPECT_EQ(big["art"]["sections"][1], parsed(R"({"label": "attack_01", "pose": "attack", "effect": "combo",
        "first": 10, "effectStart": 10, "poseStart": 15, "last": 51})"));
    // The beast build lists no dodge. The section is as long as the human one: 24 frames from 52
    // end at 75.
    EXPECT_EQ(big["art"]["sections"][2], parsed(R"({"label": "dodge", "pose": "dodge", "first": 52, "last": 75})"));
}

TEST_F(SmallWorld, ACleverEnemyKnowsItsCombosAndWhatReachesItsTeam)
{
    // A second file in the same folder adds to the battle effects of all.json, so a test can bring
    // its own without touching the shared ones.
    put("effects/battle/more.json", R"([{"id": "heal", "type": "Buff", "says": "heals # HP"}])");
    put("enemies/rats.json", R"([
        {"id": "ene_1", "name": "Rat", "text": "Sly.", "level": 1, "picture": "hook_rat", "clever": true, "temper": "healer",
         "attacks": [{"name": "Nip", "effect": "combo", "then": "Lick"},
                     {"name": "Lick", "effect": "combo", "aim": "team", "does": ["heal 5%"]}]}])");
    const auto pack = expanded();
    ASSERT_TRUE(pack) << pack.error().toStdString();

    const Value rat = pack->tables["enemy"][0];
    EXPECT_EQ(rat["ai_personality"], Value("healer"));
    EXPECT_EQ(rat["combo_skill"], Value(true));
    // "then" names the next attack, and the table holds its index: "Lick" is the second, so 1.
    EXPECT_EQ(rat["attacks"][0]["next_skill"], Value(1));
    // A strike at one target has no such key at all, which is not the same as a key that says
    // false.
    EXPECT_FALSE(rat["attacks"][0].has("is_aoe"));
    EXPECT_EQ(rat["attacks"][1]["is_aoe"], Value(true));
    // The source gives the attack no type. It follows from what the attack does, here a heal for
    // the team.
    EXPECT_EQ(rat["attacks"][1]["type"], Value("heal"));
}

TEST_F(SmallWorld, WritesTablesPackedAndRulesPlain)
{
    put("items/sets.json", R"([{"id": "set_1", "name": "Coat", "text": "Warm.", "level": 1, "picture": "set_04"}])");
    put("rules/start.json", R"({"about": ["The first coat."], "wears": "set_1_%s"})");
    // A leftover from an earlier run: writing must remove rule files that the pack no longer has.
    put("out/rules/deleted.json", "{}");
    const auto pack = expanded();
    ASSERT_TRUE(pack) << pack.error().toStdString();
    ASSERT_TRUE(write(*pack, folder.filePath("out")));

    // The tables are written compressed, so they have to be inflated before they can be read as
    // JSON, while the rules below are read as they are.
    const Value items = parsed(*bytes::inflate(*files::read(folder.filePath("out/game_data/library.bin"))));
    EXPECT_EQ(items[1]["id"], Value("set_1_1"));
    EXPECT_EQ(items[1]["art"]["picture"], Value("set_04_1"));
    // "about" is a note for those who edit the source and must not reach the game's files. The
    // "%s" stays for the game to fill in.
    EXPECT_EQ(*json::readFile(folder.filePath("out/rules/start.json")), parsed(R"({"wears": "set_1_%s"})"));
    EXPECT_FALSE(QFile::exists(folder.filePath("out/rules/deleted.json")));
    // The target here is a plain file where a folder is needed, so writing must report failure.
    EXPECT_FALSE(write(*pack, folder.filePath("curve.json")));
}

TEST_F(SmallWorld, AMistakeNamesItsFileAndRecord)
{
    // The record is left without its closing brace so that each case can add the one key it is
    // about and then close it.
    const QByteArray weapon = R"({"id": "wpn_1", "name": "Stick", "text": "Long.", "level": 1, "picture": "wpn_09")";
    // This one stops in the middle of its first attack, so a case has to close the attack, the
    // list, the rat and the file.
    const QByteArray rat =
        R"([{"id": "ene_1", "name": "Rat", "text": "Small.", "level": 1, "picture": "hook_rat", "attacks": [{"name": "Nip", )";
    const QByteArray errand = R"([{"id": "msn_1", "name": "Errand", "text": "Go.", "level": 1, )";
    // Each case is a file, its content, and words the message must contain. "level" counts as
    // given twice because the weapon above already has one. In "tokens_2O" the last character is
    // the letter O, which shows that a prize with a mistyped amount is found.
    const struct {
        QString path;
        QByteArray content;
        const char* says;
    } cases[] = {
        {"items/a.json", "[\n{,]", "line 2"},
        {"items/a.json", "{}", "a list of records is expected"},
        {"items/a.json", R"([{"id": "wpn_1", "name": "Stick"}])", R"(wpn_1: "picture" is missing)"},
        {"items/a.json", '[' + weapon + R"(, "rarety": 2}])", R"(wpn_1: unknown key "rarety")"},
        {"items/a.json", '[' + weapon + R"(, "rarity": 6}])", R"(wpn_1: priceOfRarity "6" is none of 1, 2, 3, 4, 5)"},
        {"items/a.json", '[' + weapon + "}," + weapon + "}]", R"(wpn_1: the id "wpn_1" is taken)"},
        {"items/a.json", '[' + weapon + R"(, "level": 2}])", R"(line 1: The record has "level" twice)"},
        {"effects/battle/more.json", R"([{"id": "burn", "says": "burns"}])",
         "burn: the id \"burn\" is taken by effects/"},
        {"items/a.json", '[' + weapon + R"(, "like": "wpn_2"}])", R"(wpn_1: is like "wpn_2")"},
        {"items/a.json", '[' + weapon + R"(, "does": ["tickle"]}])", R"(wpn_1: unknown effect "tickle")"},
        {"items/a.json", '[' + weapon + R"(, "does": ["inflict_burn for 2"]}])",
         R"(wpn_1: "inflict_burn" needs an amount)"},
        {"items/a.json", '[' + weapon + R"(, "does": ["inflict_burn 2% four 2"]}])", R"(wpn_1: "four" is no number)"},
        {"enemies/a.json", rat + R"("effect": "nibble"}]}])", R"(ene_1: Nip: no effect "nibble" is drawn)"},
        {"enemies/a.json", rat + R"("effect": "combo", "then": "Nap"}]}])", R"(ene_1: Nip: there is no attack "Nap")"},
        {"enemies/a.json", rat + R"("effect": "combo", "hits": 30}]}])", "ene_1: Nip: has more hits than"},
        {"enemies/a.json", rat + R"("effect": "combo", "does": ["revive_teammates"]}]}])",
         R"(ene_1: Nip: "revive_teammates" needs "revive_prc")"},
        {"enemies/a.json", rat + R"("effect": "combo", "does": ["shield 5%"]}]}])", R"("shield" takes a number)"},
        {"enemies/a.json", rat + R"("effect": "combo", "does": ["sleep", "burn 5"]}]}])", R"("sleep" must come last)"},
        {"enemies/a.json", rat + R"("effect": "combo", "cooldown": 2}]}])",
         "ene_1: the first attack must always be ready"},
        {"missions/c.json", errand + R"("place": "moon", "enemies": []}])", R"(msn_1: no background shows "moon")"},
        {"missions/c.json", errand + R"("place": "harbour", "enemies": ["ene_7"]}])", R"(msn_1: there is no "ene_7")"},
        {"rules/a.json", R"({"gifts": [{"give": "hair_1_%s:2"}]})", R"(gifts: there is no "hair_1_%s:2")"},
        {"rules/a.json", R"({"gift": "gold_5,golld_777"})", R"(gift: there is no "golld_777")"},
        {"rules/a.json", R"({"gift": "gold:777"})", R"(gift: there is no "gold:777")"},
        {"rules/a.json", R"({"prices": {"tokens_2O": 1}})", R"(prices: there is no "tokens_2O")"},
        {"rules/a.json", R"({"deals": [{"id": 4}, {"id": 4}]})", R"(deals: two records of a list are called "4")"},
    };
    for (const auto& [path, content, says] : cases) {
        put(path, content);
        // The message must begin with the path, so that the author finds the file, and must
        // contain the words for the record and the mistake.
        EXPECT_THAT(expanded().error().toStdString(),
                    testing::AllOf(testing::StartsWith(path.toStdString() + ": "), testing::HasSubstr(says)));
        // The file has to go before the next case: expansion reads the whole folder and could
        // report the old mistake instead of the new one.
        QFile::remove(folder.filePath(path));
    }
}

TEST_F(SmallWorld, WhatCanBeHadIsOfUse)
{
    // Three things that pass on their own: a material, a skill of an element, and one from
    // taijutsu.json. None of the skills is sold in the shop, so the rules below decide how they
    // can be had.
    put("items/a.json", R"([{"id": "material_1", "name": "Ash", "text": "Cold.", "level": 1, "picture": "ash"}])");
    put("skills/fire.json", R"([{"id": "skill_1", "name": "Toast", "text": "Crisp.", "level": 1, "shop": "none",
                                 "picture": "fire-bolt", "effect": "fire_column"}])");
    put("skills/taijutsu.json", R"([{"id": "skill_2", "name": "Nudge", "text": "Oops.", "level": 1, "shop": "none",
                                     "picture": "fire-bolt", "effect": "combo"}])");
    // The second text is the start of the expected error, and an empty one means that expansion
    // succeeds. A material needs something that takes it, such as the stall that has it as coin. A
    // skill from the season may not also be drawn in the gacha, because it is owned once; the
    // market and the gacha together are fine.
    const std::pair<const char*, const char*> cases[] = {
        {R"({"prizes": ["material_1:3"]})", "items/a.json: material_1: can be had, and nothing takes it"},
        {R"({"prizes": ["material_1"], "stall": {"coin": "material_1"}})", ""},
        {R"({"market": [{"item": "skill_1"}]})", "skills/fire.json: skill_1: can be had without its element"},
        {R"({"season": ["skill_2"], "gacha": {"top": ["skill_2"]}})", "skills/taijutsu.json: skill_2: is owned once"},
        {R"({"season": ["skill_2"]})", ""},
        {R"({"market": [{"item": "skill_2"}], "gacha": {"top": ["skill_2"]}})", ""},
    };
    for (const auto& [rule, says] : cases) {
        // The same file is written over each time, so one rule never meets the one before it.
        put("rules/a.json", rule);
        const auto pack = expanded();
        EXPECT_THAT(pack ? "" : pack.error().toStdString(), testing::StartsWith(says)) << rule;
        // Each message starts with an empty text, so the line above cannot notice an unexpected
        // error. This one can: success is expected exactly where no message is given.
        EXPECT_EQ(bool(pack), *says == '\0') << rule;
    }
}

TEST(Curve, RunsStraightBetweenItsPointsAndLevelBeyondThem)
{
    // The points are out of order on purpose, with "10" before "2" as text would sort them, so
    // levels must be compared as numbers.
    const Curve curve({"curve.json", parsed(R"({"byLevel": {"gold": {"10": 100, "2": 20, "20": 400}}})")});
    // Level 6 lies halfway between 2 and 10, so it gets 20 + 80 / 2 = 60, and 15 gets 100 + 300 /
    // 2 = 250. Below the first point and above the last the curve stays level, so 1 gives 20 and
    // 99 gives 400.
    const std::pair<int, double> cases[] = {{1, 20}, {2, 20}, {6, 60}, {10, 100}, {15, 250}, {20, 400}, {99, 400}};
    for (const auto& [level, gold] : cases)
        EXPECT_DOUBLE_EQ(curve.at("gold", level), gold) << level;
    // A curve that does not exist is a mistake in the source and must not pass as 0.
    EXPECT_THROW(curve.at("silver", 1), Mistake);
}

TEST(Curve, PricesKeepTwoDigitsAndAreNeverFree)
{
    // Halves round up, so 37.5 becomes 38 and 1250 becomes 1300. 99600 rounds over into one more
    // digit and gives 100000. 0.2 would round to nothing and is lifted to 1.
    const std::pair<double, int> cases[] = {{0.2, 1}, {37.5, 38}, {104, 100}, {1250, 1300}, {99600, 100000}};
    for (const auto& [price, tag] : cases)
        EXPECT_EQ(priceTag(price), tag) << price;
}

} // namespace
