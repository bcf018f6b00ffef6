#pragma once

#include "legacy/client/base/CharacterBattle.h"
#include "legacy/client/objects/GainsInMission.h"
#include "legacy/client/objects/MapWalk.h"
#include "legacy/client/objects/SkillTraining.h"

namespace legacy {

class Pet;
using PetPtr = std::shared_ptr<Pet>;

// A player's character: the one who is logged in, and the base of those that the computer or another player plays. Its
// record holds all that it is and owns; only the logged-in one gains anything, and saves it.
class Character : public CharacterBattle {
public:
    using Done = std::function<void()>;

    Character(Context& context, const DBCharacter& record);

    static const char* getConstructor() { return "Character"; } // as `Mission::getConstructor`

    DBCharacter getDBChar() const { return dbChar; }
    DBCharacter databaseCharacter() const { return dbChar; }

    // ---- Clips
    void setCharMc(const Clip& place) override;
    void setActionBase(const ActionBasePtr& base);
    void setSkillSwf(const SkillClipPtr& clip) { addSkillClip(skillSwfArr, clip); }
    void setClassSkillSwf(const SkillClipPtr& clip) { addSkillClip(classSkillSwfArr, clip); }
    void setSenjutsuSwf(const SkillClipPtr& clip) { addSkillClip(senjutsuSwfArr, clip); }
    void setBloodlineSwf(const SkillClipPtr& clip) { addSkillClip(bloodlineSwfArr, clip); }
    void setSecretSwf(const SkillClipPtr& clip) { addSkillClip(secretSwfArr, clip); }

    // ---- Pets: one is active, any number stands by.
    PetPtr pet() const { return _pet; }
    std::vector<PetPtr> pets() const; // all, by their `petId`
    PetPtr getPetById(unsigned petId) const;
    bool hasPet(const QString& className) const;
    void initPet(const DBCharacter& record, const QString& movie, const QString& className);
    void initStandbyPet(const DBCharacter& record, const QString& movie, const QString& className);
    void removePet(unsigned petId = 0); // 0: the active one
    void removeAllPets()
    {
        _pet = nullptr;
        _standbyPet.clear();
    }
    void activatePet(unsigned petId);
    void deactivatePet();

    // ---- Looks and gear. What the game's tables don't know falls back to what a new character wears, also in the
    // record.
    int getGender() const; // 0 boy, 1 girl
    bool isGirl() const { return getGender() != 0; }
    QString getBodySet();
    QString getFace();
    QString getHair();
    QString getWeapon() const override;
    Value getWeaponEffectObj(const QString& type) const override; // null if the weapon has none of that type
    QString getBackItem() const override;
    QString getAccessory() const override;
    Value getBloodline() const override;
    Value getHairColor() const; // two: the hair's colour and its shade
    int getSkinColor() const;
    void setGender(int gender);
    void setBodySet(const QString& id);
    void setFace(const QString& id);
    void setHair(const QString& id);
    // The old piece goes back into the inventory, if it is to be returned. False if nothing was changed.
    bool setWeapon(const QString& id, bool returnOld = true);
    bool setBackItem(const QString& id, bool returnOld = true); // an empty id takes it off
    bool setAccessory(const QString& id, bool returnOld = true);
    void equipCharacter(); // saves what the player's character wears

    // ---- Its figure: the action base, and a copy on each skill's clip.
    void customizeCharacter(); // dresses all of them after the record
    void changeBodySet(const QString& id, bool all = true);
    void changeWeapon(const QString& id, bool all = true);
    void changeBackItem(const QString& id, bool all = true);
    void changeHair(const QString& id, const Value& colors = {}); // without colours, those of the record
    void changeHairColor(const Value& colors);
    void changeSkinColor(int color);
    void cloneCustomization(Moves& figure); // all but the weapon and the back item
    void cloneHead(const Clip& head);
    void cloneStaticFullBody(const Clip& fullBody);
    Clip getHead();
    Clip getStaticFullBody() override;

