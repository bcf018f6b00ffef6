// The box in which a character is found by its id, and asked to be a friend.
#include "Storage/Character.h"
#include "app/kit/Badges.h"
#include "app/kit/Frames.h"
#include "app/kit/GF.h"
#include "app/kit/PlayerArt.h"
#include "features/social/CharacterMarks.h"
#include "features/social/Social.h"

// The profile and add handlers read `selectedFriendId` at the click, so they act on the latest
// character found. Both buttons are hidden on opening and shown by showCharacter.
void Social::wireFinding()
{
    const Clip field = addFriendMC["txt_search"];
    onClick(friendMC["btn_addFriend"], &Social::openAddFriend);
    onClick(addFriendMC["btn_search"], &Social::findCharacter);
    onClick(addFriendMC["btn_profile"], [this] { openProfile(selectedFriendId, true); });
    onClick(addFriendMC["btn_add"], [this] { addFriend(selectedFriendId); });
    onClick(addFriendMC["btn_clearSearch"], [field] { field.setText(""); });
    onClick(addFriendMC["btn_close"], [this, field] {
        field.setText("");
        addFriendMC.hide();
    });
}

// Hides what an earlier search left, as its id is still kept and the buttons would act on it.
void Social::openAddFriend()
{
    addFriendMC.show();
    for (const char* part : {"btn_profile", "btn_add", "card"})
        addFriendMC[part].hide();
}

void Social::findCharacter()
{
    const Value typed = addFriendMC["txt_search"].text();
    // The text goes to the server as typed, while its number travels along to showCharacter, so a
    // later edit of the field can't change whom the buttons mean.
    ask("CharacterService.getInfo", asPlayer(typed), &Social::showCharacter, typed.toInt());
}

void Social::showCharacter(int id, const Value& reply)
{
    selectedFriendId = id;
    for (const char* part : {"btn_profile", "btn_add", "card"})
        addFriendMC[part].show();

    const Clip card = addFriendMC["card"];
    const Value data = reply["character_data"];
    showHead(main, card["headHolder"], reply["character_sets"]);
    card["nameTxt"].setHtml(Character.colorifyText(data["character_id"], data["character_name"].toString()));
    card["levelTxt"].setText("Lv. " + data["character_level"].toString());
    showCharacterMarks(main, card, reply);
    // Comes after showCharacterMarks, so that for account type 0 this has the last word on the
    // third element.
    if (!reply["account_type"].toBool())
        showElement(card["element_3"], 0);
    card["senjutsuMC"].gotoAndStop(frameFor(card["senjutsuMC"], data["character_senjutsu"].orElse("none").toString()));

    // A holder of its own for each pet, so that one that comes late is seen by nobody.
    GF::removeAllChild(card["petHolder"]);
    // The old pet is already gone by now, so a character without one leaves the holder empty.
    if (const QString pet = reply["pet_data"]["pet_swf"].toString(); !pet.isEmpty()) {
        const Clip holder = card["petHolder"].add(Clip::container());
        holder.setScale(0.8);
        icons.loadIconSWF("pets", pet, holder, "PetStaticFullBody");
    }
    // The banner goes through the screen's own queue, which onDestroy clears.
    showClanBanner(bannerQueue, icons, card["clanLogoHolder"], reply["clan"]);
}
