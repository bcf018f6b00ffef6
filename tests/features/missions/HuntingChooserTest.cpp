/*
 * Opens the hunting window from the village for several pairs of level and rank, and checks which
 * of its two locks is shown.
 */
#include "support/GameTest.h"

TEST_F(GameTest, TheHuntAndTheGardenAreLockedToBeginners)
{
    enterVillage();
    // The hunt needs both level 20 and rank 3, as 20 with rank 2 is still locked. The garden opens
    // at level 10, even with rank 1.
    const std::tuple<const char*, const char*, bool, bool> cases[]{{"9", "1", true, true},
                                                                   {"10", "1", true, false},
                                                                   {"19", "3", true, false},
                                                                   {"20", "2", true, false},
                                                                   {"20", "3", false, false}};
    for (const auto& [level, rank, huntIsLocked, gardenIsLocked] : cases) {
        Character.character_lvl = level;
        Character.character_rank = rank;
        click("btn_Scroll_Hunting");
        EXPECT_EQ(shown("huntingLock"), huntIsLocked) << level << ' ' << rank;
        EXPECT_EQ(shown("eudemonLock"), gardenIsLocked) << level;
        click("btn_close");
    }
}
