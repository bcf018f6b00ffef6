// The data folder: older, newer, damaged, or somebody else's.
#include "platform/io/Files.h"
#include "server/ServerTest.h"

#include <QSqlDatabase>
#include <QSqlQuery>
#include <QTemporaryDir>

using testing::HasSubstr;

namespace {

// GoogleTest builds a new fixture for each test, so every test has its own temporary folder, and
// several servers started in one test share it. The declaration order matters, because path and
// options are initialised from data.
class SavedGame : public testing::Test {
protected:
    // Runs the statements straight on the database file, which SQLite creates if it is not there
    // yet. The inner block destroys the connection handle and the queries before removeDatabase,
    // since Qt wants no open handle left on a connection it removes.
    void alter(const QStringList& statements)
    {
        {
            QSqlDatabase database = QSqlDatabase::addDatabase("QSQLITE", "saved game");
            database.setDatabaseName(path);
            ASSERT_TRUE(database.open());
            for (const QString& statement : statements)
                ASSERT_TRUE(QSqlQuery(database).exec(statement)) << statement.toStdString();
        }
        QSqlDatabase::removeDatabase("saved game");
    }

    // The temporary server is gone when the statement ends, so each call is a full start and stop
    // on the same folder. An empty string means that it started.
    std::string whyItWontStart() const { return LocalServer(options).error().toStdString(); }

