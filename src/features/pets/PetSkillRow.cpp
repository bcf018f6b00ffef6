/*
 * Draws a pet's skills into their slots and explains them on roll-over. `show` empties the row,
 * keeps the kind's `attacks` for the tooltips, and asks `lookOf` for the frame of each slot. Slots
 * beyond the kind's attacks stay empty, as do all of them if the movie failed to load.
 */
#include "features/pets/PetSkillRow.h"

#include "Storage/PetInfo.h"
#include "app/kit/GF.h"
#include "app/kit/ToolTip.h"

PetSkillRow::PetSkillRow(Screen& screen, Setup given) : ScreenPart(screen), setup(std::move(given))
{
    for (int index = 0; index < skills; ++index)
        scope.on(slotAt(index), Event::RollOver, [this, index](Event&) { explain(index); });
    clear();
}

void PetSkillRow::clear()
{
    for (int index = 0; index < skills; ++index) {
        const Clip slot = slotAt(index);
        slot.gotoAndStop("empty");
        GF::removeAllChild(slot["iconHolder"]);
        // Or a slot that was learnable for the last pet would still teach when tapped for this
        // one.
        eventHandler.removeListener(slot, Event::Click);
        levelTextAt(index).setText("");
    }
}

void PetSkillRow::show(const Loaded& movie, const QString& kind, const Value& pet)
{
    clear();
    attacks = PetInfo.getPetStats(kind)["attacks"];
    for (int index = 0; movie.ok() && index < std::min(skills, attacks.size()); ++index) {
        const Clip slot = slotAt(index);
        const QString look = lookOf(index, pet);
        // A locked slot gets no icon, and one whose icon can't be placed stays on "empty".
        if (look != "locked" && !placeIcon(movie, slot["iconHolder"], "Skill_" + QString::number(index)))
            continue;
        slot.gotoAndStop(look);
        levelTextAt(index).setText(setup.level.arg(attacks[index]["level"].toInt()));
        if (look == "learnable")
            onClick(slot, [this, index] { setup.learn(index + 1); });
    }
}

// No lesson teaches the first skill.
const char* PetSkillRow::lookOf(int index, const Value& pet) const
{
    if (setup.learn && pet["pet_level"].toInt() < attacks[index]["level"].toInt())
        return "locked";
    // `pet_skills` is a comma-separated row of flags: with "1,0,1", index 1 reads "0" and isn't
    // learned. Without a pet, everything shows as learned.
    if (pet.isNone() || pet["pet_skills"].toString().section(',', index, index) == "1")
        return "learned";
    return setup.learn && index > 0 ? "learnable" : "unlearned";
}

void PetSkillRow::explain(int index)
{
    // No icon means an empty or locked slot, which has nothing to tell.
    const Clip slot = slotAt(index);
    if (slot["iconHolder"].childCount() == 0)
        return;
    const Value attack = attacks[index];
    const QStringList lines{attack["name"].toString(),
                            "(Skill)",
                            "",
                            "Level: " + attack["level"].toString(),
                            setup.cooldown.arg(attack["cooldown"].toInt()),
                            "",
                            attack["description"].toString()};
    main.tooltip().show(lines.join('\n'), {.fixedWidth = 350, .isTitled = true}, slot);
}
