#pragma once

#include "legacy/client/base/CharacterBattle.h"
#include "legacy/client/base/DBCharacter.h"

namespace legacy {

class Pet;
using PetPtr = std::shared_ptr<Pet>;

// A player's character: the one who is logged in, and the base of those that the computer or another player plays.
class Character : public CharacterBattle {
public:
    using Done = std::function<void()>;

    Character(Context& context, const DBCharacter& record);

    static const char* getConstructor() { return "Character"; } // as `Mission::getConstructor`

    DBCharacter getDBChar() const;

    // ---- Clips
    void setCharMc(const Clip& place) override;
    void setActionBase(const ActionBasePtr& base);
    void setSkillSwf(const SkillClipPtr& clip);
    void setClassSkillSwf(const SkillClipPtr& clip);
    void setSenjutsuSwf(const SkillClipPtr& clip);
    void setBloodlineSwf(const SkillClipPtr& clip);
    void setSecretSwf(const SkillClipPtr& clip);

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

    // ---- Looks and gear
    int getGender() const; // 0 boy, 1 girl
    QString getBodySet();
    QString getFace();
    QString getHair();
    QString getWeapon() const override;
    Value getWeaponEffectObj(const QString& type) const override;
    QString getBackItem() const override;
    QString getAccessory() const override;
    Value getBloodline() const override;
    Value getHairColor() const;
    int getSkinColor() const;
    void setGender(int gender);
    void setBodySet(const QString& id);
    void setFace(const QString& id);
    void setHair(const QString& id);
    bool setWeapon(const QString& id, bool returnOld = true);
    bool setBackItem(const QString& id, bool returnOld = true);
    bool setAccessory(const QString& id, bool returnOld = true);
    void customizeCharacter(); // dresses all of its clips
    void changeBodySet(const QString& id, bool all = true);
    void changeWeapon(const QString& id, bool all = true);
    void changeBackItem(const QString& id, bool all = true);
    void changeHair(const QString& id, const Value& colors = {});
    void changeHairColor(const Value& colors);
    void changeSkinColor(int color);
    void cloneCustomization(const Clip& figure);
    void cloneHead(const Clip& head);
    void cloneStaticFullBody(const Clip& fullBody);
    Clip getHead();
    Clip getStaticFullBody();
    void equipCharacter();

    // ---- Gains
    // `result` is 0 for a success; the source is one of the `getConstructor`s.
    void updateDB(unsigned xp, unsigned gold, const Value& items, const QString& missionId, int result,
                  const QString& source, const QString& state = "");
    void updateAP();
    void updateDailyTask(const Value& task);
    void completeDailyTask(const std::function<void(const Value& reply)>& done);
    void saveGold(int amount);
    void saveTP(int amount);
    void saveSS(int amount);
    void updateTP(int amount);
    void updateSS(int amount);

    // ---- Belongings, by the kinds of `InventoryData`
    Value getInventory(const QString& kind) const;
    void setInventory(const QString& kind, const Value& inventory);
    bool hasItem(const QString& kind, const QString& id, bool worn = false);
    void addInventory(const QString& kind, const QString& id);
    void addInventoryForce(const QString& kind, const QString& id); // however full it is
    void addMagatama(int number);
    void removeInventory(const QString& kind, const QString& id);
    void clearInventory(const QString& kind);
    unsigned getItemCount(const QString& kind, const QString& id) const;
    void addMissionRecord(const QString& missionId, const QString& field); // "success", "fail"
    Value checkMissionRecord(const QString& missionId);                    // {success, fail, time}
    unsigned calcInventoryUsage() const;
    unsigned calcMaterialInventoryUsage() const;
    unsigned calcEssenceInventoryUsage() const;
    unsigned calcWeaponUsage() const;
    unsigned calcBodySetUsage() const;
    unsigned calcBackItemUsage() const;
    unsigned calcAccessoryUsage() const;

