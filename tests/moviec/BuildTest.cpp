/*
 * Runs the build on two small jobs in a temporary folder and looks at which jobs ran, what they
 * left on disk and which errors they told. The fixture's jobs and compiler are plain fields, so a
 * test changes them or the files between two calls of run(). What a run does thus depends on the
 * ones before it in the same test.
 */
#include "moviec/Build.h"

#include "platform/io/Files.h"
#include "support/Printers.h"

#include <QDateTime>
#include <QTemporaryDir>

using namespace moviec;

class Build : public testing::Test {
protected:
    Build()
    {
        put("a.txt", "one");
        put("b.txt", "two");
    }

    static Job copying(const QString& name)
    {
        // The lambda holds its own copy of the name, since the job runs long after this call is
        // over.
        return {name, {}, [name](Workbench& bench) { bench.write("app/" + name, bench.read(name + ".txt")); }};
    }

    void put(const QString& path, const QByteArray& text) { files::write(folders.art + '/' + path, text); }
    QString made(const QString& name) const { return folders.content + "/app/" + name; }
    BuildReport run() { return build(folders, jobs, compiler); }

    const QTemporaryDir folder;
    // Built from folder's path, so it has to be declared after it.
    const Folders folders{folder.filePath("art"), folder.filePath("content")};
    std::vector<Job> jobs{copying("a"), copying("b")};
    QByteArray compiler = "first";
};

TEST_F(Build, OnlyWhatHasChangedRunsAgain)
{
    EXPECT_EQ(run().ran, QStringList({"a", "b"}));
    EXPECT_EQ(run().ran, QStringList());

    put("a.txt", "another");
    EXPECT_EQ(run().ran, QStringList({"a"}));
    EXPECT_EQ(*files::read(made("a")), "another");

    jobs[1].recipe = "red";
    EXPECT_EQ(run().ran, QStringList({"b"}));

    QFile::remove(made("a"));
    EXPECT_EQ(run().ran, QStringList({"a"}));

    // The compiler's mark concerns all jobs, while a recipe concerns just its own.
    compiler = "second";
    EXPECT_EQ(run().ran, QStringList({"a", "b"}));
}

TEST_F(Build, OutputsGoWithTheirSourcesAndTheirJobs)
{
    jobs.push_back({"all", {}, [](Workbench& bench) {
                        for (const QString& file : bench.list("notes", "*.txt"))
                            bench.write("app/" + file, QByteArray("x"));
                    }});
    put("notes/old.txt", "");
    run();
    ASSERT_TRUE(QFile::exists(made("old.txt")));

    QFile::rename(folders.art + "/notes/old.txt", folders.art + "/notes/new.txt");
    // No job made this file, so the build has to leave it alone while it removes a and old.txt.
    files::write(made("foreign"), "");
    jobs.erase(jobs.begin());
    EXPECT_EQ(run().ran, QStringList({"all"}));
    EXPECT_EQ(QDir(made("")).entryList(QDir::Files), QStringList({"b", "foreign", "new.txt"}));
}

TEST_F(Build, AnOutputThatComesOutTheSameIsNotTouched)
{
    run();
    const QDateTime longAgo = QDateTime::fromSecsSinceEpoch(1'000'000);
    QFile output(made("a"));
    ASSERT_TRUE(output.open(QIODevice::ReadWrite) && output.setFileTime(longAgo, QFile::FileModificationTime));
    // Makes both jobs run again with the same result; only the time of the file can show whether
    // it was written.
    compiler = "second";
    run();
    EXPECT_EQ(QFileInfo(made("a")).lastModified(), longAgo);
}

TEST_F(Build, EveryFailureIsToldAndTriedAgain)
{
    run();
    QFile::remove(folders.art + "/a.txt");
    jobs.push_back(copying("c"));
    jobs.push_back({"rival", {}, copying("b").run});
    // The second round shows that a failed job isn't taken for done: the same errors come again.
    for (int time = 0; time < 2; ++time)
        EXPECT_THAT(run().errors.join('\n').toStdString(),
                    testing::MatchesRegex(".*a.txt:0: there is no such file\n.*c.txt:0: there is no such file\n"
                                          "app/b is made by both b and rival"));
    // The output of the last good run outlasts the failure of its job.
    EXPECT_TRUE(QFile::exists(made("a")));
}
