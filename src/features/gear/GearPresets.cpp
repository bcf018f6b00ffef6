/*
 * Shows the character's saved outfits as cards, and lets the player wear, overwrite, rename or
 * unlock one. `presets` holds the last list that the server sent, and the cards are drawn from it
 * and from what `Character` wears. Saving, renaming, unlocking and wearing each end in
 * getPresetData, whose reply redraws all cards through openPreset, so no card is patched by
 * itself.
 */
#include "features/gear/GearPresets.h"

#include "Storage/Character.h"
#include "app/figures/OutfitManager.h"
#include "app/kit/PlayerArt.h"
#include "app/kit/ToolTip.h"
#include "features/gear/UI_Gear.h"
#include "net/AmfManager.h"

namespace {

// In the order of a card's icons.
constexpr struct PresetPiece {
    // The key of this piece in the server's preset record.
    const char* field;
    // A member pointer into `Character`, so that one loop can read, compare and write each place.
    GearKind::Text worn;
    // The id that stands for a bare place, or null where something must be worn.
    const char* none = nullptr;
} presetPieces[]{
    {"hair", &PlayerState::character_hair},
    {"clothing", &PlayerState::character_set},
    {"back_item", &PlayerState::character_back_item, "back_00"},
    {"weapon", &PlayerState::character_weapon},
    {"accessory", &PlayerState::character_accessory, "accessory_00"},
};

// Where a preset names nothing, the place is left bare if it can be, and else keeps what is worn.
QString pieceOfPreset(const Value& preset, const PresetPiece& piece)
{
    if (preset[piece.field].toBool())
        return preset[piece.field].toString();
    // A preset without "back_item" gives "back_00", while one without "weapon" gives the weapon
    // that is worn now.
    return piece.none ? piece.none : Character.*piece.worn;
}

Outfit outfitOfPreset(const Value& preset)
{
    const auto piece = [&](int index) { return pieceOfPreset(preset, presetPieces[index]); };
    Outfit outfit = Outfit::ofCharacter();
    // The indices follow the order of presetPieces, so a change there must be made here too. What
    // isn't assigned, the accessory among it, stays as the character has it.
    std::tie(outfit.hair, outfit.set, outfit.back_item, outfit.weapon) =
        std::tuple(piece(0), piece(1), piece(2), piece(3));
    return outfit;
}

} // namespace

GearPresets::GearPresets(Main& main, Main::Action used) : Screen(main, "GearPresets"), used(std::move(used))
{
    onClick(clip["btnClose"], &GearPresets::destroy);
    // The cards are wired once, before any preset is known. Handlers get the card's index and look
    // into `presets` at the click, so a reload needs no new wiring.
    for (int card = 0; card < cards; ++card) {
        const Clip art = clip.numbered("presetItem", card);
        onClick(art["btnSave"], &GearPresets::savePresetConfirmation, card);
        onClick(art["btnUsePreset"], &GearPresets::selectPreset, card);
        onClick(art["btnRename"], &GearPresets::renamePreset, card);
        onClick(clip.numbered("plusHolder", card), &GearPresets::presetBuyConfirmation);
    }
    onClick(clip["renameMC.btn_close"], &GearPresets::closePresetRename);
    onClick(clip["renameMC.btn_confirm"], &GearPresets::presetRenameConfirmation);
    // openPreset shows it again. Until then onPresetsFailed takes the hidden clip as a sign that
    // nothing was ever loaded.
    clip.hide();
    reloadWith(&GearPresets::getPresetData);
    getPresetData();
}

void GearPresets::getPresetData()
{
    ask("CharacterService.getGearPresets", asPlayer(), &GearPresets::openPreset)
        .otherwise(&GearPresets::onPresetsFailed);
}

void GearPresets::openPreset(const Value& reply)
{
    // A reply that succeeds but brings no list counts as a failure, and leaves the earlier
    // `presets` untouched.
    if (!reply["presets"].isList())
        return onPresetsFailed(reply);
    presets = reply["presets"];
    clip.show();
    coverHub();
    closePresetRename();
    for (int card = 0; card < cards; ++card) {
        // With two presets, cards 0 and 1 show them, card 2 has the plus and card 3 is empty. With
        // four, no plus is left.
        clip.numbered("plusHolder", card).setVisible(card == presets.size());
        clip.numbered("presetItem", card).setVisible(card < presets.size());
        if (card < presets.size())
            showCard(card);
    }
}

void GearPresets::onPresetsFailed(const Value& reply)
{
    // A reply with neither an error nor a refusal, such as one without a list, is passed on as
    // error "0".
    reportFailure(main, reply.has("error") || isRefusal(reply) ? reply : Value::record({{"error", "0"}}),
                  {.unknown = "Preset belum tersedia."});
    // Only a failed first load closes the screen; after a failed reload the old cards stay.
    if (!clip.isVisible())
        destroy();
}

