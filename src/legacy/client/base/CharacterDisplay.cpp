/*
 * Manages a fighter's figure clip, makes its portraits, and adds the battle's side effects to pool
 * changes. The update methods take an amount to add: a loss of HP also ends sleep, and a change of
 * CP respects a limit set by effects and may strike back at the attacker. The sync methods take a
 * final value instead and go straight to setPool, past those side effects and the check for the
 * dead. The figure's scale and position are shared state that getSwf resets.
 */
#include "legacy/client/base/CharacterBattle.h"
#include "legacy/client/battle/Battle.h"
#include "legacy/client/data/BattleData.h"
#include "legacy/utils/GF.h"
#include "legacy/utils/Out.h"
#include "platform/data/Numbers.h"

namespace legacy {

// ---- The figure.

Clip CharacterDisplay::getSwf()
{
    // Asking for the figure undoes its scale and place, so callers must set theirs after this
    // call.
    restoreScale();
    return swf;
}

void CharacterDisplay::restoreScale()
{
    swf.setScale(1);
    swf.moveTo(0, 0);
}

void CharacterDisplay::setScale(double factor)
{
    // The factor multiplies the present scale, so 2 applied twice gives 4; call restoreScale first
    // for an absolute size. Only the horizontal scale takes the sign, which mirrors the figure
    // without turning it upside down.
    swf.setScaleX(swf.scaleX() * factor);
    swf.setScaleY(swf.scaleY() * std::abs(factor));
}

void CharacterDisplay::removeParent()
{
    GF::removeParent(swf);
    clearSwf();
    swf.stop();
}

Clip CharacterDisplay::hitArea() const
{
    return hitAreaFor("hitArea");
}

QSizeF CharacterDisplay::getHitArea() const
{
    const Clip area = hitAreaFor("getHitArea");
    return {area.width(), area.height()};
}

Clip CharacterDisplay::hitAreaFor(const QString& operation) const
{
    const Clip area = actionBase ? actionBase->clip.find("hitAreaMc") : Clip();
    // The error carries the name of the public method that asked, and the caller gets an empty
    // clip.
    if (!area)
        Out::error(getName(), operation + (actionBase ? " :: hit area is null" : " :: action base is null"));
    return area;
}

bool CharacterDisplay::isHitObject(const Clip& clip) const
{
    return swf.overlaps(clip);
}

// ---- Portraits.

Clip CharacterDisplay::getCloseup() const
{
    const Clip portrait = GF::cloneAsBitmap(actionBase ? actionBase->clip["head"] : Clip(), 1, {25, 25});
    const double width = portrait.width();
    portrait.setScaleX(-portrait.scaleX());
    // Flipping turns the picture over its own origin, so it must be moved back by its width: one
    // 40 wide at x 0 would span -40 to 0, and at x 40 it covers 0 to 40 again.
    portrait.setX(portrait.x() + width);
    return portrait;
}

Clip CharacterDisplay::getHalfBody(double scale, double x, double y, double width, double height) const
{
    return GF::cloneAsBitmap(actionBase ? actionBase->clip : Clip(), scale, {x, y}, {.width = width, .height = height});
}

// ---- Pools.

void CharacterDisplay::restoreOriginalStatus()
{
    constexpr int weakened = -1; // a special opponent, told by its time of play
    if (getData(DBCharacterData::SESSION_PLAYTIME).toInt() == weakened) {
        // updateHP only adds, so HP is emptied before half is given: with 80 of 101, -101 stops at
        // 0 and +50 leaves 50. SP is not changed in this branch.
        updateHP(-int(maxHP()));
        updateHP(int(maxHP() / 2));
        updateCP(-int(maxCP()));
        updatePetCP(-int(petMaxCP()));
    } else {
        updateHP(int(maxHP()));
        updateCP(int(maxCP()));
        updateSP(-int(maxSP()));
        updatePetCP(int(petMaxCP()));
    }
}

unsigned CharacterDisplay::updateHP(int amount)
{
    const unsigned left = CharacterBase::updateHP(amount);
    // The amount asked for decides, not the HP really lost, so a blow to a fighter already at 0
    // ends sleep too.
    if (amount < 0)
        removeDebuff(BattleData::EFFECT_SLEEP);
    return left;
}

unsigned CharacterDisplay::updateCP(int amount, bool feedback, const FighterPtr& attacker)
{
    const qint64 before = cp(), most = maxCP();
    // A negative percentage lowers the limit: with a maximum of 200 and -25 percent it is 150, so
    // 140 CP plus 30 ends at 150.
    const qint64 cap = cutTowardZero(most + most * getBloodlineCPMax() / 100);
    const qint64 value = std::max<qint64>(0, std::min({before + amount, most, cap}));
    // The feedback receives the change after clamping, +10 in that case, and runs before the new
    // CP is stored, so cp() still gives the old value meanwhile.
    if (feedback && attacker && the<Battle>().type != Battle::TYPE_NETWORK)
        triggerFeedbackOnUpdateCP(*attacker, int(value - before));
    updateData(DBCharacterData::CP, value);
    return unsigned(value);
}

void CharacterDisplay::syncHp(int value)
{
    setPool(DBCharacterData::HP, value, maxHP());
}

void CharacterDisplay::syncCp(int value)
{
    // Limited by maxCP alone; the percentage that updateCP applies is not used.
    setPool(DBCharacterData::CP, value, maxCP());
}

void CharacterDisplay::syncSp(int value)
{
    setPool(DBCharacterData::SP, value, maxSP());
}

// ---- The record.

void CharacterDisplay::Add_Dbchar_Bloodline(const Value& learned)
{
    // Replaces the stored value as a whole and merges nothing, so `learned` must hold the full
    // set.
    updateData(DBCharacterData::BLOODLINE_SKILL, learned);
}

void CharacterDisplay::Add_Dbchar_Senjutsu(const Value& learned)
{
    updateData(DBCharacterData::SENJUTSU_SKILL, learned);
}

Value CharacterDisplay::Get_Dbchar_Bloodline() const
{
    return getData(DBCharacterData::BLOODLINE_SKILL);
}

Value CharacterDisplay::Get_Dbchar_Senjutsu() const
{
    return getData(DBCharacterData::SENJUTSU_SKILL);
}

unsigned CharacterDisplay::getSpecialClass() const
{
    return unsigned(getData(DBCharacterData::CONTROL).toInt64());
}

} // namespace legacy
