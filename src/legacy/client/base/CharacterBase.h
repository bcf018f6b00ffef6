#pragma once

#include "legacy/client/Context.h"
#include "legacy/client/base/DBCharacter.h"
#include "legacy/client/base/Fighter.h"

namespace legacy {

// What a fighter is, apart from its picture: a character's record with its pools, its cooldowns, the action that it has
// chosen, and the effects on it.
//
// An effect on a fighter is a record {type, duration, amount, chance, target, chancetohit, chancetoeffect, requirement,
// intmem1, intmem2}, kept under its type: "stun", or of a talent "bl_cpdmg.skill1039". It works while its duration is
// above 0, and is passive if that is above 900. One that was cleared leaves a null under its key.
class CharacterBase : public Member, public std::enable_shared_from_this<CharacterBase> {
public:
    enum Type {
        TYPE_CHARACTER = 1, // the player
        TYPE_AICHARACTER,
        TYPE_PVPCHARACTER,
        TYPE_ENEMY,
        TYPE_PET,
        TYPE_NPC,
    };

    explicit CharacterBase(Context& context) : Member(context) {}
    virtual ~CharacterBase() = default;

    // Some enemies are made of several fighters, whose ids differ in the last digit only; the one that ends in 1 moves
    // for all.
    virtual int limb() const { return 1; } // how many
    bool isMultiPart() const { return limb() > 1; }

    // ---- The record, by the keys of `DBCharacterData`.
    Value getData(const QString& key) const { return dbChar[key]; }
    void updateData(const QString& key, const Value& value) { dbChar.set(key, value); }
    int getCharacterId() const { return getData(DBCharacterData::ID).toInt(); }
    unsigned getLevel() const { return number(DBCharacterData::LEVEL); }
    QString getName() const { return getData(DBCharacterData::NAME).toString(); }
    bool isMainChar() const; // the player's own fighter, told by its id

    // ---- Pools.
    unsigned hp() const { return number(DBCharacterData::HP); }
    unsigned cp() const { return number(DBCharacterData::CP); }
    unsigned sp() const { return number(DBCharacterData::SP); }
    unsigned petCP() const { return number(DBCharacterData::PET_CP); }
    unsigned petMaxCP() const { return number(DBCharacterData::PET_MAX_CP); }
    unsigned petMaxEp() const { return number(DBCharacterData::PET_MAX_EP); }
    // Computed at every read. Gear may add to them by chance, so two reads can differ.
    virtual unsigned maxHP() const;
    virtual unsigned maxCP() const;
    virtual unsigned maxSP() const;

    // They keep a pool within its limits, and answer its new value. In a local battle the dead stay as they are, but
    // for the player.
    virtual unsigned updateHP(int amount);
    unsigned updateSP(int amount);
    void updateSPstatus(const QString& cause, int extra = 0); // `SenjutsuData::SP_UPDATE_ROUND`, `SP_UPDATE_EXTRA`
    unsigned updatePetCP(int amount);
    unsigned updatePetEP(int amount);

    // What the battle screen has yet to show and to apply: damage is negative.
    int DamageHp() const { return getData(DBCharacterData::DAMAGE_HP).toInt(); }
    int DamageCp() const { return getData(DBCharacterData::DAMAGE_CP).toInt(); }
    int DamageSp() const { return getData(DBCharacterData::DAMAGE_SP).toInt(); }
    int RestoreHp() const { return getData(DBCharacterData::RESTORE_HP).toInt(); }
    int RestoreCp() const { return getData(DBCharacterData::RESTORE_CP).toInt(); }
    int RestoreSp() const { return getData(DBCharacterData::RESTORE_SP).toInt(); }
    void setDamageHp(int amount) { updateData(DBCharacterData::DAMAGE_HP, amount); }
    void setDamageCp(int amount) { updateData(DBCharacterData::DAMAGE_CP, amount); }
    void setDamageSp(int amount) { updateData(DBCharacterData::DAMAGE_SP, amount); }
    void setRestoreHp(int amount) { updateData(DBCharacterData::RESTORE_HP, amount); }
    void setRestoreCp(int amount) { updateData(DBCharacterData::RESTORE_CP, amount); }
    void setRestoreSp(int amount) { updateData(DBCharacterData::RESTORE_SP, amount); }

    // ---- Equipment: none, but for the player's kind.
    virtual QString getWeapon() const { return ""; }
    virtual Value getWeaponEffectObj(const QString& /*key*/) const { return Value::record(); }
    virtual QString getBackItem() const { return ""; }
    virtual QString getAccessory() const { return ""; }
    virtual Value getBloodline() const { return nullptr; }
    int getWeaponDamage() const; // rolled

