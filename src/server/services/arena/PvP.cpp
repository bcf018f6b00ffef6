// The way into live battles, which a socket server of their own runs.
#include "server/Service.h"

namespace server::pvpService {
namespace {

Value checkAccess(Player&, Call& call)
{
    const Value address = call.world.rules("server")["pvpSocket"];
    require(address.toBool(), "Live battles are closed on this server.");
    return success({{"url", address}});
}

const Service service("PvPService", {{"checkAccess", checkAccess}});

} // namespace
} // namespace server::pvpService
