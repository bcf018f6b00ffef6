/*
 * Lets the player browse pets and read the skills of the chosen one. Selecting a pet stores its
 * attacks and fills the skill slots, and the tooltips later read those stored attacks by slot
 * number, so slots and attacks must change together. The same selection counts towards the gesture
 * that claims the pet.
 */
#include "features/encyclopedia/Encyclopedia_Pets.h"

#include "Storage/Character.h"
#include "Storage/GameData.h"
#include "Storage/PetInfo.h"
#include "app/kit/GF.h"
#include "app/kit/ToolTip.h"

Encyclopedia_Pets::Encyclopedia_Pets(Main& main)
    : FighterBrowser(main, {.art = "Encyclopedia_Pets",
                            .word = "Pet",
                            .folder = "pets",
                            .prefix = "pet",
                            .ids = [] { return GameData.get("encyclopedia")["pets"].toStringList(); },
                            .record = [](const QString& id) { return PetInfo.getPetStats(id); },
                            .thumbnails = {"icon"},
                            .portrait = "PetStaticFullBody",
                            .previewHolder = "petMc",
                            .waiting = PagedList::Waiting::Search})
{
    // The number is fixed for each slot as its handler is made, and serves as the index into
    // attacks.
    for (int place = 0; const Clip& slot : skillSlots)
        on(slot, Event::RollOver, &Encyclopedia_Pets::explainSkill, place++);
    preview.attacked = [&main](const Value& attack) { main.showMessage(attack["name"].toString()); };
    showFirstPage();
}

void Encyclopedia_Pets::onDeselected()
{
    // Emptied along with the icons, so that rolling over a cleared slot explains nothing.
    attacks = Value();
    for (const Clip& slot : skillSlots) {
        slot.gotoAndStop("empty");
        GF::removeAllChild(slot["iconHolder"]);
    }
}

void Encyclopedia_Pets::onSelected(const PagedList::Row& row)
{
    attacks = PetInfo.getPetStats(selectedId)["attacks"];
    // The smaller count bounds the loop: a pet with two attacks fills places 0 and 1, and one with
    // more than six shows the first six.
    for (int place = 0; place < std::min(attacks.size(), int(skillSlots.size())); ++place) {
        const Clip slot = skillSlots[size_t(place)];
        slot.gotoAndStop("filled");
        // The icons come out of the movie already loaded for the row, where the attack at place 0
        // is "Skill_0".
        placeIcon(row.movie, slot["iconHolder"], "Skill_" + QString::number(place));
    }
    gesture.count(selectedId);
}

void Encyclopedia_Pets::explainSkill(int place)
{
    const Value attack = attacks[place];
    // A slot beyond the pet's attacks, or any slot while no pet is chosen, has nothing to tell.
    if (attack.isNone())
        return;
    const QString cooldown = "<font color=\"#ffcc00\">Cooldown: " + attack["cooldown"].toString() + "</font>";
    main.tooltip().show(fighterTooltip(attack["name"], "Skill", attack["level"], attack["description"], cooldown),
                        {.fixedWidth = 350, .isTitled = true}, skillSlots[size_t(place)]);
}

void Encyclopedia_Pets::grantPetRequest(const QString& id)
{
    // Only the count of pets is raised here; the pet itself is not added to any list.
    change(
        "PetService.executeService", {"grantPet", asPlayer(id)}, [](const Value&) { ++Character.pet_count; },
        [this](const Value& reply) { tellGrant(main, reply); });
}
