/*
 * Plays a fighter whose attacks are described by a record. The constructor sizes the clip, hangs
 * the record's hits, full-screen effects and endings on its frames, and sets it idling.
 * playAnimation() then steps up and plays a label, and the hooked frames call virtual handlers,
 * which by default end in a return to the start and to standby.
 */
#include "multiplayer/battle/PetModelBase.h"

#include "multiplayer/battle/Formation.h"
#include "multiplayer/battle/FullScreenLayer.h"

PetModelBase::PetModelBase(Clip clip, Value record, combat::Team team, int slot, double scale)
    : object_mc(std::move(clip)), pet_info(std::move(record)), pet_team(team), pet_number(slot), script(object_mc),
      start(object_mc.position())
{
    // One size without the other is ignored, and both scales then stay at `scale`.
    const bool isSized = pet_info.has("size_x") && pet_info.has("size_y");
    object_mc.setScaleX(scale * (isSized ? pet_info["size_x"].toNumber() : 1));
    object_mc.setScaleY(scale * (isSized ? pet_info["size_y"].toNumber() : 1));
    setFrameScript();
}

void PetModelBase::setFrameScript()
{
    for (const Value& attack : pet_info["attacks"]) {
        const Value anims = attack["anims"];
        for (const Value& index : anims["hit"])
            script.at(index, [this] { attackHit(); });
        script.at(anims["fullscreen"]["add"], [this] { addFullScreen(); });
        script.at(anims["fullscreen"]["remove"], [this] { removeFullScreen(); });
        script.atEndOf(attack["animation"].toString(), [this] { attackFinish(); });
    }
    for (const char* label : {"standby", "dodge", "hit"})
        script.atEndOf(label, [this] { standByFrameEnd(); });
    script.atEndOf("dead", [this] { deadFrame(); });
    standByFrameEnd();
}

// Without a "standby" to go back to, it must not run on into its next attack.
void PetModelBase::standByFrameEnd()
{
    object_mc.moveTo(start.x(), start.y());
    if (!playLabel("standby") && object_mc.totalFrames() > 1)
        object_mc.gotoAndStop(1);
}

void PetModelBase::addFullScreen()
{
    FullScreenLayer::place(object_mc, 2);
}

void PetModelBase::gotoAttackPos(int targetSlot, const QString& posType)
{
    if (posType == u"startpos")
        return;
    const int forward = forwardFor(pet_team);
    // A known type sets x outright, an unknown one keeps it, but y is counted from where the pet
    // stands, so the step should begin at the start position. For the player's pet in slot 1,
    // "melee_1" against slot 0 gives x = 540 + 140 = 680 and moves y by 80.
    const double x = petAdvances.contains(posType) ? forward * petAdvances[posType] : object_mc.x();
    object_mc.moveTo(x + forward * 140 * ((pet_number > 0) + (targetSlot > 0)),
                     object_mc.y() + stepToRow(pet_number, targetSlot));
}

bool PetModelBase::playAnimation(const QString& label)
{
    const QString prefix = "attack_";
    // Labels count attacks from 1 and the record from 0, so "attack_2" reads entry 1. Without a
    // record there the step is left out, but the label is still tried.
    if (label.startsWith(prefix))
        if (const Value attack = pet_info["attacks"][label.mid(prefix.size()).toInt() - 1]; attack.isRecord())
            gotoAttackPos(0, attack["posType"].toString());
    return playLabel(label);
}
