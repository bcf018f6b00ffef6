// Fighters with a record, a movie and a place on a battle screen, for all who need somebody to fight.
#pragma once

#include "legacy/client/base/CharacterBattle.h"
#include "legacy/client/base/OverheadNumber.h"
#include "legacy/client/battle/Battle.h"
#include "legacy/client/outside/Libraries.h"
#include "platform/display/StageTest.h"

namespace legacy {

// A fighter's movie. It notes its last move, and the test says when that hits and when it ends.
struct Actor : ActionBase {
    Actor() { giveBody(clip); }

    // The parts by which a fighter is struck and seen.
    static void giveBody(const Clip& clip)
    {
        const Clip area = clip.add(Clip::of(sketch::plate({0, 0, 80, 160})));
        area.setName("hitAreaMc");
        clip.add(Clip::of(sketch::plate({0, 0, 30, 20}))).setName("head");
    }

    void setAttackHitCB(const Told& told) override { hits = told; }
    void setActionFinishCB(const Told& told) override { ends = told; }

    void gotoRun() override { move = "run"; }
    void gotoStand() override { move = "stand"; }
    void gotoStandby() override { move = "standby"; }
    void gotoWin() override { move = "win"; }
    void gotoCharge() override { move = "charge"; }
    void gotoHit() override { move = "hit"; }
    void gotoDead() override { move = "dead"; }
    void gotoAction(const QString& name) override { move = name; }
    void gotoPlay(const Value& action, const TargetPoint& point) override
    {
        move = action["action"].toString();
        target = point;
    }

    QString move;
    TargetPoint target;
    Told hits, ends;
};

// A skill's clip, of the class "Skill_" and its number.
struct SkillActor : SkillClip {
    explicit SkillActor(int number) : number(number) {}

    void setAttackHitCB(const Told& told) override { hits = told; }
    void setActionFinishCB(const Told& told) override { ends = told; }
    void playAnimation(const Value& action, const TargetPoint&) override { played = action; }
    Clip getAsset(const QString& name) const override { return Clip::container(name + QString::number(number)); }
    QString className() const override { return "Skill_" + QString::number(number); }

    const int number;
    Value played;
    Told hits, ends;
};

struct TestFighter : CharacterBattle {
    using Fields = std::vector<Value::Field>; // of its record; the others are a new character's

    TestFighter(Context& context, Type kind, const Fields& fields) : CharacterBattle(context)
    {
        type = kind;
        dbChar = DBCharacter();
        for (const auto& [key, value] : fields)
            dbChar.set(key, value);
        actionBase = actor;
        listenTo(*actor);
    }

    std::shared_ptr<SkillActor> learn(int number, std::vector<SkillClipPtr> TestFighter::*kind)
    {
        const auto clip = std::make_shared<SkillActor>(number);
        listenTo(*clip);
        (this->*kind).push_back(clip);
        return clip;
    }

    Value getBloodline() const override { return Get_Dbchar_Bloodline(); }
    QString getWeapon() const override { return weapon; }
    QString getBackItem() const override { return backItem; }
    QString getAccessory() const override { return accessory; }
    Clip getStaticFullBody() override { return Clip::of(sketch::plate({0, 0, 80, 160})); }

    using CharacterBattle::actionBase, CharacterBattle::bloodlineSwfArr, CharacterBattle::secretSwfArr,
        CharacterBattle::senjutsuSwfArr, CharacterBattle::skillSwfArr, CharacterBattle::swf,
        CharacterBattle::classSkillList, CharacterBattle::noBloodline;

    const std::shared_ptr<Actor> actor = std::make_shared<Actor>();
    QString weapon = "", backItem = "", accessory = "";
};
using TestFighterPtr = std::shared_ptr<TestFighter>;

// What rises over fighters, as "kind: text".
struct Overhead : OverheadNumber {
    using Words = std::vector<std::string>;

    explicit Overhead(Words& heard, const QString& speaker = "") : heard(heard), speaker(speaker) {}
    void showNumber(const QString& kind, const QString& text) override
    {
        heard.push_back((speaker + kind + ": " + text).toStdString());
    }

    Words& heard;
    const QString speaker;
};

// A frame of the battle screen, and in it the place for a fighter.
inline Clip battleFrame(const QString& name, const std::shared_ptr<Overhead>& overhead)
{
    const Clip frame = Clip::container(name);
    for (const char* part : {"charMc", "hpBar", "disconnect_holder", "skill_2003_storage"})
        frame.add(Clip::container(part));
    frame.add(Clip::textField({.box = {0, 0, 200, 30}})).setName("nameTxt");
    frame.add(Clip::of(sketch::sprite({.frames = 9}))).setName("rankIcon");
    frame.add(Clip::of(sketch::sprite({.frames = 2, .labels = {{"idle", 1}, {"show", 2}}}))).setName("targetArrow");
    frame.add(Clip::container("ohNumber")).setOwner(overhead);
    return frame;
}

struct FighterTest : StageTest {
    using Words = Overhead::Words;

    // "text 483", but for those that a test gives.
    struct Phrases : LanguageLibrary {
        Value txt(int entry) const override { return texts.value(entry, "text " + QString::number(entry)); }
        QString titleTxt(const QString& key) const override { return key; }
        QHash<int, Value> texts;
    };

    FighterTest() { context.the<Outside>().language = language; }

    TestFighterPtr fighter(TestFighter::Fields fields = {}, CharacterBase::Type type = CharacterBase::TYPE_ENEMY)
    {
        fields.insert(fields.begin(), {DBCharacterData::ID, ++lastId});
        return std::make_shared<TestFighter>(context, type, fields);
    }

    // The place for a fighter, in a frame of its own.
    Clip place(const QString& frameName) const { return screen.add(battleFrame(frameName, overhead))["charMc"]; }
    Words heardWords() { return std::exchange(words, {}); }

    Context context;
    Battle& battle = context.the<Battle>();
    const std::shared_ptr<Phrases> language = std::make_shared<Phrases>();
    const Clip screen = stage.root.add(Clip::container("battle"));
    Words words;
    const std::shared_ptr<Overhead> overhead = std::make_shared<Overhead>(words);
    int lastId = 0;
};

} // namespace legacy
