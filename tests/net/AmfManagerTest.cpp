#include "net/AmfManager.h"

#include "support/GameTest.h"

using testing::ElementsAre;

namespace {

using Remoting = GameTest;

TEST_F(Remoting, AnErrorFunctionHearsABrokenConnectionFirstAndAFaultAlone)
{
    QStringList heard;
    const auto ask = [&] {
        main().service(
            Request{"Bank.ask"},
            [&](const Value& reply) { heard << (AmfManager::isConnectionLost(reply) ? "lost" : "reply"); }, false,
            [&](const Value&) { heard << "error"; });
        settle();
        return std::exchange(heard, {});
    };
    server.breakConnection("Bank.ask");
    EXPECT_THAT(ask(), ElementsAre("error", "lost"));
    server.fault("Bank.ask");
    EXPECT_THAT(ask(), ElementsAre("error"));
    EXPECT_THAT(server.calls("Bank.ask"), ElementsAre(Value(nullptr), Value(nullptr)));
}

} // namespace
