// The way into live battles, which this server doesn't run yet.
#include "server/Service.h"

namespace server::pvpService {
namespace {

Value checkAccess(Player&, Call&)
{
    refuse("Live battles are closed on this server.");
}

const Service service("PvPService", {{"checkAccess", checkAccess}});

} // namespace
} // namespace server::pvpService
