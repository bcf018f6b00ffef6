/*
 * Shows two frames of one clip: the doors of the mission categories with the player's card, and
 * the ledger of the category behind a door. Going from one to the other removes the screen's
 * listeners, moves the clip and binds the buttons of the new frame. The ledger's paged list exists
 * only while a category is open, and `selectedMission` carries the choice from a row to the fight
 * button and across pages.
 */
#include "features/dormant/OldMissionRoom.h"

#include "Combat/StartMission.h"
#include "Storage/Character.h"
#include "Storage/MissionLibrary.h"
#include "app/kit/Badges.h"
#include "app/kit/PlayerArt.h"
#include "features/hunts/Hunt.h"

// A run of consecutive mission numbers, and what a player needs to enter it.
struct OldMissionRoom::Category {
    const char* title;
    int first, count;
    int aboveLevel, aboveRank; // either opens it

    // Both comparisons are strict: with 20 and 1, the door opens from level 21 or from rank 2. The
    // -1 of the first category lets in even level 0.
    bool isOpen() const { return Character.level() > aboveLevel || Character.rank() > aboveRank; }
};

namespace {

// A category covers `first` to `first + count - 1`: the daily missions are msn_101 to msn_111. The
// order matches the numbers of the door buttons.
constexpr OldMissionRoom::Category ledgerCategories[]{{"Grade C Missions", 1, 20, -1, -1},
                                                      {"Grade B Missions", 21, 20, 20, 1},
                                                      {"Grade A Missions", 41, 20, 40, 3},
                                                      {"Daily Missions", 101, 11, 0, 0}};
constexpr int ledgerRows = 4;

// Serves the rows of the ledger and the larger info panel alike, so both need text fields of the
// same names.
void showLedgerEntry(const Clip& paper, const Value& mission)
{
    paper["txt_name"].setText(mission["msn_name"].toString());
    for (const QString currency : {"xp", "gold", "tp", "ss"})
        paper["txt_" + currency].setText(mission["msn_rewards"][currency].toInt64());
}

bool isWithinLevel(const Value& mission)
{
    return Character.level() >= mission["msn_level"].toInt();
}

} // namespace

OldMissionRoom::OldMissionRoom(Main& main) : Screen(main, "Mission_Room")
{
    coverHub();
    // A reload leads back to the doors, even from an open ledger.
    reloadWith(&OldMissionRoom::showCategories);
    showCategories();
}

// ---- The doors.

void OldMissionRoom::showCategories()
{
    // Comes before the binding below. Both frames have a close button, and handlers left from an
    // earlier visit would otherwise add up.
    eventHandler.removeAllEventListeners();
    missions.reset();
    clip.gotoAndStop(1);
    onClick(clip["btn_close"], &OldMissionRoom::destroy);
    onClick(clip["btn_removeRecruit"], &OldMissionRoom::removeRecruits);
    clip["btn_removeRecruit"].setVisible(!Character.character_recruit_ids.isEmpty());

    for (int index = 0; const Category& category : ledgerCategories) {
        const Clip door = clip.numbered("btn_cat_", index++);
        door.gotoAndStop(category.isOpen() ? "normal" : "locked");
        // The handler keeps a pointer to the category, which stays valid because the table lives
        // as long as the program.
        if (category.isOpen())
            onClick(door, &OldMissionRoom::openCategory, &category);
    }
    // The fifth door has no category in the table, so it stays locked at any level and gets no
    // handler.
    clip["btn_cat_4"].gotoAndStop("locked");
    showPlayer(clip["char_0"]);
}

