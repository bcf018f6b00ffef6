/*
 * Holds the battle's small common services: the initial sealing bar, the chosen party skill slot,
 * access to the local rules, messages to the battle client and a guard for steps that may throw.
 * Other battle classes reach the client through `tellClient`, which adds their fields to a common
 * "info" message.
 */
#include "legacy/client/battle/Battle.h"

#include "legacy/client/battle/rules/BattleProcessor.h"
#include "legacy/client/outside/Libraries.h"
#include "legacy/client/shell/Reports.h"
#include "legacy/client/shell/State.h"
#include "legacy/utils/Out.h"

namespace legacy {

Battle::Battle(Context& context) : Member(context), isEventEnd(the<BattleFlags>().isEventEnd.toBool()) {}

Value BattleState::sealingBar()
{
    // Each call builds a new record with the bar's starting values.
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

void Battle::setSelectedPartySkillID(int slot)
{
    // Slots run from 0 to 7, and -1 clears the choice, which is why it is accepted even when
    // selecting is not allowed.
    if (slot != -1 && !canSelectparty)
        Out::error("Battle", "Party Skill selected when Select Party not allowed.");
    if (slot < -1 || slot > 7)
        Out::error("Battle", "Party Skill selected invalid, skillPos=" + QString::number(slot) + ".");
    _selectedPartySkillID = slot;
}

BattleProcessor& Battle::processor() const
{
    return the<BattleProcessor>();
}

void Battle::destroyProcessor()
{
    processor().destroyInstance();
}

void Battle::tellClient(const QString& state, std::initializer_list<Value::Field> more, const QString& tag) const
{
    Value message = Value::record({{"event", "info"}, {"state", state}});
    // Added after `event` and `state`, so callers should not use those two names for their own
    // fields.
    for (const auto& [key, value] : more)
        message.set(key, value);
    the<Outside>().battleClient->sendData(message, tag);
}

bool Battle::guarded(const QString& step, const std::function<void()>& run, bool isReported) const
{
    try {
        run();
        return true;
    } catch (const std::exception& error) {
        // Catches what derives from `std::exception`; anything else passes through to the caller.
        Out::error("Battle", step + error.what());
        if (isReported)
            the<Reports>().submitLogDump();
        return false;
    }
}

unsigned Battle::getTimeStamp()
{
    // The cast keeps the low 32 bits, so the value wraps after about 49.7 days. Compare two stamps
    // by unsigned subtraction: 5 - 4294967290 gives 11.
    return unsigned(QDateTime::currentMSecsSinceEpoch());
}

} // namespace legacy
