/*
 * Shows the training rooms and the garden of waiting pets from one server reply, kept in `villa`.
 * `init` asks for it, and `onVillaData` stores it before drawing the cards and each room.
 * Training, skipping, cancelling and unlocking each ask the server for a change and then call
 * `init` again, so the screen is redrawn from fresh data. A checkout shows its completion box
 * first and reloads when that is closed. Between replies, only a countdown that runs out alters a
 * room's status.
 */
#include "features/pets/PetVilla.h"

#include "Storage/Character.h"
#include "Storage/ExpManager.h"
#include "features/pets/PetArt.h"
#include "features/pets/PetService.h"

namespace {

// The order matters: a slot's `status` from the server is compared with these numbers, from 0 for
// locked to 3 for done.
enum VillaRoomStatus { RoomLocked, RoomEmpty, RoomTraining, RoomDone };
// Gives the full length of the progress bar: a pet of level 10 trains for 14400 seconds, or four
// hours.
constexpr int trainingSecondsALevel = 1440;

// A pet may not outgrow its owner: at the character's own level it can't train any more.
bool canStillGrow(const Value& pet)
{
    return pet["pet_level"].toInt() < Character.level();
}

} // namespace

PetVilla::PetVilla(Main& main)
    : Screen(main, "PetVilla"), unlockMC(clip["unlockMC"]), completeMC(clip["completeMC"]),
      money(*this, MoneyRow::goldAndTokens(clip)),
      cards(*this, {.slots = numberedClips(clip, "petMC_", cardsAPage),
                    .controls = {clip},
                    .show = std::bind_front(&PetVilla::displayPet, this),
                    .afterPage =
                        [this] {
                            // Each place on the page shows either a pet's card or the offer to buy
                            // one.
                            for (int place = 0; place < cardsAPage; ++place)
                                clip.numbered("emptyMC_", place).setVisible(!cards.rowAt(place));
                        },
                    .emptyHasNoPages = true})
{
    coverHub();
    onClick(clip["btn_close"], &PetVilla::destroy);
    onClick(clip["btn_hide"], &PetVilla::hideMaxLevelPets);
    cards.onRowClick("trainMC.btn_train", std::bind_front(&PetVilla::trainPet, this));
    for (const Clip& empty : numberedClips(clip, "emptyMC_", cardsAPage)) {
        initButton(empty["btn_buy"], &PetVilla::buyAPet, "Buy a Pet");
        empty.hide();
    }
    // Until the first reply tells each room's status, there is nothing for these buttons to do.
    for (const Clip& room : numberedClips(clip, "roomMC_", rooms)) {
        room["btn_action"].hide();
        room["btn_cancel"].hide();
    }
    onClick(completeMC["btn_ok"], [this] {
        completeMC.hide();
        init();
    });
    completeMC.hide();
    wireUnlockDialog();
    reloadWith(&PetVilla::init);
    init();
}

void PetVilla::onDestroy()
{
    // The countdowns' actions hold a pointer to this screen, so none may tick on after it.
    for (PetTraining& training : trainings)
        training.stopTimer();
}

void PetVilla::init()
{
    ask(petService, petAction("getVillaData"), &PetVilla::onVillaData).otherwise([this](const Value& reply) {
        reportFailure(main, reply, {.refusal = FailureStyle::Notice});
    });
}

void PetVilla::onVillaData(const Value& reply)
{
    // Stored first, because `displayPets` and `displaySlot` both read from it.
    villa = reply;
    displayPets();
    for (int number = 0; number < rooms; ++number)
        displaySlot(number);
}

void PetVilla::tellAndReload(const Value& reply)
{
    main.showMessage(reply["result"].toString());
    init();
}

Value PetVilla::petWithId(const Value& id) const
{
    // Gives a none value if no pet has the id, which `displaySlot` takes to mean that the room has
    // no guest to show.
    for (const Value& pet : villa["pets"])
        if (pet["pet_id"].toInt() == id.toInt())
            return pet;
    return {};
}

void PetVilla::displaySlot(int number)
{
    const Clip room = clip.numbered("roomMC_", number);
    const Clip action = room["btn_action"], cancel = room["btn_cancel"];
    const Value record = villa["slots"][number];
    const Value pet = petWithId(record["pet_id"]);
    const int status = record["status"].toInt();

    // Stopped before the early return below, so that a room whose pet isn't in the list doesn't
    // keep an old countdown running.
    trainings[size_t(number)].stopTimer();
    if (pet.isNone() && (status == RoomTraining || status == RoomDone))
        return;
    // The same button skips, checks out or buys by turns, so what the room's last status wired has
    // to come off first.
    removeButtonListener(action);
    removeButtonListener(cancel);
    action.setVisible(status == RoomLocked || status == RoomTraining || status == RoomDone);
    cancel.setVisible(status == RoomTraining);

    switch (status) {
    case RoomEmpty: room.gotoAndStop("waiting"); break;
    case RoomTraining:
        room.gotoAndStop("training");
        showGuest(room, pet);
        initButton(action, &PetVilla::skipConfirmation, "Skip", record);
        initButton(cancel, &PetVilla::cancelConfirmation, "Cancel", record);
        // Despite its name, `completed_at` is handed on as the seconds still left. The bar's full
        // length comes from the pet's level instead.
        trainings[size_t(number)].startTimer(room, record["completed_at"].toInt(),
                                             pet["pet_level"].toNumber() * trainingSecondsALevel,
                                             [this, number] { onTrainPetComplete(number); });
        break;
    case RoomDone:
        room.gotoAndStop("done");
        showGuest(room, pet);
        initButton(action, &PetVilla::checkoutPet, "OK", pet);
        break;
    default:
        room.gotoAndStop("shut");
        room["readyTxt"].setText("Slot Locked");
        initButton(
            action, [this] { unlockMC.show(); }, "Buy Slot");
    }
}

