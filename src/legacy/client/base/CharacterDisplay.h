#pragma once

#include "legacy/client/base/CharacterBase.h"
#include "legacy/client/base/CommandSwitches.h"
#include "legacy/client/base/ElementRules.h"
#include "legacy/client/base/SkillClip.h"
#include "legacy/client/base/ThreatTable.h"
#include "platform/time/Scope.h"

namespace legacy {

// A fighter on the battle screen.
//
// Its figure clip shows one animation at a time, of its action base or of a skill. The battle screen gives it a place,
// `charMc`, whose parent is the fighter's battle frame: "playerMc_1", "enemyMc_2" … with its name, its bars and what
// rises over its head.
class CharacterDisplay : public CharacterBase, public ThreatTable, public ElementRules, public CommandSwitches {
public:
    using CharacterBase::CharacterBase;
    using Hook = std::function<void()>;

    // ---- The figure.
    virtual Clip getSwf(); // as it was made: unscaled, at 0, 0
    virtual void setCharMc(const Clip& place);
    void resetCharMc();
    void removeParent();          // off the screen, and empty
    void setScale(double factor); // below 0 mirrors it
    void restoreScale();
    void moveToFront();
    Clip hitArea() const;
    QSizeF getHitArea() const;
    bool isHitObject(const Clip& clip) const;
    virtual Clip getStaticFullBody() { return {}; } // a fresh one, which stands still
    Clip getCloseup() const;
    Clip getHalfBody(double scale = 1, double x = 115, double y = 250, double width = 100, double height = 150) const;

    QString getCharacterName() const { return getName(); }
    void setCharacterName(const QString& name) { updateData(DBCharacterData::NAME, name); }

    // ---- Its animations. All but the lasting poses make it busy, until the battle screen's finish hook is called.
    void playRun();
    void playStand();
    void playStandby();
    void playWin();
    void playCharge();
    void playHit();
    void playDead();
    void collapse(); // without a blow
    void playRevival();
    void playAction(const QString& name, bool busy = true);
    void playAttack(const Value& action, const TargetPoint& target = {});
    void playBattleAction(const Value& action, const TargetPoint& target) { playAttack(action, target); }
    void playBloodline(const Value& action, const TargetPoint& target);
    void playSenjutsu(const Value& action, const TargetPoint& target);
    void pauseAnimation() const;
    void resumeAnimation() const;
    void setBattleActionCB(const Hook& finished) { battleAction_CB = finished; }
    void setBattleAttackHitCB(const Hook& hit) { battleAttackHit_CB = hit; }
    void moveToHitBox(); // where a leaping attack lands

    // ---- The battle frame.
    void updateBattleFrame();
    void showOverheadNumber(const QString& kind, const QString& text); // kinds: `Timeline::WORD` …
    void pvpPlayerDisconnect();
    void removePvpPlayerDisconnectIcon();
    void enableSelection(); // a click on the frame chooses the fighter
    void disableSelection();
    void displaySelection();
    void hideSelection();
    void showCmdDisplay(); // its command is awaited
    void hideCmdDisplay();
    void showClassSkillDetail(); // an enemy's box with its pools and skills
    void hideClassSkillDetail();

    // ---- Pools.
    void restoreOriginalStatus();
    unsigned updateHP(int amount) override; // a blow ends sleep
    // Whoever takes the fighter's CP may be struck back for it.
    unsigned updateCP(int amount, bool feedback = false, const FighterPtr& attacker = {});
    void syncHp(int value);
    void syncCp(int value);
    void syncSp(int value);
    double getBloodlineCPMax() const; // what effects add to the most CP, in percent; rolled

    // ---- Talents, and effects that last.
    void SetBloodlinePassiveSkill();
    void SetSenjutsuPassiveSkill();
    void SetBloodlineBuffOrDebuffEffect(const Value& effect, const QString& skillId);
    void SetSenjutsuBuffOrDebuffEffect(const Value& effect, const QString& skillId);
    void Add_Dbchar_Bloodline(const Value& learned);
    void Add_Dbchar_Senjutsu(const Value& learned);
    Value Get_Dbchar_Bloodline() const;
    Value Get_Dbchar_Senjutsu() const;
    unsigned getSpecialClass() const;
    void clearDeBuff(const Value& effect = {}); // all but the passive ones
    void clearTargetDeBuff(const Value& effect) { removeDebuff(effect["type"].toString()); }
    void removeBattleBuff() { setActiveBuff(Value::record()); }
    void removeBuff(const QString& key);
    void showCharacterSenjutsuBuffAndDebuff();

    // ---- What the rules ask.
    bool updateATB(); // one tick; whether the fighter may act
    double atbScale() const;
    int agility() const;
    double critical() const;
    double dodge() const;
    double criticalBonus() const; // the factor of a critical hit
    Value getEffectResistance() const { return effectResistance; }
    void clanEffect(const Value& bonuses) { _clanEffect = bonuses; }
    Value getClanEffect() const { return _clanEffect; } // {amount} by bonus
    void resetBattleData();

    // ---- The command bar.
    bool getIsClassSkillAvailable(int slot) const { return isClassSkillAvailable.value(slot); }
    void setIsClassSkillAvailable(int slot, bool available);
    Switches& getSenjutsuButtonEnableArr(); // on for as many as the player has slots

    Clip charMc;
    TargetPoint charOrigPoint, charHitPoint; // where it goes back to after a melee attack, and where it strikes
    int speedBonus = 0;
    unsigned atbTimer = 0;
    bool isPlayingAnimation = false;
    bool startResurrection = false;
    int skill_2003_lv = 0; // the charges of a class skill
    Value lastBattleAction;
    Value pendingSkills; // the paths of skill movies that are still to be loaded; none if there are none
    bool checkTitanRes = false, titanRes = false, resurrection = false, waitingForCommand = false; // for others' use

protected:
    // An action base and each skill clip go through this when the fighter gets them.
    void listenTo(Moves& moves);
    void actionFinish_CB();
    void attackHit_CB();
    void clearSwf();
    void approach(const Value& action, const TargetPoint& target);
    void goOnWithout(const QString& animation, bool strikes = true);
    virtual void initSkill2003Lv();

    ActionBasePtr actionBase;
    const Clip swf = Clip::container(); // the figure
    std::vector<SkillClipPtr> skillSwfArr, bloodlineSwfArr, secretSwfArr, classSkillSwfArr, senjutsuSwfArr;
    bool noBloodline = false; // once it has been resurrected
    Hook battleAction_CB, battleAttackHit_CB;
    Value _clanEffect = Value::record();

private:
    using Store = void (CharacterDisplay::*)(const Value& effect, const QString& skillId);

    Clip hitAreaFor(const QString& operation) const;
    bool showActionBase();
    bool pose(void (ActionBase::*move)());
    void playSkillClips(const char* operation, const std::vector<SkillClipPtr>& clips, const char* idField,
                        const Value& action, const TargetPoint& target);

    bool completeSealing(Value& action);
    void fall(Value& action);
    void resurrect(Value& action);
    Value wayBack();

    Clip detailBox() const;
    void showSkillsIn(const Clip& box) const;
    void placeOverHead(const Clip& mark) const;
    void updatePetStatus(const Clip& frame, unsigned mostHP) const;

    void setPassiveSkills(const Value& learned, const Value& skills, const char* typeField, Store store);
    void triggerFeedbackOnUpdateCP(CharacterBattle& attacker, int change);
    int ticksToAct() const;

    Scope scope;
};

} // namespace legacy
