/*
 * Checks what a character wears: which gear is accepted, what is put in place of unknown gear, and
 * how the clips are dressed. The fixture fills small tables in which entries differ by one rule
 * each, such as level or premium account. The figure tests put movies into the cache or the item
 * registry and then look up which symbol landed in which slot. Hair takes its own path, since it
 * is loaded, set up and coloured in that order.
 */
#include "legacy/client/base/SkillRegistry.h"
#include "legacy/client/items/ItemRegistry.h"
#include "legacy/client/items/LocalCache.h"
#include "legacy/objects/PlayerTest.h"

namespace {

using namespace legacy;
using testing::ElementsAre;
using testing::IsEmpty;

struct GearTest : PlayerTest {
    // The tables must be filled before a player is made, since gear is looked up in them. "set9"
    // exists only for girls, "set8" only for boys, "wpn2" needs level 30, and "wpn3" and "set8" a
    // premium account.
    GearTest()
    {
        const auto entry = [](const char* movie, int level = 1, bool premium = false) {
            return Value::record({{"swfName", movie}, {"level", level}, {"premium", premium}});
        };
        tables.BODY_SET_GIRL.set("set9", entry("set_09_1"));
        tables.BODY_SET_BOY.set("set8", entry("set_08_0", 1, true));
        tables.WEAPON_DATA = Value::record(
            {{"wpn1", entry("wpn_01")}, {"wpn2", entry("wpn_02", 30)}, {"wpn3", entry("wpn_03", 1, true)}});
        tables.BACK_ITEM_DATA = Value::record({{"back1", entry("back_01")}, {"back2", entry("back_02")}});
        tables.ACCESSORY_DATA = Value::record({{"acsy1", entry("acsy_01")}});
    }
    static Value wearing(const Fields& parts) { return Value::recordOf(parts); }
};

TEST_F(GearTest, WhatIsUnknownFallsBackToANewCharactersInTheRecordToo)
{
    // Each field fails in another way: a set known only to girls, an empty text, an empty list and
    // an accessory in no table.
    const auto boy = player({{Key::BODY_SET, "set9"},
                             {Key::FACE, ""},
                             {Key::HAIR_COLOR, Value::list()},
                             {Key::BODY_PARTS, wearing({{"accessory", "acsy99"}})}});
    EXPECT_EQ(boy->getBodySet(), "set1");
    EXPECT_EQ(boy->getFace(), "face_01_0");
    EXPECT_EQ(boy->getHairColor(), Value({0, 0}));
    // A weapon is a must, so the missing one becomes "wpn1". Back item and accessory may stay
    // empty.
    EXPECT_EQ(boy->getWeapon(), "wpn1");
    EXPECT_EQ(boy->getBackItem(), "");
    EXPECT_EQ(boy->getAccessory(), "");
    EXPECT_EQ(boy->getData(Key::BODY_SET), "set1");
    EXPECT_EQ(boy->getData(Key::FACE), "face_01_0");
    // The replacements are written into the record: the unknown accessory is emptied and the
    // weapon added. The missing back item gets no key.
    EXPECT_EQ(boy->getData(Key::BODY_PARTS), wearing({{"accessory", ""}, {"weapon", "wpn1"}}));

    // The same set is accepted here, and the empty hair becomes the girls' one, which ends in 1
    // instead of 0.
    const auto girl = player({{Key::GENDER, 1}, {Key::BODY_SET, "set9"}, {Key::HAIR, ""}});
    EXPECT_EQ(girl->getBodySet(), "set9");
    EXPECT_EQ(girl->getHair(), "hair_01_1");
}

TEST_F(GearTest, GearIsChangedUnderItsRules)
{
    using Set = bool (Character::*)(const QString&, bool);
    // Set is the method under test. After is what the record holds then, and returned what came
    // back into the inventory.
    const struct {
        const char* about;
        unsigned account;
        Set set;
        const char *kind, *worn, *id;
        bool isChanged;
        const char* after;
        QStringList returned;
    } cases[] = {
        {"too heavy", Account::FREE, &Character::setWeapon, "weapon", "wpn1", "wpn2", false, "wpn1", {}},
        {"for premium accounts", Account::FREE, &Character::setWeapon, "weapon", "wpn1", "wpn3", false, "wpn1", {}},
        {"with a premium account",
         Account::PREMIUM,
         &Character::setWeapon,
         "weapon",
         "wpn1",
         "wpn3",
         true,
         "wpn3",
         {"wpn1"}},
        {"unknown", Account::FREE, &Character::setBackItem, "back", "back1", "back9", false, "back1", {}},
        {"nothing for nothing", Account::FREE, &Character::setBackItem, "back", "", "", false, "", {}},
        {"the first one", Account::FREE, &Character::setBackItem, "back", "", "back2", true, "back2", {}},
        {"taken off", Account::FREE, &Character::setBackItem, "back", "back1", "", true, "", {"back1"}},
        {"another accessory",
         Account::FREE,
         &Character::setAccessory,
         "accessory",
         "acsy1",
         "acsy1",
         true,
         "acsy1",
         {"acsy1"}},
    };
    for (const auto& [about, account, set, kind, worn, id, isChanged, after, returned] : cases) {
        SCOPED_TRACE(about);
        logIn(account);
        // At level 29 "wpn2" is one level out of reach.
        const auto wearer = player({{Key::LEVEL, 29}, {Key::BODY_PARTS, wearing({{kind, worn}})}});
        // With true the old piece goes back into the inventory. Putting on the same accessory
        // again counts as a change and returns one too, but an empty slot returns nothing.
        EXPECT_EQ(std::invoke(set, *wearer, id, true), isChanged);
        EXPECT_EQ(wearer->getData(Key::BODY_PARTS)[kind], after);
        EXPECT_EQ(wearer->getInventory(kind).toStringList(), returned);
    }
    EXPECT_THAT(heard(), ElementsAre("showInfo text 381"));

    // Level 30 is just enough. With false the weapon worn before is not returned, so the inventory
    // stays empty.
    const auto grown = player({{Key::LEVEL, 30}});
    EXPECT_TRUE(grown->setWeapon("wpn2", false));
    EXPECT_TRUE(grown->getInventory("weapon").isEmpty());
}

TEST_F(GearTest, SomeClothesAreForPremiumAccounts)
{
    const auto wearer = player();
    wearer->setBodySet("set8");
    EXPECT_EQ(wearer->getBodySet(), "set8");
    logIn(Account::FREE);
    // Back to "set1" first, so that a refused "set8" can be told from one that was still worn.
    wearer->setBodySet("set1");
    wearer->setBodySet("set8");
    EXPECT_EQ(wearer->getBodySet(), "set1");
}

TEST_F(GearTest, WhatIsWornIsSavedWithTheSkills)
{
    const auto wearer =
        player({{Key::SKILLS, {"skill3", "skill1"}}, {Key::SENJUTSU, Value::list({"senjutsu_skill3001"})}});
    wearer->equipCharacter();
    awaitReplies();
    // The skills keep their order and the senjutsu follow them without the "senjutsu_" in front.
    // The two empty texts at the end are the back item and the accessory.
    EXPECT_THAT(gateway.take("CharacterDAO.equipCharacter"),
                ElementsAre(Value({"key", id, "set1", "wpn1", {"skill3", "skill1", "skill3001"}, "", ""})));
}

// ---- The figure

struct DressedFigureTest : GearTest {
    // A figure with a slot for everything. It notes how its hair is done.
    template <class Kind>
    struct Doll : Kind {
        explicit Doll(DressedFigureTest& test) : test(test)
        {
            // The head has to exist before its own slots can be added to it. The slots of the body
            // and the head share the name "back_hair", so only the path tells them apart.
            addSlots(this->clip, {"weapon", "back", "back_hair", "skirt", "head"});
            addSlots(this->clip["head"], {"face", "hair", "back_hair"});
            addSlots(this->clip, {"upper_body", "lower_body", "left_upper_arm", "left_lower_arm", "left_hand",
                                  "left_upper_leg", "left_lower_leg", "left_shoe", "right_upper_arm", "right_lower_arm",
                                  "right_hand", "right_upper_leg", "right_lower_leg", "right_shoe"});
        }
        void setupHair(const ItemPtr& hair, bool girl) override
        {
            // Only noted and not drawn, so the log shows how often hair is set up and in which
            // order.
            test.tell("hair", {hair->itemId, girl ? "of a girl" : "of a boy"});
        }
        void changeHairColor(const Value& colors, bool) override { test.tell("colors", {colors.toString()}); }
        DressedFigureTest& test;
    };
    static void addSlots(const Clip& figure, std::initializer_list<const char*> names)
    {
        for (const char* name : names)
            figure.add(Clip::container(name));
    }

