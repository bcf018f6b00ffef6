/*
 * Shows the character's three talents as trees and opens the upgrade sheet for a skill. The
 * learned levels come from the server; each reply that has them is also stored on the character as
 * text, then used to fill the pots. The first reply reveals the panel, a later one refills the pot
 * whose skill was upgraded, and leaving by the exit button asks once more.
 */
#include "features/talents/TalentPanel.h"

#include "Storage/Character.h"
#include "Storage/GameData.h"
#include "Storage/SkillLevels.h"
#include "app/kit/Badges.h"
#include "features/talents/Talents.h"

namespace {

// The order must match `talentPlaces` and `trees`, as one pot index is used for all three. The
// number is how many skills the pot's talent has.
constexpr struct {
    const char* art;
    int skills;
} talentPots[]{{"BloodlineMC", 6}, {"SecretMC_1", 3}, {"SecretMC_2", 3}};

// With every reply, so that the battle has the new levels by whichever way the screen is left.
void keepTalentSkills(const Value& reply)
{
    // A reply without the list leaves the stored text as it was.
    if (reply["data"].isNone())
        return;
    QStringList entries;
    for (const Value& skill : reply["data"])
        entries << skill["item_id"].toString() + ':' + skill["item_level"].toString();
    // The text has the form skill_1012:10,skill_1013:6, in the order of the reply.
    Character.character_talent_skills = entries.join(',');
}

QString learnedTalentTooltip(const TreeSkill& skill)
{
    // Name and description fall back to the skill's own where the level's record has none.
    const Value level = TalentSkillLevel.getTalentSkillLevels(skill.id, skill.level);
    return QString("%1\n(Level %2)\n\n%3")
        .arg(level["talent_skill_name"].orElse(skill.name).toString(), QString::number(skill.level),
             level["talent_skill_description"].orElse(skill.description).toString());
}

} // namespace

TalentPanel::TalentPanel(Main& main) : Screen(main, "TalentPanel")
{
    // Closes after the reply, with or without the list, so that the stored levels are renewed
    // first.
    onClick(panelMC["btnExit"], [this] { askForSkills([this](const Value&) { destroy(); }); });
    onClick(panelMC["btnConvertBP"], [this] { showScreen<PointPacks>(clip, this->main, TalentBoost); });
    onClick(panelMC["btnBPMission"], &TalentPanel::leaveFor, "MissionRoom");
    onClick(panelMC["btnReset"], &TalentPanel::leaveFor, "Panels.ResetTalent");
    for (const auto& pot : talentPots)
        onClick(panelMC[pot.art]["emptyMC.btnDiscover"], &TalentPanel::leaveFor, "Panels.TalentShop");

    // Stays hidden until the first reply has filled the pots.
    panelMC.hide();
    askForSkills(std::bind_front(&TalentPanel::onFirstSkills, this));
}

SkillTree::Setup TalentPanel::treeIn(int pot)
{
    return {.art = panelMC[talentPots[pot].art]["tree"],
            .tooltip = learnedTalentTooltip,
            .open = std::bind_front(&TalentPanel::showSkill, this, pot),
            .unlearned = "Lv: 0/10"};
}

// Whatever its status, a reply counts if it has the list; `then` gets none if it hasn't.
Screen::PendingCall TalentPanel::askForSkills(std::function<void(const Value&)> then)
{
    const auto onReply = scope.guard(Main::OnReply([then](const Value& reply) { then(reply["data"]); }));
    // Another status doesn't go by `apply`, so the skills are stored here before `then` gets the
    // list.
    const auto onOtherStatus = [onReply](const Value& reply) {
        keepTalentSkills(reply);
        onReply(reply);
        return true;
    };
    return {*this, Call{.request = {"TalentService.getTalentSkills", asPlayer()},
                        .apply = keepTalentSkills,
                        .onSuccess = onReply,
                        .onFailure = onOtherStatus}};
}

void TalentPanel::onFirstSkills(const Value& learned)
{
    if (learned.isNone()) {
        main.getNotice("Unable to get talent data");
        return destroy();
    }
    coverHub();
    panelMC.show();
    for (int pot = 0; pot < std::ssize(talentPots); ++pot)
        fillUP(pot, learned);
}

void TalentPanel::fillUP(int pot, const Value& learned)
{
    const Clip art = panelMC[talentPots[pot].art];
    // An empty place shows the undiscovered pot, and a count of 0 gives an empty tree, which hides
    // its art.
    const QString talent = *talentPlaces()[size_t(pot)];
    art["emptyMC"].setVisible(talent.isEmpty());
    art["titleTxt"].setText(TalentInfo.getTalentInfos(talent)["talent_name"].orElse("Nothing yet").toString());
    showTalent(main, art["logo"], talent);
    trees[pot].show(talentTree(talent, talent.isEmpty() ? 0 : talentPots[pot].skills, learned));
}

void TalentPanel::showSkill(int pot, const TreeSkill& skill)
{
    showScreen<UpgradeSheet>(clip, main, TalentLvlUP, skill, [this, pot] { reloadTalentInfo(pot); });
}

// Refills one pot from a fresh list, since a new level can also unlock the skills that hang from
// it. Without a list the panel closes.
void TalentPanel::reloadTalentInfo(int pot)
{
    askForSkills([this, pot](const Value& learned) {
        learned.isNone() ? destroy() : fillUP(pot, learned);
    }).withoutOverlay();
}

void TalentPanel::leaveFor(const QString& screen)
{
    main.loadPanel(screen);
    destroy();
}
