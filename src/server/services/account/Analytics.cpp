// The game reports the sizes of the tables that it has loaded. This server keeps no statistics.
#include "server/Service.h"

namespace server::analyticsService {
namespace {

Value libraries(Call&)
{
    return success();
}

const Service service("Analytics", {{"libraries", libraries}});

} // namespace
} // namespace server::analyticsService