    // Each symbol tells from which movie it is: "wpn_01.weapon".
    static LoadedMoviePtr drawn(const QString& name, const QStringList& symbols)
    {
        auto movie = std::make_shared<movie::Movie>();
        // Every symbol has both colour tracks, so that the tint of hair can be checked on any of
        // them.
        for (const QString& symbol : symbols)
            movie->classes[symbol] = sketch::sprite({.tracks = {sketch::track("hair_color_1", sketch::plate()),
                                                                sketch::track("hair_color_2", sketch::plate())},
                                                     .className = name + '.' + symbol});
        return std::make_shared<LoadedMovie>(movie);
    }
    void bring(const char* name, const char* symbol)
    {
        // Stored under the path the game asks for, so the movie is there at once and nothing has
        // to be awaited.
        the<LocalCache>().insert(QString("swf/items/%1.swf").arg(name), drawn(name, {symbol}));
    }
    // Hair is put in the registry as a finished item, already with its movie.
    void haveHair(const char* id, const QStringList& symbols)
    {
        const auto hair = std::make_shared<Item>(id);
        hair->setSwf(drawn(id, symbols));
        the<ItemRegistry>().setItem(hair);
    }
    static QString in(const Clip& figure, const char* slot)
    {
        // The graphic may lie inside unnamed wrappers, so the first child is followed down until
        // one has a class name. An empty slot gives an empty text.
        Clip graphic = figure[slot].childAt(0);
        while (graphic && graphic.className().isEmpty())
            graphic = graphic.childAt(0);
        return graphic.className();
    }
};

TEST_F(DressedFigureTest, TheFigureOnEachSkillsClipIsDressedAsWell)
{
    bring("wpn_01", "weapon");
    bring("back_02", "back_item");
    bring("face_01_0", "face");
    haveHair("hair_01_0", {"hair"});
    const auto base = std::make_shared<Doll<ActionBase>>(*this);
    const auto skill = std::make_shared<Doll<SkillClip>>(*this);
    const auto wearer = player({{Key::BODY_PARTS, wearing({{"back", "back2"}})}, {Key::HAIR_COLOR, {5, 6}}});
    // Both clips are handed over before the character is dressed, so one call has to reach the two
    // of them.
    wearer->setActionBase(base);
    wearer->setSkillSwf(skill);
    wearer->customizeCharacter();
    for (const Clip& figure : {base->clip, skill->clip}) {
        EXPECT_EQ(in(figure, "weapon"), "wpn_01.weapon");
        EXPECT_EQ(in(figure, "back"), "back_02.back_item");
        EXPECT_EQ(in(figure, "head.face"), "face_01_0.face");
    }
    // Once for each clip. The colours come last, as they can only be put on hair that is already
    // there.
    EXPECT_THAT(log, testing::Contains("hair hair_01_0 of a boy").Times(2));
    EXPECT_EQ(log.back(), "colors 5,6");

    // A later change reaches the base alone: the skill's clip still shows "back2".
    wearer->changeBackItem("", false);
    EXPECT_EQ(in(base->clip, "back"), "");
    EXPECT_EQ(in(skill->clip, "back"), "back_02.back_item");
}

TEST_F(DressedFigureTest, HairIsLoadedOnceAndFirst)
{
    const auto wearer = player({{Key::GENDER, 1}});
    wearer->setActionBase(std::make_shared<Doll<ActionBase>>(*this));
    wearer->changeHair("hair_07_1", {1, 2});
    // Until the movie has arrived only the request is heard, neither hair nor colours.
    EXPECT_THAT(heard(), ElementsAre("load swf/items/hair_07_1.swf"));
    awaitLoads();
    EXPECT_THAT(heard(), ElementsAre("hair hair_07_1 of a girl", "colors 1,2"));
    // The second time nothing is loaded, and without given colours both become 0.
    wearer->changeHair("hair_07_1");
    EXPECT_THAT(heard(), ElementsAre("hair hair_07_1 of a girl", "colors 0,0"));

    // A movie that cannot be loaded leaves the figure alone: no hair and no colours follow the
    // request.
    loader->lost << "swf/items/hair_08_1.swf";
    wearer->changeHair("hair_08_1");
    awaitLoads();
    EXPECT_THAT(heard(), ElementsAre("load swf/items/hair_08_1.swf"));
}

TEST_F(DressedFigureTest, AGirlsHairHangsBehindHerBody)
{
    haveHair("long", {"hair", "back_hair"});
    haveHair("short", {"hair"});
    // Only a girl whose hair has a back part gets one. A boy with "long" and a girl with "short"
    // have both places empty.
    const struct {
        int gender;
        const char *hair, *behindHead, *behindBody;
    } cases[] = {{0, "long", "", ""}, {1, "long", "long.back_hair", "long.back_hair"}, {1, "short", "", ""}};
    for (const auto& [gender, hair, behindHead, behindBody] : cases) {
        SCOPED_TRACE(testing::Message() << hair << ' ' << gender);
        const auto wearer = player({{Key::GENDER, gender}, {Key::HAIR, hair}, {Key::HAIR_COLOR, {0xff0000, 0x0000ff}}});
        const Doll<ActionBase> portrait(*this), fullBody(*this);
        wearer->cloneHead(portrait.clip["head"]);
        wearer->cloneStaticFullBody(fullBody.clip);
        EXPECT_EQ(in(portrait.clip, "head.hair"), QString(hair) + ".hair");
        EXPECT_EQ(in(portrait.clip, "head.back_hair"), behindHead);
        EXPECT_EQ(in(fullBody.clip, "head.hair"), QString(hair) + ".hair");
        // On the full body the back part hangs behind the body and not behind the head, or it
        // would be drawn twice. The portrait has only a head, so there it stays.
        EXPECT_EQ(in(fullBody.clip, "head.back_hair"), "");
        EXPECT_EQ(in(fullBody.clip, "back_hair"), behindBody);

        // The second colour, 0x0000ff, belongs to the second track, which must therefore be blue
        // and not the red of the first.
        const Clip shade = portrait.clip["head.hair"].childAt(0)["hair_color_2"];
        EXPECT_EQ(shade.colorTransform(), ColorTransform::tint(Qt::blue));
    }
}

} // namespace
