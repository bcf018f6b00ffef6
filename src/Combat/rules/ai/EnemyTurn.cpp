#include "Combat/rules/ai/EnemyTurn.h"

namespace combat {

bool runEnemyTurn(EnemyModel&)
{
    return false;
}

} // namespace combat