    // ---- Skills.
    Value getSkillListArr(); // the equipped ones; a list with anything invalid in it is emptied, in the record, too
    Value getBloodlineListArr() const; // learned and active: {skill_id, level, bloodline_id}
    Value getSenjutsuListArr() const;  // likewise: {skill_id, level, senjutsu_id}
    bool isClassSkillActive(const QString& skillId) const;

    // ---- Cooldowns, in turns.
    bool isBattleSkillCooldown(const QString& skillId) const;
    int getBattleSkillCooldown(const QString& skillId) const;
    void setBattleSkillCooldown(const QString& skillId, double turns);
    void setSkillCooldown(const Value& skill); // of a skill just used, and of those that share its group
    void reduceSkillCooldown(int turns, int reduceType = 0,
                             const QString& skillType = {}); // `BattleData::REDUCETYPE_…`
    void addSkillCooldown(int turns, const QString& skillType = {});
    void addAllSkillCooldown(int turns) { addSkillCooldown(turns); }
    void addRandomSkillCooldown(int turns);
    void syncCoolDown(); // from the battle screen's table

    // ---- The battle action: a record that the fighter, the rules and the battle screen share; null for none.
    void setCommand(const QString& action);
    virtual void setBattleAction(const Value& action = nullptr);
    Value getBattleAction() const { return battleAction; }
    void updateBattleAction(const QString& key, const Value& value);

    // ---- Effects. The maps are the living ones.
    void resetBuff();
    bool isBattleBuffActive(const QString& key) const { return isActive(battleBuff[key]); }
    bool isBattleDebuffActive(const QString& key) const { return isActive(battleDebuff[key]); }
    Value getBattleBuff() const { return battleBuff; }
    Value getBattleDebuff() const { return battleDebuff; }
    void setActiveBuff(const Value& buffs) { battleBuff = buffs; }
    void setActiveDebuff(const Value& debuffs) { battleDebuff = debuffs; }
    virtual void setBattleBuff(const Value& effect);
    virtual bool setBattleDebuff(const Value& effect); // false if it was refused
    void clearBuff();
    void clearAllDebuff();
    void removeDebuff(const QString& key);

    static bool isActive(const Value& effect) { return effect["duration"].toInt() > 0; }
    static bool isPassive(const Value& effect);
    static QString effectName(const QString& key) { return key.section('.', 0, 0); } // without the skill that gave it
    // Those that came from talents and work by chance: active, and with a `chancetoeffect`.
    static std::vector<Value::Field> chanceEffects(const Value& effects);
    static const QStringList salfLifeSkill; // the self-life effects, which no clearing ends

    // ---- Resistance.
    void reseteffectResistance() { effectResistance = Value::list(); }
    void initResistance(); // from the effects; also rolls whether a stun is resisted
    bool isStunResist() const { return isStunResistBoo; }

    // What an effect gives back to a fallen fighter: {type, HPRec, CPRec}; it is used up.
    Value checkBloodlineresurrection();

    bool isDead = false;
    int hpBonus = 0, cpBonus = 0, spBonus = 0;
    unsigned side = 1; // `BattleData::SIDE_FRIENDLY`, `SIDE_HOSTILE`
    int type = 0;
    double dodgeBonus = 0;
    bool isStunResistBoo = false;
    int damageShield = 0; // the damage that it still takes
    int divideChaosSingleClearRound = 0, divideChaosRound = 0;
    Value battleSkillCooldown = Value::record(); // turns by skill
    Value effectResistance = Value::list();      // {type, change}: a name and a percentage
    QStringList senjustuSkillFirstUseArr;        // skills whose first cooldown of this battle was shortened

protected:
    FighterPtr self(); // not yet in a constructor
    // Within 0 and the most that the pool holds; answers what was stored.
    unsigned setPool(const char* key, qint64 value, unsigned maximum);

    DBCharacter dbChar = DBCharacter(Value()); // whoever derives from this sets it first
    Value battleAction = nullptr;
    Value battleBuff = Value::record(), battleDebuff = Value::record();
    QList<bool> isClassSkillAvailable; // by the places in `classSkillList`
    QStringList classSkillList;

private:
    unsigned number(const char* key) const { return unsigned(getData(key).toInt64()); }
    bool isBeyondHelp() const;
    bool isValidSkill(const Value& skill) const;
    bool isSkillOfType(const QString& skillId, const QString& skillType) const; // null: of any
    int firstUseReduction(const QString& skillId);
    void addCooldown(const QString& skillId, int turns);
    static bool clearEffects(Value effects, bool (*stays)(const QString& key));
    bool isShieldedFrom(const QString& debuff) const;
    static bool checkDebuffCanResist(const QString& debuff);
    void resist(const QString& effect, double chance);
};

} // namespace legacy
