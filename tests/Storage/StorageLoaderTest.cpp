/*
 * Runs the loading of the game data from start to end, with files in a temporary folder in place
 * of downloads and a list in place of outgoing calls. Each test changes some of the served files,
 * runs the task while handling events, and then looks at the end event, the tables and the
 * recorded calls. Whether a load has taken place is remembered outside the task, so a second run
 * in one test needs a reset of the storage or an explicit reload.
 */
#include "Storage/StorageLoader.h"
#include "Storage/GameDataFiles.h"
#include "Storage/Library.h"
#include "Storage/tables/Table.h"
#include "StorageTest.h"
#include "platform/data/Bytes.h"
#include "platform/io/Files.h"
#include "support/Waiting.h"

#include <QFileInfo>
#include <QTemporaryDir>

// A folder stands in for the server. Each file holds one record, whose id is the file's name.
class StorageLoaderTest : public StorageTest, public Splash {
protected:
    StorageLoaderTest()
    {
        // Both key fields are filled because some tables find their records by skill_id instead of
        // id.
        for (const GameDataFile& file : gameDataFiles())
            serve(file.name, bytes::deflate(QString(R"([{"id":"%1","skill_id":"%1"}])").arg(file.name).toUtf8()));
    }

    QString pathOf(const QString& name) const { return folder.filePath("game_data/" + name + ".bin"); }
    void serve(const QString& name, const QByteArray& content) { ASSERT_TRUE(files::write(pathOf(name), content)); }

    // Destroys the task as soon as it ends, as the start-up may.
    TaskEvent runTask()
    {
        std::optional<TaskEvent> end;
        auto task = std::make_unique<StorageLoader>(server);
        // The event is copied before the reset, since destroying the task also destroys this
        // callback. Nothing captured here may be used after the reset.
        task->onEnd = [&](const TaskEvent& event) {
            end = event;
            task.reset();
        };
        task->start(*this);
        // This holds as soon as the task has started, before its end event arrives.
        EXPECT_TRUE(StorageLoader::completed());
        EXPECT_TRUE(handleEventsUntil([&] { return end.has_value(); }));
        // If the wait runs out, the test gets an error event instead of reading an empty optional.
        return end.value_or(TaskEvent{TaskEvent::Error, "never ended"});
    }

    void status(const QString& text) override { lastStatus = text; }
    void increase(double) override {}
    void startSubProgress() override {}
    void reset() override {}

    QTemporaryDir folder;
    QString lastStatus;
    Value calls = Value::list();
    // The first function turns a server path into a file path, and the second only records the
    // call.
    StorageLoader::Server server = {[this](const QString& path) { return folder.path() + path; },
                                    [this](const QString& method, const Value& arguments) {
                                        calls.push({method, arguments});
                                    }};
};

TEST_F(StorageLoaderTest, BuildsEveryTableAndReportsThePackedSizes)
{
    EXPECT_EQ(runTask().type, TaskEvent::Complete);
    EXPECT_EQ(lastStatus, "Game asset successfully loaded");
    EXPECT_TRUE(battleTablesAreBuilt());
    for (const GameDataFile& file : gameDataFiles())
        EXPECT_TRUE(file.table->has(file.name)) << file.name.toStdString();

    ASSERT_EQ(calls.size(), 1);
    EXPECT_EQ(calls[0][0], "Analytics.libraries");
    // The report is itself packed: the first argument inflates to a JSON record of file names and
    // sizes.
    const Result<QByteArray> report = bytes::inflate(calls[0][1][0].toBytes());
    ASSERT_TRUE(report);
    EXPECT_EQ(parsed(*report).size(), 15);
    // The size is that of the file as served, not of its unpacked text.
    EXPECT_EQ(parsed(*report)["skill-effect"], QFileInfo(pathOf("skill-effect")).size());
}

TEST_F(StorageLoaderTest, OneBadFileIsNamedAndNothingIsBuilt)
{
    // In turn the file is absent, not packed, packed but broken JSON, and valid JSON that is no
    // list.
    const std::optional<QByteArray> contents[] = {std::nullopt, "[]", bytes::deflate("[{"), bytes::deflate("{}")};
    for (const auto& content : contents) {
        // Without this the next round could not construct a loader, because a failed load also
        // counts as completed.
        resetStorage();
        if (content)
            serve("mission", *content);
        else
            QFile::remove(pathOf("mission"));

        const TaskEvent end = runTask();
        EXPECT_EQ(end.type, TaskEvent::Error);
        EXPECT_THAT(end.message.toStdString(), testing::StartsWith("mission.bin: "));
        EXPECT_TRUE(StorageLoader::completed());
        EXPECT_FALSE(battleTablesAreBuilt());
        // The other files were good, yet no table is built from them, so the game cannot run on a
        // mixture of filled and empty tables.
        EXPECT_FALSE(Library.constructed());
        EXPECT_TRUE(calls.isEmpty());
    }
}

TEST_F(StorageLoaderTest, SmallFilesThatUnpackIntoTooMuchAreRefused)
{
    // The closing 0 takes up the last comma, so a count of 2 gives [0,0,0].
    const auto listOf = [](const QByteArray& item, int count) { return "[" + (item + ',').repeated(count) + "0]"; };
    const struct {
        QByteArray text;
        size_t files;
        const char* reason;
    } cases[]{{"[" + QByteArray(33 << 20, ' ') + "]", 1, "larger than allowed"},
              {"[" + QByteArray(7 << 20, ' ') + "]", 15, "larger than allowed"},
              {"[" + listOf("0", 300'000) + "]", 15, "too many values"},
              {listOf("{}", 30'000), 15, "too many values"}};
    for (const auto& [text, count, reason] : cases) {
        const QByteArray packed = bytes::deflate(text);
        QHash<QString, QByteArray> files;
        // The first files up to the count get the large text and the rest an empty list, so the
        // refusal can only come from the former.
        for (const GameDataFile& file : gameDataFiles())
            files.insert(file.name, size_t(files.size()) < count ? packed : bytes::deflate("[]"));
        // Success has no failure to show, so it becomes an empty message and fails the comparison.
        EXPECT_THAT(buildTables(files).value_or(Failure()).message.toStdString(), testing::HasSubstr(reason));
        EXPECT_FALSE(Library.constructed());
    }
}

TEST_F(StorageLoaderTest, OnlyAReloadLoadsASecondTime)
{
    runTask();
    EXPECT_THROW(StorageLoader{server}, std::logic_error);
    EXPECT_EQ(StorageLoader::init(server), nullptr);

    serve("library", bytes::deflate(R"([{"id":"wpn_2"}])"));
    // The returned task must stay alive while the events are handled, so it is kept in a variable.
    const auto reload = StorageLoader::reload(server);
    EXPECT_TRUE(handleEventsUntil([] { return Library.has("wpn_2"); }));
    // The reload replaces the table, so the record of the first load is gone, and no second report
    // is sent.
    EXPECT_FALSE(Library.has("library"));
    EXPECT_EQ(calls.size(), 1);
}
