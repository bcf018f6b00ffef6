/*
 * Sells talents in two modes, extreme and secret. Starting a mode loads its stock into the paged
 * list; a new page marks what is owned and selects its first row, and selecting fills the tree and
 * the offer. What the character already has decides between the Discover button and words in its
 * place. A purchase stores the new talent and balances, then updates the marks.
 */
#include "features/talents/TalentShop.h"

#include "Storage/Character.h"
#include "Storage/GameData.h"
#include "Storage/Util.h"
#include "app/kit/Badges.h"
#include "features/talents/Talents.h"

namespace {

constexpr int talentsPerPage = 4, mostSkillsOfATalent = 10;
constexpr int specialJounin = 6, seniorSpecialJounin = 7;

QString talentWareTooltip(const TreeSkill& skill)
{
    return skill.name + "\n(Skill)\n" + skill.description;
}

void keepDiscoveredTalent(const QString& talent, const Value& reply)
{
    const auto places = talentPlaces();
    // `newt` counts from 1, so 2 fills the character's second talent. A number outside 1 to 3
    // fills no place, but the balances below are still taken over.
    if (const int place = reply["newt"].toInt(); place >= 1 && place <= std::ssize(places))
        *places[size_t(place - 1)] = talent;
    // The reply has the new totals, so they replace the old ones instead of being subtracted.
    Character.account_tokens = reply["tokens"].toInt64();
    Character.character_gold = reply["golds"].toString();
}

} // namespace

TalentShop::TalentShop(Main& main) : Screen(main, "TalentShop")
{
    onClick(clip["btnExit"], &TalentShop::destroy);
    onClick(clip["btnEnter"], [this] { showScreen<TalentsShow>(clip, this->main); });
    coverHub();
}

TalentsShow::TalentsShow(Main& main)
    : Screen(main, "TalentsShow"), tree(*this, {.art = panelMC["tree"], .tooltip = talentWareTooltip}),
      entries(*this, {.slots = numberedClips(panelMC, "entry_", talentsPerPage),
                      .controls = {.art = panelMC, .previous = "btnPrevPage", .next = "btnNextPage"},
                      .show = std::bind_front(&TalentsShow::showEntry, this),
                      .afterPage = [this] { onPage(); }})
{
    onClick(panelMC["btnClose"], &TalentsShow::destroy);
    onClick(panelMC["btnSecret"], &TalentsShow::startMode, true);
    onClick(panelMC["btnBloodline"], &TalentsShow::startMode, false);
    onClick(panelMC["btn_Headquarter"], [this] { this->main.loadExternalSwfPanel("Headquarter"); });
    onClick(offerMC["btnDiscover"], &TalentsShow::askToDiscover);
    // The rules follow the selection, because the words or button of the offer are not set by
    // `select`.
    entries.onRowClick("", [this](const PagedList::Row& row) {
        select(row.place);
        applyDiscoverRules();
    });
    reloadWith([this] {
        showOwned();
        applyDiscoverRules();
    });
    // Comes last, as it fills the list that the handlers above work on.
    startMode(false);
}

void TalentsShow::startMode(bool secret)
{
    isSecret = secret;
    const QString mode = isSecret ? "secret" : "extreme";
    panelMC["modeMC"].gotoAndStop(mode);
    // Goes over all ten skills and not just the visible ones, so that a bigger tree selected later
    // has the right frames too.
    for (const Clip& skill : numberedClips(panelMC["tree"], "skill_", mostSkillsOfATalent))
        skill["typeMC"].gotoAndStop(mode);
    panelMC["btnSecret"].setVisible(!isSecret);
    panelMC["btnBloodline"].setVisible(isSecret);
    offerMC["levelTxt"].setText(isSecret ? "Lv. 50 or Above" : "Lv. 40 or Above");
    // Runs before the list is shown, so that an offer set by `onPage` is not overwritten from
    // here.
    applyDiscoverRules();
    entries.show(GameData.get("talent_shop")[mode]);
}

