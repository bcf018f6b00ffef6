/*
 * Loads movies and puts a symbol from them into a holder, by two loaders with different rules.
 * AssetLoader shares one load among all who wait for a path and keeps the movie, and it is tested
 * with held loads that the test delivers or fails. DynamicLoader reads real files from a temporary
 * folder and keeps a movie just when asked to. Replies, and in the second fixture the paths asked
 * for, go to one log, so their order can be compared.
 */
#include "legacy/Copy.h"
#include "legacy/client/items/LocalCache.h"
#include "legacy/client/link/AssetLoader.h"
#include "legacy/client/link/DynamicLoader.h"
#include "legacy/support/HeldLoads.h"
#include "legacy/utils/Out.h"
#include "platform/display/StageTest.h"
#include "platform/io/Files.h"
#include "platform/movie/Swf.h"
#include "support/Waiting.h"

#include <QTemporaryDir>

namespace {

using testing::ElementsAre;

// A movie with one class, "icon".
movie::Movie iconMovie()
{
    return {.root = sketch::plate(), .classes = {{"icon", sketch::plate({0, 0, 30, 30})}}};
}

struct LegacyLoaders : StageTest {
    LegacyLoaders()
    {
        // The asset loader was fetched before this line, as a member, so it has to look for the
        // preloader at each load.
        context.the<legacy::Outside>().preloader = loads;
        legacy::Out::logger.clear();
    }

    // The reply tells whether a movie came. A symbol is made just when there are both a movie and
    // a holder, so a caller without a holder, like "third", gets the movie alone.
    void ask(const std::string& name, const Clip& holder = {})
    {
        assets.load("sword.swf", holder, "icon", [this, name](const legacy::AssetLoader::Request& request) {
            log.push_back(name + (request.swf ? " has it" : " goes without"));
            EXPECT_EQ(bool(request.displayObj), request.swf && request.holder);
        });
    }

    legacy::Context context;
    const std::shared_ptr<HeldLoads> loads = std::make_shared<HeldLoads>();
    legacy::AssetLoader& assets = context.the<legacy::AssetLoader>();
    const Clip holder = Clip::container();
};

TEST_F(LegacyLoaders, AMovieIsLoadedOnceForAllWhoWait)
{
    const Clip other = Clip::container();
    ask("first", holder);
    ask("second", other);
    ask("third");
    EXPECT_EQ(loads->waiting.size(), 1);
    loads->bring(std::make_shared<legacy::LoadedMovie>(std::make_shared<movie::Movie>(iconMovie())));
    EXPECT_THAT(heard(), ElementsAre("first has it", "second has it", "third has it"));
    EXPECT_EQ(holder.childCount(), 1);
    EXPECT_EQ(other.childCount(), 1);

    // The movie is kept, so the reply comes before load() returns. Callers must be ready for that.
    // The symbol is added beside the earlier one, which makes two children.
    ask("late", holder);
    EXPECT_THAT(heard(), ElementsAre("late has it")) << "inside the call";
    EXPECT_TRUE(loads->waiting.empty());
    EXPECT_EQ(holder.childCount(), 2);
}

TEST_F(LegacyLoaders, AFailedLoadLetsEverybodyGoAndTheNextTriesAgain)
{
    ask("first", holder);
    ask("second");
    // A null movie stands for a failed load. It isn't remembered, so the third caller starts a new
    // load.
    loads->bring(nullptr);
    EXPECT_THAT(heard(), ElementsAre("first goes without", "second goes without"));
    ask("third");
    EXPECT_EQ(loads->waiting.size(), 1);
}

struct LegacyIconSheets : LegacyLoaders {
    LegacyIconSheets()
    {
        LoadQueue::setResolver([this](const QString& path) {
            log.push_back(path.toStdString());
            return folder.filePath(path);
        });
        files::write(folder.filePath("sheet.swf"), swf::write(iconMovie()));
    }
    // The resolver refers to this fixture and its folder. The destructor's body runs before the
    // members are destroyed, so it is gone in time.
    ~LegacyIconSheets() override { LoadQueue::reset(); }

    // Waits until the load is over, so the holder and log can be checked straight after. The id
    // that is returned and the one given to the callback may differ.
    int load(const QString& path, const QString& symbol, bool cached = false)
    {
        const int id = loader.load(
            path, holder, symbol, [this](int id, const Clip&) { log.push_back("done " + std::to_string(id)); }, cached);
        EXPECT_TRUE(awaitErrands());
        return id;
    }

    QTemporaryDir folder;
    legacy::DynamicLoader& loader = context.the<legacy::DynamicLoader>();
};

TEST_F(LegacyIconSheets, OnlyACachedOneIsLoadedOnce)
{
    holder.add(Clip::container("old"));
    // This load isn't kept, so the cached one at id 2 reads the file again. The third is served
    // from the cache: it returns 3, asks for no path and gives its callback 0. Without a symbol
    // the whole movie is shown, 100 wide instead of 30.
    load("sheet.swf", "icon");
    EXPECT_FALSE(holder.find("old"));
    EXPECT_EQ(holder.width(), 30);
    load("sheet.swf", {}, true);
    EXPECT_EQ(holder.width(), 100);
    EXPECT_EQ(load("sheet.swf", "icon", true), 3);
    EXPECT_THAT(heard(), ElementsAre("sheet.swf", "done 1", "sheet.swf", "done 2", "done 0"));
}

TEST_F(LegacyIconSheets, WhatCannotBeShownIsLoggedAndLeavesTheHolderAsItWas)
{
    const Clip old = holder.add(Clip::container("old"));
    // The file loads but has no such class, so the callback still runs. A missing file gets no
    // callback, and without a path nothing is asked for, though the id 4 is used up.
    load("sheet.swf", "sword");
    load("missing.swf", "icon");
    // The other copy reports the same missing file in its own words, under DynamicLoader instead
    // of OneTimeLoader.
    context.the<legacy::Copy>() = legacy::copies::tutorChapter;
    load("missing.swf", "icon");
    EXPECT_EQ(load({}, "icon"), 4);
    EXPECT_EQ(holder.childAt(0), old);
    EXPECT_THAT(heard(), ElementsAre("sheet.swf", "done 1", "missing.swf", "missing.swf"));
    EXPECT_THAT(legacy::Out::logger,
                ElementsAre("Out :: Error :: DynamicLoader :: refreshHolder :: mc is null",
                            "Out :: Error :: OneTimeLoader :: missing.swf has failed to load.",
                            testing::Truly([](const QString& line) {
                                return line.startsWith("Out :: Error :: DynamicLoader :: missing.swf<br>Error: ");
                            }),
                            "Out :: Error :: DynamicLoader :: path is null"));
}

} // namespace
