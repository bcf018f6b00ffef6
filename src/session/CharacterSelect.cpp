/*
 * Shows the account's characters, lets one be picked, and leads on to playing, creating or
 * deleting. The list is asked for first and fills the parallel lists in CharacterSlots, where a
 * slot's number is the index. Each filled slot then asks for its character's record, which brings
 * the head in the row and, for the picked slot, the figure with its gear and pet. Those records
 * come in their own time, so drawing has to work both before and after they arrive.
 */
#include "session/CharacterSelect.h"

#include "Storage/Character.h"
#include "app/kit/Badges.h"
#include "app/kit/GF.h"
#include "net/CharacterSlots.h"

namespace {

constexpr int noCharacters = 2; // a status of the list, but also of a refusal and of a lost connection

// Status 2 alone doesn't prove an empty account. It counts if the reply carries an account field
// such as tokens, or if it gives neither a result nor an error as a reason. So status 2 with
// tokens is an empty account, while status 2 with just an error is a failure.
bool isEmptyAccount(const Value& reply)
{
    const auto has = [&reply](const char* field) { return reply.has(field); };
    const bool isAccount = std::ranges::any_of(std::array{"total_characters", "account_type", "tokens"}, has);
    const bool saysWhy = reply["result"].toBool() || reply["error"].toBool();
    return reply["status"].toInt() == noCharacters && (isAccount || !saysWhy);
}

} // namespace

CharacterSelect::CharacterSelect(Main& main) : Screen(main, "CharacterSelect")
{
    clip["txt_version"].setText(Character.build_num);
    onClick(clip["btn_logout"], &CharacterSelect::logOut);
    onClick(clip["btn_retry"], &CharacterSelect::loadCharacters);
    onClick(clip["btn_play"], &CharacterSelect::playGame);
    onClick(clip["btn_delete"], [&main] { main.loadPanel("Popups.CharacterDelete"); });
    for (int number = 0; number < characterSlots; ++number)
        slot(number).hide();
    // This also shows the hint, which loadCharacters hides again until there is something to say.
    setButtons(false);
    loadCharacters();
}

void CharacterSelect::loadCharacters()
{
    clip["hint"].hide();
    clip["btn_retry"].hide();
    ask("SystemLogin.getAllCharacters", {Character.account_id, Character.sessionkey}, &CharacterSelect::charResponse)
        .otherwise(&CharacterSelect::onListRefused);
}

void CharacterSelect::charResponse(const Value& reply)
{
    applyCharacterList(reply);
    // With two characters, slots 0 and 1 are filled and 2 to 5 are offered for new ones.
    // Characters beyond the sixth get no slot.
    const int count = int(CharacterSlots.char_ids.size());
    for (int number = 0; number < characterSlots; ++number) {
        slot(number).show();
        number < count ? showCharacter(number) : showEmptySlot(number);
    }
    // An account that is neither type 0 nor premium keeps the words of the art.
    if (Character.account_type == 0 || Character.isPremium())
        clip["txt_account"].setText(Character.isPremium() ? "Premium User" : "Free User");
    clip["hint.txt"].setText(count > 0 ? "Who sets out today?\nPick a character."
                                       : "Your story begins here.\nCreate a character.");
    clip["hint"].show();
}

void CharacterSelect::onListRefused(const Value& reply)
{
    // An account without characters arrives as a refusal but is shown like any list, with six
    // empty slots. It has to be tested first, because it shares its status with the failure below,
    // which offers a retry.
    if (isEmptyAccount(reply)) {
        charResponse(reply);
    } else if (reply["status"].toInt() == noCharacters) {
        reportFailure(main, reply);
        clip["hint.txt"].setText("Your characters couldn't be reached.");
        clip["hint"].show();
        clip["btn_retry"].show();
    } else {
        main.getError(reply["error"].toString());
    }
}

void CharacterSelect::showCharacter(int number)
{
    const Clip row = slot(number);
    row["btn_create"].hide();
    row["txt_name"].setText(CharacterSlots.character_names[number]);
    row["txt_lvl"].setText("Level  " + CharacterSlots.character_lvls[number]);
    row["txt_gender"].setText(CharacterSlots.character_genders[number] == 0 ? "Male" : "Female");
    showRank(row["rank"], CharacterSlots.character_ranks[number]);
    showElement(row["element"], CharacterSlots.character_element_1s[number]);
    onClick(row, &CharacterSelect::selectChar, number);
    askForLooks(number);
}

void CharacterSelect::showEmptySlot(int number)
{
    const Clip row = slot(number);
    row["txt_name"].setText("Create Character");
    row["txt_name"].setPointerEnabled(false);
    // Account type 0 can create in slot 0 alone. The other empty slots show the lock and get no
    // click handler.
    if (Character.account_type == 0 && number > 0)
        row["btn_create"].gotoAndStop("locked");
    else
        onClick(row["btn_create"], &CharacterSelect::createChar);
}

