#pragma once

#include "server/Call.h"
#include "server/Claim.h"

namespace server {

// A ranking on one of the pages of world/rules/pages.json, drawn up whenever the page is asked for.
//
//     const PageBoard board("leaderboard", "Anglers", anglersByCatch);
struct PageBoard {
    using Rows = Value (*)(Call&); // [[name, score]], the best first

    PageBoard(const QString& page, const QString& title, Rows rows, const char* file = __builtin_FILE());
    static QString htmlOf(Call& call, const QString& page); // all that the page has, by their titles
};

} // namespace server
