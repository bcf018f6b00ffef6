#include "Combat/field/FloatingTexts.h"

#include "Combat/Battle.h"
#include "Combat/rules/effects/Effects.h"
#include "platform/display/Stage.h"
#include "platform/time/Clock.h"

#include <QRegularExpression>

namespace {

constexpr int timeOfDrainStep = 200, timeOfRise = 1500;
constexpr double heightOfRise = 200, liftForEachWaiting = 25, mostWaitingCounted = 4;
const QColor buffGreen(0x00ff00), debuffRed(0xff0000), dodgeCyan(0x00ffff);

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

bool isHealingText(const QString& text)
{
    return std::ranges::any_of(text.split(' '),
                               [](const QString& word) { return using_heal_mc_effects.contains(word); });
}

QString getNumberFromText(const QString& text)
{
    for (const QString& word : text.split(' ')) {
        bool isNumber = false;
        word.toDouble(&isNumber);
        if (isNumber)
            return word;
    }
    return "0";
}

QSet<QString> strippedNames(const QStringList& names, QChar sign)
{
    QSet<QString> stripped;
    for (QString name : names)
        stripped << name.remove(' ') << name + sign;
    return stripped;
}

} // namespace

FloatingTexts::FloatingTexts(Battle& battle)
    : battle(battle), allBuffsEffectNames(strippedNames(combat::Effects::getAllBuffsEffectNames(), '+')),
      allDebuffEffectNames(strippedNames(combat::Effects::getAllDebuffsEffectNames(), '-'))
{
    scope.eachFrame([this] { rise(); });
}

FloatingTexts::~FloatingTexts()
{
    for (const Rising& text : rising)
        text.clip.removeFromParent();
}

void FloatingTexts::addFighter()
{
    draining.stop();
    draining = scope.every(timeOfDrainStep / ++fighters, [this] { buffOverlay(); });
}

void FloatingTexts::showMcAndPlay(const Clip& holder, const QString& text)
{
    const bool isHealing = isHealingText(text);
    buff_overlay.push_back({holder, isHealing ? getNumberFromText(text) : text, isHealing, {}});
}

void FloatingTexts::displayEffect(const Clip& holder, const QString& name, bool isBuff)
{
    buff_overlay.push_back({holder, name, isHealingText(name), isBuff ? buffGreen : debuffRed});
}

void FloatingTexts::buffOverlay()
{
    if (buff_overlay.empty())
        return;
    const double lift = liftForEachWaiting * std::min<double>(buff_overlay.size(), mostWaitingCounted);
    const Waiting next = buff_overlay.front();
    buff_overlay.pop_front();
    if (!battle.showGUI || next.text.isEmpty())
        return;

    const Clip clip = battle.clip.add(battle.main.create(next.isHealing ? "healing" : "damagedeal"));
    const Clip words = clip["txt"];
    clip.stop();
    clip.setPointerEnabled(false);
    clip.moveTo(next.holder.x() + 120, next.holder.y() - 100 - lift);
    words.setText(next.text);
    if (next.color.isValid())
        words.setTextColor(next.color);
    changeBuffTextColor(words);

    QRectF room({}, QSizeF(words.textSize().width() + 20, words.textSettings().format.size + 2));
    room.moveCenter(words.boundsIn(clip).center());
    clip.setX(std::max(-room.left(), std::min(clip.x(), Stage::width - room.right()))); // wholly on the stage
    rising.push_back({clip, room, clip.y(), Clock::instance().now()});
    makeRoomForNewest();
    rise();
}

void FloatingTexts::changeBuffTextColor(const Clip& words) const
{
    static const QRegularExpression insignificant(R"([\s!\d])");
    const QString text = words.text(), stripped = QString(text).remove(insignificant);
    if (text.startsWith("Critical") || text == u"Dodge")
        words.changeText([isDodge = text == u"Dodge"](movie::Text& settings) {
            settings.format.color = isDodge ? dodgeCyan : debuffRed;
            settings.format.italic = isDodge;
            settings.format.weight = std::max(settings.format.weight, 700);
        });
    else if (buffEffectArray.contains(stripped) || allBuffsEffectNames.contains(stripped) ||
             allBuffsEffectNames.contains(stripped.section('+', 0, 0)))
        words.setTextColor(buffGreen);
    else if (debuffEffectArray.contains(stripped) || allDebuffEffectNames.contains(stripped))
        words.setTextColor(debuffRed);
}

// All rise at one speed, so those that are apart now stay apart.
void FloatingTexts::makeRoomForNewest()
{
    std::vector<QRectF> taken;
    for (auto text = rising.rbegin(); text != rising.rend(); ++text) {
        QRectF room = text->room.translated(text->clip.x(), text->startY - risen(*text));
        const auto covers = [&room](const QRectF& other) { return other.adjusted(0, 1, 0, -1).intersects(room); };
        for (auto other = std::ranges::find_if(taken, covers); other != taken.end();
             other = std::ranges::find_if(taken, covers)) {
            const double push = room.bottom() - other->top();
            room.translate(0, -push);
            text->startY -= push;
        }
        taken.push_back(room);
    }
}

double FloatingTexts::risen(const Rising& text)
{
    return heightOfRise * double(Clock::instance().now() - text.since) / timeOfRise;
}

void FloatingTexts::rise()
{
    while (!rising.empty() && risen(rising.front()) >= heightOfRise) {
        rising.front().clip.removeFromParent();
        rising.pop_front();
    }
    for (const Rising& text : rising)
        text.clip.setY(std::round(text.startY - risen(text)));
}
