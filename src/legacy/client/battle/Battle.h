#pragma once

#include "legacy/client/Context.h"
#include "legacy/client/battle/BattleState.h"

namespace legacy {

class BattleProcessor;
class Pet;

// The battle screen: it puts the fighters on the battle's clip and knows who they are. The classes beside it play the
// battle on it, each a `BattlePart`: the agility bar, the turns, the playback of actions, the command bar, the results.
//
// In a local battle the rules have made every change before it is shown. In a network battle the server has decided,
// and the screen makes the changes while it shows them.
class Battle : public Member, public BattleState {
public:
    static constexpr const char *TYPE_LOCAL = "local", *TYPE_NETWORK = "network";

    explicit Battle(Context& context);

    static const char* getConstructor() { return "Battle"; } // as `Mission::getConstructor`

    // ---- A battle begins with these, in this order.
    void initBattle(const BattleDocPtr& screen);
    void addEnemy(const FighterPtr& enemy); // as their frames are numbered
    void addParty(const FighterPtr& member);
    void addPet(const std::shared_ptr<Pet>& pet);
    void onBattleStart();
    void startBattle();
    // Players fight again on the same screen: then `PvpResult` takes the figures off it and reloads it.
    void resetBattleSetting();

    // ---- The fighters
    FighterPtr getAttacker() const { return attacker; }
    FighterPtr getDefender() const { return defender; }
    void setDefender(const FighterPtr& fighter) { defender = fighter; }
    void setDefenderById(int id); // nobody of that id: as it was
    const std::vector<FighterPtr>& getEnemyArr() const { return enemyArr; }
    std::vector<FighterPtr> everyone() const;                                  // the player, enemies, party and pets
    static FighterPtr withId(const std::vector<FighterPtr>& fighters, int id); // the first; null if there is none
    FighterPtr getCharacterById(int id) const { return withId(everyone(), id); }
    FighterPtr getPetMasterById(unsigned petId) const;
    Clip getCharacterHolder(int id) const; // the frame on which it stands
    // Of an enemy that is made of several, the part that moves for all; of others, themselves.
    FighterPtr actingPart(const FighterPtr& fighter) const;
    void restoreMainChar();
    // Where the player's consumables are ticked off, by the kind of battle; empty if there is none.
    Clip scrollDisplay(const QString& kind) const;

    // ---- Background and music, for the next battles; without a background it is the usual one. A background's name
    // tells which skills it forbids.
    void setBattleMusic(const std::shared_ptr<SoundObject>& music) { battleMusic = music; }
    void setBattleBg(const Clip& background = {}) { battleBg = background; }
    Clip getBattleBackground() const { return battleBg ? battleBg : battleBgDefault; }
    void changeBg(const Clip& background);      // at once
    void syncBackground(const QString& number); // of the arena; a chosen background goes before it

    // ---- Words of other players, and hints for a new one
    void onIncomingRoomMessage(const QString& message); // UTF-8 in Base64
    void showTutorialTips(const QString& label);        // "attack", "charge", "run", "skill"

    // ---- The skill that waits for its ally, by its slot; -1 for none
    int selectedPartySkillID() const { return _selectedPartySkillID; }
    void setSelectedPartySkillID(int slot);

    // ---- Those who decide
    bool isLocal() const { return type == TYPE_LOCAL; }
    bool isNetwork() const { return type == TYPE_NETWORK; }
    BattleProcessor& processor() const;
    void destroyProcessor();
    void tellClient(const QString& state, std::initializer_list<Value::Field> more = {}, const QString& tag = {}) const;
    static unsigned getTimeStamp(); // milliseconds; it wraps
    // A step that may fail, with the words for the log. False if it has; the server then gets the log, too, and the
    // game is over.
    bool guarded(const QString& step, const std::function<void()>& run, bool isReported = true) const;

    const bool isEventEnd; // as it was when the screen was first used

private:
    void join(const FighterPtr& fighter, unsigned clanSide);
    Value clanBonuses(unsigned clanSide) const;
    void startMusic();
    void prepareChat();
    void prepareSealing();

    int _selectedPartySkillID = -1;
};

} // namespace legacy
