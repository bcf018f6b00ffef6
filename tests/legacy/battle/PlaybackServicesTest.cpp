/*
 * Calls the playback services directly, without playing a hit: healing by gear after a
 * purification, the words for effects, and the flinch of a fighter who is struck. The healing is
 * read from the words and the HP, the words from the returned string, and the flinch from the last
 * move of the fighter's actor. Texts that the checks depend on are put into the language first.
 */
#include "legacy/client/battle/PlaybackServices.h"
#include "legacy/support/DuelTest.h"

namespace {

using namespace legacy;
using testing::ElementsAre;
using testing::IsEmpty;

using LegacyPlaybackServices = DuelTest;

TEST_F(LegacyPlaybackServices, SomeGearHealsWhoPurifies)
{
    const auto& restore = [&](const TestFighterPtr& fighter) {
        context.the<PlaybackServices>().checkWeaponPurifyRestore(fighter);
        context.the<PlaybackServices>().checBackItemPurifyRestore(fighter);
        return heardWords();
    };
    arm(hero, {effect("purify_restore_hp", 10), effect("purify_restore_hp", 20)});
    // Makes room for the healing.
    hero->updateHP(-300);
    // The stronger of the two effects counts, not their sum of 30%.
    const int part = int(std::lround(hero->maxHP() * 0.2));
    const unsigned before = hero->hp();
    EXPECT_THAT(restore(hero), ElementsAre("hero (heal): " + std::to_string(part)));
    EXPECT_EQ(hero->hp(), before + unsigned(part));
    // 0.01% of the enemy's HP is less than one point, and guard is no healing effect, so no word
    // comes.
    giveBackItem(enemy, {effect("purify_restore_hp", 0.01), effect("guard", 50)});
    EXPECT_THAT(restore(enemy), IsEmpty());
}

TEST_F(LegacyPlaybackServices, AnEffectHasItsWord)
{
    language->texts[308] = "Dodge -[valamt]";
    language->texts[2001] = Value{"slow", "less CP"};
    // The amount is rounded to a whole number for the placeholder: 12.6 becomes 13%. Two effects
    // share the list under 2001 and take one entry each. Effects without a word give an empty
    // string.
    const struct {
        const char* effect;
        double amount;
        const char* word;
    } cases[] = {
        {"stun", 0, "text 281"},
        {"pet_burn", 15, "text 288 (15%)"},
        {"dodge_reduction", 12.6, "Dodge -13%"},
        {"reduce_agility", 5, "slow"},
        {"ss_max_cp_change_extra", 5, "less CP Extra"},
        {"heal", 5, ""},
        {"whatever", 5, ""},
    };
    for (const auto& [kind, amount, word] : cases)
        EXPECT_EQ(context.the<PlaybackServices>().GetOverHeadString(effect(kind, amount)), word);
}

TEST_F(LegacyPlaybackServices, TheDeadDontFlinch)
{
    // A fighter that is one limb of a larger creature. Even when dead it plays the hit, unlike the
    // ordinary enemy.
    struct Part : TestFighter {
        using TestFighter::TestFighter;
        int limb() const override { return 2; }
    };
    PlaybackServices& services = context.the<PlaybackServices>();
    const auto part = std::make_shared<Part>(context, CharacterBase::TYPE_ENEMY, TestFighter::Fields());
    for (const TestFighterPtr& fighter : {enemy, TestFighterPtr(part)}) {
        fighter->isDead = true;
        services.playHit(fighter);
    }
    EXPECT_NE(enemy->actor->move, "hit");
    EXPECT_EQ(part->actor->move, "hit");
}

} // namespace
