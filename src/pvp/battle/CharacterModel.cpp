/*
 * Drives one fighter's figure inside the battle's holder for its team, together with the texts
 * beside it. Poses start through act() and end in the base class's callbacks, which go back to
 * rest() and, for most of them, report to onAnimation. A death learned in mid-animation waits:
 * refreshStats() leaves an acting figure alone, and the rest() at the end of the act lays it down.
 * charMc and skillMc share the holder, and showSkill() decides which of the two is seen.
 */
#include "pvp/battle/CharacterModel.h"

#include "Combat/field/Plates.h"
#include "Storage/Character.h"
#include "Storage/Library.h"
#include "pvp/battle/Battle.h"
#include "pvp/battle/CharacterManager.h"

namespace pvp {
CharacterModel::CharacterModel(Battle& battle, const CharacterManager& manager, combat::Team team)
    : CharacterModelBase(battle.main.create("CharacterModel"), team, 0), battle(battle), manager(manager),
      holder(battle.getObjectHolder(team)), charMc(holder["charMc"]), skillMc(holder["skillMc"]),
      isPlayers(!battle.isSpectator && manager.getID() == Value(Character.char_id).toInt())
{
    setAnimations(manager.getAnimations());
    // The mirroring is on the parent, so positions inside charMc run the other way on the player's
    // side: a clip.x() of 50 is -50 in the holder.
    charMc.setScaleX(team == combat::Team::Player ? -1 : 1);
    charMc.add(clip);
    skillMc.setPointerEnabled(false);
    loadOutfits();
    setupBottomBarInfo();
    if (isPlayers)
        setupTopLeftInfo();
    refreshStats();
    rest();
    holder.show();
    // While a skill's clip is shown, its position is followed. Otherwise the figure's is, with x
    // multiplied by the scale to undo the mirroring.
    scope.eachFrame([this] {
        const Clip skill = skillMc.childCount() > 0 ? skillMc.childAt(0) : Clip();
        steps.follow(skill ? skill.position() : QPointF(clip.x() * charMc.scaleX(), clip.y()), {charMc, skillMc});
    });
}

CharacterModel::~CharacterModel()
{
    // Both layers were taken from the battle's holder, not created here, so what was put into them
    // has to be taken out.
    for (const Clip& layer : {charMc, skillMc}) {
        layer.stopAll();
        layer.removeChildren();
    }
}

void CharacterModel::loadOutfits()
{
    if (!Character.is_stickman)
        outfits.emplace_back()
            .useLoader(battle.outfits)
            .fillOutfit(clip, Outfit::ofSets(manager.character["character_sets"]));
}

Clip CharacterModel::makeHead()
{
    const Clip head = battle.main.create("CharHead");
    outfits.emplace_back()
        .useLoader(battle.outfits)
        .fillHead(head, manager.getHair(), manager.getFace(), manager.getHairColor(), manager.getSkinColor());
    return head;
}

// ---- What it does.

bool CharacterModel::act(const QString& name)
{
    // isActing is set only if the animation exists. Set without one, no end would come to clear
    // it, and refreshStats() would put off a death for good.
    if (!playAnimation(name))
        return false;
    isActing = true;
    return true;
}

bool CharacterModel::attackWithWeapon()
{
    const QString label = Library.getItemInfo(manager.getWeapon())["attack_type"].orElse("attack_01").toString();
    const QPointF position = calculateAttackPosition(0, label);
    clip.moveTo(position.x(), position.y());
    return act(label);
}

// The fallen lie in shadow.
void CharacterModel::rest()
{
    // Standby comes first in either case, and the fallen pose is laid over it.
    isActing = false;
    hasFallen = manager.isDead();
    gotoStandby();
    if (hasFallen)
        playAnimation("dead");
    charMc.setColorTransform(hasFallen ? shadowOfTheFallen : ColorTransform());
}

void CharacterModel::finish(QStringView type)
{
    // Rest comes before the report, because a listener may start the next animation at once and a
    // later rest() would cut it off.
    rest();
    tell(type);
}

void CharacterModel::tell(QStringView type)
{
    // The copy keeps the listener alive during the call, even if it replaces onAnimation.
    if (const auto listener = onAnimation)
        listener({type, {}});
}

void CharacterModel::showSkill(const Clip& skill)
{
    skillMc.removeChildren();
    charMc.setVisible(!skill);
    skillMc.setVisible(bool(skill));
    if (skill)
        skillMc.add(skill);
}

// ---- What is written beside it.

void CharacterModel::setupBottomBarInfo()
{
    const QString line = QString("Lv. %1 %2").arg(manager.getLevel()).arg(manager.getName());
    holder["nameTxt"].setHtml(Character.colorifyText(manager.getID(), line));
    holder["rankMC"].gotoAndStop(manager.getRank());
    holder["statusInfoBtn"].hide(); // the server doesn't say what lies on a fighter
}

void CharacterModel::setupTopLeftInfo()
{
    const Clip panel = battle.clip["char_hpcp"];
    panel.show();
    panel["txt_lvl"].setText(manager.getLevel());
    panel["txt_name"].setHtml(manager.getName().toHtmlEscaped());
    panel["portrait.head"].add(makeHead());
    if (!manager.isSage())
        hideSageInterface(battle.clip);
}

void CharacterModel::refreshStats()
{
    showLife(holder, manager.getCurrentHP(), manager.getMaxHP());
    if (isPlayers) {
        const Clip panel = battle.clip["char_hpcp"];
        showPool(panel, "hp", manager.getCurrentHP(), manager.getMaxHP());
        showPool(panel, "cp", manager.getCurrentCP(), manager.getMaxCP());
        showPool(panel, "sp", manager.getCurrentSP(), manager.getMaxSP());
        showPool(panel, "xp", manager.getCurrentXP(), manager.getMaxXP());
    }
    // This works both ways: a fighter whose HP returns stands up again.
    if (!isActing && manager.isDead() != hasFallen)
        rest();
}

} // namespace pvp
