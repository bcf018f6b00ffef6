// The villa, where a pet gains a level by waiting. The numbers are in world/rules/pets.json.
#include "server/Service.h"
#include "server/common/Marks.h"
#include "server/services/training/OwnedPets.h"

namespace server::petVillaService {
namespace {

// These go to the game as plain numbers, from Locked as 0 to Done as 3, so their order must not
// change.
enum RoomStatus { Locked, Empty, Training, Done };

Value villaRules(Call& call)
{
    return call.world.rules("pets")["villa"];
}

// A premium account has every room and its bought ones add nothing. Anybody else has the free
// rooms plus the bought ones, and unlockSlots refuses to go beyond the total.
int openRooms(Player& player, Call& call)
{
    const Value rules = villaRules(call);
    return player.isPremium() ? rules["rooms"].toInt()
                              : rules["freeRooms"].toInt() + player.notes("villa")["rooms_bought"].toInt();
}

int trainingSeconds(Call& call, const Value& pet)
{
    return pet["pet_level"].toInt() * villaRules(call)["secondsPerLevel"].toInt();
}

int trainingGold(Call& call, const Value& pet)
{
    return pet["pet_level"].toInt() * villaRules(call)["goldPerLevel"].toInt();
}

// A guest stored without its length falls back to the largest int.
qint64 secondsLeft(Call& call, const Value& guest)
{
    return secondsUntil(call, guest, "ends", guest["seconds"].orElse(INT_MAX).toInt64());
}

Value roomRecord(Player& player, Call& call, int room)
{
    // The guest is looked up before the lock, so a pet that is already inside still shows its
    // training if the player's open rooms become fewer.
    const Value guest = villaGuests(player)[room];
    if (guest.isNone())
        return Value::record({{"status", int(room < openRooms(player, call) ? Empty : Locked)}});
    const qint64 left = secondsLeft(call, guest);
    return Value::record({{"status", int(left > 0 ? Training : Done)},
                          {"pet_id", guest["pet_id"]},
                          {"completed_at", left},
                          {"skip_price", guest["skip_price"]}});
}

Value getVillaData(Player& player, Call& call)
{
    Value rooms = Value::list();
    // Goes through all rooms and not just the open ones, so the locked ones are listed as well.
    for (int room = 0; room < villaRules(call)["rooms"].toInt(); ++room)
        rooms.push(roomRecord(player, call, room));
    // The texts and prices below are for the screen only. Without the copy they would be written
    // into the player's own pets.
    const Value pets = player.state["pets"].copy();
    for (Value pet : pets) {
        // Whole minutes only: 5430 seconds are 90 minutes and read "1h 30m".
        const int minutes = trainingSeconds(call, pet) / 60;
        pet.set("train_time_text", QString("%1h %2m").arg(minutes / 60).arg(minutes % 60))
            .set("train_gold", trainingGold(call, pet));
    }
    return success({{"slots", rooms}, {"pets", pets}});
}

QString freeRoom(Player& player, Call& call)
{
    // The lowest free number wins. It is returned as text because the guests are kept under text
    // keys.
    for (int room = 0; room < openRooms(player, call); ++room)
        if (villaGuests(player)[room].isNone())
            return QString::number(room);
    refuse("Every room is taken.");
}

// [.., pet id]. The price of skipping is fixed now, so that what the screen has shown is what is charged.
Value trainPet(Player& player, Call& call)
{
    const Value pet = ownedPet(player, call[2]);
    requireOutOfVilla(player, pet);
    // Strictly below, because the training adds one level: a pet at 9 may train under a master at
    // 10, a pet at 10 may not.
    require(pet["pet_level"].toInt() < player.level(), "A pet can't outgrow its master.");
    // Comes before the payment, since it refuses when the villa is full.
    const QString room = freeRoom(player, call);
    player.pay("gold_" + QString::number(trainingGold(call, pet)));

    const int seconds = trainingSeconds(call, pet);
    // Every hour begun counts in full: 3600 seconds are 1 hour, 3601 are 2.
    const int hours = (seconds + 3599) / 3600;
    villaGuests(player).set(room,
                            Value::record({{"pet_id", pet["pet_id"]},
                                           {"ends", call.now.toSecsSinceEpoch() + seconds},
                                           {"seconds", seconds},
                                           {"skip_price", hours * villaRules(call)["skipTokensPerHour"].toInt()}}));
    return success({{"result", pet["pet_name"].toString() + " has begun to train."}});
}

// Of the pet that the call names; refuses unless its training is in that state.
QString roomOfGuest(Player& player, Call& call, RoomStatus wanted)
{
    // Both steps can refuse: first if the pet isn't the player's, then if it is in no room.
    const QString room = villaRoomOf(player, ownedPet(player, call[2]));
    require(!room.isEmpty(), "That pet isn't at the villa.");
    // Done means that no second is left. Every other guest counts as training, so the two states
    // leave no gap between them.
    const bool isDone = secondsLeft(call, villaGuests(player)[room]) == 0;
    require(isDone == (wanted == Done), isDone ? "The training is already over." : "The training isn't over yet.");
    return room;
}

// [.., pet id]
Value skipTraining(Player& player, Call& call)
{
    // This is the stored guest itself, so the new end below takes effect in the villa.
    Value guest = villaGuests(player)[roomOfGuest(player, call, Training)];
    player.pay("tokens_" + guest["skip_price"].toString());
    // Only the clock is moved. The pet stays in its room, now Done, and gains its level when
    // checkoutPet is called.
    guest.set("ends", call.now.toSecsSinceEpoch());
    return success({{"result", "The training is over. Nobody saw how."}});
}

// [.., pet id]
Value cancelTraining(Player& player, Call& call)
{
    // The room is free at once. The gold for the training isn't returned and the pet's level stays
    // as it was.
    villaGuests(player).remove(roomOfGuest(player, call, Training));
    return success({{"result", "The training is cancelled."}});
}

// [.., pet id]. Battles may have brought the pet to its master's level meanwhile.
Value checkoutPet(Player& player, Call& call)
{
    // The room is found and its state checked before the removal, so a refusal leaves the guest in
    // place. After this line the same pet can't be checked out twice.
    villaGuests(player).remove(roomOfGuest(player, call, Done));
    Value pet = ownedPet(player, call[2]);
    // A pet that has already reached its master's level leaves without gaining one.
    if (const int level = pet["pet_level"].toInt(); level < player.level())
        pet.set("pet_level", level + 1);
    return success();
}

// [.., "tokens" or "kunai"]
Value unlockSlots(Player& player, Call& call)
{
    // The currency's name is the key to the price, so the player chooses how to pay but not how
    // much. An unknown name finds no text and is refused.
    const Value price = villaRules(call)["roomPrice"][call[2].toString()];
    require(price.isText(), "A room is paid with tokens or friendship kunai.");
    // A premium account is refused here as well, since openRooms already gives it all of them.
    require(openRooms(player, call) < villaRules(call)["rooms"].toInt(), "All rooms are already yours.");
    player.pay(price);
    Value villa = player.notes("villa");
    villa.set("rooms_bought", villa["rooms_bought"].toInt() + 1);
    return success();
}

const Service service("PetService", {{"getVillaData", getVillaData},
                                     {"trainPet", trainPet},
                                     {"skipTraining", skipTraining},
                                     {"cancelTraining", cancelTraining},
                                     {"checkoutPet", checkoutPet},
                                     {"unlockSlots", unlockSlots}});

} // namespace
} // namespace server::petVillaService
