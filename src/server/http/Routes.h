// Which address leads where.
#pragma once

#include "server/Game.h"
#include "server/http/Shelf.h"

namespace server {

Answer route(const Request& request, Game& game, Shelf& shelf);

} // namespace server
