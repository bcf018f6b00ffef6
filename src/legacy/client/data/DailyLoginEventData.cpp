/*
 * Each construction overwrites `texts` in the one `Shared`, whereas `gifts` is set only when
 * `Shared` itself is built.
 */
#include "legacy/client/data/DailyLoginEventData.h"

#include "legacy/client/outside/Libraries.h"
#include "legacy/client/shell/State.h"

namespace legacy {

DailyLoginEventData::DailyLoginEventData(Context& context) : Member(context)
{
    the<Shared>().texts = the<Outside>().language->txt(1722);
}

DailyLoginEventData::Shared::Shared(Context& context) : gifts(context.the<EventState>().DailyLoginEventReward) {}

} // namespace legacy
