/*
 * Shows the pets that can be combined, page by page, and hands the chosen one to a callback.
 * open() stores the other side's pet and the callback, then fills the frames, and showPet draws
 * each of them. A click goes to selectPet, which keeps the pet in pick only if its level and MP
 * suffice. confirmPetSelect turns down an empty pick or the other side's pet, and otherwise passes
 * the pick on and closes. Closing drops the pick and empties the list.
 */
#include "features/pets/ParentList.h"

#include "Storage/PetInfo.h"
#include "features/pets/PetArt.h"

namespace {

std::vector<Clip> parentFrames(const Clip& art)
{
    return numberedClips(art, "pet_selectInnerFrame", 4);
}

// The level, and then the maturity.
std::array<bool, 2> conditionsMetBy(const Value& pet)
{
    // Both limits are inclusive: level 30 with 99 MP gives {true, false}. The order matters,
    // because showPet uses the position as the number of the tick and cross clips.
    return {pet["pet_level"].toInt() >= ParentList::REQUIRED_LEVEL, pet["pet_mp"].toInt() >= ParentList::REQUIRED_MP};
}

Value sortPetsByMPandLevel(const Value& pets)
{
    const QStringList kinds = PetInfo.getCombinePet();
    std::vector<Value> combinable;
    for (const Value& pet : pets)
        if (kinds.contains(pet["pet_swf"].toString()))
            combinable.push_back(pet);
    // MP decides first and level breaks ties, both descending: 100 MP at level 30 comes before 90
    // MP at level 60. Pets equal in both keep the order they arrived in.
    std::ranges::stable_sort(combinable, std::greater(), [](const Value& pet) {
        return std::pair(pet["pet_mp"].toInt(), pet["pet_level"].toInt());
    });
    return Value::list(std::move(combinable));
}

} // namespace

ParentList::ParentList(Screen& screen, const Clip& art)
    : ScreenPart(screen), art(art),
      frames(screen, {.slots = parentFrames(art),
                      .controls = {.art = art, .previous = "btnPrevPage", .next = "btnNextPage", .page = "pageTxt"},
                      .movie = [](const Value& pet) { return petMoviePath(pet["pet_swf"]); },
                      .show = std::bind_front(&ParentList::showPet, this),
                      .waiting = PagedList::Waiting::Arrows})
{
    // There is one skill row for each frame, in the same order, because showPet picks the row by
    // row.place. Adding to the end of a deque does not move the rows already in it.
    for (const Clip& frame : parentFrames(art))
        skillRows.emplace_back(screen, PetSkillRow::Setup{.art = frame});
    frames.onRowClick({}, std::bind_front(&ParentList::selectPet, this));
    onClick(art["btnClose"], [this] { close(); });
    onClick(art["btnConfirm"], [this] { confirmPetSelect(); });
    close();
}

void ParentList::open(const Value& pets, const Value& other, std::function<void(const Value&)> chosen)
{
    // Set before frames.show(), since showPet compares each pet with the partner to write
    // "Selected".
    partner = other;
    onChosen = std::move(chosen);
    frames.show(sortPetsByMPandLevel(pets));
    art["emptyTxt"].setVisible(frames.entries().isEmpty());
    art.show();
}

void ParentList::close()
{
    pick = {};
    frames.show(Value::list());
    art.hide();
}

void ParentList::showPet(const PagedList::Row& row)
{
    const Clip frame = row.slot;
    const Value pet = row.entry;
    const QString kind = pet["pet_swf"].toString();
    placeIcon(row.movie, frame["iconMc_0.iconHolder"]);
    skillRows[size_t(row.place)].show(row.movie, kind, pet);
    icons.showDynamicTooltip(frame["iconMc_0"], PetInfo.getPetStats(kind)["pet_name"].toString());
    // The tooltip gets the name escaped, while the text field below gets it as it is.
    icons.showDynamicTooltip(frame["pet_name"], pet["pet_name"].toString().toHtmlEscaped());

    frame["pet_name"].setText(pet["pet_name"].toString());
    frame["pet_selected"].setText(isPartner(pet) ? "Selected" : "");
    frame["current_lvl"].setText(pet["pet_level"].toInt());
    frame["current_gp"].setText(pet["pet_mp"].toInt());
    frame["required_lvl"].setText(REQUIRED_LEVEL);
    frame["required_gp"].setText(REQUIRED_MP);
    for (int mark = 0; const bool isMet : conditionsMetBy(pet)) {
        frame.numbered("tick_", mark).setVisible(isMet);
        frame.numbered("cross_", mark++).setVisible(!isMet);
    }
    // The pick is remembered as a pet and not as a place, so its mark can be set again whenever
    // its frame is redrawn.
    if (pet.isSameAs(pick))
        frames.mark(row.place);
}

void ParentList::selectPet(const PagedList::Row& row)
{
    // A pet that fails either condition leaves the earlier pick and its mark as they were.
    if (!std::ranges::all_of(conditionsMetBy(row.entry), std::identity()))
        return main.showMessage("Pet is not mature enough");
    pick = row.entry;
    frames.mark(row.place);
}

void ParentList::confirmPetSelect()
{
    if (pick.isNone())
        return main.showMessage("Please select a pet");
    if (isPartner(pick))
        return main.showMessage("Cannot select same pet to combine");
    // The callback receives a reference to pick, so it has to run before close() empties it.
    onChosen(pick);
    close();
}
