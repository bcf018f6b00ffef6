/*
 * Drives the store into refusals and failed writes and checks what is left of the data. Pieces of
 * work passed to share() collect until saveShared() writes them together: a piece that refuses is
 * undone alone, but a failing database loses everything since the last save. A single
 * transaction() is kept or undone as a whole. SQLite's page limit stands in for a full disk in the
 * store's own tests, while the registration runs against a whole server.
 */
#include "support/FullDisk.h"
#include "platform/ErrorLog.h"
#include "server/LocalServer.h"
#include "server/Refusal.h"
#include "server/Store.h"
#include "support/Checkout.h"
#include "support/Printers.h"
#include "support/Wire.h"

#include <QTemporaryDir>
#include <gtest/gtest.h>

namespace {

// Each piece writes twice: at once, and when it ends.
class SharedWork : public testing::Test {
protected:
    void put(const QString& key, qsizetype size = 1)
    {
        store.share([&] {
            store.query("REPLACE INTO shared (id, state) VALUES (?, '{}')", {key});
            store.state(server::Store::Table::Shared, key).set("a", QString(size, 'x'));
            // Refuses only after both writes, so that there are two things to undo.
            server::require(key != "refused", "No.");
            return Value();
        });
    }
    QStringList kept()
    {
        return store.query("SELECT group_concat(id) AS ids FROM shared")[0]["ids"].toString().split(',');
    }

    const ErrorLog errors;
    server::Store store{{}};
};

TEST_F(SharedWork, IsUndoneAloneWhenItRefuses)
{
    EXPECT_THROW(put("refused"), server::Refusal);
    put("first");
    EXPECT_THROW(put("refused"), server::Refusal);
    put("second");
    EXPECT_TRUE(store.saveShared());
    EXPECT_EQ(kept(), QStringList({"first", "second"}));
}

TEST_F(SharedWork, ReadsWhatWasWrittenInWhateverWay)
{
    const auto seen = [&] {
        return store.transaction([&] { return store.state(server::Store::Table::Shared, "first")["a"]; });
    };
    put("first");
    store.saveShared();
    EXPECT_EQ(seen(), "x");
    // Changes the row behind the state that was read before; a remembered copy would still give
    // "x".
    store.query(R"(UPDATE shared SET state = '{"a": 2}')");
    EXPECT_EQ(seen(), 2);
    EXPECT_THROW(store.share([&] {
        store.query("DELETE FROM shared");
        // The deletion is visible inside the piece at once, and the refusal then brings the row
        // back with its value 2.
        EXPECT_TRUE(store.state(server::Store::Table::Shared, "first")["a"].isMissing());
        server::refuse("No.");
        return Value();
    }),
                 server::Refusal);
    store.saveShared();
    EXPECT_EQ(seen(), 2);
}

// An answer that was promised is never lost without a word.
TEST_F(SharedWork, IsLostWithAllOthersWhenTheDatabaseFails)
{
    const auto expectLost = [&](const char* after) {
        EXPECT_FALSE(store.saveShared());
        EXPECT_EQ(kept(), QStringList("first")) << after;
    };
    put("first");
    EXPECT_TRUE(store.saveShared());

    // SQLite doesn't go below the present size, so the limit only forbids new pages.
    store.query("PRAGMA max_page_count = 1"); // no more than it has
    put("second");
    // A mebibyte needs new pages, while "second" still fitted into the existing ones; it is lost
    // all the same, as part of the same unsaved work.
    EXPECT_THROW(put("large", 1 << 20), server::ShareLost);
    expectLost("a full disk");

    put("third");
    store.share([&] {
        // Puts off the check of foreign keys until the commit. The session of the missing account
        // 99 is accepted here and fails only when all is saved.
        store.query("PRAGMA defer_foreign_keys = ON");
        return store.query("INSERT INTO sessions (digest, account) VALUES ('', 99)");
    });
    expectLost("a failure at the very end");

    // The store works on after both failures: "first" and "fourth" are kept.
    put("fourth");
    EXPECT_TRUE(store.saveShared());
    EXPECT_EQ(kept().size(), 2);
}

// With a password, which is hashed before the call runs again.
TEST(FullDisk, IsToldToWhoRegisters)
{
    const ErrorLog errors;
    const QTemporaryDir data;
    const LocalServer server({inContent("server"), data.path(), 0, 1});
    // Comes after the server, which can thus still set up its own data.
    const FullDisk disk;
    const HttpResponse answer =
        fetch(remoteCall(server.url(), "SystemLogin.registerUser", {"wren", "wren@example.org", "secret", ""}));
    EXPECT_EQ(remoteReply(answer)["result"], "The server cannot reach its saved games.");
}

TEST(FullDisk, IsRefusedAsSuchAndSavesNoHalf)
{
    const ErrorLog errors;
    server::Store store({});
    store.query("PRAGMA max_page_count = 1"); // no more than it has
    try {
        store.transaction([&] {
            // Small enough to be written, so its absence at the end shows that the whole
            // transaction was undone.
            store.state(server::Store::Table::Shared, "small").set("a", 1);
            return store.state(server::Store::Table::Shared, "large").set("a", QString(1 << 20, 'x'));
        });
        FAIL();
    } catch (const server::Refusal& refusal) {
        EXPECT_EQ(refusal.status, 507);
        EXPECT_TRUE(refusal.sentence.contains("disk is full"));
    }
    EXPECT_TRUE(store.query("SELECT id FROM shared WHERE id = 'small'").isEmpty());
}

} // namespace
