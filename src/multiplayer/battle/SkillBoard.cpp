/*
 * Lays out and fills the slots of an action bar, which it reaches by the names of their clips. The
 * constructor notes where the sage slots rest and hides the parts that wait for a skill; each call
 * to fill then wakes one slot. The ordinary and the sage page take turns, since showPage shows one
 * and hides the other, and the turn works from the places noted at the start.
 */
#include "multiplayer/battle/SkillBoard.h"

#include "Storage/Character.h"
#include "app/kit/EventHandler.h"
#include "app/kit/Kestrova.h"

#include <QtMath>

namespace {

constexpr int slotsOnAPage = 8, passiveSlots = 12, enemiesInSight = 3;
const QString classSlot = "btnClassSkill_1";

bool isOnShelf(const QString& slot)
{
    return slot.startsWith(u"bl_") || slot.startsWith(u"se_") || slot == classSlot;
}

} // namespace

SkillBoard::SkillBoard(Clip bar, Clip itsScene, bool hasSagePage)
    : clip(std::move(bar)), scene(std::move(itsScene)), hasSagePage(hasSagePage)
{
    for (int place = 0; place < slotsOnAPage; ++place) {
        // Taken before any turn, since turnSageSlots overwrites the matrix and the resting place
        // couldn't be read back from it.
        const Clip slot = clip.numbered("senjutsu_", place);
        sageSlotPlaces.emplace_back(slot.position(), QSizeF(slot.width(), slot.height()));
    }
    for (int enemy = 0; enemy < enemiesInSight; ++enemy)
        clip.numbered("enemyMcInfo_", enemy).hide();
    for (const Clip& slot : clip.children())
        if (slot.find("cdTxt"))
            slot.setAlpha(0.12);
    for (int place = 0; place < passiveSlots; ++place)
        clip.numbered("pass_", place).hide();
    for (const char* part : {"starMC", "boardMC"})
        clip[part].hide();
    showShelf(hasSagePage);
    // showShelf leaves this slot alone, so it needs hiding by itself until fill gives it a skill.
    clip[classSlot].hide();
    hideSenjutsu();
}

// ---- The slots.

Clip SkillBoard::fill(const QString& name, const QString& skillId, const Clip& icon)
{
    const Clip slot = clip[name];
    // The class slot counts as part of the shelf here, so filling it brings up the whole upper
    // row.
    if (isOnShelf(name) && !clip["shelf"].isVisible())
        showShelf(true);
    if (name == classSlot)
        slot.show();
    slot.setAlpha(1);
    slot.find("wash").hide();
    slot.setProperty("item_id", skillId);
    if (icon)
        slot["holder"].add(icon);
    return slot;
}

void SkillBoard::showShelf(bool shown)
{
    for (const Clip& part : clip.children())
        if (part.name() == u"shelf" || (isOnShelf(part.name()) && part.name() != classSlot))
            part.setVisible(shown);
}

Clip SkillBoard::addPassive(const QString& skillId, const Clip& icon)
{
    // The count is both the index of the next slot and, once raised, the frame of the board: the
    // first skill goes to pass_0 and sets frame 1. At 12 nothing is changed and an empty clip goes
    // back.
    if (passives == passiveSlots)
        return {};
    const Clip slot = fill("pass_" + QString::number(passives++), skillId, icon);
    slot.show();
    clip["starMC"].show();
    clip["boardMC"].show();
    clip["boardMC"].gotoAndStop(passives);
    return slot;
}

void SkillBoard::showBloodline(Kestrova& icons, const QString& talentType) const
{
    if (!talentType.isEmpty())
        icons.loadIconSWF("game", talentType + "_logo", clip["bloodline_Logo"], talentType + "_logo");
}

// Many talents are nearly grey as they are, so a dimmed one is also washed with ink.
void SkillBoard::showCooldown(const Clip& slot, int turns, bool isDimmed)
{
    enableButton(slot["holder"], !isDimmed);
    slot["wash"].setVisible(isDimmed);
    slot["cdTxt"].setText(turns > 0 ? QString::number(turns) : QString());
}

// ---- The page of sage skills.

void SkillBoard::toggleSenjutsu()
{
    clip["senjutsu_1"].isVisible() ? hideSenjutsu() : showSenjutsu();
}

void SkillBoard::hideSenjutsu()
{
    turning.stop();
    showPage(false);
}

void SkillBoard::showSenjutsu()
{
    showPage(true);
    if (Character.senjutsu_animation)
        scene.add(scene["senjutsuTransition"]).gotoAndPlay(2);
    turning = scope.tween(180, 0, 1000, Ease::QuadOut, [this](double degrees) { turnSageSlots(degrees); });
}

void SkillBoard::showPage(bool ofSageSkills)
{
    clip["btn_senjutsu"].setVisible(hasSagePage && !ofSageSkills);
    clip["btn_ninjutsu"].setVisible(ofSageSkills);
    for (int place = 0; place < slotsOnAPage; ++place) {
        clip.numbered("skill_", place).setVisible(!ofSageSkills);
        clip.numbered("senjutsu_", place).setVisible(ofSageSkills);
    }
}

// Each about its own upright axis.
void SkillBoard::turnSageSlots(double degrees)
{
    const double share = std::cos(qDegreesToRadians(degrees));
    for (int place = 0; place < slotsOnAPage; ++place) {
        // The shift keeps the middle of a slot in place. One 40 wide at x 100 starts at 180
        // degrees with share -1 and x 140, mirrored; at 90 degrees it is a line at 120, and at 0
        // it rests at 100 again.
        const QRectF& rest = sageSlotPlaces[place];
        clip.numbered("senjutsu_", place)
            .setMatrix({share, 0, 0, 1, rest.x() + rest.width() * (1 - share) / 2, rest.y()});
    }
}
