/*
 * Edits the test battle settings in a popup. Opening copies the stored options into the selected
 * fields, the buttons change those fields and their labels, and saving writes them back together.
 * Closing without saving therefore leaves the stored options as they were, and the next opening
 * starts from them again.
 */
#include "features/encyclopedia/TestBattleOptions.h"

#include "Storage/Character.h"
#include "Storage/GameData.h"

namespace {

struct TestDifficulty {
    const char* name;
    double multiplier;
};
// The order is that of the previous and next buttons. The names are both the labels and the key by
// which a stored choice is found again, so renaming one loses the choices saved under it.
constexpr TestDifficulty testDifficulties[]{{"EASY", 0.7}, {"NORMAL", 1}, {"HARD", 1.2}};

} // namespace

TestBattleOptions::TestBattleOptions(Screen& screen, const Clip& optionMC, Main::Action saved)
    : ScreenPart(screen), optionMC(optionMC), saved(std::move(saved)),
      backgrounds(screen, {.slots = numberedClips(optionMC, "stage", 6),
                           .controls = {.art = optionMC, .previous = "btn_prev_page", .next = "btn_next_page"},
                           .show = std::bind_front(&TestBattleOptions::showBackground, this)})
{
    onClick(optionMC["btn_close"], [this] { closeOption(); });
    onClick(optionMC["btn_save"], [this] { saveBattleOption(); });
    onClick(optionMC["btn_prev_control"], [this] { setControllable(false); });
    onClick(optionMC["btn_next_control"], [this] { setControllable(true); });
    onClick(optionMC["btn_prev_difficulty"], [this] { setDifficulty(selectedDiff - 1); });
    onClick(optionMC["btn_next_difficulty"], [this] { setDifficulty(selectedDiff + 1); });
    backgrounds.onRowClick("", std::bind_front(&TestBattleOptions::selectMission, this));
    closeOption();
}

void TestBattleOptions::openOption()
{
    const player::TestBattle& options = Character.encyclopedia_battle;
    selectedMission = options.background;
    setControllable(options.controllable);
    // A stored name is turned into its position, "NORMAL" into 1. An unknown name gives the end
    // position 3, which setDifficulty clamps to 2, "HARD".
    setDifficulty(int(std::ranges::find(testDifficulties, options.difficulty,
                                        [](const TestDifficulty& each) { return QString(each.name); }) -
                      testDifficulties));
    // Passing the current page keeps the list where the player left it.
    backgrounds.show(GameData.get("encyclopedia")["background"], backgrounds.page());
    optionMC.show();
}

void TestBattleOptions::closeOption()
{
    optionMC.hide();
}

void TestBattleOptions::showBackground(const PagedList::Row& row) const
{
    icons.loadIconSWF("mission", row.entry.toString(), row.slot["bgHolder"], "BattleBG");
}

void TestBattleOptions::selectMission(const PagedList::Row& row)
{
    // Kept here until saving; the mark is just for the eye.
    selectedMission = row.entry.toString();
    backgrounds.mark(row.place);
}

void TestBattleOptions::setControllable(bool wanted)
{
    controllable = wanted;
    optionMC["txt_allow_control"].setText(wanted ? "YES" : "NO");
}

void TestBattleOptions::setDifficulty(int position)
{
    // The ends hold instead of wrapping round: going back from 0 asks for -1 and stays at 0.
    selectedDiff = std::clamp(position, 0, int(std::size(testDifficulties)) - 1);
    optionMC["txt_allow_difficulty"].setText(testDifficulties[selectedDiff].name);
}

void TestBattleOptions::saveBattleOption()
{
    closeOption();
    main.showMessage("Option Saved!");
    // Name and multiplier come from the same entry, so they cannot disagree.
    Character.encyclopedia_battle = {.background = selectedMission,
                                     .controllable = controllable,
                                     .multiplier = testDifficulties[selectedDiff].multiplier,
                                     .difficulty = testDifficulties[selectedDiff].name};
    // Called last, so that the listener finds the new options already stored.
    saved();
}
