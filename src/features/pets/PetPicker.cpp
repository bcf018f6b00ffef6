/*
 * Runs the screen on which the player browses, searches, renames, releases and teaches pets.
 * getPets fetches the list, and onGetPets keeps it in allPets, puts the equipped pet first and
 * selects the first row. The selection lives in selected, from which the details, the movie and
 * the skills are drawn and the requests take their pet id. After a release, a rename or a lesson
 * the list is fetched again, which replaces allPets and moves the selection back to the first row.
 */
#include "features/pets/PetPicker.h"

#include "Storage/ExpManager.h"
#include "app/kit/GF.h"
#include "features/pets/PetArt.h"
#include "features/pets/PetService.h"

namespace {

// What a name costs is the server's decision; it may say how many badges are left.
void countBadgesLeft(const Value& reply)
{
    // The reply gives the badges that remain, so the difference is what gets paid: with 5 held and
    // 4 left, 1 is paid. If the reply names more than are held, the result is 0 and not a negative
    // payment.
    if (reply.has("badge"))
        pay({PetRenameBox::badge, std::max<qint64>(0, balanceOf(PetRenameBox::badge) - reply["badge"].toInt())});
}

} // namespace

PetPicker::PetPicker(Main& main, Clip art, Manner manner)
    : Screen(main, std::move(art)), pets(*this, {.slots = numberedClips(clip, "slot_", 4),
                                                 .controls = {.art = clip, .clear = {}},
                                                 .show = std::bind_front(&PetPicker::displayPet, this),
                                                 .afterPage =
                                                     [this, manner] {
                                                         // manner here is the constructor's parameter,
                                                         // captured by value, so the callback does not depend
                                                         // on when the member of that name is initialised.
                                                         if (manner.selectionFollowsPage)
                                                             selectFirst();
                                                     },
                                                 .search = std::bind_front(&PetPicker::searchPet, this),
                                                 .emptyHasNoPages = true}),
      manner(manner),
      skillRow(*this,
               {.art = clip, .first = 1, .level = "Lv. %1", .learn = std::bind_front(&PetPicker::onLearnSkill, this)}),
      lessonBox(*this, clip["confMC"], std::bind_front(&PetPicker::onLearnSkillAMF, this)),
      renameBox(*this, clip["renameMc"], std::bind_front(&PetPicker::onRenameReq, this),
                manner.closesWithRenameBox ? [this] { destroy(); } : Main::Action())
{
    failures.refusal = FailureStyle::Notice;
    onClick(clip["btn_close"], &PetPicker::destroy);
    onClick(clip["btn_clearSearch"], &PetPicker::clearSearch);
    onClick(clip["btn_equip"], &PetPicker::onEquipPet);
    onClick(clip["btn_unequip"], &PetPicker::onUnequipPet);
    onClick(clip["btn_delete"], &PetPicker::deleteConfirmation);
    onClick(clip["btn_rename"], [this] { renameBox.open(selected); });
    pets.onRowClick({}, std::bind_front(&PetPicker::onSelectPet, this));
    // Nothing is selected yet; showDetails brings these buttons back once a pet is.
    for (const char* button : {"btn_equip", "btn_unequip", "btn_rename"})
        clip[button].hide();
    reloadWith(&PetPicker::getPets);
    getPets();
}

void PetPicker::getPets()
{
    ask(petService, petAction("getPets"), &PetPicker::onGetPets).orClose();
}

void PetPicker::onGetPets(const Value& reply)
{
    // Called before the check for emptiness, so it also learns of an empty list.
    onListed(reply["pets"]);
    if (reply["pets"].isEmpty()) {
        main.getNotice("You don't have any pets yet.");
        return destroy();
    }
    closeBoxes();
    allPets = Value::list();
    // The equipped pet goes to the front and the others to the end: ids 4, 7, 9 with 9 equipped
    // become 9, 4, 7. With none equipped the order of the reply stays.
    for (const Value& pet : reply["pets"])
        allPets.insertAt(pet["pet_id"].toInt() == equippedId() ? 0 : allPets.size(), pet);
    pets.show(allPets);
    onUnfiltered();
    selectFirst();
}

void PetPicker::closeBoxes()
{
    lessonBox.close();
    renameBox.close();
}

void PetPicker::displayPet(const PagedList::Row& row)
{
    row.slot["nameTxt"].setText(row.entry["pet_name"].toString());
    row.slot["levelTxt"].setText(row.entry["pet_level"].toInt());
    row.slot["iconActive"].setVisible(row.entry["pet_id"].toInt() == equippedId());
}

// Searches allPets and not the rows on show, so a second search does not narrow the first. Case is
// ignored and any part of the name counts: "dra" finds "Dragon".
Value PetPicker::searchPet(const QString& words)
{
    onUnfiltered();
    Value hits = Value::list();
    for (const Value& pet : allPets)
        if (pet["pet_name"].toString().contains(words, Qt::CaseInsensitive))
            hits.push(pet);
    return hits;
}

void PetPicker::clearSearch()
{
    clip["txt_search"].setText("");
    clip["txt_goToPage"].setText("");
    // Puts back the list already held, without asking the server again.
    pets.show(allPets);
    onUnfiltered();
}

void PetPicker::onSelectPet(const PagedList::Row& row)
{
    pets.mark(row.place);
    // Must be set before the two calls below, which read the pet from selected and not from the
    // row.
    selected = row.entry;
    showDetails();
    loadAndDisplayPetSkills();
}

void PetPicker::selectFirst()
{
    const PagedList::Row* first = pets.rowAt(0);
    // A page without rows, such as a search with no hits, clears the details instead of leaving
    // the previous pet on show.
    first ? onSelectPet(*first) : selectNone();
}

