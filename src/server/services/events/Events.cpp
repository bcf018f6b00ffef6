// The running events, as world/rules/events.json lists them, and the packages of the showcase.
#include "server/Service.h"

namespace server::eventsService {
namespace {

Value get(Call& call)
{
    const Value events = call.world.rules("events").copy().set("packages", call.world.rules("showcase"));
    for (Value event : events["seasonal"])
        event.set("img", call.assetUrl(event["img"].toString()));
    return success({{"events", events}});
}

const Service service("EventsService", {{"get", get}});

} // namespace
} // namespace server::eventsService
