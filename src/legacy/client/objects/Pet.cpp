/*
 * Joins a pet's saved record to its movie, which is handed over later through setLoadedSwf and
 * brings its actions and pictures. The level is derived from the experience, both at the start and
 * after each gain.
 */
#include "legacy/client/objects/Pet.h"

#include "legacy/client/data/BattleData.h"
#include "legacy/client/data/Formula.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/shell/Party.h"
#include "legacy/client/shell/State.h"
#include "legacy/client/utils/Assets.h"

namespace legacy {

Pet::Pet(Context& context, const DBCharacter& record, const QString& swfName, const QString& clsName)
    : CharacterBattle(context), swfName(swfName), clsName(clsName)
{
    type = TYPE_PET;
    dbChar = record;
    // The recorded level is overwritten by what the experience gives, so dbChar has to be set
    // before.
    updateData(DBCharacterData::LEVEL, Formula::getPetLvByXp(xp()));
    for (const auto& [key, kind] : the<GameTables>().PET_DATA.fields()) {
        // The pet's kind is found by its file name, and the first match supplies the id and the
        // limit of EP. Without a match neither is set here.
        if (kind["swfName"] != swfName)
            continue;
        id = unsigned(kind["id"].toInt());
        updateData(DBCharacterData::PET_MAX_EP, unsigned(kind["ep_max"].toInt()));
        break;
    }
}

// ---- What its movie brings

void Pet::setLoadedSwf(const LoadedMoviePtr& movie)
{
    _loadedSwf = movie;
    const MovieObjectPtr base = legacy::getAsset(movie, clsName);
    moves = codeOf<PetActionBase>(base);
    // If the movie lacks the class, actionBase is null, but `moves` is still used below and so
    // must not be.
    actionBase = base ? moves : nullptr;
    listenTo(*moves);
    setupAvailableSkills();
    setupDamage();
}

Clip Pet::getAsset(const QString& className) const
{
    return getClip(_loadedSwf, className);
}

Clip Pet::getStaticFullBody()
{
    return getAsset("StaticFullBody");
}

Clip Pet::getPetIcon() const
{
    return getAsset("icon");
}

Clip Pet::getSkillIcon(int skill) const
{
    // The skill's entry names the class of its icon within the pet's own movie.
    return getAsset(skillData()[skill]["cls"].toString());
}

void Pet::setBattleAction(const Value& action)
{
    // As with a hired helper, a bound pet without a given action keeps its former one.
    if (!action.isNone())
        battleAction = action;
    else if (!isBound({{BattleData::EFFECT_BUNDLE, 325}, {BattleData::SKILL_377, 325}}))
        battleAction = moves->getBattleAction(petId());
}

// ---- Whose it is

unsigned Pet::petId() const
{
    return unsigned(getCharacterId());
}

bool Pet::isEquipped() const
{
    const auto player = the<Party>().getMainChar();
    // The ids are compared, not the objects, so a second object for the same pet counts as
    // equipped too.
    return player && player->pet() && player->pet()->petId() == petId();
}

// ---- Experience

unsigned Pet::xp() const
{
    return unsigned(getData(DBCharacterData::XP).toInt64());
}

bool Pet::updateXP(int amount)
{
    // A pet that isn't the player's active one gains nothing here, since gain() isn't even called;
    // trainUpdateXP has no such condition.
    const bool levelUp = isEquipped() && gain(amount);
    if (levelUp)
        setupDamage();
    return levelUp;
}

bool Pet::trainUpdateXP(int amount)
{
    return gain(amount);
}

// Whether the level went up. One that was higher than the experience allows falls back.
bool Pet::gain(int amount)
{
    // Refusing 0 and less also keeps a negative amount from becoming a huge unsigned one below.
    if (amount <= 0)
        return false;
    const unsigned before = getLevel();
    updateData(DBCharacterData::XP, xp() + unsigned(amount));
    const unsigned level = Formula::getPetLvByXp(xp());
    // A fall is written as well, but isn't reported: from level 10 to 8 the record changes and the
    // result is false.
    if (level != before) {
        updateData(DBCharacterData::LEVEL, level);
        restoreOriginalStatus();
    }
    return level > before;
}

bool Pet::decRemainTimer()
{
    const int left = training["remainTimer"].toInt();
    // With 1 left the call still returns true and leaves 0; the next one returns false.
    if (left <= 0)
        return false;
    training.set("remainTimer", left - 1);
    return true;
}

} // namespace legacy
