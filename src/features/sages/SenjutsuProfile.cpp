#include "features/sages/SenjutsuProfile.h"

#include "Storage/Character.h"
#include "Storage/SenjutsuInfo.h"
#include "app/kit/Frames.h"
#include "features/sages/Sages.h"
#include "net/AmfManager.h"

namespace {

// The three older modes have words of their own beside their trees.
QString sageTreeDescription(const QString& mode)
{
    static const QHash<QString, QString> older{
        {"toad", "The sage mode come from the Toad Hill, learn it from the Old Huge Toad. Toad Senjutsu can make our "
                 "body become stronger and damage become more higher."},
        {"slug", "The sage mode come from the Shikkotsu Forest, learn it from the Great Slug. Slug Senjutsu focuses on "
                 "vitality, healing and endurance."},
        {"snake", "The sage mode come from the Snake Cave, learn it from the Snake God. Snake Senjutsu can make help "
                  "for you skill usage."}};
    return older.value(mode, SenjutsuInfo::getSenjutsuInfo(mode)["description"].toString());
}

void keepSageSkills(const Value& reply)
{
    Character.character_ss = reply["ss"].orElse(Character.character_ss).toInt64();
    QStringList entries;
    for (const Value& skill : reply["data"])
        entries << skill["id"].toString() + ':' + skill["level"].toString();
    Character.character_senjutsu_skills = entries.join(',');
}

void keepEquippedSageSkills(const Value& reply)
{
    Character.character_equipped_senjutsu_skills = reply["skills"].toString();
}

} // namespace

SenjutsuProfile::SenjutsuProfile(Main& main, Clip content, View view)
    : Screen(main, std::move(content)), view(view), beads(*this, equipMC, [this] { enterTreeFromBeads(); }),
      tree(*this, {.art = treeMC["tree"],
                   .tooltip = sageSkillTooltip,
                   .open = std::bind_front(&SenjutsuProfile::showSkill, this)})
{
    onClick(panelMC["btnClose"], &SenjutsuProfile::close);
    for (const Clip& page : {equipMC, treeMC})
        onClick(page["btnReset"], &SenjutsuProfile::openReset);
    onClick(treeMC["btnConvert"], [this] { showScreen<PointPacks>(clip, this->main, SenjutsuBoost); });
    onClick(treeMC["btnTraining"], [this] {
        saveBeads([&main = this->main] { main.loadExternalSwfPanel("MissionRoom"); }); // which leads into battle
    });

    coverHub();
    panelMC.hide();
    getSkills().orClose();
}

Screen::PendingCall SenjutsuProfile::getSkills()
{
    return ask("SenjutsuService.getSenjutsuSkills", asPlayer(), &SenjutsuProfile::onSkills);
}

void SenjutsuProfile::onSkills(const Value& reply)
{
    keepSageSkills(reply);
    const QString mode = Character.character_senjutsu;
    ofMode = Value::list();
    common = Value::list();
    for (const Value& skill : reply["data"])
        (!mode.isEmpty() && skill["type"] == mode ? ofMode : common).push(skill);
    showView();
}

// Who has a mode and none of its skills has nothing to equip yet, and is led to the tree.
void SenjutsuProfile::showView()
{
    const QString mode = Character.character_senjutsu;
    if (view == View::Equip && !mode.isEmpty() && ofMode.isEmpty()) {
        if (isBackFromTree)
            return destroy();
        view = View::Upgrade;
        returnsToEquip = true;
    }
    isBackFromTree = false;

    panelMC.show();
    panelMC["txtTitle"].setText(mode.isEmpty() ? "Sage" : SenjutsuInfo::displayName(mode).remove(" Mode"));
    equipMC.setVisible(view == View::Equip);
    treeMC.setVisible(view == View::Upgrade);
    view == View::Equip ? beads.show(ofMode, common) : showTree();
}

void SenjutsuProfile::showTree()
{
    const QString mode = Character.character_senjutsu;
    gotoLabel(treeMC["portrait"], mode, "other");
    treeMC["txtTreeName"].setText(SenjutsuInfo::getSenjutsuInfo(mode)["name"].toString());
    treeMC["txtTreeDesc"].setText(sageTreeDescription(mode));
    tree.show(sageTree(mode, ofMode));
}

void SenjutsuProfile::enterTreeFromBeads()
{
    view = View::Upgrade;
    returnsToEquip = true;
    showView();
}

void SenjutsuProfile::showSkill(const TreeSkill& skill)
{
    showScreen<UpgradeSheet>(clip, main, SenjutsuLvlUP, skill, [this] { getSkills().orClose(); });
}

void SenjutsuProfile::openReset()
{
    save.closeAndThen([&main = main] { main.loadExternalSwfPanel("ResetSenjutsu"); });
}

void SenjutsuProfile::close()
{
    if (!std::exchange(returnsToEquip, false))
        return leave();
    view = View::Equip;
    isBackFromTree = true;
    getSkills().afterFailure(&SenjutsuProfile::showView);
}

void SenjutsuProfile::leave()
{
    saveBeads([this] { save.finish(); });
}

void SenjutsuProfile::saveBeads(const Main::Action& then)
{
    const bool hasShownBeads = view == View::Equip || returnsToEquip;
    if (!hasShownBeads)
        return then();
    ask("SenjutsuService.equipSkill", asPlayer(beads.equipped()), keepEquippedSageSkills, then)
        .otherwise(&SenjutsuProfile::onSaveFailed);
}

void SenjutsuProfile::onSaveFailed(const Value& reply)
{
    if (AmfManager::isConnectionLost(reply) && save.offerToLeave())
        return;
    reportFailure(main, reply, failures);
}
