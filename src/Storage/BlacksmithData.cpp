/*
 * Keeps the forging recipes in a constant table and turns a row into a record on request.
 * weaponList is drawn from the table at start-up in row order, and getForgeItems relies on that:
 * the position of an id in the list is also the row of its recipe. Anything that reorders or
 * filters one of the two has to do the same to the other.
 */
#include "Storage/BlacksmithData.h"

namespace {

struct Recipe {
    const char* weapon;
    const char* forgedFrom;
    int gold, tokens;
    // A shorter initialiser leaves the rest 0, which ends the recipe. A 0 between two counts would
    // therefore hide those after it.
    std::array<int, 6> counts; // of "material_01" onwards, up to the first 0
};

// A weapon may be the result of one row only, since the search stops at the first match. As an
// ingredient it may return: wpn_301 serves wpn_303, wpn_304 and wpn_305. Results can be forged
// further, as wpn_24 becomes wpn_119 and that becomes wpn_179.
constexpr Recipe recipes[] = {
    {"wpn_609", "wpn_03", 1000, 100, {1}},
    {"wpn_119", "wpn_24", 10000, 100, {5}},
    {"wpn_179", "wpn_119", 10000, 400, {2}},
    {"wpn_164", "wpn_01", 10000, 400, {3}},
    {"wpn_293", "wpn_23", 11000, 500, {3, 1}},
    {"wpn_137", "wpn_12", 12000, 600, {5, 1}},
    {"wpn_135", "wpn_06", 6500, 300, {3, 1}},
    {"wpn_294", "wpn_36", 13000, 500, {5, 1}},
    {"wpn_295", "wpn_50", 15000, 500, {5, 2}},
    {"wpn_131", "wpn_111", 7500, 100, {2, 1}},
    {"wpn_125", "wpn_39", 15000, 500, {5, 3}},
    {"wpn_181", "wpn_125", 15000, 200, {3, 1}},
    {"wpn_296", "wpn_31", 17000, 600, {7, 2}},
    {"wpn_140", "wpn_16", 18000, 600, {6, 3}},
    {"wpn_297", "wpn_47", 19000, 600, {8, 3}},
    {"wpn_139", "wpn_37", 10000, 300, {3, 2, 1}},
    {"wpn_303", "wpn_301", 2000, 400, {5, 3, 1}},
    {"wpn_136", "wpn_131", 10000, 300, {5, 1, 1}},
    {"wpn_304", "wpn_301", 2000, 400, {5, 3, 1}},
    {"wpn_305", "wpn_301", 2000, 400, {5, 3, 1}},
    {"wpn_138", "wpn_07", 10000, 300, {3, 2, 1}},
    {"wpn_141", "wpn_21", 20000, 300, {5, 3}},
    {"wpn_143", "wpn_20", 20000, 300, {5, 3}},
    {"wpn_126", "wpn_42", 21000, 800, {5, 3, 1}},
    {"wpn_134", "wpn_05", 11000, 400, {4, 4, 1}},
    {"wpn_298", "wpn_44", 23000, 800, {6, 3, 2}},
    {"wpn_142", "wpn_25", 25000, 300, {5, 2, 2}},
    {"wpn_127", "wpn_40", 25000, 800, {5, 3, 2}},
    {"wpn_144", "wpn_85", 13500, 600, {5, 4, 2}},
    {"wpn_611", "wpn_610", 15000, 400, {4, 3, 2, 1}},
    {"wpn_307", "wpn_302", 3000, 600, {5, 3, 3, 1}},
    {"wpn_145", "wpn_49", 15000, 300, {4, 3, 2, 1}},
    {"wpn_306", "wpn_302", 3000, 600, {5, 3, 3, 1}},
    {"wpn_299", "wpn_136", 30000, 800, {5, 3, 3, 1}},
    {"wpn_146", "wpn_45", 15000, 400, {4, 3, 2, 1}},
    {"wpn_128", "wpn_56", 30000, 800, {8, 5, 3, 1}},
    {"wpn_308", "wpn_302", 3000, 600, {5, 5, 3, 1}},
    {"wpn_291", "wpn_59", 33000, 800, {8, 5, 3, 2}},
    {"wpn_130", "wpn_79", 34000, 800, {10, 6, 4, 3}},
    {"wpn_148", "wpn_86", 35000, 800, {3, 2, 2, 1}},
    {"wpn_129", "wpn_54", 35000, 800, {10, 8, 6, 3, 1}},
    {"wpn_292", "wpn_88", 42000, 800, {9, 6, 4, 5, 1}},
    {"wpn_150", "wpn_46", 25000, 300, {4, 3, 1, 1, 1}},
    {"wpn_612", "wpn_611", 25000, 300, {4, 3, 1, 1, 1}},
    {"wpn_151", "wpn_60", 25000, 300, {4, 3, 1, 1, 1}},
    {"wpn_336", "wpn_70", 30000, 400, {5, 4, 2, 1, 2}},
    {"wpn_339", "wpn_107", 30000, 400, {5, 4, 2, 1, 2}},
    {"wpn_333", "wpn_62", 30000, 400, {5, 4, 2, 1, 2}},
    {"wpn_332", "wpn_10", 120000, 800, {10, 7, 5, 4, 3}},
    {"wpn_335", "wpn_69", 30000, 400, {5, 4, 2, 1, 2}},
    {"wpn_338", "wpn_76", 30000, 400, {5, 4, 2, 1, 2}},
    {"wpn_337", "wpn_71", 30000, 400, {5, 4, 2, 1, 2}},
    {"wpn_334", "wpn_63", 30000, 400, {5, 4, 2, 1, 2}},
    {"wpn_1139", "wpn_1138", 1000000, 1000, {3, 2}},
    {"wpn_1141", "wpn_1140", 2000000, 2000, {5, 4}},
    {"wpn_1143", "wpn_1142", 3000000, 3000, {7, 5, 3}},
    {"wpn_1145", "wpn_1144", 4000000, 4000, {15, 13, 7}},
    {"wpn_1147", "wpn_1146", 4000000, 4000, {15, 13, 7}},
    {"wpn_1149", "wpn_1148", 5000000, 5000, {24, 17, 12}},
    {"wpn_1151", "wpn_1150", 6000000, 6000, {30, 20, 15, 6}},
    {"wpn_1153", "wpn_1152", 7000000, 7000, {35, 27, 23, 15}},
    {"wpn_1155", "wpn_1154", 8000000, 8000, {40, 33, 25, 15, 3}},
    {"wpn_1157", "wpn_1156", 9000000, 9000, {45, 35, 27, 18, 5}},
    {"wpn_1159", "wpn_1158", 10000000, 10000, {50, 40, 30, 20, 10, 1}},
};

// The two lists run in parallel, so a count belongs to the material at the same position. Counts
// go out as decimal texts, gold and tokens as numbers. For {5, 3, 1} the counts are "5", "3", "1"
// and the materials material_01, material_02 and material_03.
Value recordOf(const Recipe& recipe)
{
    QStringList materials, counts;
    for (const int count : recipe.counts) {
        if (count == 0)
            break;
        // The count is added first so that the size of the list is already the material's number,
        // starting from 1. With the two lines swapped the first material would be material_00. The
        // 0 in the name is fixed text, which suits single-digit numbers, and six counts stay
        // within them.
        counts << QString::number(count);
        materials << QString("material_0%1").arg(counts.size());
    }
    return Value::record({{"item_materials", materials},
                          {"item_mat_price", counts},
                          {"gold_price", recipe.gold},
                          {"token_price", recipe.tokens},
                          {"req_weapon", recipe.forgedFrom}});
}

} // namespace

// Filled once, before main. Initialisers of statics in other source files can't count on it being
// ready.
const QStringList BlacksmithRecipes::weaponList = [] {
    QStringList weapons;
    for (const Recipe& recipe : recipes)
        weapons << recipe.weapon;
    return weapons;
}();

Value BlacksmithRecipes::getForgeItems(const QString& weaponId)
{
    const qsizetype index = weaponList.indexOf(weaponId);
    // indexOf gives -1 for an unknown id, which must not reach the array. wpn_119 stands at
    // position 1, so recipes[1] answers: five of material_01, 10000 gold, 100 tokens and wpn_24.
    return index < 0 ? Value::record() : recordOf(recipes[index]);
}
