/*
 * Creates fighters from loaded movies: the entry's file name finds the movie and its class name
 * the object, whose code then supplies the fighter's record and actions.
 */
#include "legacy/client/objects/MovieFighter.h"

#include "legacy/client/utils/Assets.h"
#include "legacy/utils/NumberUtil.h"
#include "platform/data/Numbers.h"

namespace legacy {

MovieObjectPtr FighterMovies::create(const Value& entry) const
{
    return getAsset(movies.value(entry["swfName"].toString()), entry["clsName"].toString());
}

Clip FighterMovies::getStaticFullBody(const Value& entry) const
{
    return getClip(movies.value(entry["swfName"].toString()), "StaticFullBody");
}

MovieFighter::MovieFighter(Context& context, Type kind, const MovieObjectPtr& base)
    : CharacterBattle(context), moves(codeOf<FighterActionBase>(base))
{
    type = kind;
    dbChar = moves->dbChar;
    // This replaces the id in the movie's record with a random one.
    updateData(DBCharacterData::ID, roundHalfUp(NumberUtil::randomNumber(0, 1000000)));
    // Without a movie actionBase stays null, and isLoaded() is false.
    if (base) {
        actionBase = moves;
        listenTo(*moves);
        swf.add(moves->clip);
    }
}

} // namespace legacy
