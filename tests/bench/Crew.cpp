// The first look at the crew war plays the last month and this one for the villagers.
#include "bench/Figure.h"
#include "server/LocalServer.h"
#include "support/Checkout.h"
#include "support/Wire.h"

FIGURE_ONCE("crew-war-catch-up", kMillisecond)
{
    LocalServer server{{.contentFolder = inContent("server"), .passwordRounds = 1}};
    server.setTime(QDate(2026, 3, 31).startOfDay(utc));
    for (auto _ : state)
        fetch({.url = server.url() + "/crew/season", .method = "POST", .body = "{}"});
    if (!server.shared("crew-war").has("previous"))
        state.SkipWithError("No season has been played.");
}
