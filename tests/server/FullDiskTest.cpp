#include "platform/ErrorLog.h"
#include "server/Refusal.h"
#include "server/Store.h"

#include <gtest/gtest.h>

TEST(FullDisk, IsRefusedAsSuchAndSavesNoHalf)
{
    const ErrorLog errors;
    server::Store store({});
    store.query("PRAGMA max_page_count = 1"); // no more than it has
    try {
        store.transaction([&] {
            store.state(server::Store::Table::Shared, "small").set("a", 1);
            return store.state(server::Store::Table::Shared, "large").set("a", QString(1 << 20, 'x'));
        });
        FAIL();
    } catch (const server::Refusal& refusal) {
        EXPECT_EQ(refusal.code, "507");
        EXPECT_TRUE(refusal.sentence.contains("disk is full"));
    }
    EXPECT_TRUE(store.query("SELECT id FROM shared WHERE id = 'small'").isEmpty());
}
