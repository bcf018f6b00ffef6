/*
 * Holds the player's character as a shared object that may be absent, so the look-ups here test it
 * first and fall back to an empty record, unchanged text or 0. Recruited friends are appended to
 * `partyMembers`, the list they share with lent NPCs, and `BattleLaunch` then loads the movies and
 * receives the caller's callback.
 */
#include "legacy/client/shell/Party.h"

#include "legacy/client/data/InventoryData.h"
#include "legacy/client/objects/AICharacter.h"
#include "legacy/client/objects/Pet.h"
#include "legacy/client/shell/BattleLaunch.h"
#include "legacy/client/shell/MapMenu.h"
#include "legacy/client/shell/Popups.h"
#include "legacy/client/shell/Sequences.h"
#include "legacy/client/shell/State.h"
#include "legacy/data/AppData.h"
#include "platform/time/Clock.h"

namespace legacy {

void Party::setMainChar(const DBCharacter& record)
{
    mainChar = std::make_shared<Character>(context, record);
}

// It may be the one that called.
void Party::removeMainChar()
{
    // `mainChar` is null at once, while the object is handed to the clock and outlives this call,
    // so a method of the character can still return through here.
    Clock::instance().releaseLater(std::exchange(mainChar, nullptr));
}

DBCharacter Party::getDBChar() const
{
    return mainChar ? mainChar->getDBChar() : DBCharacter(Value());
}

void Party::saveCharacter_CB()
{
    the<MapMenu>().mapMenu()->displayStatus("");
}

void Party::setPreviewChar()
{
    previewChar = std::make_shared<Character>(context, DBCharacter());
}

void Party::showDialogue(const Value& dialogue, unsigned step)
{
    the<Sequences>().stopMusic();
    the<Outside>().dialogue->show(dialogue, step);
}

void Party::setDialogueCB(const Done& done)
{
    the<Outside>().dialogue->setDialogueCB(done);
}

QString Party::replaceText(QString text) const
{
    const QString placeholder = "[playername]";
    // Without a character the placeholder stays in the text.
    if (const qsizetype at = text.indexOf(placeholder); at >= 0 && mainChar)
        text.replace(at, placeholder.size(), mainChar->getCharacterName());
    return text;
}

void Party::recruitFriends(const DBCharacters& friends, const Done& done)
{
    for (const DBCharacter& record : friends) {
        const auto recruit = std::make_shared<AICharacter>(context, record);
        recruit->friendly = true;
        recruit->restoreOriginalStatus();
        recruit->isDead = false;
        partyMembers.push_back(recruit);
    }
    Characters characters;
    // The whole list is gathered, not just the new recruits; members that aren't a `Character` are
    // left out of the loading.
    for (const FighterPtr& member : partyMembers)
        if (const auto character = std::dynamic_pointer_cast<Character>(member))
            characters.push_back(character);
    the<BattleLaunch>().loadCharacterSwf(characters, done);
}

int Party::getCharRank(int level)
{
    // A band includes its upper bound: level 20 gives 1, 21 gives 3, 80 gives 7 and 81 gives 9.
    return level <= 20 ? 1 : level <= 40 ? 3 : level <= 60 ? 5 : level <= 80 ? 7 : 9;
}

void Party::checkPetEP()
{
    const PetPtr pet = mainChar ? mainChar->pet() : nullptr;
    // A pet with a maximum of 0 has nothing to run out of, so it raises no notice.
    if (pet && pet->petEP <= 0 && pet->petMaxEp() > 0)
        the<Popups>().showOk(AppData::lang == AppData::ZH ? "你現在裝備的寵物能量不足, 請卸下有關寵物!"
                                                          : "Your Pet's energy point is not enough, please unequip!");
}

int Party::getItemAmount(const QString& id) const
{
    if (!mainChar)
        return 0;
    const GameTables& tables = the<GameTables>();
    // The order decides: an id in both tables counts as an item, and one in neither is looked up
    // as a material.
    const char* kind = tables.ITEM_DATA.has(id)      ? InventoryData::TYPE_ITEM
                       : tables.ESSENCE_DATA.has(id) ? InventoryData::TYPE_ESSENCE
                                                     : InventoryData::TYPE_MATERIAL;
    return int(mainChar->getItemCount(kind, id));
}

} // namespace legacy
