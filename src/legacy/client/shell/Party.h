#pragma once

#include "legacy/client/Context.h"
#include "legacy/client/LoadedMovie.h"
#include "legacy/client/base/DBCharacter.h"
#include "legacy/client/base/Fighter.h"

#include <functional>

namespace legacy {

class Character;
class Npc;
using DBCharacters = std::vector<DBCharacter>;
using Npcs = std::vector<std::shared_ptr<Npc>>;

// The player's character, and those who fight at its side: hired NPCs, NPCs that a mission or an event lends, and
// recruited friends.
class Party : Member {
public:
    using Done = std::function<void()>;

    explicit Party(Context& context) : Member(context) {}

    // ---- The player's character. There is none before it is chosen, nor after a fatal error.
    void setMainChar(const DBCharacter& record);
    void removeMainChar();
    std::shared_ptr<Character> getMainChar() const { return mainChar; }
    DBCharacter getDBChar() const; // its record; without a character there is none
    void saveCharacter(bool /*now*/ = false) {}
    void saveCharacter_CB();
    void setPreviewChar();
    std::shared_ptr<Character> getPreviewChar() const { return previewChar; }

    bool isNewChar = false;         // without any experience
    bool isNewCharByCreate = false; // made in this run

    // ---- Words
    void showDialogue(const Value& dialogue, unsigned step);
    void setDialogueCB(const Done& done);
    QString replaceText(QString text) const; // puts the player's name in place of the first "[playername]"

    // ---- NPCs, as records {name, swfName, clsName, id, token}. `id` and `token` only of those for hire.
    void setNpcParty(const Value& npcs, const Done& done, const Value& reply);
    void loadNpcFinish(const LoadedMovies& loaded);
    void setMissionNpc(int index, const QString& = {});
    void setEventFreeNpc(int index, const Done& done);
    void loadFreeNpcFinish(const LoadedMovies& loaded);
    Npcs getPartyNpc() const { return partyNpc; }
    void removePartyNpc() { partyNpc.clear(); }

    Value activeNpc; // records of hired ones that are still to be loaded; missing if there are none
    Npcs partyNpc;   // the hired ones

    // ---- Those who play along: lent NPCs and recruited friends
    std::vector<FighterPtr> partyMembers;
    void recruitFriends(const DBCharacters& friends, const Done& done = {});
    QStringList getRecruitedFriends() const { return _recruitedFriends; } // their ids
    void setRecruitedFriends(const QString& id) { _recruitedFriends << id; }
    void emptyRecruitedFriends() { _recruitedFriends.clear(); }

    DBCharacters recruitFriendTmpData; // friends to recruit when the village is first entered
    Value friendData = Value::list();  // the characters of friends who can be recruited, as the server sent them
    // Kept over special battles by the battle screen.
    Value recruitedMembers = Value::list();
    std::vector<FighterPtr> tmpPartyMembers, prevPartyMemberArr;
    Npcs tmpParty, prevNpcArr;
    void restoreParty() // which stood aside while an event lent its own
    {
        partyNpc = prevNpcArr;
        partyMembers = prevPartyMemberArr;
    }
    void restoreRecruits() // who stood aside during a crew war
    {
        partyMembers.clear();
        recruitFriends(recruitFriendTmpData);
    }

    // ---- Look-ups
    static int getCharRank(int level);
    void checkPetEP();
    int getItemAmount(const QString& id) const;

private:
    void payFor(const Value& npcs);
    void setFreeNpcParty(const Value& npcs, const Done& done);
    // Loads the movies that aren't there yet, if any, and then goes on.
    void loadNpcs(const Value& npcs, const Done& done, void (Party::*finish)(const LoadedMovies&));
    Npcs createNpcs(const Value& records, const LoadedMovies& loaded) const;
    void finishNpcLoad();

    std::shared_ptr<Character> mainChar, previewChar;
    Value freeNpc; // records of lent ones that are still to be loaded
    Done loadNpc_CB;
    QStringList _recruitedFriends;
};

} // namespace legacy