void PetPicker::selectNone()
{
    selected = {};
    // The load is stopped before the window is emptied, so that a movie still on its way does not
    // put the pet back.
    petMovie.stop();
    skillRow.clear();
    GF::removeAllChild(clip["pet_mc"]);
    for (const char* text :
         {"nameTxt", "lvTxt", "hpTxt", "mpTxt", "xpTxt", "damageTxt", "criticalTxt", "dodgeTxt", "agilityTxt"})
        clip[text].setText("");
    for (const char* bar : {"hpBar", "mpBar", "xpBar"})
        clip[bar].setScaleX(0);
    for (const char* button : {"btn_equip", "btn_unequip", "btn_rename", "btn_delete"})
        clip[button].hide();
}

// Redraws the rows and the details after the equipped pet has changed, without fetching the list
// or loading the movie again. The loop ends at the first place that has no row.
void PetPicker::showEquipped()
{
    for (int place = 0; const PagedList::Row* row = pets.rowAt(place); ++place) {
        displayPet(*row);
        if (row->entry.isSameAs(selected))
            pets.mark(place);
    }
    showDetails();
}

void PetPicker::showDetails()
{
    const int level = selected["pet_level"].toInt();
    const qint64 xp = selected["pet_xp"].toInt64();
    const qint64 needed = ExpManager.calculate_pet_xp(level);
    clip["nameTxt"].setText(selected["pet_name"].toString());
    clip["lvTxt"].setText(level);
    // HP, damage and agility follow from the level alone: level 10 gives 60 + 400 = 460 HP, 30
    // damage and 19 agility. arg() replaces both %1 markers, so the text reads "460 / 460", and
    // the bar is simply set full.
    clip["hpTxt"].setText(QString("%1 / %1").arg(60 + 40 * level));
    clip["mpTxt"].setText(QString("%1 / 100").arg(selected["pet_mp"].toInt()));
    clip["xpTxt"].setText(QString("%1 / %2").arg(xp).arg(needed));
    clip["hpBar"].setScaleX(1);
    fillPetBar(clip["mpBar"], selected["pet_mp"].toInt(), 100);
    // If needed is 0, fillPetBar leaves the bar empty instead of dividing by it.
    fillPetBar(clip["xpBar"], double(xp), double(needed));
    clip["damageTxt"].setText(3 * level);
    clip["criticalTxt"].setText("5%");
    clip["dodgeTxt"].setText("5%");
    clip["agilityTxt"].setText(level + 9);

    // Exactly one of the equip and unequip buttons is visible for a selected pet.
    const bool isEquipped = selected["pet_id"].toInt() == equippedId();
    clip["btn_equip"].setVisible(!isEquipped);
    clip["btn_unequip"].setVisible(isEquipped);
    clip["btn_rename"].show();
    clip["btn_delete"].show();
}

// A new load drops the one under way, and a failed one leaves nothing of the pet before.
void PetPicker::loadAndDisplayPetSkills()
{
    // The skill row needs the loaded movie, so it is updated in this callback, while the text
    // details have already changed.
    petMovie.fill({petMoviePath(selected["pet_swf"])}, [this](int, const Loaded& movie) {
        placeIcon(movie, clip["pet_mc"], petBody);
        skillRow.show(movie, selected["pet_swf"].toString(), selected);
    });
}

void PetPicker::deleteConfirmation()
{
    confirm("Are you sure want to delete " + selected["pet_name"].toString() + "?", &PetPicker::onDeleteAMF);
}

void PetPicker::onDeleteAMF()
{
    // The pet is copied because selected may change before the answer comes, and getPets selects
    // another one afterwards. The message and the removal thus both concern the pet that was sent.
    const auto released = [this, pet = selected](const Value&) {
        main.showMessage(pet["pet_name"].toString() + " Successfully Deleted!");
        getPets();
    };
    change(
        petService, petAction("releasePet", selected["pet_id"]), [pet = selected](const Value&) { losePet(pet); },
        released)
        .otherwise([this](const Value& reply) {
            reportFailure(main, reply, {.errorScreen = false, .unknown = "Unknown error"});
        });
}

void PetPicker::onRenameReq(const QString& name)
{
    const auto renamed = [this](const Value&) {
        // The typed name is forgotten only after a success; a refusal leaves it in the field for
        // another try.
        renameBox.close();
        renameBox.forgetName();
        main.showMessage("Your Pet Name Has Been Changed!");
        getPets();
    };
    change("PetService.renamePet", asPlayer(selected["pet_id"], name), countBadgesLeft, renamed)
        .otherwise([this](const Value& reply) {
            // The manner decides whether a refused name closes the box or leaves it open.
            if (!manner.renameBoxOutlastsRefusal)
                renameBox.close();
            // The error screen is asked for only when the reply carries no "result".
            reportFailure(main, reply, {.errorScreen = !reply.has("result")});
        });
}

// Until the selected pet's movie has come, the row is still that of the pet before.
void PetPicker::onLearnSkill(int skill)
{
    if (!petMovie.isFilling())
        lessonBox.open(skill);
}

void PetPicker::onLearnSkillAMF(int skill, const QString& way)
{
    // skill and way are copied so that the payment matches the request. The local balances are
    // charged through payFor, and getPets then closes the lesson box by way of closeBoxes and
    // shows the pet list anew.
    change(
        petService, petAction("learnSkill", selected["pet_id"], skill, way),
        [skill, way](const Value&) { PetLessonBox::payFor(skill, way); }, [this] { getPets(); });
}
