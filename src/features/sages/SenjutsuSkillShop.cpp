#include "features/sages/SenjutsuSkillShop.h"

#include "Storage/Character.h"
#include "Storage/Lists.h"
#include "app/kit/Price.h"
#include "features/sages/Sages.h"

namespace {

constexpr int jarsOnTheCart = 15;

} // namespace

SenjutsuSkillShop::SenjutsuSkillShop(Main& main, Clip content)
    : Screen(main, std::move(content)), jars(*this, {.slots = numberedClips(clip, "jar_", jarsOnTheCart),
                                                     .controls = {clip},
                                                     .show =
                                                         [this](const PagedList::Row& row) {
                                                             showSale(row.slot, row.entry);
                                                             if (row.entry["id"] == chosen["id"])
                                                                 jars.mark(row.place);
                                                         },
                                                     .hidesIdleArrows = true})
{
    onClick(panelMC["btnClose"], &SenjutsuSkillShop::destroy);
    onClick(panelMC["btnPreview"], [this] { preview.open(chosen["id"].toString()); });
    onClick(panelMC["btnBuy"], &SenjutsuSkillShop::askToBuy);
    jars.onRowClick("", [this](const PagedList::Row& row) {
        jars.mark(row.place);
        chosen = row.entry;
        showChosen();
    });

    coverHub();
    clip.hide();
    reloadWith(&SenjutsuSkillShop::getData);
    getData();
}

void SenjutsuSkillShop::getData()
{
    ask("SenjutsuSkillShop.getData", asPlayer(), &SenjutsuSkillShop::onData).orUnavailable("Sage Skills", "skills");
}

void SenjutsuSkillShop::onData(const Value& reply)
{
    terms = reply;
    chosen = chosen.orElse(reply["skills"][0]);
    clip.show();
    jars.show(reply["skills"], jars.page());
    showChosen();
}

// One that came with a sage mode, as they used to, is still small: it isn't what the pedlar sells.
bool SenjutsuSkillShop::isOwned(const Value& ware) const
{
    return lists::numberOf(Character.character_senjutsu_skills, ware["id"].toString()) >= terms["skill_level"].toInt();
}

void SenjutsuSkillShop::showSale(const Clip& jar, const Value& ware)
{
    icons.loadIconSWF("skills", ware["id"].toString(), jar["iconHolder"]);
    jar["sale"].gotoAndStop(isOwned(ware) ? "owned" : "price");
    jar.find("sale.txt").setText(ware["tokens"].toString());
}

void SenjutsuSkillShop::showChosen()
{
    const int level = terms["skill_level"].toInt();
    const SkillFigures figures = sageFiguresAt({.id = chosen["id"].toString()}, level);
    showSale(panelMC["jar"], chosen);
    panelMC["txtName"].setText(figures.name);
    panelMC["txtDesc"].setText(figures.description);
    panelMC["txtLevel"].setText(level);
    panelMC["txtCost"].setText(figures.cost);
    panelMC["txtDamage"].setText(figures.damage);
    panelMC["txtCooldown"].setText(figures.cooldown);

    const bool isOpen = Character.level() >= terms["level"].toInt();
    panelMC["btnBuy"].setVisible(isOpen && !isOwned(chosen));
    panelMC["txtState"].setText(isOwned(chosen) ? "It is yours"
                                : isOpen        ? ""
                                                : "From level " + terms["level"].toString());
}

void SenjutsuSkillShop::askToBuy()
{
    const QString name = panelMC["txtName"].text();
    confirm("Do you want to buy " + name + " for " + chosen["tokens"].toString() + " tokens?", &SenjutsuSkillShop::buy);
}

void SenjutsuSkillShop::buy()
{
    const auto keepSkills = [](const Value& reply) {
        Character.character_senjutsu_skills = reply["senjutsu_skills"].toString();
    };
    change("SenjutsuSkillShop.buy", asPlayer(chosen["id"]), paying({"token", chosen["tokens"].toInt64()}, keepSkills),
           [this] {
               jars.refresh();
               showChosen();
           });
}