void CharacterSelect::selectChar(int number)
{
    // Nothing is marked before the first pick. The old slot is released before the new one is
    // marked, so a second tap on the same slot leaves it selected.
    if (picked)
        slot(*picked).gotoAndStop("normal");
    slot(number).gotoAndStop("selected");
    picked = number;
    // Has to come before showCard, which reads the picked character from Character and not from
    // the slot's lists.
    pickCharacter(number);
    setButtons(true);
    showCard();
    // The record may not be here yet. Then this shows the shadow, and onLooks draws the figure
    // when the record arrives.
    showFigure(looks[number].record);
    askForLooks(number);
}

void CharacterSelect::setButtons(bool shown)
{
    for (const char* part : {"btn_play", "btn_delete", "card"})
        clip[part].setVisible(shown);
    clip["hint"].setVisible(!shown);
}

void CharacterSelect::showCard()
{
    const Clip card = clip["card"];
    card["txt_name"].setText(Character.character_name);
    showRank(card["rank"], Character.character_rank);
    showElement(card["element_1"], Character.character_element_1);
    showElement(card["element_2"], Character.character_element_2);
    showElement(card["element_3"], Character.character_element_3);
}

// A character can be played unseen, so a failure isn't told; the next tap on its slot asks again.
void CharacterSelect::askForLooks(int number)
{
    // Marks the slot as asked and returns if it already was, so taps during a request, or after
    // its success, send nothing more. A failure clears the mark.
    if (std::exchange(looks[number].isAsked, true))
        return;
    const Value id = CharacterSlots.char_ids[number];
    ask("CharacterService.getInfo", {id, Character.sessionkey, id},
        std::bind_front(&CharacterSelect::onLooks, this, number))
        .withoutOverlay()
        .otherwise([this, number](const Value&) { looks[number].isAsked = false; });
}

void CharacterSelect::onLooks(int number, const Value& record)
{
    // Kept for later picks, so going back to a slot draws its figure without a new request.
    looks[number].record = record;
    const Outfit worn = Outfit::ofSets(record["character_sets"]);
    looks[number].head.fillHead(slot(number)["head"].add(main.create("CharHead")), worn.hair, worn.face,
                                worn.hair_colors, worn.skin_colors);
    // Replies can come in any order. If slot 3 answers while slot 1 is picked, just the head in
    // row 3 changes. With nothing picked, the comparison is false.
    if (picked == number)
        showFigure(record);
}

// The figure, its gear and its pet; without a record, a shadow.
void CharacterSelect::showFigure(const Value& record)
{
    icons.clearLoader();
    const auto show = [this](const Clip& holder, const QString& folder, const QString& id, const QString& symbol) {
        // Emptied even when there is no id, or the gear of the character shown before would stay
        // in the holder.
        GF::removeAllChild(holder);
        if (!id.isEmpty())
            icons.loadIconSWF(folder, id, holder, symbol);
    };
    const Value sets = record["character_sets"];
    for (const char* gear : {"weapon", "clothing", "back_item", "accessory"})
        show(clip["card"][gear]["iconHolder"], "items", sets[gear].toString(), "icon");
    const QString pet = record["pet_data"]["pet_swf"].toString();
    show(clip["pet"], "pets", pet, pet);

    clip["figure"].removeChildren();
    clip["nobody"].setVisible(record.isNone());
    // Each figure gets a fresh outfit, so nothing worn by the one before carries over. Without a
    // record it stays unfilled.
    outfit.emplace();
    if (!record.isNone())
        outfit->fillOutfit(clip["figure"].add(main.create("CharFigure")), Outfit::ofSets(sets));
}

void CharacterSelect::createChar()
{
    main.loadPanel("Panels.CharacterCreate");
    destroy();
}

void CharacterSelect::playGame()
{
    // The character's data goes to applyCharacterData, and enterVillage then opens the game with
    // the same reply.
    ask("SystemLogin.getCharacterData", asPlayer(), applyCharacterData, &CharacterSelect::enterVillage);
}

void CharacterSelect::enterVillage(const Value& reply)
{
    destroy();
    main.loadPanel("Panels.Village");
    main.loadPanel("Panels.HUD");
    main.startBgm();
    // News and promotions are opened after the village and its HUD have been loaded.
    if (const QString announcements = reply["announcements"].toString(); !announcements.isEmpty())
        main.openPopup("Panels.News", announcements);
    for (const Value& banner : Character.banners)
        main.getPromotion(banner);
}

void CharacterSelect::logOut()
{
    destroy();
    main.logout();
}