void TalentsShow::showEntry(const PagedList::Row& row)
{
    // The stock's entry has the id, while the name and emblem come from the talent's own record.
    const Value info = TalentInfo.getTalentInfos(row.entry["id"].toString());
    showTalent(main, row.slot["logo"], row.entry["id"]);
    row.slot["nameTxt"].setText(info["talent_name"].toString());
    row.slot["emblem"].setVisible(info["is_emblem"].toBool());
}

void TalentsShow::onPage()
{
    showOwned();
    select(0);
    // At rank 7 exactly, an empty third place brings the Discover button back on each secret page.
    if (isSecret && Character.character_talent_3.isEmpty() && Character.rank() == seniorSpecialJounin)
        showOffer({});
}

void TalentsShow::showOwned()
{
    // Secret talents can fill the second and third places, extreme ones the first.
    const QStringList owned = isSecret ? QStringList{Character.character_talent_2, Character.character_talent_3}
                                       : QStringList{Character.character_talent_1};
    for (int place = 0; place < talentsPerPage; ++place)
        if (const PagedList::Row* row = entries.rowAt(place))
            row->slot["owned"].setVisible(owned.contains(row->entry["id"].toString()));
}

// A place without a row, as on an empty page, gives an empty id and a skill count of 0: the tree
// and the offer are hidden.
void TalentsShow::select(int place)
{
    const PagedList::Row* row = entries.rowAt(place);
    const Value ware = row ? row->entry : Value();
    selected = ware["id"].toString();
    entries.mark(place);
    // The count is held to the ten skills that the tree's art is prepared for.
    tree.show(talentTree(selected, std::min(ware["skill"].toInt(), mostSkillsOfATalent)));

    const Value info = TalentInfo.getTalentInfos(selected);
    offerMC.setVisible(row);
    offerMC["titleTxt"].setText(info["talent_name"].toString());
    offerMC["descTxt"].setText(info["talent_description"].toString());
    offerMC["goldTxt"].setText(Util::formatNumberWithDot(info["price_gold"].orElse(0)));
    offerMC["tokenTxt"].setText(Util::formatNumberWithDot(info["price_token"].orElse(0)));
    offerMC["emblem"].setVisible(info["is_emblem"].toBool());
}

// The Discover button, or these words in its place.
void TalentsShow::showOffer(const QString& instead)
{
    offerMC["btnDiscover"].setVisible(instead.isEmpty());
    offerMC["padTxt"].setText(instead);
}

// Looks at the character's places and not at the selected talent. Extreme is learned once the
// first place is filled, secret once the third is. With the second filled and the third empty,
// rank 5 gets the words about rank and rank 6 the button.
void TalentsShow::applyDiscoverRules()
{
    if (!(isSecret ? Character.character_talent_3 : Character.character_talent_1).isEmpty())
        showOffer("Learned");
    else if (isSecret && !Character.character_talent_2.isEmpty() && Character.rank() < specialJounin)
        showOffer("Must Sp.Jounin");
    else
        showOffer({});
}

void TalentsShow::askToDiscover()
{
    // Reads the prices back from the offer, so the question quotes just what the player sees.
    confirm("Are you sure want to use " + offerMC["goldTxt"].text() + " Gold and " + offerMC["tokenTxt"].text() +
                " Token to discover " + offerMC["titleTxt"].text(),
            &TalentsShow::discover);
}

void TalentsShow::discover()
{
    change("TalentService.discoverTalent", asPlayer(isSecret ? "Secret" : "Extreme", selected),
           std::bind_front(keepDiscoveredTalent, selected), [this] {
               main.giveMessage("You have successfully learned new talent!");
               showOwned();
               // Set directly and not by the rules, which after a first secret talent would offer
               // the button again to rank 6 or higher.
               showOffer("Learned");
           });
}