void PetVilla::showGuest(const Clip& room, const Value& pet)
{
    loadPetBody(icons, pet, room["pet_mc"]);
    room["nameTxt"].setText(pet["pet_name"].toString());
    room["levelTxt"].setText(pet["pet_level"].toInt());
}

// Turns the room to done without asking the server; `displaySlot` then stops the countdown and
// offers the checkout.
void PetVilla::onTrainPetComplete(int number)
{
    Value record = villa["slots"][number];
    record.set("status", int(RoomDone));
    displaySlot(number);
}

void PetVilla::skipConfirmation(const Value& record)
{
    // The price comes with the slot's record, and the same amount is both named in the question
    // and paid.
    const Price price{"token", record["skip_price"].toInt()};
    confirm(QString("Are you sure to checkout this pet early, it costs %1 tokens ?").arg(price.amount), [=, this] {
        change(petService, petAction("skipTraining", record["pet_id"]), paying(price), &PetVilla::tellAndReload)
            .withoutOverlay();
    });
}

void PetVilla::cancelConfirmation(const Value& record)
{
    confirm("Are you sure to cancel pet training? gold spent will not returned", [=, this] {
        change(petService, petAction("cancelTraining", record["pet_id"]), &PetVilla::tellAndReload).withoutOverlay();
    });
}

void PetVilla::checkoutPet(const Value& pet)
{
    // The pet is passed along as it was before the checkout, so `showCompletion` has to work out
    // its new level.
    change(petService, petAction("checkoutPet", pet["pet_id"]), &PetVilla::showCompletion, pet);
}

void PetVilla::showCompletion(const Value& pet, const Value&)
{
    // With a character of level 13, a pet of level 12 is shown at 13 and marked as capped. A pet
    // already at 13 stays there.
    const int level = pet["pet_level"].toInt() + (canStillGrow(pet) ? 1 : 0);
    showGuest(completeMC, pet);
    // Has to follow `showGuest`, which writes the old level into the same text.
    completeMC["levelTxt"].setText(level);
    completeMC["capMC"].setVisible(level >= Character.level());
    completeMC.show();
}

void PetVilla::wireUnlockDialog()
{
    // A room costs either 400 tokens or 300 of the material. The server is told only which of the
    // two was chosen, by the word "tokens" or "kunai".
    const Price tokens{"token", 400}, kunai{"material_1002", 300};
    initButton(unlockMC["btn_token"], &PetVilla::unlockSlot, QString::number(tokens.amount), "tokens", tokens);
    initButton(unlockMC["btn_kunai"], &PetVilla::unlockSlot, QString::number(kunai.amount), "kunai", kunai);
    initButton(
        unlockMC["btn_emblem"], [this] { main.loadPanel("Panels.Recharge"); }, "Get Now!");
    onClick(unlockMC["btn_close"], [this] { unlockMC.hide(); });
    unlockMC.hide();
}

void PetVilla::unlockSlot(const QString& currency, const Price& price)
{
    change(petService, petAction("unlockSlots", currency), paying(price), [this] {
        main.showMessage("Slot Successfully Unlocked!");
        init();
    });
}

void PetVilla::hideMaxLevelPets()
{
    // The tick's visibility is itself the setting that `displayPets` reads; while it shows, pets
    // that can't grow are left out.
    const Clip tick = clip["btn_hide.tick"];
    tick.setVisible(!tick.isVisible());
    displayPets();
}

void PetVilla::displayPets()
{
    // Filters the pets of the last reply, so turning the setting on or off needs no new request.
    Value listed = Value::list();
    for (const Value& pet : villa["pets"])
        if (canStillGrow(pet) || !clip["btn_hide.tick"].isVisible())
            listed.push(pet);
    cards.show(listed);
}

void PetVilla::displayPet(const PagedList::Row& row)
{
    const Clip card = row.slot, trainMC = card["trainMC"];
    const Value pet = row.entry;
    const int level = pet["pet_level"].toInt();
    const qint64 needed = ExpManager.calculate_pet_xp(level);
    showGuest(card, pet);
    card["xpTxt"].setText(QString("%1/%2").arg(pet["pet_xp"].toInt64()).arg(needed));
    fillPetBar(card["xpBar"], pet["pet_xp"].toNumber(), double(needed));

    card["capTxt"].setText(canStillGrow(pet) ? "" : "Max. Reached");
    trainMC.setVisible(canStillGrow(pet));
    trainMC["fromTxt"].setText(level);
    trainMC["toTxt"].setText(level + 1);
    trainMC["timeTxt"].setText(pet["train_time_text"].toString());
    trainMC["btn_train.txt"].setText(pet["train_gold"].toString());
}

void PetVilla::trainPet(const PagedList::Row& row)
{
    change(petService, petAction("trainPet", row.entry["pet_id"]), paying({"gold", row.entry["train_gold"].toInt64()}),
           &PetVilla::tellAndReload);
}

void PetVilla::buyAPet()
{
    main.loadPanel("Panels.PetShop");
    destroy();
}