void OldMissionRoom::showPlayer(const Clip& card)
{
    const bool isPremium = Character.account_type == 1;
    card["lvlMC.txt_lvl"].setText(Character.level());
    card["txt_name"].setText(Character.character_name);
    card["emblemMC"].gotoAndStop(isPremium ? 2 : 1);
    showRank(card["rankMC"], Character.character_rank);
    showElement(card["element_1"], Character.character_element_1);
    showElement(card["element_2"], Character.character_element_2);
    // The third element is shown for premium accounts only; others get 0 in its place.
    showElement(card["element_3"], isPremium ? Value(Character.character_element_3) : Value(0));
    showTalent(main, card["talent_1"], Character.character_talent_1);
    showTalent(main, card["talent_2"], Character.character_talent_2, true);
    showTalent(main, card["talent_3"], Character.character_talent_3, true);
    getPlayerHead(main, card["holder"]);
}

void OldMissionRoom::removeRecruits()
{
    // Empties the local list of recruits too, from which `showCategories` decides whether to show
    // the button.
    const auto dismiss = [](const Value&) { Character.character_recruit_ids.clear(); };
    change("CharacterService.removeRecruitments", asPlayer(), dismiss, &OldMissionRoom::onRecruitsRemoved);
}

void OldMissionRoom::onRecruitsRemoved(const Value& reply)
{
    main.showMessage(reply["result"].toString());
    clip["btn_removeRecruit"].hide();
}

// ---- A ledger.

void OldMissionRoom::openCategory(const Category* category)
{
    eventHandler.removeAllEventListeners();
    clip.gotoAndStop(2);
    clip["txt_type"].setText(category->title);
    onClick(clip["btn_close"], &OldMissionRoom::destroy);
    onClick(clip["btn_return"], &OldMissionRoom::showCategories);
    // Reads `selectedMission` at the click, not at the binding, so it starts whichever row was
    // chosen last.
    onClick(clip["btn_fight"], [this] { startMission(main, selectedMission, {}, &Main::giveMessage); });

    Value records = Value::list();
    for (int number = category->first; number < category->first + category->count; ++number)
        records.push(MissionLibrary.getMissionInfo("msn_" + QString::number(number)));
    // Built anew for each category. `afterPage` puts the mark back, as a row's slot holds another
    // mission after paging.
    missions.emplace(*this, PagedList::Setup{.slots = numberedClips(clip, "msn_", ledgerRows),
                                             .controls = {clip},
                                             .show = std::bind_front(&OldMissionRoom::showMission, this),
                                             .afterPage = [this] { markSelected(); }});
    missions->onRowClick({}, std::bind_front(&OldMissionRoom::selectMission, this));
    missions->show(records);
    // Relies on a first row, which every category has: the shortest counts eleven missions. It
    // also fills the info panel, which would otherwise show no mission yet.
    selectMission(*missions->rowAt(0));
}

void OldMissionRoom::showMission(const PagedList::Row& row)
{
    const bool isPremium = row.entry["msn_premium"].toBool();
    showLedgerEntry(row.slot, row.entry);
    row.slot["txt_lvl"].setText(row.entry["msn_level"].toString());
    // The lock has two meanings: frame 2 marks a premium mission, whatever the account, and frame
    // 1 one above the player's level. Premium wins when both apply.
    row.slot["lockMC"].setVisible(isPremium || !isWithinLevel(row.entry));
    row.slot["lockMC"].gotoAndStop(isPremium ? 2 : 1);
    darken(row.slot, isPremium && Character.account_type == 0);
}

void OldMissionRoom::selectMission(const PagedList::Row& row)
{
    selectedMission = row.entry["msn_id"].toString();
    missions->mark(row.place);
    showLedgerEntry(clip["infoMC"], row.entry);
    clip["infoMC.txt_desc"].setText(row.entry["msn_description"].toString());
    // A mission above the player's level can still be selected and read, but not started.
    clip["btn_fight"].setVisible(isWithinLevel(row.entry));
}

// The mission in hand is marked whenever its page comes round.
void OldMissionRoom::markSelected()
{
    // A place may have no row: eleven daily missions fill two pages of four and leave three for
    // the last, so the pointer is tested first.
    for (int place = 0; place < ledgerRows; ++place)
        if (const PagedList::Row* row = missions->rowAt(place); row && row->entry["msn_id"] == selectedMission)
            missions->mark(place);
}
