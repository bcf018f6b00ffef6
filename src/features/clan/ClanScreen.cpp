#include "features/clan/ClanScreen.h"

#include "Storage/Character.h"

namespace {

bool holdsClanPost(const char* field)
{
    return ClanState.clan_data[field].toInt() == Character.char_id.toInt();
}

} // namespace

void keepClanRecords(const Value& answer)
{
    const Value clan = answer["clan"];
    ClanState.clan_data = clan;
    ClanState.clan_char_data = answer["char"];
    belongTo(clan);
}

void belongTo(const Value& clan)
{
    const int id = clan["id"].toInt();
    if (clan.has("banner") || id != Character.clan_id)
        Character.clan_banner = clan["banner"].toString();
    Character.clan_id = id;
    Character.clan_name = clan["name"].toString();
}

bool isClanMaster()
{
    return holdsClanPost("master_id");
}

bool leadsClan()
{
    return isClanMaster() || holdsClanPost("elder_id");
}

void leaveClanVillage(Main& main)
{
    main.removeLoadedPanel("Panels.ClanVillage");
    main.removeAllChildsFromLoader();
    main.loadPanel("Panels.Village");
    main.loadPanel("Panels.HUD");
    main.refreshHud();
}

void turnOut(Main& main, const Value& refusal)
{
    if (refusal["code"] == 404)
        belongTo({});
    leaveClanVillage(main);
    reportFailure(main, refusal, {.refusal = FailureStyle::Notice});
}

QString outOf(const Value& amount, const Value& most)
{
    return amount.toString() + " / " + most.toString();
}

void showClanStamina(const Clip& art)
{
    const Value member = ClanState.clan_char_data;
    const double most = std::max(1.0, member["max_stamina"].toNumber());
    art["txt_stamina"].setText(outOf(member["stamina"], member["max_stamina"]));
    art["stamBar"].setScaleX(std::clamp(member["stamina"].toNumber() / most, 0.0, 1.0));
}

ClanScreen::ClanScreen(Main& main, const QString& className) : GroupScreen(main, className)
{
    // Without records nobody knows what a popup's offer costs by now, so it closes.
    reloadWith([this] { refreshData({}, true, [this] { destroy(); }); });
}

void ClanScreen::refreshData(Main::Action then, bool behindOverlay, Main::Action withoutRecords)
{
    const auto onRecords = [then] {
        if (then)
            then();
    };
    const auto onRefusal = [this](const Value& refusal) {
        refusal["code"] == 404 ? turnOut(main, refusal) : reportFailure(main, refusal, failures);
    };
    PendingCall asking = ask(Clan.getClanData(), keepClanRecords, onRecords);
    asking.ifRefused(onRefusal);
    if (withoutRecords)
        asking.afterFailure(withoutRecords);
    if (!behindOverlay)
        asking.withoutOverlay();
}