    // ---- Gains
    // `result` is 0 for a success, 1 for a failure, 2 for the end of a network battle; the source is one of the
    // `getConstructor`s.
    void updateDB(unsigned xp, unsigned gold, const Value& items, const QString& missionId, int result,
                  const QString& source, const QString& state = "");
    void updateAP();
    void updateDailyTask(const Value& task);
    void completeDailyTask(const std::function<void(const Value& reply)>& done);
    void saveGold(int amount); // these three also refresh the menu
    void saveTP(int amount);
    void saveSS(int amount);
    void updateTP(int amount);
    void updateSS(int amount);

    // ---- Belongings, by the kinds of `InventoryData`. Lists come sorted, and as they are kept: a change to one is a
    // change to what the character has.
    Value getInventory(const QString& kind) const;
    void setInventory(const QString& kind, const Value& inventory);
    bool hasItem(const QString& kind, const QString& id, bool worn = false); // whether what is worn counts
    void addInventory(const QString& kind, const QString& id);
    void addInventoryForce(const QString& kind, const QString& id); // however full it is
    void addMagatama(int number);
    void removeInventory(const QString& kind, const QString& id); // one of them
    void clearInventory(const QString& kind);
    unsigned getItemCount(const QString& kind, const QString& id) const;
    void addMissionRecord(const QString& missionId, const QString& field); // "success", "fail"
    Value checkMissionRecord(const QString& missionId);                    // {success, fail, time}
    // How many places are taken. What is worn takes one, too.
    unsigned calcInventoryUsage() const;
    unsigned calcMaterialInventoryUsage() const;
    unsigned calcEssenceInventoryUsage() const;
    unsigned calcWeaponUsage() const;
    unsigned calcBodySetUsage() const;
    unsigned calcBackItemUsage() const;
    unsigned calcAccessoryUsage() const;

    // ---- Skills. `done` comes when the clips of the equipped ones are there; the player's own are loaded with the
    // next battle, and so it comes at once.
    void setSkillList(const Value& ids, const Done& done = {});
    void updateSkillSwf(const LoadedMovies& loaded = {}, const Done& done = {}); // makes the skills' clips anew
    virtual void skillCheck() {}
    void removeEquippedSkill(const QString& id);
    Value getSkillTypes(bool ninjutsuOnly = false) const; // how many it has learned; none if one is unknown
    bool hasSkill(const QString& id) const;
    bool hasSkillType(const QString& type) const;
    Value getSecretListArr() const; // as `getBloodlineListArr`
    Value getPassiveListArr() const;
    void addNewSkill(const QString& id, const Done& done = {});
    void addEventSkill(const QString& id, const Done& done = {});
    void resetSkill(const QString& id); // it is forgotten
    const QStringList& getClassSkillListArr() const { return classSkillList; }
    void setClassSkillListArr(const QString& id); // one more
    void clearClassSkillListArr(const QString& id) { classSkillList.removeOne(id); }
    void foreClearClassSkillListArr() { classSkillList.clear(); }
    const std::vector<SkillClipPtr>& getSkillSwfArr() const { return skillSwfArr; }
    const std::vector<SkillClipPtr>& getClassSkillSwfArr() const { return classSkillSwfArr; }
    const std::vector<SkillClipPtr>& getSenjutsuSwfArr() const { return senjutsuSwfArr; }
    const std::vector<SkillClipPtr>& getBloodlineSwfArr() const { return bloodlineSwfArr; }
    const std::vector<SkillClipPtr>& getSecretSwfArr() const { return secretSwfArr; }
    void clearClassSkillSwfArr() { classSkillSwfArr.clear(); }

    // Sage skills. The equipped ones are ids as "senjutsu_skill3000", the learned ones {skill_id, senjutsu_id, level}.
    void setEquippedSenjutsuList(const Value& ids, const Done& done = {}); // as it is
    void setSenjutsuList(const Value& ids, const Done& done = {}); // only those that there are, with their clips
    void addNewSenjutsu(const Value& learned, const Done& done = {}, bool equip = false);
    void loadEquippedSenjutsuSwf();
    void updateEquippedSenjutsuSwf(const LoadedMovies& loaded = {}, const Done& done = {});

