/*
 * Builds the table of helpers for hire from a fixed array when it is first asked for, and keeps it
 * together with a list made from it. The names are put in afterwards, by the language set at that
 * moment. A change of language therefore shows only after npcForceArr has thrown both away.
 */
#include "legacy/client/objects/NPCData.h"

#include "legacy/client/data/RankData.h"
#include "legacy/data/AppData.h"
#include "legacy/utils/GF.h"

namespace legacy {

namespace {

// The numbers of movie and icon don't follow from the id: helper 7 has movie 9, and so "npc_9",
// "Npc_9" and "NpcIcon_9".
constexpr struct HiredHelper {
    int id, movie, icon;
    const char *name, *zh, *cn;
    int level, tokens, xp;
    unsigned rank;
    bool vendor;
} hiredHelpers[] = {
    {1, 3, 1, "Ryuma", "月光", "月光", 20, 20, 84931, RankData::GENIN, true},
    {2, 4, 2, "Gekko", "龍馬", "龙马", 20, 20, 84931, RankData::GENIN, true},
    {3, 5, 3, "Shuji", "修司", "修司", 40, 40, 1115790, RankData::CHUNIN_TALENTED, true},
    {4, 6, 4, "Kazuya", "和哉", "和哉", 40, 40, 1115790, RankData::CHUNIN_TALENTED, true},
    {5, 7, 5, "Masaki", "正樹", "正树", 60, 60, 9032494, RankData::JOUNIN_TALENTED, false},
    {6, 8, 6, "Keisuke", "惠介", "惠介", 60, 60, 9032494, RankData::JOUNIN_TALENTED, false},
    {7, 9, 9, "Mabuki", "麻吹", "麻吹", 80, 150, 61173262, RankData::SPECIAL_JOUNIN_TALENTED, false},
};

} // namespace

Value NPCData::npcData()
{
    // A missing table means that it hasn't been built yet; after that the same one is returned.
    if (!table.isMissing())
        return table;
    for (const HiredHelper& helper : hiredHelpers)
        table.set(QString::number(helper.id), Value::record({{"id", helper.id},
                                                             {"swfName", QString("npc_%1").arg(helper.movie)},
                                                             {"clsName", QString("Npc_%1").arg(helper.movie)},
                                                             {"name", helper.name},
                                                             {"level", helper.level},
                                                             {"vendor", helper.vendor},
                                                             {"token", helper.tokens},
                                                             {"premium", false},
                                                             {"description", ""},
                                                             {"character_xp", helper.xp},
                                                             {"character_level", helper.level},
                                                             {"character_gender", 0},
                                                             {"icon", QString("NpcIcon_%1").arg(helper.icon)},
                                                             {"character_rank", helper.rank}}));
    // Has to come after the loop, since it looks up each helper's finished record.
    NpcDataLang::NpcDataLang_Process(table);
    return table;
}

Value NPCData::npcArr()
{
    if (list.isMissing())
        list = GF::objectToArray(npcData());
    return list;
}

Value NPCData::npcForceArr()
{
    // Both have to go. If only the list were dropped, npcArr would make it again from the table
    // with the old names.
    table = list = {};
    return npcArr();
}

void NpcDataLang::NpcDataLang_Process(const Value& table)
{
    for (const HiredHelper& helper : hiredHelpers) {
        Value record = table[QString::number(helper.id)];
        // Any language but these two gets the first name: helper 5 is 正樹 in ZH, 正树 in CN and
        // otherwise Masaki.
        record.set("name", AppData::lang == AppData::ZH   ? helper.zh
                           : AppData::lang == AppData::CN ? helper.cn
                                                          : helper.name);
    }
}

} // namespace legacy