    // ---- Skills
    void setSkillList(const Value& ids, const Done& done = {});
    void updateSkillSwf(const LoadedMovies& loaded = {}, const Done& done = {}); // makes the skills' clips anew
    virtual void skillCheck() {}
    void removeEquippedSkill(const QString& id);
    Value getSkillTypes(bool ninjutsuOnly = false) const;
    bool hasSkill(const QString& id) const;
    bool hasSkillType(const QString& type) const;
    Value getSecretListArr() const;
    Value getPassiveListArr() const;
    void addNewSkill(const QString& id, const Done& done = {});
    void addEventSkill(const QString& id, const Done& done = {});
    void resetSkill(const QString& id);
    const QStringList& getClassSkillListArr() const { return classSkillList; }
    void setClassSkillListArr(const QString& id); // one more
    void clearClassSkillListArr(const QString& id);
    void foreClearClassSkillListArr();
    const std::vector<SkillClipPtr>& getSkillSwfArr() const { return skillSwfArr; }
    const std::vector<SkillClipPtr>& getClassSkillSwfArr() const { return classSkillSwfArr; }
    const std::vector<SkillClipPtr>& getSenjutsuSwfArr() const { return senjutsuSwfArr; }
    const std::vector<SkillClipPtr>& getBloodlineSwfArr() const { return bloodlineSwfArr; }
    const std::vector<SkillClipPtr>& getSecretSwfArr() const { return secretSwfArr; }
    void clearClassSkillSwfArr() { classSkillSwfArr.clear(); }
    void setEquippedSenjutsuList(const Value& ids, const Done& done = {});
    void setSenjutsuList(const Value& ids, const Done& done = {});
    void addNewSenjutsu(const Value& learned, const Done& done = {}, bool equip = false);
    void loadEquippedSenjutsuSwf();

    Value trainingSkill() const { return _trainingSkill; } // {id, time}
    void setTrainingSkill(const Value& training);
    void verifyTrainingSkill(const Done& done = {});
    Value trainingFdSkill() const { return _trainingFdSkill; }
    void setTrainingFdSkill(const Value& training);
    void verifyTrainingFdSkill(const Done& done = {});
    unsigned apInvested() const;
    void resetAP(unsigned tokens);

    // ---- Battle
    // The data is a slot, an item's id or a skill's, as the action needs it.
    bool setPlayerCommand(const QString& action, const Value& data = {}, const Value& skillData = {});
    void playSkill(const Value& action, const TargetPoint& target);
    void playClassSkill(const Value& action, const TargetPoint& target);
    void updateSkill2003Lv();
    void setBattleBuff(const Value& effect) override;
    void addUsedBattleItem(const QString& id);

    // ---- Level and gold
    int xp() const;
    bool isLevelCap() const;
    bool updateXP(int amount, bool sharedWithPet = true, bool forced = false); // whether the level went up
    void setXp(int xp, int petXp = 0);
    unsigned getGold() const;
    void setGold(int gold);
    bool hasEnoughGold(unsigned amount) const;
    void updateGold(int amount);
    void checkLvUpReward();
    void showLevelUp(bool show);

    // ---- On a mission's map
    void walkTo(const QPointF& target);
    void stopWalk();
    void gotoPoint(const QPointF& place);
    void faceLeft();
    void faceRight();
    Clip getSwf() override;

    // ---- What the login tells
    Value achievement = Value::list(), recentAchievement = Value::list();
    int achievementPoint = 0;
    Value statisticBattle = Value::record(), statisticChar = Value::record();
    Value pvpRecord;
    int consecutiveDays = 1, Ann_MissionID = 0;
    bool isFan = false, isLevelUp = false, onMove = false;
    int invite_accepted = 0, veteran_return_fk_accepted = 0;
    Value itemUsedInBattle = Value::list(), rewardItems = Value::list(), bp_mission_id = Value::list();
    Value bloodline = Value::list(), senjutsu = Value::list();

protected:
    void initSkill2003Lv() override;

private:
    Value _trainingSkill, _trainingFdSkill;
    PetPtr _pet;
    std::vector<PetPtr> _standbyPet;
};

} // namespace legacy
