/*
 * Sells pets from a catalogue in the game data. A derived screen supplies the setup and calls
 * openCatalogue, which shows a loading hold and fills the cards. Before each page the selection is
 * cleared, and once the page is filled the first available card is selected unless one already is.
 * The selected offer drives the name, the skills, the price and the purchase, while the pet's
 * details come from the pet table by the offer's id.
 */
#include "features/pets/PetCounter.h"

#include "Storage/Character.h"
#include "Storage/GameData.h"
#include "Storage/PetInfo.h"
#include "Storage/Util.h"
#include "app/kit/GF.h"
#include "app/kit/Price.h"
#include "features/pets/PetArt.h"
#include "features/pets/PetService.h"

namespace {

Value kindOnOffer(const Value& offer)
{
    return PetInfo.getPetStats(offer["id"].toString());
}

// "gold_50k" is 50,000 gold.
std::optional<Price> readPetPrice(const QString& text)
{
    // Only the first underscore divides the text: "token_200" gives the currency "token" and the
    // amount text "200". Another currency, or an amount that cannot be converted, gives no price
    // at all.
    const QString currency = text.section('_', 0, 0);
    const Result<double> amount = Util::convertToNumber(text.section('_', 1));
    if (!amount || (currency != "gold" && currency != "token"))
        return {};
    return Price{currency, qRound64(*amount)};
}

QString petCardTooltip(const Value& offer)
{
    const Value kind = kindOnOffer(offer);
    const QString level = kind["pet_level"].toBool() ? "\nLevel: " + kind["pet_level"].toString() : "";
    return kind["pet_name"].toString() + "\n(Pet)\n" + level + "\n\n" + kind["description"].toString();
}

PetSkillRow::Setup skillRowOn(const Clip& art, PetSkillRow::Setup setup)
{
    // The counter's own clip replaces whatever art the given setup carries.
    setup.art = art;
    return setup;
}

} // namespace

bool PetCounter::isBuyablePrice(const QString& price)
{
    return readPetPrice(price).has_value();
}

// The base class reads given.art before given is moved into setup, and skillRow and cards are
// built from setup after that. The catalogue is not opened here, because filling it leads to
// showSelection, which has no override until the derived part is being constructed.
PetCounter::PetCounter(Main& main, Setup given)
    : Screen(main, given.art), setup(std::move(given)), money(*this, MoneyRow::goldAndTokens(clip)),
      skillRow(*this, skillRowOn(clip, setup.skills)), cards(*this, cardSetup())
{
    failures = setup.failures;
    coverHub();
    onClick(clip["btn_close"], &PetCounter::destroy);
    onClick(clip["btn_buy"], &PetCounter::buyConfirmation);
    cards.onRowClick({}, std::bind_front(&PetCounter::onSelectPet, this));
}

PagedList::Setup PetCounter::cardSetup()
{
    return {.slots = numberedClips(clip, "item_", setup.cards),
            .controls = {clip},
            .movie = [](const Value& entry) { return petMoviePath(entry["id"]); },
            .show = std::bind_front(&PetCounter::showCard, this),
            .tooltip = petCardTooltip,
            .beforePage = [this] { clearSelection(); },
            .afterPage = [this] { onPageFilled(); },
            .searchIn = [](const Value& entry) { return kindOnOffer(entry)["pet_name"].toString(); },
            .emptySearchShowsAll = true,
            .waiting = PagedList::Waiting::Arrows,
            .showsFailed = !setup.hasPages};
}

void PetCounter::openCatalogue()
{
    overlay = main.holdLoading();
    cards.show(GameData.get(setup.catalogue)["pets"]);
}

void PetCounter::showCard(const PagedList::Row& row)
{
    // An offer whose id is not in the pet table has nothing to draw, so its slot is hidden.
    if (!PetInfo.has(row.entry["id"].toString()))
        return row.slot.hide();
    const Value kind = kindOnOffer(row.entry);
    placeIcon(row.movie, iconHolderOf(row.slot));
    row.slot["lvlTxt"].setText(kind["pet_level"].toString());
    row.slot["emblemMC"].setVisible(kind["pet_emblem"].toBool());
}

// A card that was tapped while the page was filling stays the selected one.
void PetCounter::onPageFilled()
{
    // The exchange gives up the loading hold and leaves none behind, so onFirstPage runs for the
    // first page after openCatalogue and not again on later ones.
    if (std::exchange(overlay, nullptr))
        onFirstPage();
    // onSelectPet sets offer, which ends the loop. If place 0 has no row but place 1 has, place 1
    // is selected.
    for (int place = 0; place < setup.cards && offer.isNone(); ++place)
        if (const PagedList::Row* row = cards.rowAt(place))
            onSelectPet(*row);
}

void PetCounter::clearSelection()
{
    // Emptied before showSelection is called, so that an override asking for selectedId() does not
    // get the previous pet.
    offer = {};
    GF::removeAllChild(clip["pet_mc"]);
    clip["pet_name"].setText("");
    skillRow.clear();
    hidePrice();
    showSelection({});
}

void PetCounter::onSelectPet(const PagedList::Row& row)
{
    // Everything below depends on offer, including selectedId() and whatever the derived screen
    // does in showSelection.
    offer = row.entry;
    const Value kind = kindOnOffer(offer);
    cards.mark(row.place);
    placeIcon(row.movie, clip["pet_mc"], petBody);
    clip["pet_name"].setText(kind["pet_name"].toString());
    skillRow.show(row.movie, selectedId());
    showPrice(offer["price"].toString());
    showSelection(kind);
}

void PetCounter::showPrice(const QString& price) const
{
    // The buy button is shown only for a price that can be read. onBuyAMF depends on this, since
    // value() throws on an empty optional.
    if (!isBuyablePrice(price))
        return hidePrice();
    const QString currency = price.section('_', 0, 0);
    const Clip priceMC = clip["priceMC"];
    priceMC.gotoAndStop(currency);
    // The amount is shown as written: "gold_50k" goes to the frame "gold" and puts "50k" into
    // txt_gold.
    priceMC["txt_" + currency].setText(price.section('_', 1));
    priceMC.show();
    clip["btn_buy"].show();
}

void PetCounter::hidePrice() const
{
    clip["priceMC"].hide();
    clip["btn_buy"].hide();
}

void PetCounter::buyConfirmation()
{
    confirm(setup.question.arg(kindOnOffer(offer)["pet_name"].toString()), &PetCounter::onBuyAMF);
}

void PetCounter::onBuyAMF()
{
    // The id is copied into both callbacks, so the pet that is added and announced is the one that
    // was bought, even if another card is selected before the answer.
    const QString id = selectedId();
    change(petService, petAction("buyPet", id),
           paying(readPetPrice(offer["price"].toString()).value(), [id](const Value&) { Character.addRewards(id); }),
           [this, id] { main.giveReward(Main::Gift::Got, id); });
}
