/*
 * Changes the character's name in exchange for badges, and sells those badges in a box of its own.
 * showConfirmation checks the typed name and asks, onRenameCharacterAMF checks the price and sends
 * the request, and takeNewName updates the stored name before the screen closes.
 */
#include "features/gear/Rename.h"

#include "Storage/Character.h"
#include "app/kit/PlayerArt.h"
#include "net/CharacterSlots.h"

namespace {

const QString MATERIAL_RENAME = "essential_01";

Price priceOfRenaming()
{
    // Account type 0 pays three badges, any other type one. The question and the charge both call
    // this, so they follow the same rule.
    return {MATERIAL_RENAME, Character.account_type == 0 ? 3 : 1};
}

void takeNewName(const QString& name, const Value&)
{
    Character.character_name = name;
    // The list of characters keeps its own copy of the name. The bounds check skips it when the
    // selected index has no entry there.
    if (CharacterSlots.selected_char < CharacterSlots.character_names.size())
        CharacterSlots.character_names[CharacterSlots.selected_char] = name;
}

} // namespace

Rename::Rename(Main& main)
    : Screen(main, "Rename"), owned(*this, {{MATERIAL_RENAME, clip["txt_badges"]}}),
      badges(*this, {.art = clip["buyItemMC"],
                     .bought = std::bind_front(&Rename::onBadgesBought, this),
                     .tell = &Main::giveMessage,
                     .tellsErrorCodes = true})
{
    onClick(clip["btn_close"], &Rename::destroy);
    onClick(clip["btn_rename"], &Rename::showConfirmation);
    onClick(clip["btn_getBadge"], [this] {
        badges.beginAgain();
        badges.open();
    });
    getPlayerHead(main, clip["charHolder"]);
    clip["oldNameTxt"].setText(Character.character_name);
}

void Rename::onBadgesBought(int amount, const Value&)
{
    main.giveMessage(QString::number(amount) + " Rename Badge Successfully Bought!");
    badges.close();
}

void Rename::showConfirmation()
{
    // Read from the box at each call, so a repeated question takes up what was typed since.
    const QString name = clip["new_charname"].text();
    if (name.isEmpty())
        main.getNotice("Nickname cannot be empty!");
    else if (name == Character.character_name)
        main.getNotice("Name is unchanged.");
    else
        confirm(QString("Are you sure that you want to change your nickname for %1 rename badges?")
                    .arg(priceOfRenaming().amount),
                &Rename::onRenameCharacterAMF, name);
}

void Rename::onRenameCharacterAMF(const QString& name)
{
    const Price price = priceOfRenaming();
    // Checked only after the player agrees, so badges bought in the meantime count.
    if (!price.isAffordable()) {
        main.showMessage(QString("You need %1 Rename Badge(s).").arg(price.amount));
        return showConfirmation(); // the question stays
    }
    change("CharacterService.rename", asPlayerKeyFirst(name), paying(price, std::bind_front(takeNewName, name)),
           &Rename::renameResponse)
        .orClose();
}

void Rename::renameResponse(const Value& reply)
{
    // The server's own words come first, with a fixed text if it sends none.
    main.getNotice(reply["result"].orElse("Character renamed.").toString());
    destroy();
}