    const ErrorLog errors;
    const QTemporaryDir data;
    const QString path = data.filePath("server.sqlite");
    const ServerOptions options{inContent("server"), data.path(), 0, 1};
};

TEST_F(SavedGame, OfTheFirstVersionOpensAndGetsWhatCameLater)
{
    // Names compare without regard to case and must be unique, so the stored "nib" also occupies
    // "Nib". That collision is what the villager checks below rely on.
    alter(
        {"CREATE TABLE accounts (id INTEGER PRIMARY KEY AUTOINCREMENT, username TEXT NOT NULL UNIQUE COLLATE NOCASE, "
         "password TEXT NOT NULL, state TEXT NOT NULL)",
         "CREATE TABLE characters (id INTEGER PRIMARY KEY AUTOINCREMENT, account INTEGER NOT NULL REFERENCES accounts, "
         "state TEXT NOT NULL, name TEXT COLLATE NOCASE AS (json_extract(state, '$.name')) UNIQUE)",
         "CREATE TABLE sessions (digest TEXT NOT NULL UNIQUE, account INTEGER NOT NULL REFERENCES accounts, "
         "character INTEGER REFERENCES characters ON DELETE CASCADE)",
         "CREATE TABLE shared (id TEXT PRIMARY KEY, state TEXT NOT NULL)",
         R"(INSERT INTO accounts VALUES (1, 'heron', '', '{"premium": true}'))",
         R"(INSERT INTO characters VALUES (1, 1, '{"name": "Heron", "gold": 7}'), (2, 1, '{"name": "nib"}'))"});
    {
        LocalServer server(options);
        ASSERT_EQ(server.error(), "");
        const auto ask = [&](const char* method) {
            return remoteReply(fetch(remoteCall(server.url(), method, {1, server.openSession(1)})));
        };
        EXPECT_EQ(ask("SystemLogin.getCharacterData")["character_data"]["character_gold"], "7");
        // Only two characters were inserted above, so the count shows that the start added others
        // beside them.
        EXPECT_EQ(ask("SystemLogin.getAllCharacters")["total_characters"], 6);
        server.grant({"wpn_02"});
        EXPECT_EQ(server.character()["inventory"]["wpn_02"], 1);
        EXPECT_FALSE(server.character(server.characterId("Nib")).has("villager")) << "the player had the name first";
        EXPECT_TRUE(server.character(server.characterId("Sedge")).has("villager"));
        server.keepOnlyFirstReadyCharacter();
    }
    // The block above has closed the first server, without which this one would find the folder in
    // use. Stint and Bittern must not be created anew at a second start.
    const LocalServer again(options);
    EXPECT_EQ(again.error(), "");
    EXPECT_EQ(again.characterId("Stint") + again.characterId("Bittern"), 0) << "the deleted stay away";
}

// Whether an update has dropped them, or the saved game comes from a newer world.
TEST_F(SavedGame, KeepsThingsThatItsWorldDoesNotKnowUntilItDoes)
{
    // Each call is one start on the same folder. The record written last no longer matches the
    // world the server runs with, so the next start has to compare the character with that world
    // again.
    const auto startInAnotherWorld = [this](const std::function<void(LocalServer&)>& play) {
        LocalServer server(options);
        play(server);
        server.setShared("world", Value::record({{"things", "others"}}));
    };
    startInAnotherWorld([](LocalServer& server) {
        // Copies of a Value share their contents: the temporaries below change what this const
        // state holds, and setCharacter then stores it.
        const Value state = server.character();
        for (const auto& [place, piece] : {std::pair{"weapon", "wpn_new"},
                                           {"back_item", "back_new"},
                                           {"clothing", "set_new_0"},
                                           {"hairstyle", "hair_new_0"}}) {
            Value(state["wears"]).set(place, piece);
            Value(state["inventory"]).set(piece, 1);
        }
        // With wpn_01 gone as well, the next start cannot just fall back on a weapon the character
        // still owns; it has to give one back.
        Value(state["inventory"]).set("skill_new", 1).remove("wpn_01");
        Value(state["equipped_skills"]).push("skill_new");
        Value(state["pets"][0]).set("pet_swf", "pet_new");
        server.setCharacter(state);
    });
    startInAnotherWorld([](LocalServer& server) {
        const Value state = server.character(), wears = state["wears"];
        EXPECT_EQ(Value({wears["weapon"], wears["back_item"], wears["clothing"], wears["hairstyle"]}),
                  Value({"wpn_01", "back_00", "set_01_0", "hair_01_0"}));
        EXPECT_EQ(state["inventory"]["wpn_01"], 1);
        EXPECT_FALSE(state["equipped_skills"].contains("skill_new"));
        EXPECT_FALSE(state["inventory"].has("wpn_new"));
        EXPECT_EQ(state["pets"][0]["pet_swf"], "pet_01") << "no battle could be loaded with a pet that can't";
        // The four worn pieces and the skill, one of each. Comparing the whole record also proves
        // that nothing known was put away by mistake.
        Value missing;
        for (const char* id : {"wpn_new", "back_new", "set_new_0", "hair_new_0", "skill_new"})
            missing.set(id, 1);
        EXPECT_EQ(state["put_away"], missing) << "and nothing else";
        // The pet is still drawn as pet_01 here, while true_kind names one this world has. The
        // next start should turn it into pet_05, and move both wpn_02 back into the inventory with
        // their count intact.
        Value(state["pets"][0]).set("true_kind", "pet_05");
        server.setCharacter(Value::record({{"pets", state["pets"]}, {"put_away", Value::record({{"wpn_02", 2}})}}));
    });
    startInAnotherWorld([](LocalServer& server) {
        EXPECT_EQ(server.character()["inventory"]["wpn_02"], 2) << "a newer world knows it again";
        EXPECT_TRUE(server.character()["put_away"].isEmpty());
        EXPECT_EQ(server.character()["pets"][0]["pet_swf"], "pet_05");
    });
}

TEST_F(SavedGame, OfANewerVersionIsLeftAlone)
{
    // SQLite keeps user_version in the file's header, and this file has no tables at all, so the
    // number alone must be enough for the refusal.
    alter({"PRAGMA user_version = 9999"});
    EXPECT_THAT(whyItWontStart(), HasSubstr("newer version"));
}

TEST_F(SavedGame, ThatIsDamagedSaysSoAndIsKept)
{
    // This first start creates the file that is damaged below, and the server has closed again
    // before the bytes are read.
    ASSERT_EQ(whyItWontStart(), "");
    const QByteArray whole = *files::read(path);
    constexpr int page = 4096;
    // Four kinds of damage: no SQLite header at all, a file cut in half, a last page overwritten
    // at unchanged size, and a colon turned into a semicolon. The last leaves the database itself
    // well formed and breaks only the JSON in it, so checking SQLite's structure would not find
    // it.
    for (const QByteArray& damaged :
         {QByteArray(page, 'x'), whole.left(whole.size() / 2), whole.chopped(page) + QByteArray(page, 'x'),
          QByteArray(whole).replace(R"("zeal":)", R"("zeal";)")}) {
        files::write(path, damaged);
        EXPECT_THAT(whyItWontStart(), testing::AllOf(HasSubstr("is damaged"), HasSubstr(path.toStdString())));
        // The refused start must not have repaired, replaced or emptied the file: it is compared
        // byte for byte.
        EXPECT_TRUE(*files::read(path) == damaged);
    }
}

TEST_F(SavedGame, IsForItsOwnerAlone)
{
    const auto expectPrivate = [&] {
        // The server stays alive while the folder is listed, so that files which exist only while
        // the database is open are checked too. Three are expected: the database and two beside
        // it.
        const LocalServer server(options);
        const QFileInfoList found = QDir(data.path()).entryInfoList({"server.sqlite*"});
        EXPECT_EQ(found.size(), 3);
        for (const QFileInfo& file : found)
            EXPECT_FALSE(file.permissions() & (QFile::ReadGroup | QFile::ReadOther)) << file.fileName().toStdString();
    };
    expectPrivate();
    // Opens an existing file to others, so the second pass shows that a start takes rights away
    // and does not only create new files without them.
    QFile::setPermissions(path, QFile::ReadOwner | QFile::WriteOwner | QFile::ReadOther);
    expectPrivate();
}

TEST_F(SavedGame, IsOpenedByOneServerAtATime)
{
    {
        const LocalServer first(options);
        EXPECT_THAT(whyItWontStart(), HasSubstr("is in use"));
        EXPECT_THAT(whyItWontStart(), HasSubstr("is in use")) << "the second took the lock away with it";
    }
    EXPECT_EQ(whyItWontStart(), "");
}

} // namespace
