/*
 * Plays one scene line by line. The constructor shows the first line, and each click on the mask
 * moves currentIndex on and draws again. Once the index has passed the last line, the callback
 * given by the opener runs and the screen closes.
 */
#include "features/seasons/ConfrontingDeathDialogue.h"

#include "Storage/GameData.h"
#include "app/kit/Frames.h"

namespace {

constexpr float speakerLight = 1, listenerLight = 0.4f;

void applyColorEffect(const Clip& portrait, float light)
{
    // Colour is scaled and alpha kept: at 0.4 a channel of 200 falls to 80, before the offset of 1
    // is added.
    portrait.setColorTransform({.multiplier = {light, light, light, 1}, .offset = {1, 1, 1, 0}});
}

} // namespace

ConfrontingDeathDialogue::ConfrontingDeathDialogue(Main& main, Clip content, const QString& scene, Main::Action done)
    : Screen(main, std::move(content)), dialogueData(GameData.get("confrontingdeath2025")["dialogues"][scene]),
      done(std::move(done))
{
    onClick(panelMC["clickmask"], [this] {
        ++currentIndex;
        updateDialogue();
    });
    panelMC["bg"].gotoAndStop(1);
    // A side keeps this frame until a line is spoken from it, since updateDialogue changes only
    // the speaker's portrait.
    for (const QString portrait : {"npc_left", "npc_right"})
        panelMC[portrait].gotoAndStop(2);
    updateDialogue();
}

// The listener's name and portrait stay as an earlier line has left them.
void ConfrontingDeathDialogue::updateDialogue()
{
    if (currentIndex >= dialogueData.size()) {
        done();
        return destroy();
    }
    const Value line = dialogueData[currentIndex];
    // Any position other than "left" counts as right.
    const bool isLeft = line["position"] == "left";
    const QString side = isLeft ? "left" : "right", otherSide = isLeft ? "right" : "left";
    panelMC["npc_name_" + side].setText(line["npc"].toString());
    gotoLabel(panelMC["npc_" + side], line["npc"].toString());
    applyColorEffect(panelMC["npc_" + side], speakerLight);
    applyColorEffect(panelMC["npc_" + otherSide], listenerLight);
    panelMC["dialogueTxt"].setText(line["dialogue"].toString());
    gotoFrame(panelMC["bg"], line["scene"]);
}
