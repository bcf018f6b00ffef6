#pragma once

namespace combat {

class Fight;
class Fighter;

// The start of a turn: the fighter's effects act, and then it chooses, is made to act, or passes.
void setupViewForAmbush(Fighter& fighter);

// The jounin exam's fourth stage, whose element changes and gives the enemies theirs.
void setRandomStage(Fight& fight);
void setElementsForStage4(Fight& fight);

} // namespace combat
