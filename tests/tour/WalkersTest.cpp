/*
 * Runs a small shell script in place of the game to check how shareAmongWalkers() deals out names
 * and copes with crashes. Both of the two walkers may be killed, yet the remaining names must
 * still be told.
 */
#include "tour/Walkers.h"

#include "support/Printers.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::Pair;

namespace {

TEST(Walkers, EachViewIsToldOnceAndACrashFailsOnlyItsOwn)
{
    const QString walker = R"(while read name; do case $name in
        crash*) kill -9 $$;;
        bad) echo '{"errors": ["Missing element"]}';;
        *) echo '{"errors": []}';;
    esac; done)";
    // Sorted by name, as walkers may finish in any order. A multimap also keeps a name that is
    // told twice.
    std::multimap<QString, QString> told;
    shareAmongWalkers({"crash1", "crash2", "bad", "fine1", "fine2"}, 2, {"sh", "-c", walker},
                      [&](const QString& name, const Visit& visit) {
                          told.emplace(name, visit.errors.join(' ').section(':', 0, 0));
                      });
    EXPECT_THAT(told, ElementsAre(Pair("bad", "Missing element"), Pair("crash1", "The game crashed or hung"),
                                  Pair("crash2", "The game crashed or hung"), Pair("fine1", ""), Pair("fine2", "")));
}

} // namespace
