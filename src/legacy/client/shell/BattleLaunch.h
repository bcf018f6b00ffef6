#pragma once

#include "legacy/client/base/DBCharacter.h"
#include "legacy/client/shell/CharacterMovies.h"

#include <functional>

namespace legacy {

class AICharacter;
class Enemy;
class PvPCharacter;
using Characters = std::vector<std::shared_ptr<Character>>;

// A character to challenge, with its pet as the server sends it.
struct Challenged {
    DBCharacter dbChar;
    Value petData; // missing without one
};

// Before a battle: whom to fight, and their movies. After it: where the player goes next. What happens in between is
// the battle screen's.
class BattleLaunch : Member {
public:
    using Done = std::function<void()>;

    explicit BattleLaunch(Context& context) : Member(context) {}

    // ---- Against enemies, as records {swfName, clsName …}
    void setEnemy(const Value& enemies);
    void startBattle(const LoadedMovies& loaded);                  // once their movies are there
    Value getEnemy() const { return enemyArr; }                    // missing in a battle against characters
    std::shared_ptr<Enemy> createEnemy(const Value& record) const; // null if its movie can't be had

    // ---- Against characters that the computer plays
    void initChallenge(const std::vector<Challenged>& challenged, const QString& friendUID = {});
    void initAnni3Challenge(const std::vector<DBCharacter>& characters);
    std::vector<std::shared_ptr<AICharacter>> getAIChars() const { return aiCharArr; }

    // ---- Against other players
    void addOpponent(const DBCharacter& record, const Value& petData = {});
    void removeOpponent(int characterId);
    void resetOpponent() { battleCharacters.clear(); }
    std::vector<std::shared_ptr<PvPCharacter>> battleChars() const { return battleCharacters; }
    void initPvPBattle();

    void loadCharacterSwf(const Characters& characters, const Done& done); // every movie that they need
    std::shared_ptr<Character> createCharacter(const DBCharacter& record) const;

    // ---- The battle screen, and the way from it
    void gotoBattle();
    void battleWin();
    void battleRun();
    void battleLose();
    void playBattleEffect(const Clip& effect);
    void removeBattleEffect();

    // ---- Missions in which the player walks about
    void initMapMission();
    void loadMapEnemies(); // of the next map
    void initEngage();
    void resetEngage();
    void restoreEngageChar();

private:
    void prepareLocalBattle();
    void sendReady();
    void loadChallenge();
    void attachPet(Character& owner, const Value& petData) const;
    void loadCharacterSwfFinish(const Characters& characters, const LoadedMovies& loaded);
    CharacterMovies::List moviesOf(Character& character) const;
    void loadEnemiesOnMap(const Done& done);

    // Loads them, if there are any, and goes on.
    void load(const QStringList& paths, const std::function<void(const LoadedMovies&)>& finish);
    QString missingMovieOf(const Value& enemy) const;
    void takeMovieOf(const Value& enemy, const LoadedMovies& loaded);

    bool endsForMission();
    bool leaveClanBattle();
    void leaveDefeated();
    bool isOnBattleScreen() const;

    Value enemyArr;
    std::vector<std::shared_ptr<AICharacter>> aiCharArr;
    std::vector<std::shared_ptr<PvPCharacter>> battleCharacters;
};

} // namespace legacy
