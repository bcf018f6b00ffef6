#include "Storage/Character.h"
#include "app/kit/Chooser.h"
#include "features/sages/Sages.h"
#include "features/sages/SenjutsuProfile.h"
#include "features/sages/SenjutsuShop.h"
#include "features/sages/SenjutsuSkillShop.h"

namespace {

// The sage screen once more, opening on its tree.
constexpr auto sageTreePanel = "SenjutsuTree";

void openSageTree(Main& main)
{
    main.loadExternalSwfPanel(sageTreePanel, "SenjutsuProfile");
}

Registry::Steps asBitternIn(const QString& screen, const QStringList& buttons)
{
    return [=](Tour& tour) {
        tour.enterVillageAs("Bittern");
        tour.open(screen);
        tour.wait(1000);
        for (const QString& button : buttons)
            tour.click(button);
    };
}

// The tree of a mode whose first five skills have been trained.
Registry::Steps onHalfGrownTree(const QString& mode, QStringList buttons)
{
    buttons.prepend("btn_upgrade");
    return [=](Tour& tour) {
        tour.enterVillageAs("Bittern");
        Character.character_senjutsu = mode;
        Value learned = Value::list();
        for (const int level : {10, 6, 5, 3, 1})
            learned.push(
                Value::record({{"id", sageTree(mode)[size_t(learned.size())].id}, {"level", level}, {"type", mode}}));
        tour.answer("SenjutsuService.getSenjutsuSkills",
                    Value::record({{"status", 1}, {"ss", 375}, {"data", learned}}));
        tour.open("Popups.Scroll_Senjutsu");
        for (const QString& button : buttons)
            tour.click(button);
    };
}

void addSageSkills(Registry& registry)
{
    const QString name = "SenjutsuProfile";
    registry.add<SenjutsuProfile>(name);
    registry.view(name + "-own",
                  asBitternIn(name, {"panelMC.equipMC.btnClearSkill_1", "panelMC.equipMC.learnedSenjutsu_2"}));
    registry.view(name + "-common", asBitternIn(name, {"panelMC.equipMC.tagOther"}));

    const auto makeTree = [](Main& main, const Clip& content, const Value&) {
        return makeScreen<SenjutsuProfile>(main, content, SenjutsuProfile::View::Upgrade);
    };
    const QString tree = sageTreePanel;
    registry.add(tree, {.make = makeTree, .isExternal = true});
    registry.view(tree, [](Tour& tour) {
        asBitternIn("Popups.Scroll_Senjutsu", {"btn_upgrade"})(tour);
        tour.hover("panelMC.treeMC.tree.skill_6");
    });
    registry.view(tree + "-snake", onHalfGrownTree("snake", {}));
    registry.view(tree + "-sheet", onHalfGrownTree("fire", {"panelMC.treeMC.tree.skill_3.addBtn"}));
    registry.view(tree + "-packs", onHalfGrownTree("toad", {"panelMC.treeMC.btnConvert", "panelMC.p2"}));
}

void addSageShop(Registry& registry)
{
    const QString name = "SenjutsuShop";
    registry.add<SenjutsuShop>(name);
    registry.view(name, asBitternIn(name, {}));
    registry.view(name + "-stones", asBitternIn(name, {"introMC.btnEnter"}));
    registry.view(name + "-other-mode", asBitternIn(name, {"introMC.btnEnter", "pickerMC.stone_1"}));
    registry.view(name + "-offer",
                  pressed(name, {"introMC.btnEnter", "pickerMC.btn_next", "pickerMC.btn_next", "pickerMC.stone_1"}));
}

void addSkillShop(Registry& registry)
{
    const QString name = "SenjutsuSkillShop";
    registry.add<SenjutsuSkillShop>(name);
    registry.view(name, asBitternIn(name, {"jar_12"}));
    registry.view(name + "-owned", asBitternIn(name, {"jar_6"}));
    registry.view(name + "-second-page", asBitternIn(name, {"btn_next", "jar_9", "panelMC.btnBuy"}));
    registry.view(name + "-preview", asBitternIn(name, {"jar_3", "panelMC.btnPreview"}));
    registry.view(name + "-too-young", pressed(name, {}));
}

void addSageChooser(Registry& registry)
{
    Chooser::add(registry, "Scroll_Senjutsu",
                 {{"btn_SenjutsuShop", "SenjutsuShop"},
                  {"btn_SenjutsuSkillShop", "SenjutsuSkillShop"},
                  {"btn_equip", "SenjutsuProfile"},
                  {.button = "btn_upgrade",
                   .isOpen = [] { return !Character.character_senjutsu.isEmpty(); },
                   .lock = "upgradeLock",
                   .enter = openSageTree}});
}

const Screens sageScreens{addSageSkills, addSageShop, addSkillShop, addSageChooser};

} // namespace
