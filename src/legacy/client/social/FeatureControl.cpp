/*
 * Switches the client's features by the site it runs on and cuts the shared game tables down to
 * match. checkFeatureControl settles the site type and sets the flags from a list of features and
 * sites. setFeatureControl then reads those flags and the type, so it has to run second, and after
 * the tables are filled. It removes records in place: choosing another type later changes the
 * flags but doesn't bring records back.
 */
#include "legacy/client/social/FeatureControl.h"

#include "legacy/client/data/Data.h"
#include "legacy/client/shell/State.h"
#include "legacy/client/utils/AssociateArray.h"
#include "legacy/data/AppData.h"

namespace legacy {
namespace sites {

// One bit for each site, so that a set of them fits in one number and is tested with a single &.
// Here social is 1 + 2 + 4 = 7, and everywhere is 63.
enum : unsigned {
    facebook = 1,
    orkut = 2,
    myspace = 4,
    portal = 8,
    fifth = 16,
    elsewhere = 32,
    social = facebook | orkut | myspace,
    everywhere = social | portal | fifth | elsewhere,
};

// Returns exactly one bit, and a type that matches no known site counts as elsewhere.
unsigned siteOf(const QString& type)
{
    if (type.isEmpty())
        return elsewhere;
    return type == AppData::FB   ? facebook
           : type == AppData::OK ? orkut
           : type == AppData::MP ? myspace
           : type == AppData::TS ? portal
           : type == AppData::SN ? fifth
                                 : elsewhere;
}

// A feature that isn't listed is off on all of them.
constexpr struct {
    // A pointer to member lets one loop set whichever flag a row names.
    bool Features::*feature;
    unsigned sites;
} offered[] = {
    {&Features::LV_RANGE_01_20, everywhere},
    {&Features::LV_RANGE_21_40, everywhere},
    {&Features::LV_RANGE_41_60, everywhere},
    {&Features::LV_RANGE_61_80, social | elsewhere},
    {&Features::EVENT_RR_EXAM_PROMOTE, fifth},
    {&Features::EVENT_RR_DRAGON_BOAT, fifth},
    {&Features::EVENT_NEW_YEAR, social},
    {&Features::EVENT_HALLOWEEN_PREMIUM, social | elsewhere},
    {&Features::EVENT_HALLOWEEN_PACKAGE, social | elsewhere},
    {&Features::EVENT_HALLOWEEN_EVENT, social | elsewhere},
    {&Features::EVENT_HALLOWEEN_PAY_PET, social | elsewhere},
    {&Features::EVENT_TESSARO_PROMOTION, portal},
    {&Features::EVENT_MOL_CODE, social},
    {&Features::EVENT_PAYMENT_SKILL, social},
    {&Features::EXAM_CHUNIN, everywhere},
    {&Features::EXAM_JOUNIN, everywhere},
    {&Features::EXAM_S_JOUNIN, social | elsewhere},
    {&Features::EXAM_CHUNIN_PANEL, everywhere},
    {&Features::EXAM_JOUNIN_PANEL, everywhere},
    {&Features::EXAM_S_JOUNIN_PANEL, social},
    {&Features::EXAM_TUTOR_PANEL, social},
    {&Features::FEATURE_PET_LEARN_SKILL_BY_TOKEN, social | fifth},
    {&Features::FEATURE_ROULETTE, portal | fifth},
    {&Features::FEATURE_DAILY_TASK, social | portal | fifth},
    {&Features::FEATURE_DAILY_TASK_2, fifth},
    {&Features::FEATURE_GIFT, facebook | fifth},
    {&Features::FEATURE_INVITE_REWARD, social | fifth},
    {&Features::FEATURE_ACHIEVEMENT, social | portal | fifth},
    {&Features::FEATURE_MAIL, social | portal | fifth},
    {&Features::FEATURE_EMBLEM_DAILY_GIFT, social | fifth},
    {&Features::FEATURE_DAILY_SCRATCH, social | fifth},
    {&Features::FEATURE_PVP, social | fifth | elsewhere},
    {&Features::FEATURE_CLAN, social},
    {&Features::FEATURE_TALENT, everywhere},
    {&Features::FEATURE_ESSENCE, social | fifth},
    {&Features::FEATURE_ESSENCE_ITEM500, social | fifth},
    {&Features::FEATURE_MATERIAL, social | fifth},
    {&Features::FEATURE_REQUEST, social | fifth},
    {&Features::FEATURE_EXPIRY_ITEM, social},
    {&Features::FEATURE_SHOPPACKAGE, fifth},
    {&Features::FEATURE_NEW_CHAR_DAILY_REWARDS, fifth},
    {&Features::FEATURE_FD_KUNAI_CURRENCY, fifth},
    {&Features::FEATURE_PAYMENT_PACKAGE, social},
    {&Features::MISSION_GRADE_A, everywhere},
    {&Features::FEATURE_DAILY_LUCK_DRAW, social},
    {&Features::FEATURE_DOUBLE_XP, fifth},
    {&Features::FEATURE_SKILL_HALF_GOLD, fifth},
    {&Features::FEATURE_HUNTING_BOSS_EXTRA_MATERIAL, fifth},
    {&Features::FEATURE_BLACKSMITH, social | portal},
    {&Features::FEATURE_RESET_SKILL, social | portal | fifth},
    {&Features::FEATURE_RESET_TALENT, social},
    {&Features::FEATURE_RENAME_CHAR, social | portal},
    {&Features::FEATURE_BLOODLINE, social | portal | fifth},
    {&Features::FEATURE_UPGRADE_SKILL, social},
    {&Features::PANEL_RECRUIT_FRIEND_2, everywhere},
    {&Features::PANEL_VISIT_FRIEND_2, everywhere},
    {&Features::PANEL_MISSION_2, everywhere},
    {&Features::PANEL_CHALLENGE_FD_1, social | portal | elsewhere},
    {&Features::PANEL_CHALLENGE_FD_2, fifth},
    {&Features::PANEL_HUNTING_HOUSE_2, social | fifth},
    {&Features::PANEL_TUTORIAL_2, fifth},
    {&Features::PANEL_GIFT_BAG_2, fifth},
    {&Features::PANEL_DAILY_WALLFEED, fifth},
    {&Features::FEATURE_LEVEL_CONTROL, fifth},
};

// On the portal all four rows match, on facebook none. runExtraBlock assigns the numbers and
// doesn't append them, so of two matching rows for the same list the later would win.
const struct {
    QList<int> DisableList::*list;
    unsigned sites;
    QList<int> numbers;
} closed[] = {
    {&DisableList::bodySets, portal | fifth | elsewhere, {1138, 1139}},
    {&DisableList::skills, portal | elsewhere, {368, 369}},
    {&DisableList::items, portal | fifth, {29, 30, 31, 32}},
    {&DisableList::backItems, portal, {128, 130, 131, 132, 146, 147}},
};

// Takes out of a record of records, or of a list of them, those that go.
template <class Goes>
void strip(Value& table, Goes goes)
{
    // A list is rebuilt from the records that stay, in their old order, and a record of records
    // loses its entries by key.
    if (table.isList()) {
        Value rest = Value::list();
        for (const Value& record : table)
            if (!goes(record))
                rest.push(record);
        table = rest;
    }
    for (const auto& [key, record] : table.fields())
        if (goes(record))
            table.remove(key);
}

// The kind "back" with 128 and 130 gives "back128" and "back130", the form in which the tables
// hold their ids.
QStringList ids(const QString& kind, const QList<int>& numbers)
{
    QStringList ids;
    for (const int number : numbers)
        ids << kind + QString::number(number);
    return ids;
}

} // namespace sites

void FeatureControl::checkFeatureControl(const QString& type)
{
    // A type that is passed in is taken as it stands, even an unknown one, which then counts as
    // elsewhere. Only an unknown AppData::type is replaced by LOCAL_TYPE.
    usedAppType = !type.isEmpty()                                    ? type
                  : sites::siteOf(AppData::type) == sites::elsewhere ? LOCAL_TYPE
                                                                     : AppData::type;
    // The cast limits the assignment to the inherited flags. Clearing them first matters on a
    // second call, because the loop touches just the features that are listed.
    static_cast<Features&>(*this) = {};
    disableList = {};
    for (const auto& [feature, where] : sites::offered)
        this->*feature = where & sites::siteOf(usedAppType);
}

void FeatureControl::setFeatureControl()
{
    runLvRangeBlock();
    runExtraBlock();
}

// Of the levels from the first closed range on, nothing is offered.
void FeatureControl::runLvRangeBlock()
{
    // The limit is the top of the last open range before the first closed one. The portal has 61
    // to 80 closed, so its limit is 60. A limit of 0 leaves the tables whole.
    const int limit = !LV_RANGE_01_20 ? 0 : !LV_RANGE_21_40 ? 20 : !LV_RANGE_41_60 ? 40 : !LV_RANGE_61_80 ? 60 : 0;
    if (limit == 0)
        return;
    auto& tables = the<GameTables>();
    AssociateArray& missions = *tables.MISSION_DATA_AA;
    // The place moves on only if nothing was removed, because a removal brings the next mission to
    // the same place. Advancing also when removeById finds nothing keeps the loop from running
    // forever.
    for (int place = 0; place < missions.length();) {
        const Value mission = missions.getByPos(place);
        const bool goes = mission["level"].toNumber() >= limit;
        if (!goes || missions.removeById(mission["id"].toString()).isNone())
            ++place;
    }
    // The bounds differ: with a limit of 60 a mission of level 60 goes, while a skill or weapon of
    // level 60 stays.
    const auto isAbove = [limit](const Value& record) { return record["level"].toNumber() > limit; };
    for (Value* table : {&tables.SKILL_DATA_ARR, &tables.WEAPON_DATA, &tables.BACK_ITEM_DATA, &tables.ITEM_DATA,
                         &tables.BODY_SET_BOY, &tables.BODY_SET_GIRL})
        sites::strip(*table, isAbove);
}

// Exams that are closed, and what the site in particular doesn't offer.
void FeatureControl::runExtraBlock()
{
    // The lists must be filled before the ids are built from them below.
    for (const auto& [list, where, numbers] : sites::closed)
        if (where & sites::siteOf(usedAppType))
            disableList.*list = numbers;

    auto& tables = the<GameTables>();
    // A closed exam takes its missions along: on the portal EXAM_S_JOUNIN is off, so those of
    // EXAM_SPECIAL_JOUNIN_ARR go too.
    const QStringList missions = sites::ids("msn", disableList.missions) +
                                 (EXAM_CHUNIN ? QStringList() : Data::EXAM_CHUNIN_ARR) +
                                 (EXAM_JOUNIN ? QStringList() : Data::EXAM_JOUNIN_ARR) +
                                 (EXAM_S_JOUNIN ? QStringList() : Data::EXAM_SPECIAL_JOUNIN_ARR);
    for (const QString& id : missions)
        tables.MISSION_DATA_AA->removeById(id);

    const QStringList skills = sites::ids("skill", disableList.skills);
    // Here the id is read from the record itself, whereas the tables below are keyed by it.
    sites::strip(tables.SKILL_DATA_ARR, [&](const Value& skill) { return skills.contains(skill["id"].toString()); });
    for (const QString& id : sites::ids("wpn", disableList.weapons))
        tables.WEAPON_DATA.remove(id);
    for (const QString& id : sites::ids("back", disableList.backItems))
        tables.BACK_ITEM_DATA.remove(id);
    for (const QString& id : sites::ids("item", disableList.items))
        tables.ITEM_DATA.remove(id);
    // The numbers don't tell which of the two tables a set belongs to, so the boys' is asked first
    // and the girls' is the fallback.
    for (const QString& id : sites::ids("set", disableList.bodySets))
        (tables.BODY_SET_BOY.has(id) ? tables.BODY_SET_BOY : tables.BODY_SET_GIRL).remove(id);
    // Drops sets whose id is there but counts as false. A record without an id stays.
    sites::strip(tables.BODY_SET_BOY, [](const Value& set) { return !set["id"].isNone() && !set["id"].toBool(); });
}

} // namespace legacy
