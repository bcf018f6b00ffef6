/*
 * Reads and changes the player's record as replies and rewards come in. Several amounts are kept
 * as decimal texts: the getters parse them, and the add methods parse, add and write the text back
 * through grow, which stops at the limits of qint64. addRewards parses a list with the character's
 * gender in mind and passes each entry to addReward, which sends it on to an inventory list, the
 * skills or one of the add methods.
 */
#include "Storage/Character.h"

#include "Storage/Lists.h"
#include "Storage/Reward.h"
#include "platform/display/Clip.h"

#include <limits>

PlayerState Character;

namespace {

qint64 wholeNumber(const QString& decimal)
{
    return Value(decimal).toInt64();
}

// A sum that would overflow stops at the limit.
qint64 sumOf(qint64 value, qint64 amount)
{
    using Limits = std::numeric_limits<qint64>;
    // The builtin reports an overflow, where plain signed addition would be undefined. A sum can
    // pass the upper limit only with a positive amount and the lower one only with a negative, so
    // the sign of the amount is enough to choose the limit.
    qint64 sum = 0;
    if (__builtin_add_overflow(value, amount, &sum))
        return amount > 0 ? Limits::max() : Limits::min();
    return sum;
}

void grow(qint64& value, qint64 amount)
{
    value = sumOf(value, amount);
}

// The type of the field picks the overload, so the add methods look alike for texts and numbers.
// There is no floor at 0: "30" with an amount of -50 becomes "-20", so whoever pays has to know
// that the balance is enough.
void grow(QString& decimal, qint64 amount)
{
    decimal = QString::number(sumOf(wholeNumber(decimal), amount));
}

} // namespace

// clang-format off
int PlayerState::level() const { return int(wholeNumber(character_lvl)); }
int PlayerState::rank() const { return int(wholeNumber(character_rank)); }
qint64 PlayerState::xp() const { return wholeNumber(character_xp); }
qint64 PlayerState::gold() const { return wholeNumber(character_gold); }
qint64 PlayerState::tp() const { return wholeNumber(character_tp); }
qint64 PlayerState::prestige() const { return wholeNumber(character_prestige); }

void PlayerState::addXp(qint64 amount) { grow(character_xp, amount); }
void PlayerState::addGold(qint64 amount) { grow(character_gold, amount); }
void PlayerState::addTp(qint64 amount) { grow(character_tp, amount); }
void PlayerState::addPrestige(qint64 amount) { grow(character_prestige, amount); }
void PlayerState::addMerit(qint64 amount) { grow(character_merit, amount); }
void PlayerState::addSagePoints(qint64 amount) { grow(character_ss, amount); }
void PlayerState::addPvpPoints(qint64 amount) { grow(character_pvp_point, amount); }
void PlayerState::addTokens(qint64 amount) { grow(account_tokens, amount); }
// clang-format on

void PlayerState::addRewards(const Value& rewards)
{
    for (const Reward& reward : Reward::parseList(rewards, character_gender))
        addReward(reward);
}

void PlayerState::addReward(const Reward& reward)
{
    // Every case returns, so none falls through. Hair and Skill pass on only the id, and a
    // quantity has no effect on them.
    switch (reward.kind) {
        using enum Reward::Kind;
    case Weapon: return lists::addCount(character_weapons, reward.id, reward.quantity);
    case BackItem: return lists::addCount(character_back_items, reward.id, reward.quantity);
    case Accessory: return lists::addCount(character_accessories, reward.id, reward.quantity);
    case Set: return lists::addCount(character_sets, reward.id, reward.quantity);
    case Hair: return addHair(reward.id);
    case Material: return addMaterials(reward.id, reward.quantity);
    case Consumable: return addConsumables(reward.id, reward.quantity);
    case Essential: return addEssentials(reward.id, reward.quantity);
    case Skill: return updateSkills(reward.id);
    case Tokens: return addTokens(reward.amount);
    case Gold: return addGold(reward.amount);
    case TalentPoints: return addTp(reward.amount);
    case SagePoints: return addSagePoints(reward.amount);
    case Experience: return addXp(reward.amount);
    case Prestige: return addPrestige(reward.amount);
    case Merit: return addMerit(reward.amount);
    case PvpPoints: return addPvpPoints(reward.amount);
    // Pets arrive as Other and are told apart by their prefix. Only their number is kept here, and
    // an entry with another prefix changes nothing.
    case Other: pet_count += reward.prefix == u"pet" ? reward.quantity : 0; return;
    }
}

void PlayerState::reachLevel(const Value& reached)
{
    if (reached.isNone())
        return;
    // Has to run before character_lvl is overwritten, because level() must still give the old
    // level. From level 10 to 12 with 3 free points it leaves 3 + 12 - 10 = 5. A lower level takes
    // points back, down to 0 at most, and the 64-bit sum can't overflow before it is clamped.
    atrrib_free = int(std::clamp<qint64>(qint64(atrrib_free) + reached.toInt() - level(), 0, INT_MAX));
    character_lvl = reached.toString();
}

void PlayerState::takeCalendar(const Value& reply)
{
    clan_season_number = reply["clan_season"].orElse(clan_season_number);
    crew_season_number = reply["crew_season"].orElse(crew_season_number);
    sw_season_number = reply["sw_season"].orElse(sw_season_number);
    // Unlike the seasons, which keep their known number when the reply is silent, an old deadline
    // is dropped in any case. Without day_ends_in there is none afterwards.
    day_end.reset();
    if (reply.has("day_ends_in"))
        day_end = Deadline(reply["day_ends_in"].toInt64());
}

QStringList PlayerState::fillRewards(QStringList rewards) const
{
    // The list was taken by value, so the entries can be replaced in place while the caller's list
    // stays as it was.
    for (QString& entry : rewards)
        entry = withGender(entry, character_gender);
    return rewards;
}

// Names and colours are both chosen by other players, so neither may bring markup of its own.
QString PlayerState::colorifyText(const Value& characterId, const QString& name) const
{
    // The whole text has to match, a # and exactly six hex digits, so no quote or bracket can end
    // the attribute early. Any other text, such as an empty one, leaves the name uncoloured but
    // still escaped.
    static const QRegularExpression wellFormed(QRegularExpression::anchoredPattern("#[0-9A-Fa-f]{6}"));
    const QString colour = rgb_data[characterId.toString()].toString();
    if (!wellFormed.match(colour).hasMatch())
        return name.toHtmlEscaped();
    return QString("<font color=\"%1\">%2</font>").arg(colour, name.toHtmlEscaped());
}

void PlayerState::recolor(const Clip& text, std::optional<quint32> colour) const
{
    // fromRgb ignores the alpha bits, so a plain 0xRRGGBB number comes out opaque.
    text.setTextColor(QColor::fromRgb(colour.value_or(name_color)));
}
