// The player's state and the game data: everything that screens and the battle look up.
#pragma once

// Makes `Character` and every table as they are when the program starts.
void resetStorage();
