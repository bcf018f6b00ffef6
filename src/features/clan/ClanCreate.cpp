#include "features/clan/ClanCreate.h"

#include "Storage/Character.h"
#include "app/kit/Price.h"
#include "features/clan/ClanScreen.h"
#include "net/AmfManager.h"

ClanCreate::ClanCreate(Main& main) : GroupScreen(main, "ClanCreate")
{
    onClick(clip["btn_close"], &ClanCreate::destroy);
    onClick(clip["btn_create"], [this] { confirm("Are you sure want to create clan?", &ClanCreate::onCreate); });
    onClick(clip["btn_clan_list"], &ClanCreate::openList);
    onClick(clip["btn_ClanShop"], [&main] { main.loadPanel("Panels.ClanShop"); });

    // Whoever has founded none after all stays here.
    reloadWith([this] { getClanData().ifRefused([] {}); });

    const QString gender = Value(Character.character_gender).toString();
    const QStringList clan_rews{"wpn_400", "back_100", "hair_78_" + gender, "set_300_" + gender, "skill_01"};
    for (int place = 0; place < clan_rews.size(); ++place)
        icons.loadItemIcon(clip.numbered("iconMc", place)["iconHolder"], clan_rews[place], "icon");
}

void ClanCreate::onCreate()
{
    const QString name = clip["clan_name"].text();
    if (name.isEmpty())
        return main.getNotice("Clan name should not be empty!");
    change(Clan.createClan(name), paying({"token", 1000}), &ClanCreate::enterClan);
}

void ClanCreate::enterClan()
{
    getClanData().otherwise([this](const Value& reply) {
        reportFailure(main, reply, noWordOfClan);
        if (AmfManager::isConnectionLost(reply))
            destroy();
    });
}

Screen::PendingCall ClanCreate::getClanData()
{
    const auto enter = [this] {
        destroy();
        main.loadPanel("Panels.ClanVillage");
    };
    return ask(Clan.getClanData(), keepClanRecords, enter);
}

void ClanCreate::openList()
{
    main.loadPanel("Panels.ClanRequest");
    destroy();
}
