/*
 * Puts icons and models of items into holder clips, either at once from the shared library or
 * after a movie has been loaded. Loads go to a held queue, so a test can look at a holder while a
 * load is waiting and then deliver the movie with bring(). The symbols in a movie differ in width,
 * and the width of a holder thus tells which symbol it shows. Skill icons take another way,
 * through LoadQueue, and are checked by the file names they ask for.
 */
#include "legacy/client/items/ItemRegistry.h"
#include "legacy/client/shell/Shell.h"
#include "legacy/client/shell/State.h"
#include "legacy/support/ClientTest.h"
#include "legacy/support/HeldLoads.h"
#include "platform/io/LoadQueue.h"

namespace {

using legacy::LoadedMoviePtr;

// A movie with these classes, each as wide as its place in the list.
LoadedMoviePtr movieOf(const QStringList& classes)
{
    movie::Movie movie{.root = sketch::sprite({})};
    // In {"weapon", "sheath", "icon"} the icon is 3 wide. Reordering such a list changes the
    // widths that the tests expect.
    for (int width = 1; const QString& name : classes)
        movie.classes[name] = sketch::plate({0, 0, double(width++), 1});
    return std::make_shared<legacy::LoadedMovie>(std::make_shared<movie::Movie>(movie));
}

struct LegacyItems : ClientTest {
    LegacyItems()
    {
        the<legacy::Outside>().preloader = loads;
        // LoadingMc comes first, so a holder that is 1 wide shows the loading sign, and one that
        // is 2 wide shows flame.
        the<legacy::Shell>().lib = movieOf({"LoadingMc", "flame"});
        legacy::GameTables& tables = the<legacy::GameTables>();
        tables.WEAPON_DATA = table("wpn5", "sword");
        tables.ESSENCE_DATA = table("item500", "flame");
        tables.PET_DATA = table("pet2", "newt");
        tables.BODY_SET_BOY = table("set1", "shirt");
        tables.BODY_SET_GIRL = table("set2", "dress");
    }
    static Value table(const char* id, const char* swfName)
    {
        return Value::record({{id, Value::record({{"id", id}, {"swfName", swfName}})}});
    }

    const std::shared_ptr<HeldLoads> loads = std::make_shared<HeldLoads>();
    // Members are initialised before the constructor's body runs, so the registry is fetched
    // before the preloader, library and tables are set. It has to look them up when it is asked
    // for something.
    legacy::ItemRegistry& items = the<legacy::ItemRegistry>();
    const Clip holder = Clip::container();
};

TEST_F(LegacyItems, GearSharesOneMovieAndShowsThatItLoads)
{
    const Clip second = Clip::container(), third = Clip::container();
    items.getWeaponIcon("wpn5", holder);
    items.getWeaponIcon("wpn5", second);
    ASSERT_EQ(loads->waiting.size(), 1);
    EXPECT_EQ(loads->waiting[0].first, "swf/items/sword.swf");
    EXPECT_EQ(second.width(), 1);
    loads->bring(movieOf({"weapon", "sheath", "icon"}));
    // The movie has arrived by now, so this holder gets its icon without another bring().
    items.getWeaponIcon("wpn5", third);
    for (const Clip& icon : {holder, second, third})
        EXPECT_EQ(icon.width(), 3);
}

TEST_F(LegacyItems, AModelTakesThePlaceOfWhatTheHolderShows)
{
    holder.add(Clip::container("old"));
    items.getPetModel("2", holder);
    EXPECT_EQ(loads->waiting.at(0).first, "swf/pets/newt.swf");
    // The old child stays while the load is waiting, with one more beside it. Both give way when
    // the movie comes, and the width of 2 then shows that StaticFullBody was taken and not icon.
    EXPECT_EQ(holder.childCount(), 2);
    loads->bring(movieOf({"icon", "StaticFullBody"}));
    EXPECT_EQ(holder.childCount(), 1);
    EXPECT_EQ(holder.width(), 2);

    const LoadedMoviePtr movie = movieOf({"weapon"});
    // With a callback the registry empties the holder but puts nothing in; showing the model is
    // left to the callback, which gets the movie, the holder and the full id.
    items.getWeaponModel("wpn5", holder, [&](const LoadedMoviePtr& loaded, const Clip& given, const QString& id) {
        EXPECT_EQ(loaded, movie);
        EXPECT_EQ(given.childCount(), 0);
        tell("show", {id});
    });
    loads->bring(movie);
    EXPECT_THAT(heard(), testing::ElementsAre("show wpn5"));

    items.getBodySetModel(1, "set1", holder);
    EXPECT_TRUE(loads->waiting.empty()) << "it is for boys";
}

TEST_F(LegacyItems, ASymbolOfTheLibraryIsThereAtOnce)
{
    items.getEssenceIcon("item500", holder);
    EXPECT_EQ(holder.width(), 2);
    // No table has item501. An essence icon then leaves the holder alone, whereas getItemIcon
    // below empties it.
    items.getEssenceIcon("item501", holder);
    EXPECT_EQ(holder.width(), 2) << "there is nothing to put in its place";
    items.getItemIcon("item501", holder);
    EXPECT_EQ(holder.childCount(), 0);
}

TEST_F(LegacyItems, TenSkillsShareASheet)
{
    QStringList paths;
    // The resolver is set for the whole process and refers to the local list, so it must be reset
    // before this test returns.
    LoadQueue::setResolver([&](const QString& path) {
        paths << path.section('/', -1);
        return QString();
    });
    // A sheet covers ten numbers and starts at one after a multiple of ten: 10 is the last of
    // 1-10, 11 the first of 11-20, and 123 and 130 share 121-130. Each call asks for its file
    // again, hence five paths.
    for (const char* skill : {"skill_1", "skill_10", "skill_11", "skill_123", "skill_130"})
        items.getSkillIcon(skill, holder);
    ASSERT_TRUE(awaitErrands());
    EXPECT_EQ(paths, QStringList({"skill_icon_1-10.swf", "skill_icon_1-10.swf", "skill_icon_11-20.swf",
                                  "skill_icon_121-130.swf", "skill_icon_121-130.swf"}));
    LoadQueue::reset();
}

TEST_F(LegacyItems, ALaterMovieOfAnItemTakesThePlaceOfTheFirst)
{
    // Both items have the same id. The second movie has just back_hair, so asking for hair
    // afterwards shows that the movies aren't merged.
    for (const QString symbol : {"hair", "back_hair"}) {
        const auto item = std::make_shared<legacy::Item>("hair_9_0");
        item->setSwf(movieOf({symbol}));
        items.setItem(item);
    }
    EXPECT_TRUE(items.hasItem("hair_9_0"));
    EXPECT_TRUE(items.getItem("hair_9_0")->getAsset("back_hair"));
    legacy::Out::logger.clear();
    EXPECT_FALSE(items.getItem("hair_9_0")->getAsset("hair"));
    EXPECT_EQ(legacy::Out::logger, QStringList("Out :: Error :: Item :: hair not found :: no such class"));
}

} // namespace
