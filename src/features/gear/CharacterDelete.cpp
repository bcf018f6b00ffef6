/*
 * Sends the deletion and sorts the outcomes: success and a lost connection log the player out, a
 * refusal closes the dialog, and another error is reported without closing it here.
 */
#include "features/gear/CharacterDelete.h"

#include "Storage/Character.h"
#include "net/AmfManager.h"
#include "net/CharacterSlots.h"

CharacterDelete::CharacterDelete(Main& main) : Screen(main, "CharacterDelete")
{
    clip["txt"].setText("Confirm deleting " + Character.character_name + " ?");
    onClick(clip["btn_close"], &CharacterDelete::destroy);
    onClick(clip["bg"], &CharacterDelete::destroy);
    onClick(clip["btn_confirm"], &CharacterDelete::deleteCharacter);
}

void CharacterDelete::deleteCharacter()
{
    const QString password = clip["txt_pass"].text();
    if (password.isEmpty())
        return main.showMessage("Please enter a password");
    change("CharacterService.deleteCharacter",
           {CharacterSlots.char_ids.value(CharacterSlots.selected_char), Character.sessionkey,
            Character.account_username, password},
           &CharacterDelete::delResponse)
        .otherwise(&CharacterDelete::onRefused);
}

void CharacterDelete::delResponse(const Value&)
{
    // The name is copied first, because the message is built after the logout, when Character may
    // no longer hold it.
    const QString name = Character.character_name;
    destroy();
    main.logout();
    main.showMessage(name + " has been deleted.");
}

void CharacterDelete::onRefused(const Value& reply)
{
    // This comes before the other cases, since with the connection gone it is unknown whether the
    // deletion went through.
    if (AmfManager::isConnectionLost(reply)) {
        destroy();
        main.logout();
        return main.showMessage("The connection broke. Log in again to see who is still there.");
    }
    if (!isRefusal(reply))
        return main.getError(reply["error"].toString());
    // A refusal may come without a text, and closes the dialog either way.
    if (reply["result"].toBool())
        main.giveMessage(reply["result"].toString());
    destroy();
}