    const Value& trainingSkill() const { return training.trainingSkill(); }
    void setTrainingSkill(const Value& skill) { training.setTrainingSkill(skill); }
    void verifyTrainingSkill(const Done& done = {}) { training.verifyTrainingSkill(done); }
    const Value& trainingFdSkill() const { return training.trainingFdSkill(); }
    void setTrainingFdSkill(const Value& skill) { training.setTrainingFdSkill(skill); }
    void setLearningStatus(const Value& status) { training.setLearningStatus(status); }
    void verifyTrainingFdSkill(const Done& done = {}) { training.verifyTrainingFdSkill(done); }
    unsigned apInvested() const; // the attribute points
    void resetAP(unsigned tokens);

    // ---- Battle
    // The data is a slot, an item's id or a class skill's, as the action needs it; talents and sage skills also come
    // with their record. False if it can't be done, which the player is told.
    bool setPlayerCommand(const QString& action, const Value& data = {}, const Value& skill = {});
    void playSkill(const Value& action, const TargetPoint& target);
    void playClassSkill(const Value& action, const TargetPoint& target);
    void updateSkill2003Lv();
    void setBattleBuff(const Value& effect) override;
    void addUsedBattleItem(const QString& id);

    // ---- Level and gold
    int xp() const;
    bool isLevelCap() const; // it has the highest level of its rank
    // Whether the level went up. The highest ranks gain only what is forced.
    bool updateXP(int amount, bool sharedWithPet = true, bool forced = false);
    void setXp(int xp, int petXp = 0); // totals; 0 leaves the pet alone
    unsigned getGold() const;
    void setGold(qint64 gold);
    bool hasEnoughGold(unsigned amount) const;
    void updateGold(int amount);
    void checkLvUpReward();
    void showLevelUp(bool show) { isLevelUp |= show; }

    // ---- On a mission's map
    void walkTo(const QPointF& target) { walk.walkTo(target); }
    void stopWalk() { walk.stopWalk(); }
    bool onMove() const { return walk.onMove(); }
    void gotoPoint(const QPointF& place) { walk.gotoPoint(place); }
    void faceLeft() { walk.faceLeft(); }
    void faceRight() { walk.faceRight(); }

    // ---- What the login tells
    Value achievement = Value::list(), recentAchievement = Value::list();
    int achievementPoint = 0;
    Value statisticBattle = Value::record(), statisticChar = Value::record();
    Value pvpRecord;
    int consecutiveDays = 1, Ann_MissionID = 0;
    bool isFan = false, isLevelUp = false;
    int invite_accepted = 0, veteran_return_fk_accepted = 0;
    Value itemUsedInBattle = Value::list(); // since the last save
    Value rewardItems = Value::list();      // of the last save
    Value bp_mission_id = Value::list();
    Value bloodline = Value::list(), senjutsu = Value::list();

protected:
    void initSkill2003Lv() override;

private:
    void reservePrivilegedSkill();
    void promoteGenin();
    void forgetExpiry(unsigned petId) const;
    void send(const char* service, const Value& arguments) const; // nobody waits for the reply
    void saveCurrency(int amount, void (Character::*update)(int));

    // ---- Gear, by its place on the figure
    QString wornAt(const char* place, const Value& known, const QString& otherwise) const;
    void wear(const char* place, const QString& id) const;
    bool changeWorn(const char* place, const Value& known, const QString& old, const QString& id, bool returnOld);
    const Value& bodySets() const;
    QString lookOr(const char* key, const char* otherwise);

    // ---- Figures
    std::vector<std::shared_ptr<Moves>> figures(bool all = true) const;
    void showBackItem(const Clip& figure, const QString& id) const;
    void showHair(const QString& id, const Value& colors);
    Clip tintedHair(const char* symbol);

    // ---- Skills
    void perform(const SkillClipPtr& clip, const Value& action, const TargetPoint& target);
    void addSkillClip(std::vector<SkillClipPtr>& clips, const SkillClipPtr& clip);
    void loadSkillMovies(const Done& done);
    bool equip(const QString& id, const Done& done);
    bool hasCopiedTalents() const;

    // ---- Level
    unsigned rank() const;
    bool gainsAsTutor() const;
    bool followExperience();

    // ---- Belongings
    Value petKinds() const;
    unsigned usage(const char* kind) const;
    bool hasRoomForItem() const;

    PetPtr _pet;
    std::vector<PetPtr> _standbyPet;
    SkillTraining training{context, *this};
    GainsInMission gains{context, *this};
    MapWalk walk{context, *this, swf};
};

} // namespace legacy
