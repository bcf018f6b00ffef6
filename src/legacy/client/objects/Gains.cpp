// What the player's character has earned, and how the server learns of it.
#include "legacy/client/link/AMFConnector.h"
#include "legacy/client/link/Account.h"
#include "legacy/client/missions/Mission.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/objects/Pet.h"
#include "legacy/client/shell/MapMenu.h"
#include "legacy/client/shell/Requests.h"
#include "legacy/client/shell/Shell.h"
#include "legacy/utils/Out.h"

namespace legacy {

// Accepts reports from missions, battles and characters. Any other source is logged and ends in
// onError, with nothing saved. For characters other than the player's the call quietly does
// nothing.
void Character::updateDB(unsigned xp, unsigned gold, const Value& /*items*/, const QString& missionId, int result,
                         const QString& source, const QString& state)
{
    if (!isMainChar())
        return;
    if (source == Mission::getConstructor() || source == "Battle" || source == getConstructor())
        return gains.save({xp, gold}, missionId, result, state);
    Out::error(getName(), "updateDB :: not from " + source);
    the<Requests>().onError();
}

// Puts the session key in front and spreads the list: {id, points} goes out as key, id, points,
// where a nested list stays one argument. The callback needs only Requests, so the character may
// be gone by then.
void Character::send(const char* service, const Value& arguments) const
{
    Value all = Value::list({the<Account>().getAccountSessionKey()});
    for (const Value& argument : arguments)
        all.push(argument);
    Requests& requests = the<Requests>();
    the<AMFConnector>().service(service, all, [&requests](const Value& reply) { requests.onAmfResult(reply); });
}

void Character::updateAP()
{
    if (!isMainChar())
        return;
    Value points = Value::list();
    // The values go out without names, so the receiver can tell them apart only by the order of
    // ALL_ATTRIBUTE_POINTS.
    for (const char* element : DBCharacterData::ALL_ATTRIBUTE_POINTS)
        points.push(getData(element));
    send("CharacterDAO.updateAP", {getData(DBCharacterData::ID), points});
}

// ---- The daily task

void Character::updateDailyTask(const Value& task)
{
    if (!isMainChar())
        return;
    Shell& shell = the<Shell>();
    const Value id = getData(DBCharacterData::ID);
    // The signature covers the session key, the id and four fields of the task. A change to the
    // sent fields has to keep both in step.
    const QString sequence = shell.updateSequence();
    const QString signature = shell.getArrayHash(
        {the<Account>().getAccountSessionKey(), id, task["total"], task["amount"], task["completeTime"], task["type"]});
    send("CharacterDAO.updateDailyTask", {id, task.copy(), signature, sequence}); // the task goes on meanwhile
}

// The reply goes straight to done, without onAmfResult. For characters other than the player's,
// done isn't called at all.
void Character::completeDailyTask(const std::function<void(const Value& reply)>& done)
{
    if (!isMainChar())
        return;
    Shell& shell = the<Shell>();
    // Without a pet both numbers are 0. The hash is taken over the digits joined together: pet 12
    // at level 5 gives "125".
    const unsigned petId = _pet ? _pet->petId() : 0, petLevel = _pet ? _pet->getLevel() : 0;
    const QString sequence = shell.updateSequence();
    const QString signature = shell.getHash(QString::number(petId) + QString::number(petLevel));
    the<AMFConnector>().service("CharacterService.completeDailyTask",
                                {the<Account>().getAccountSessionKey(), petId, petLevel, signature, sequence}, done);
}

// ---- Currencies

void Character::saveGold(int amount)
{
    saveCurrency(amount, &Character::updateGold);
}

void Character::saveTP(int amount)
{
    saveCurrency(amount, &Character::updateTP);
}

void Character::saveSS(int amount)
{
    saveCurrency(amount, &Character::updateSS);
}

// The given member changes the total first, so that the menu is then updated with the new one. An
// amount of 0 does neither. Nothing is sent to the server from here.
void Character::saveCurrency(int amount, void (Character::*update)(int))
{
    if (amount == 0)
        return;
    (this->*update)(amount);
    the<MapMenu>().updateMenu();
}

// TP is kept in the BLOODLINE field, and added up in 64 bits.
void Character::updateTP(int amount)
{
    updateData(DBCharacterData::BLOODLINE, getData(DBCharacterData::BLOODLINE).toInt64() + amount);
}

void Character::updateSS(int amount)
{
    updateData(DBCharacterData::SENJUTSU_SS, getData(DBCharacterData::SENJUTSU_SS).toInt64() + amount);
}

} // namespace legacy
