/*
 * Keeps the sage modes in a fixed array and answers questions about them by their type text.
 * `sageModeOf` does the search for all the public functions, and its null result is how they
 * recognise an unknown type. `getSenjutsuInfo` turns an entry into a record, and `released` judges
 * by that record. The skill ids come from the separate tree table, matched by the same type text.
 */
#include "Storage/SenjutsuInfo.h"

#include "Storage/tables/SageTrees.h"

namespace SenjutsuInfo {
namespace {

struct SageMode {
    QStringView type;
    const char* name;
    const char* description;
    bool isNewer = false;
    // The price of an entry that names none. Only "other" departs from it, with no gold and
    // 1,000,000 tokens.
    int gold = 2'000'000, token = 0;
};

constexpr SageMode sageModes[]{
    {u"other", "Other", "Other", false, 0, 1'000'000},
    {u"toad", "Toad Sage Mode",
     "The toads of the moor teach it to anyone who can sit still. You grow stronger, and your hits land harder."},
    {u"snake", "Snake Sage Mode",
     "Taught in the long grass, by something you never quite see. Your skills come cheaper and sooner."},
    {u"slug", "Slug Sage Mode",
     "The slug under the water butt gets to the point eventually. You heal, and are very hard to finish."},
    {u"monkey", "Monkey Sage Mode",
     "Learned on the quarry ropes, from a teacher who has your hat. It keeps body and chakra in balance.", true},
    {u"shark", "Shark Sage Mode",
     "It came in with the tide and stayed to give lessons. All of them are about biting first.", true},
    {u"wood", "Nature Sage Mode",
     "The oldest alder teaches one word a year. You shield your friends and tie your enemies down.", true},
    {u"kyubi", "Kyubi Sage Mode",
     "The fox behind the shrine has nine tails and no patience. Its answer to everything is more power.", true},
    {u"fire", "Burning Heart Sage Mode",
     "Learned from the peat fire that nobody could put out. The longer the battle, the hotter you burn.", true},
};

const SageMode* sageModeOf(const QString& type)
{
    // The search is exact, so "Toad" does not find "toad". Reaching the end of the array means
    // that the type is unknown.
    const auto mode = std::ranges::find(sageModes, QStringView(type), &SageMode::type);
    return mode == std::end(sageModes) ? nullptr : mode;
}

QStringList idsInTreeOf(const QString& type)
{
    // The ids keep the order of the tree's skills. A type without a tree gives an empty list.
    QStringList ids;
    for (const SageTree& tree : sageTrees)
        if (type == tree.type)
            for (const SageSkill& skill : tree.skills)
                ids << skill.id;
    return ids;
}

} // namespace

Value getSenjutsuInfo(const QString& type)
{
    const SageMode* mode = sageModeOf(type);
    if (!mode)
        return false;
    Value record = Value::record({{"name", mode->name},
                                  {"description", mode->description},
                                  {"premium", false},
                                  {"token", mode->token},
                                  {"gold", mode->gold}});
    // The older modes get neither field; `released` relies on that absence and fills it with a
    // default.
    if (mode->isNewer)
        record.set("released", true).set("skills", idsInTreeOf(type));
    return record;
}

QString displayName(const QString& type)
{
    if (const SageMode* mode = sageModeOf(type))
        return mode->name;
    // An unlisted "lava" becomes "Lava Sage Mode", while an empty type stays empty and does not
    // turn into a bare " Sage Mode".
    return type.isEmpty() ? QString() : type.left(1).toUpper() + type.mid(1) + " Sage Mode";
}

bool released(const QString& type)
{
    const Value record = getSenjutsuInfo(type);
    // A record without the field counts as released, so the older modes pass. An unknown type
    // fails at `isRecord`.
    return record.isRecord() && record["released"].orElse(true).toBool();
}

bool isSenjutsuType(const QString& type)
{
    // "other" has an entry in the array, so the search alone would accept it.
    return type != u"other" && sageModeOf(type);
}

} // namespace SenjutsuInfo
