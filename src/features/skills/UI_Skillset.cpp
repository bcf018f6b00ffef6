#include "features/skills/UI_Skillset.h"

#include "Storage/Character.h"
#include "Storage/Lists.h"
#include "app/kit/Price.h"
#include "net/AmfManager.h"

namespace {

constexpr int mostSkillPresets = 4;

Main::OnReply equippingSkills(const QString& set)
{
    return [set](const Value&) { Character.character_skill_set = Character.character_equipped_skills = set; };
}

} // namespace

UI_Skillset::UI_Skillset(Main& main) : SkillPicker(main, "UI_Skillset", Character.character_skill_set, {})
{
    onClick(clip["btn_close"], &UI_Skillset::closePanel);
    onClick(clip["btn_save"], &UI_Skillset::savePreset);
    onClick(clip["btn_add_preset"], &UI_Skillset::buyConfirmation);
    onClick(clip["btn_help"], &UI_Skillset::showHelp);
    for (int index = 0; index < mostSkillPresets; ++index)
        onClick(presetButton(index), &UI_Skillset::changePreset, index);
    clip["btn_save"].hide();
    showPresets({});
    reloadWith(&UI_Skillset::getSkillSets);
    getSkillSets();
}

void UI_Skillset::closePanel()
{
    if (equippedSkill().isEmpty())
        return main.getNotice(emptySetNotice);
    ask("CharacterService.equipSkillSet", asPlayer(equippedSkill()), equippingSkills(equippedSkill()), [this] {
        save.finish();
    }).otherwise(&UI_Skillset::onEquipFailed);
}

void UI_Skillset::onEquipFailed(const Value& reply)
{
    if (AmfManager::isConnectionLost(reply) && save.offerToLeave())
        return;
    reportFailure(main, reply, {.refusal = FailureStyle::Notice, .unknown = emptySetNotice});
    if (!isRefusal(reply))
        leaveUnsaved();
}

// A preset that was only picked isn't in force on the server.
void UI_Skillset::leaveUnsaved()
{
    Character.character_skill_set = Character.character_equipped_skills;
    destroy();
}

void UI_Skillset::getSkillSets()
{
    ask("CharacterService.getSkillSets", asPlayer(), &UI_Skillset::getSkillSetsResponse)
        .withoutOverlay()
        .otherwise(&UI_Skillset::getSkillSetsResponse);
}

void UI_Skillset::getSkillSetsResponse(const Value& reply)
{
    showPresets(reply["skillsets"]);
    if (!skillPreset.isList())
        return main.showMessage("Your presets couldn't be loaded.");
    if (selectedPreset >= 0)
        return;
    for (int index = 0; index < mostSkillPresets; ++index)
        showChosenGlow(presetButton(index), skillPreset[index]["skills"] == Character.character_skill_set);
}

// The button that adds a preset stands where that preset will.
void UI_Skillset::showPresets(const Value& presets)
{
    skillPreset = presets;
    for (int index = 0; index < mostSkillPresets; ++index)
        presetButton(index).setVisible(index < presets.size());
    clip["btn_help"].setVisible(!presets.isEmpty());
    const Clip add = clip["btn_add_preset"];
    add.setVisible(presets.isList() && presets.size() < mostSkillPresets);
    if (add.isVisible())
        add.setX(presetButton(presets.size()).x());
}

void UI_Skillset::changePreset(int index)
{
    selectedPreset = index;
    for (int each = 0; each < mostSkillPresets; ++each)
        showChosenGlow(presetButton(each), each == index);
    clip["btn_save"].show();
    Character.character_skill_set = skillPreset[index]["skills"].toString();
    showSet(lists::split(Character.character_skill_set));
}

void UI_Skillset::savePreset()
{
    ask("CharacterService.saveSkillSet", asPlayer(skillPreset[selectedPreset]["id"], equippedSkill()),
        equippingSkills(equippedSkill()), &UI_Skillset::savePresetResponse)
        .otherwise([this](const Value& reply) {
            if (!reply["result"].isNone())
                return main.showMessage(reply["result"].toString());
            main.getError(reply["error"].toString());
            leaveUnsaved();
        });
}

void UI_Skillset::savePresetResponse(const Value& reply)
{
    showPresets(reply["skillsets"]);
    main.showMessage("Preset has been saved");
}

void UI_Skillset::buyConfirmation()
{
    const int cost = skillPreset.isEmpty() ? 0 : Character.isPremium() ? 200 : 600;
    confirm(QString("Are you sure want to unlock new preset for %1 token?").arg(cost), &UI_Skillset::buyPreset, cost);
}

void UI_Skillset::buyPreset(int cost)
{
    change("CharacterService.createSkillSet", asPlayer(), paying({"token", cost}), &UI_Skillset::buyPresetResponse)
        .otherwise([this](const Value& reply) {
            if (const QString words = reply["result"].toString(); !words.isEmpty())
                main.getNotice(words);
        });
}

void UI_Skillset::buyPresetResponse(const Value& reply)
{
    main.showMessage("Slot successfully bought");
    showPresets(reply["skillsets"]);
}

void UI_Skillset::showHelp()
{
    main.getNotice("You must select your preset first before editing skill preset and press Save Skill Button after "
                   "editing skills, otherwise it won't be saved to your preset.");
}
