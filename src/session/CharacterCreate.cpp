/*
 * Lets the player put together a new character and sends it to the server. Each control writes its
 * choice into one shared record and updates the figure or the buttons to match, so the record is
 * what the player sees. The name is the exception: it is read from its field when the character is
 * sent. Success leads through a logout back to the login, and a lost reply is checked against the
 * server's list before it counts as a failure.
 */
#include "session/CharacterCreate.h"

#include "Storage/Character.h"
#include "Storage/Elements.h"
#include "app/kit/QuietClicks.h"
#include "net/AmfManager.h"
#include "net/CharacterSlots.h"

namespace {

constexpr int hairStyles = 18;

// One tap away, for the hair and for its accent; the pickers have all the others.
constexpr int suggestions = 3;
constexpr QRgb suggestedColors[2][suggestions]{{0x000000, 0x1F5A63, 0x7A3A22}, {0x000000, 0xE8A33C, 0xB3352B}};

} // namespace

CharacterCreate::CharacterCreate(Main& main) : Screen(main, "CharacterCreate")
{
    quietClicksWithin(clip);
    // The figure has to be filled before the calls below, which load clothes, hair and colors into
    // the same outfit.
    outfit.fillOutfit(clip["char_mc"].add(main.create("CharFigure")),
                      {.weapon = "wpn_01", .back_item = "back_01", .skin_colors = "null|null"});
    showGender();
    selectElement(choice.element);
    wireHairColor(0);
    wireHairColor(1);
    onClick(clip["btn_gen_next"], &CharacterCreate::swapGender);
    onClick(clip["btn_gen_prev"], &CharacterCreate::swapGender);
    onClick(clip["btn_hair_next"], &CharacterCreate::swapHair, 1);
    onClick(clip["btn_hair_prev"], &CharacterCreate::swapHair, -1);
    for (const ElementNames& element : elementNames)
        onClick(clip.numbered("btn_element_", element.number), &CharacterCreate::selectElement, element.number);
    onClick(clip["btn_create"], &CharacterCreate::createChar);
    onClick(clip["btn_close"], &CharacterCreate::changeCharacter);
}

void CharacterCreate::wireHairColor(int which)
{
    // The picker has to exist before setHairColor runs at the end of this method, because that
    // dereferences it.
    pickers[which].emplace(pickerButton(which), std::bind_front(&CharacterCreate::setHairColor, this, which));
    for (int index = 0; index < suggestions; ++index) {
        const QColor color(suggestedColors[which][index]);
        suggestion(which, index)["swatch"].tint(color);
        onClick(suggestion(which, index), &CharacterCreate::setHairColor, which, color);
    }
    setHairColor(which, QColor(choice.hairColors[which]));
}

void CharacterCreate::swapGender()
{
    // Gender is 0 or 1, so this flips it, and both arrows can share the method.
    choice.gender = 1 - choice.gender;
    showGender();
}

// Each gender begins with its plain clothes and its first hair style.
void CharacterCreate::showGender()
{
    clip["txt_gender"].setText(choice.gender == 0 ? "Male" : "Female");
    outfit.loadItem({}, {}, QString("set_01_%1").arg(choice.gender), {}, QString("face_01_%1").arg(choice.gender));
    setHairStyle(1);
}

void CharacterCreate::swapHair(int step)
{
    // Styles count from 1, so the step is taken from zero and wraps at both ends. Back from 1 is
    // (0 - 1 + 18) % 18 + 1 = 18, and on from 18 is (17 + 1 + 18) % 18 + 1 = 1. Adding hairStyles
    // keeps the remainder from going negative.
    setHairStyle((choice.hairStyle - 1 + step + hairStyles) % hairStyles + 1);
}

void CharacterCreate::setHairStyle(int style)
{
    choice.hairStyle = style;
    clip["txt_hair"].setText(QString("%1 /%2").arg(style).arg(hairStyles));
    // The file's name needs both style and gender, as in "hair_03_1" for style 3 and gender 1.
    // This is why a change of gender has to load the hair again.
    outfit.loadItem({}, {}, {}, QString::asprintf("hair_%02d_%d", style, choice.gender), {});
}

void CharacterCreate::setHairColor(int which, QColor color)
{
    // QColor::rgb() sets the alpha byte, and the suggestions are written without one. Masking
    // turns 0xFF1F5A63 into 0x1F5A63, so the comparison below can find the chosen suggestion.
    choice.hairColors[which] = color.rgb() & RGB_MASK;
    outfit.setHairColors(choice.hairColorText());
    pickers[which]->setColor(color);
    pickerButton(which)["txt"].setText(pickers[which]->hexValue());
    for (int index = 0; index < suggestions; ++index)
        suggestion(which, index)
            .gotoAndStop(suggestedColors[which][index] == choice.hairColors[which] ? "selected" : "normal");
}

void CharacterCreate::selectElement(int element)
{
    // The old button is released first. In the constructor old and new are the same, and the other
    // order would leave it unselected.
    clip.numbered("btn_element_", choice.element).gotoAndStop("normal");
    clip.numbered("btn_element_", element).gotoAndStop("selected");
    choice.element = element;
}

void CharacterCreate::createChar()
{
    // Kept in the record as well as sent, because onRefused looks for this name after a lost
    // reply.
    choice.name = clip["char_name"].text();
    if (choice.name.size() < 2)
        return main.giveMessage("Character's name at least have 2 characters");
    change("CharacterService.characterRegister", creationArguments(choice), &CharacterCreate::regResponse, choice.name)
        .otherwise(&CharacterCreate::onRefused);
}

void CharacterCreate::regResponse(const QString& name, const Value&)
{
    destroy();
    main.logout();
    main.showMessage(name + " is ready. Log in to play!");
}

// After a lost reply the character may be there all the same. What the server puts into words, such as a name that is
// taken, the player can mend here.
void CharacterCreate::onRefused(const Value& reply)
{
    // Takes the character as made if the list has its name in any case and CharacterSlots doesn't.
    // The second test keeps an older character of the same name from passing for the new one.
    const auto look = [this](const Value& list) {
        for (const Value& character : list["account_data"])
            if (const QString name = character["character_name"].toString();
                name.compare(choice.name, Qt::CaseInsensitive) == 0 && !CharacterSlots.character_names.contains(name))
                return regResponse(name, list);
        reportFailure(main, AmfManager::connectionLost());
    };
    // The same function takes the list and its refusal. If no new character is found in either,
    // the player is told that the connection was lost.
    if (AmfManager::isConnectionLost(reply))
        ask("SystemLogin.getAllCharacters", {Character.account_id, Character.sessionkey}, look).otherwise(look);
    else if (reply["result"].toBool())
        reportFailure(main, reply);
    else
        main.getError(reply["error"].toString());
}

void CharacterCreate::changeCharacter()
{
    destroy();
    main.loadPanel("Panels.CharacterSelect");
}
