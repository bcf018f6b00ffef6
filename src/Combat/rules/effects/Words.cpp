/*
 * Turns a raw combat text into what is drawn: the words, whether they are healing, whether they
 * are italic, and a colour if one is known. The colour comes from matching the text, without its
 * numbers and blanks, against fixed word lists and the names of all effects. A healing text is cut
 * down to its number before the colour is looked up.
 */
#include "Combat/rules/effects/Words.h"

#include "Combat/rules/effects/Effects.h"

#include <QRegularExpression>
#include <QSet>

namespace combat {
namespace {

constexpr quint32 dodgeCyan = 0x00ffff;

const QStringList using_heal_mc_effects{"BloodfeedMC",      "BloodlustMC", "HealMC",
                                        "DamageAbsorption", "DamageToHp",  "LiquidationArmor"};

// As they read without their numbers and blanks.
const QStringList buffEffectArray =
    QString("HPRecover+HP CPConsumeHP+HP AbsorbHP+HP AbsorbCP+CP AbosrbSP+ RewindCooldown DrainSP+ SP+ "
            "InstaRecoverHP+HP InstaRecoverCP+CP RecoverCP+CP CP+ HP+ HP+HP CP+CP Charge+ ChargedCP Regeneration "
            "Rejuvenation Catalytic Peace Heal+ Combustion Purify GenjutsuCooldown Drain+HP CPDrain+ HPDrain+ "
            "Restoration Restore Restore+ Parasite+ PeaceCP+ StubbornRecoverCP+ InstaRecoverCP+ ReduceCD DisperseAll "
            "Recovery Convert+HP RecoveredHP+HP RecoveredCP+CP")
        .split(' ');
const QStringList debuffEffectArray =
    QString("Ez AddCooldown InstantKill-HP AbosrbHP-HP DrainSP- SP- CP- HP- ReactiveForceHP- +CPCost Lock Drain-HP "
            "Drain-CP Wind+CD Fire+CD Lightning+CD Earth+CD Water+CD CPDrain- HPDrain- TaijutsuHP- Parasite- "
            "InstantReduceCP- Reduce CosmicFlame-HP FlamingHP- FlamingCP- StealBuff FastForward:-HP")
        .split(' ');

// Files each name both bare and signed, so "Snake Shadow" with a minus gives "SnakeShadow" and
// "SnakeShadow-". `name` is a copy because `remove` changes it, and the signed form relies on that
// having happened first.
QSet<QString> strippedNames(const QStringList& names, QChar sign)
{
    QSet<QString> stripped;
    for (QString name : names)
        stripped << name.remove(' ') << name + sign;
    return stripped;
}

// What else tells the player of something good, or of something bad.
bool isKnown(const QString& stripped, const QStringList& words, const QSet<QString>& effects)
{
    return words.contains(stripped) || effects.contains(stripped);
}

std::optional<quint32> colorOf(const QString& text)
{
    static const QRegularExpression insignificant(R"([\s!\d])");
    // Built at the first call and kept, since the names are the same for every text.
    static const QSet<QString> buffs = strippedNames(Effects::getAllEffectNames(Effects::Type::Buff), '+'),
                               debuffs = strippedNames(Effects::getAllEffectNames(Effects::Type::Debuff), '-');
    // Signs survive the stripping: "Poison -40" becomes "Poison-", which tells a loss from a gain.
    const QString stripped = QString(text).remove(insignificant);
    if (text.startsWith("Critical"))
        return debuffRed;
    if (text == u"Dodge")
        return dodgeCyan;
    // Buffs are tried before debuffs, so a text known to both is green. The part before the first
    // plus is also tried, which lets a buff's name match when a unit follows the sign.
    if (isKnown(stripped, buffEffectArray, buffs) || buffs.contains(stripped.section('+', 0, 0)))
        return buffGreen;
    if (isKnown(stripped, debuffEffectArray, debuffs))
        return debuffRed;
    return {};
}

QString getNumberFromText(const QString& text)
{
    // The first word that parses as a number is returned as written, sign included: "HealMC 120"
    // gives "120". With no number the answer is "0".
    for (const QString& word : text.split(' ')) {
        bool isNumber = false;
        word.toDouble(&isNumber);
        if (isNumber)
            return word;
    }
    return "0";
}

} // namespace

Words wordsOf(const QString& text)
{
    // Words are compared whole, so a healing marker must stand between spaces to count.
    const bool isHealing =
        std::ranges::any_of(text.split(' '), [](const QString& word) { return using_heal_mc_effects.contains(word); });
    const QString shown = isHealing ? getNumberFromText(text) : text;
    return {shown, isHealing, shown == u"Dodge", colorOf(shown)};
}

} // namespace combat
