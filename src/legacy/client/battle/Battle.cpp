#include "legacy/client/battle/Battle.h"

#include "legacy/client/battle/rules/BattleProcessor.h"
#include "legacy/client/shell/State.h"

namespace legacy {

Battle::Battle(Context& context) : Member(context), isEventEnd(the<BattleFlags>().isEventEnd.toBool()) {}

Value BattleState::sealingBar()
{
    return Value::record({{"display", true},
                          {"textCatch", "catch"},
                          {"textRangeLess", 0},
                          {"textRangeOver", 0},
                          {"texthpTxt", ""},
                          {"canClick", true},
                          {"textButton", "catch now"},
                          {"showConfirm", false},
                          {"textShowConfirm", "use"},
                          {"textShowConfirmDetailUse", ""},
                          {"textShowConfirmDetailBuy", ""},
                          {"itemId", ""},
                          {"iconData", Value::record()},
                          {"specialRate", 1},
                          {"showGlowBackground", false}});
}

BattleProcessor& Battle::processor() const
{
    return the<BattleProcessor>();
}

void Battle::destroyProcessor()
{
    processor().destroyInstance();
}

} // namespace legacy
