/*
 * Checks that the name of a site decides which features are on and which records are taken out of
 * the game tables. checkFeatureControl sets the flags for a site, and setFeatureControl then
 * removes records from the tables, so the first has to run before the second. Flags and tables
 * live in the fixture's Context and are shared by the passes of a loop.
 */
#include "legacy/client/social/FeatureControl.h"
#include "legacy/client/data/Data.h"
#include "legacy/client/shell/State.h"
#include "legacy/client/utils/AssociateArray.h"
#include "legacy/data/AppData.h"
#include "support/Printers.h"

#include <gtest/gtest.h>

namespace {

using namespace legacy;

struct FeatureSwitches : testing::Test {
    FeatureSwitches() { AppData::SN = "harbour"; }

    Context context;
};

Value table(std::initializer_list<std::pair<const char*, int>> levels)
{
    Value records = Value::record();
    for (const auto& [id, level] : levels)
        records.set(id, Value::record({{"id", id}, {"level", level}}));
    return records;
}

TEST_F(FeatureSwitches, EachSiteHasItsOwn)
{
    // A type that is passed in goes before AppData::type: orkut alone has the clan, but orkut with
    // tessaro has the roulette and no clan. The gift is on in the third row and off in the fourth,
    // so a flag that stuck would be noticed.
    const struct {
        const char *site, *type;
        bool Features::*on;
        bool Features::*off;
    } cases[] = {
        {"", "", &Features::FEATURE_GIFT, &Features::FEATURE_ROULETTE}, // as on the first site
        {"village green", "", &Features::FEATURE_GIFT, &Features::FEATURE_ROULETTE},
        {"", "facebook", &Features::FEATURE_GIFT, &Features::FEATURE_DOUBLE_XP},
        {"orkut", "", &Features::FEATURE_CLAN, &Features::FEATURE_GIFT},
        {"orkut", "tessaro", &Features::FEATURE_ROULETTE, &Features::FEATURE_CLAN},
        {"tessaro", "", &Features::EVENT_TESSARO_PROMOTION, &Features::LV_RANGE_61_80},
        {"harbour", "", &Features::FEATURE_DOUBLE_XP, &Features::EXAM_S_JOUNIN},
        {"", "village green", &Features::LV_RANGE_61_80, &Features::EXAM_S_JOUNIN_PANEL},
    };
    auto& features = context.the<FeatureControl>();
    for (const auto& [site, type, on, off] : cases) {
        AppData::type = site;
        features.checkFeatureControl(type); // nothing is left of the one before
        EXPECT_TRUE(features.*on) << site << " / " << type;
        EXPECT_FALSE(features.*off) << site << " / " << type;
    }
}

TEST_F(FeatureSwitches, WhatASiteDoesntOfferLeavesTheTables)
{
    const QString exam = Data::EXAM_SPECIAL_JOUNIN_ARR.first();
    // The levels are cut at different places: mission msn2 goes at 60, while skill60 and wpn60
    // stay and 61 goes. The exam goes though its level is 40, and skill368, back128, item29 and
    // the two sets go at level 1, where item33 stays.
    const struct {
        const char* type;
        QString gone;
    } cases[] = {
        {"facebook", ""},
        {"tessaro", exam + " msn2 skill61 skill368 wpn61 back128 item29 boy:set1138 girl:set1139"},
        {"harbour", exam + " msn2 skill61 wpn61 item29 boy:set1138 girl:set1139"},
        {"village green", "skill368 boy:set1138 girl:set1139"},
    };
    for (const auto& [type, gone] : cases) {
        // The tables are filled anew for each site, since the pass before may have removed rows.
        auto& tables = context.the<GameTables>();
        // The pointer from qPrintable lives until the end of the full expression, so table has to
        // read it within this statement.
        const Value missions = table({{"msn1", 59}, {"msn2", 60}, {qPrintable(exam), 40}});
        tables.MISSION_DATA_AA = std::make_shared<AssociateArray>(missions.copy(), QStringList{"level"},
                                                                  std::vector<int>{AssociateArray::NUMERIC});
        const Value skills = table({{"skill60", 60}, {"skill61", 61}, {"skill368", 1}});
        tables.SKILL_DATA = skills;
        tables.SKILL_DATA_ARR = {skills["skill60"], skills["skill61"], skills["skill368"]};
        tables.WEAPON_DATA = table({{"wpn60", 60}, {"wpn61", 61}});
        tables.BACK_ITEM_DATA = table({{"back1", 1}, {"back128", 1}});
        tables.ITEM_DATA = table({{"item29", 1}, {"item33", 1}});
        tables.BODY_SET_BOY = table({{"set1", 1}, {"set1138", 1}});
        tables.BODY_SET_GIRL = table({{"set1138", 1}, {"set1139", 1}}); // a set that the boys have goes there only

        auto& features = context.the<FeatureControl>();
        features.checkFeatureControl(type);
        features.setFeatureControl();

        QStringList missing;
        // Ids are gathered in the order of the calls below, so the strings in gone must keep that
        // order.
        const auto compare = [&](const QStringList& ids, const QString& place, auto isThere) {
            for (const QString& id : ids)
                if (!isThere(id))
                    missing << place + id;
        };
        // The inner lambda holds a reference, so the table it is given must outlive it.
        const auto in = [](const Value& records) { return [&records](const QString& id) { return records.has(id); }; };
        compare({exam, "msn1", "msn2"}, "", [&](const QString& id) { return tables.MISSION_DATA_AA->contains(id); });
        compare(skills.keys(), "", [&](const QString& id) { return tables.SKILL_DATA_ARR.contains(skills[id]); });
        compare({"wpn60", "wpn61"}, "", in(tables.WEAPON_DATA));
        compare({"back1", "back128"}, "", in(tables.BACK_ITEM_DATA));
        compare({"item29", "item33"}, "", in(tables.ITEM_DATA));
        compare({"set1", "set1138"}, "boy:", in(tables.BODY_SET_BOY));
        compare({"set1138", "set1139"}, "girl:", in(tables.BODY_SET_GIRL));
        EXPECT_EQ(missing.join(' '), gone) << type;
        // Skills are removed from the array, while the table keeps its three.
        EXPECT_EQ(tables.SKILL_DATA.size(), 3);
    }
}

} // namespace