void GearPresets::showCard(int card)
{
    const Clip art = clip.numbered("presetItem", card);
    const Value preset = presets[card];
    art["nameTxt"].setText(preset["name"].toString());
    // The border marks a card whose use would change nothing. A place that the preset leaves
    // unnamed is compared as selectPreset would fill it, so a missing weapon matches whatever is
    // worn.
    art["yellowBorder"].setVisible(std::ranges::all_of(
        presetPieces, [&](const PresetPiece& piece) { return pieceOfPreset(preset, piece) == Character.*piece.worn; }));
    showFigure(main, art["char_mc"], outfitOfPreset(preset));

    int place = 0;
    for (const PresetPiece& piece : presetPieces) {
        const Clip icon = art.numbered("iconMC", place++)["rewardIcon"];
        const QString id = preset[piece.field].toString();
        // An id such as "back_00" names a bare place, and is shown like a missing one.
        const bool isNamed = !id.isEmpty() && id != piece.none;
        icon["noItem"].setVisible(!isNamed);
        icon["iconHolder"].setVisible(isNamed);
        // Cards are redrawn at each reload. Without this, tooltips would pile up, and a place that
        // has become bare would still describe its former item, hence the removal before the
        // `continue`.
        eventHandler.removeListener(icon, Event::RollOver);
        if (!isNamed)
            continue;
        icons.loadIconSWF("items", id, icon["iconHolder"]);
        on(icon, Event::RollOver,
           [this, id, icon] { main.tooltip().show(gearTooltip(id), {.fixedWidth = 350, .isTitled = true}, icon); });
    }
}

// No overlay covers an unlocking, after which the price that this names would be the old one.
void GearPresets::presetBuyConfirmation()
{
    if (isUnlocking)
        return;
    // The first preset is offered for 0 tokens, each later one for 500.
    confirm(QString("Are you sure that you want to unlock new preset for %1 tokens?").arg(presets.isEmpty() ? 0 : 500),
            &GearPresets::onPresetBuy);
}

// The server fills a new preset with what it knows the character to wear.
void GearPresets::onPresetBuy()
{
    // Unlocking is asked for only once the outfit has been accepted, so a refusal here ends the
    // purchase.
    ask(equipSet(), &GearPresets::unlockPreset).otherwise([this](const Value& reply) {
        isDressRefused(reply) ? main.showMessage(reply["result"].toString()) : reportFailure(main, reply);
    });
}

void GearPresets::unlockPreset()
{
    // Set before the request goes out, and cleared on success and on failure alike, or the plus
    // would stay dead.
    isUnlocking = true;
    const auto takeTokens = [](const Value& reply) { Character.account_tokens = reply["tokens"].toInt64(); };
    change("CharacterService.unlockGearPresetSlot", asPlayer(), takeTokens,
           [this] {
               isUnlocking = false;
               getPresetData();
           })
        .withoutOverlay()
        .otherwise([this](const Value& reply) {
            isUnlocking = false;
            reportFailure(main, reply);
        });
}

void GearPresets::savePresetConfirmation(int card)
{
    confirm("Are you sure that you want to save your preset to " + presets[card]["name"].toString() + " ?",
            &GearPresets::savePreset, presets[card]);
}

void GearPresets::savePreset(const Value& preset)
{
    // The arguments go by position, and their order is not that of presetPieces.
    change("CharacterService.updateGearPreset",
           asPlayer(preset["id"], Character.character_weapon, Character.character_set, Character.character_hair,
                    Character.character_back_item, Character.character_accessory, Character.character_color_hair),
           &GearPresets::onChanged, "Preset Saved to " + preset["name"].toString())
        .withoutOverlay();
}

void GearPresets::renamePreset(int card)
{
    // The rename box is shared by the cards, so its confirm button has to learn from here which
    // one is meant.
    presetTarget = card;
    clip["renameMC"].show();
    clip["renameMC.nameTxt"].focus();
}

void GearPresets::presetRenameConfirmation()
{
    const Value preset = presets[presetTarget];
    const QString name = clip["renameMC.nameTxt"].text();
    confirm("Are you sure that you want to rename your " + preset["name"].toString() + " preset name to " + name + " ?",
            &GearPresets::onPresetRename, preset, name);
}

void GearPresets::onPresetRename(const Value& preset, const QString& name)
{
    change("CharacterService.renameGearPreset", asPlayer(preset["id"], name), &GearPresets::onChanged,
           QString("Preset " + preset["name"].toString() + " Renamed to " + name))
        .withoutOverlay();
}

void GearPresets::closePresetRename()
{
    clip["renameMC"].hide();
    clip["renameMC.nameTxt"].setText("");
}

void GearPresets::selectPreset(int card)
{
    // The whole outfit is written before `used` runs, so that the callback never sees half of it.
    for (const PresetPiece& piece : presetPieces)
        Character.*piece.worn = pieceOfPreset(presets[card], piece);
    used();
    // No request was made, so the message is given directly with an empty reply; the reload that
    // follows moves the yellow border.
    onChanged("Preset Changed to " + presets[card]["name"].toString(), {});
}

void GearPresets::onChanged(const QString& message, const Value&)
{
    main.showMessage(message);
    getPresetData();
}
