// A character at its turn: its skills are played, one of them charges, and some weapons answer a buff.
#include "legacy/client/base/SkillRegistry.h"
#include "legacy/client/battle/Battle.h"
#include "legacy/client/data/BattleData.h"
#include "legacy/client/objects/Character.h"
#include "legacy/data/Timeline.h"
#include "platform/data/Numbers.h"

namespace legacy {

// ---- Skills. One that isn't equipped, but was copied from somebody else, gets a clip for this once.

void Character::playSkill(const Value& action, const TargetPoint& target)
{
    const QString id = action["skillId"].toString();
    const qsizetype slot = getSkillListArr().toStringList().indexOf(id);
    if (slot >= 0 && slot < std::ssize(skillSwfArr))
        return perform(skillSwfArr[size_t(slot)], action, target);
    const SkillClipPtr clip = the<SkillRegistry>().getSkill(id);
    if (clip) {
        cloneCustomization(*clip);
        listenTo(*clip);
    }
    perform(clip, action, target);
}

void Character::playClassSkill(const Value& action, const TargetPoint& target)
{
    const qsizetype slot = classSkillList.indexOf(action["skillId"].toString());
    perform(slot >= 0 && slot < std::ssize(classSkillSwfArr) ? classSkillSwfArr[size_t(slot)] : nullptr, action,
            target);
}

void Character::perform(const SkillClipPtr& clip, const Value& action, const TargetPoint& target)
{
    isPlayingAnimation = true;
    clearSwf();
    approach(action, target);
    if (!clip)
        return goOnWithout(action["skillId"].toString());
    showIn(swf, clip);
    clip->playAnimation(action, target);
}

// ---- The class skill that has to be charged: it is ready at the eighth turn, once in a battle.

void Character::initSkill2003Lv()
{
    CharacterBattle::initSkill2003Lv();
    skill_2003_lv = -1;
    for (int slot = 0; slot < classSkillList.size(); ++slot)
        if (classSkillList[slot] == "skill2003")
            setIsClassSkillAvailable(slot, false);
}

void Character::updateSkill2003Lv()
{
    constexpr int full = 7;
    const Clip storage = charMc.parent().find("skill_2003_storage");
    const int slot = int(classSkillList.indexOf("skill2003"));
    if (slot < 0 || getIsClassSkillAvailable(slot) || !storage)
        return;
    if (skill_2003_lv == 0)
        storage.hide();
    if (++skill_2003_lv == full)
        setIsClassSkillAvailable(slot, true);
}

// ---- Effects and items

void Character::setBattleBuff(const Value& effect)
{
    constexpr int lasting = 100;
    CharacterBattle::setBattleBuff(effect);
    if (the<Battle>().isNetwork() || effect["duration"].toInt() >= lasting)
        return;
    const Value gift = getWeaponEffectObj(BattleData::EFFECT_ADD_HP_CP_RECIEVE_BUFF);
    if (gift.isNone())
        return;
    const auto share = [&](unsigned whole) { return int(roundHalfUp(whole * gift["amount"].toNumber() * 0.01)); };
    const int hpGain = share(maxHP()), cpGain = share(maxCP());
    updateHP(hpGain);
    updateCP(cpGain);
    showOverheadNumber(Timeline::WORD, QString("+%1 HP").arg(hpGain));
    showOverheadNumber(Timeline::WORD, QString("+%1 CP").arg(cpGain));
}

void Character::addUsedBattleItem(const QString& id)
{
    itemUsedInBattle.push(id);
}

} // namespace legacy
