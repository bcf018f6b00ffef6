#include "platform/ErrorLog.h"
#include "server/Refusal.h"
#include "server/Store.h"

#include <gtest/gtest.h>

TEST(SharedWork, IsUndoneAloneAndSavedTogether)
{
    const ErrorLog errors;
    server::Store store({});
    const auto put = [&](const QString& key, qsizetype size) {
        return store.share([&] {
            store.state(server::Store::Table::Shared, key).set("a", QString(size, 'x'));
            server::require(key != "refused", "No.");
            return Value();
        });
    };
    put("first", 1);
    EXPECT_THROW(put("refused", 1), server::Refusal);
    put("second", 1);
    EXPECT_TRUE(store.saveShared());
    EXPECT_EQ(store.query("SELECT id FROM shared ORDER BY id"),
              Value({Value::record({{"id", "first"}}), Value::record({{"id", "second"}})}));

    // Whether the database undoes one piece or all, an answer that was promised is never lost without a word.
    store.query("PRAGMA max_page_count = 1");
    put("third", 1);
    bool isShareLost = false;
    try {
        put("large", 1 << 20);
        FAIL();
    } catch (const server::Refusal&) {
    } catch (const server::ShareLost&) {
        isShareLost = true;
    }
    const bool isSaved = store.saveShared();
    EXPECT_NE(isSaved, isShareLost);
    EXPECT_EQ(store.query("SELECT id FROM shared").size(), isSaved ? 3 : 2);
    put("fourth", 1);
    EXPECT_TRUE(store.saveShared());
}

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
