#include "features/sages/SenjutsuShop.h"

#include "Storage/Character.h"
#include "Storage/SenjutsuInfo.h"
#include "Storage/Util.h"
#include "app/kit/Price.h"
#include "features/sages/Sages.h"

namespace {

constexpr int PICKER_PER_PAGE = 3;
const QStringList sageModesOnSale{"toad", "snake", "slug", "shark", "monkey", "wood", "kyubi", "fire"};

Price priceOfSageMode(const QString& type)
{
    const Value info = SenjutsuInfo::getSenjutsuInfo(type);
    return info["token"].toInt() == 0 ? Price{"gold", info["gold"].toInt()} : Price{"token", info["token"].toInt()};
}

QString sagePriceText(const Price& price)
{
    return Util::formatNumberWithComma(price.amount) + (price.currency == "gold" ? " Gold" : " Tokens");
}

// A server that gives skills along with the mode lists them, so that the passive ones count at once.
void keepSageMode(const Value& reply)
{
    Character.character_senjutsu = reply["type"].toString();
    Character.character_senjutsu_skills =
        reply["senjutsu_skills"].orElse(Character.character_senjutsu_skills).toString();
}

} // namespace

SenjutsuShop::SenjutsuShop(Main& main, Clip content)
    : Screen(main, std::move(content)), tree(*this, {.art = typeMC["tree"], .tooltip = sageSkillTooltip}),
      stones(*this, {.slots = numberedClips(pickerMC, "stone_", PICKER_PER_PAGE),
                     .controls = {pickerMC},
                     .show = std::bind_front(&SenjutsuShop::showStone, this),
                     .hidesIdleArrows = true})
{
    for (const Clip& page : {introMC, pickerMC})
        onClick(page["btnClose"], &SenjutsuShop::destroy);
    onClick(introMC["btnEnter"], &SenjutsuShop::showPicker);
    stones.onRowClick("", [this](const PagedList::Row& row) { showType(row.entry.toString()); });
    onClick(typeMC["btnClose"], &SenjutsuShop::showPicker);
    onClick(typeMC["btnLearn"], &SenjutsuShop::askToLearn);
    onClick(typeMC["getMoreBtn2"], [this] { this->main.loadExternalSwfPanel("Headquarter"); });
    onClick(typeMC["btnReset"], [this] { this->main.loadExternalSwfPanel("ResetSenjutsu"); });

    coverHub();
    clip["mist"].setPointerEnabled(false);
    showPage(introMC);
}

void SenjutsuShop::showPage(const Clip& page)
{
    for (const Clip& each : {introMC, pickerMC, typeMC})
        each.setVisible(each == page);
}

void SenjutsuShop::showPicker()
{
    showPage(pickerMC);
    stones.show(sageModesOnSale);
}

void SenjutsuShop::showStone(const PagedList::Row& row)
{
    const QString type = row.entry.toString();
    row.slot["portrait"].gotoAndStop(type);
    row.slot["txt"].setText(SenjutsuInfo::displayName(type));
    row.slot["learned"].setVisible(type == Character.character_senjutsu);
}

void SenjutsuShop::showType(const QString& type)
{
    if (!SenjutsuInfo::released(type))
        return main.showMessage("Coming Soon!");
    selected = type;
    const Value info = SenjutsuInfo::getSenjutsuInfo(type);
    showPage(typeMC);
    typeMC["portrait"].gotoAndStop(type);
    typeMC["txtTitle"].setText(SenjutsuInfo::displayName(type));
    typeMC["txtTypeName"].setText(info["name"].toString());
    typeMC["txtTypeDesc"].setText(info["description"].toString());
    typeMC["txtPrice"].setText(sagePriceText(priceOfSageMode(type)));
    tree.show(sageTree(type));
    showWhetherLearned();
}

void SenjutsuShop::showWhetherLearned()
{
    const QString own = Character.character_senjutsu;
    typeMC["btnLearn"].setVisible(own.isEmpty());
    typeMC["txtLearnedDesc"].setVisible(!own.isEmpty());
    typeMC["txtLearnedDesc"].setText(own == selected ? "Learned" : "Reset your Sage Mode to learn this one");
}

void SenjutsuShop::askToLearn()
{
    confirm("Are you sure you want to use " + sagePriceText(priceOfSageMode(selected)) + " to learn " +
                SenjutsuInfo::displayName(selected) + "? You can only learn 1 Sage Mode at a time.",
            &SenjutsuShop::learn);
}

void SenjutsuShop::learn()
{
    change("SenjutsuService.discoverSenjutsu", asPlayer(selected), paying(priceOfSageMode(selected), keepSageMode),
           [this](const Value& reply) { main.showMessage(reply["result"].toString()); });
}
