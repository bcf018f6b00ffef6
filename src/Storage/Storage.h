// The player's state and the game data: everything that screens and the battle look up.
#pragma once

// Makes `Character`, every feature's state and every table as they are when the program starts.
void resetStorage();
