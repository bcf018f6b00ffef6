/*
 * Takes a snapshot of the character's level, rank and special class when a visit begins, while
 * events and features stay references to shared state, so later changes show through them. Level
 * and rank are declared before isGrown, which is computed from them.
 */
#include "legacy/client/shell/Visit.h"

#include "legacy/client/data/RankData.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/shell/Shell.h"

namespace legacy {

Visit::Visit(Context& context, Character& character)
    : Member(context), character(character), level(int(character.getLevel())),
      rank(character.getData(DBCharacterData::RANK).toInt()),
      specialClass(character.getData(DBCharacterData::CONTROL).toInt()),
      isGrown(level >= EventState::DISPLAY_LEVEL_LIMIT_NORMAL && rank > int(RankData::GENIN)),
      events(the<EventState>()), features(the<FeatureControl>())
{
}

QString Visit::text(int entry, int index) const
{
    return the<Shell>().text(entry)[index].toString();
}

} // namespace legacy
