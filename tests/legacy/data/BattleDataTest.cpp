/*
 * Checks the words shown for a hit in several languages, the text of a fading effect and the seal
 * rules looked up by enemy id. displaySpecialText writes into two text fields handed to it, so
 * these start as "before", and finding that word again means the field was left alone. The
 * language and the log are global, so the tests set or clear them before relying on them.
 */
#include "legacy/client/data/BattleData.h"
#include "legacy/client/Context.h"
#include "legacy/client/data/EnemyAttributeData.h"
#include "legacy/client/outside/Libraries.h"
#include "legacy/data/AppData.h"
#include "legacy/utils/Out.h"
#include "platform/display/StageTest.h"

namespace {

using namespace legacy;
using HitWords = StageTest;

TEST_F(HitWords, AHitIsToldInTheClientsLanguage)
{
    // The turns shown are one less than the duration: 3 gives 2 turns and 1 gives 0. Damage is
    // multiplied by the hits, 120 * 3 = 360, but 0 hits leave it as it is, 10 and not 0. Some
    // effects write only their own words and leave the damage field alone, and this differs by
    // language: a transform shows "-" in English but goes into the damage field in Chinese. German
    // changes neither field.
    const struct {
        const char *language, *effect;
        double damage;
        int hits, duration;
        const char *words, *damageWords;
    } cases[] = {
        {"en", BattleData::EFFECT_STUN, 120, 3, 3, "Stun(2 turns)", "Damage: 360"},
        {"en", BattleData::EFFECT_STUN, 12.5, 1, 1, "Stun(0 turns)", "Damage: 12.5"},
        {"en", BattleData::EFFECT_SLEEP, 10, 0, 2, "Sleep(1 turns)", "before"},
        {"en", BattleData::EFFECT_COMBUSTION, 30, 0, 3, "Combustion +30% damage (2 turns)", "before"},
        {"en", BattleData::EFFECT_TRANSFORM, 10, 0, 2, "-", "Damage: 10"},
        {"es", BattleData::EFFECT_PET_DODGE_BONUS, 10, 0, 2, "Evadido(+7%)(1 turns)", "before"},
        {"es", BattleData::EFFECT_BUNDLE, 10, 0, 2, "Restriccion(1 turns)", "Daño: 10"},
        {"zh", BattleData::EFFECT_CRITICAL_CHANCE_BONUS, 10, 0, 2, "暴擊率(+7%)(1 回合)", "before"},
        {"zh", BattleData::EFFECT_TRANSFORM, 10, 0, 2, "before", "轉換: 10"},
        {"de", BattleData::EFFECT_STUN, 10, 0, 2, "before", "before"},
        {"", BattleData::EFFECT_STUN, 10, 0, 2, "before", "before"},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(QString("%1 %2").arg(one.language, one.effect).toStdString());
        AppData::lang = one.language;
        const Clip words = Clip::textField({}), damage = Clip::textField({});
        words.setText("before");
        damage.setText("before");
        // The amount is 7 in each case, so +7% in the expected words comes from here, while the
        // +30% of Combustion comes from the damage.
        const Value effect = Value::record({{"type", one.effect}, {"duration", one.duration}, {"amount", 7}});
        const Value hit = Value::record({{"damage", one.damage}, {"skill_hit_num", one.hits}, {"effect", effect}});
        BattleData::displaySpecialText(hit, words, damage);
        EXPECT_EQ(words.text(), one.words);
        EXPECT_EQ(damage.text(), one.damageWords);
    }
}

TEST_F(HitWords, OnlyAReactiveDebuffFades)
{
    // Answers with the entry number itself, so the expected "906 647" shows which two entries are
    // joined and in which order.
    struct Language : LanguageLibrary {
        Value txt(int entry) const override { return QString::number(entry); }
    };
    Context context;
    context.the<Outside>().language = std::make_shared<Language>();
    EXPECT_EQ(BattleData::getFadeText(context, BattleData::EFFECT_REACTIVE_DEBUFF), "906 647");
    // An effect without a fade text gives an empty string, not an error.
    EXPECT_EQ(BattleData::getFadeText(context, BattleData::EFFECT_STUN), "");
}

TEST(SealRules, ABossIsSealedBelowItsOwnMark)
{
    const Value rules = EnemyAttributeData::getEnemyAttributeById("enemy339");
    // The checks below read rules[0], so the test stops here if there is no rule.
    ASSERT_EQ(rules.size(), 1);
    EXPECT_EQ(rules[0]["attribute"], EnemyAttributeData::SEAL_GAN);
    EXPECT_EQ(rules[0]["amount_less"], 20);
    // Each listed boss needs exactly one rule, so an id added to either list without one fails
    // here, with the id printed.
    for (const QString& id : EnemyAttributeData::SEAL_BOSS_LIST + EnemyAttributeData::SEAL_BOSS_LIST_EASTER)
        EXPECT_EQ(EnemyAttributeData::getEnemyAttributeById(id).size(), 1) << id.toStdString();

    // The log is shared, so it is cleared for the last message to be the one from this lookup. An
    // unknown id gives an empty list and a log entry.
    Out::logger.clear();
    EXPECT_TRUE(EnemyAttributeData::getEnemyAttributeById("enemy1").isEmpty());
    EXPECT_TRUE(Out::getLoggerDump().endsWith("EnemyAttributeData :: enemy1 not found"));
}

} // namespace
