#include "features/clan/ClanBattleResults.h"

#include "Storage/Character.h"
#include "app/kit/BattleRewards.h"
#include "features/clan/ClanScreen.h"

void bookClanAttack(const Value& result)
{
    const qint64 won = result["prestige"].toInt64();
    ClanState.clan_data.set("reputation", result["reputation"]);
    ClanState.clan_char_data.set("prestige", ClanState.clan_char_data["prestige"].toInt64() + won);
    Character.addPrestige(won);
}

ClanBattleResults::ClanBattleResults(Main& main, const Value& result, bool liesOnHub)
    : GroupScreen(main, "ClanBattleResults")
{
    onClick(clip["okBtn"], [this, liesOnHub] { liesOnHub ? destroy() : onOk(); });
    clip.gotoAndStop(result.has("finished") ? "surrendered" : "beaten");
    clip["winClanTxt"].setText(ClanState.clan_data["name"].toString());
    clip["winRepTxt"].setText(result["gain"].toString());
    clip["winTotalRepTxt"].setText(result["reputation"].toString());
    clip["loseClanTxt"].setText(result["opponent_name"].toString());
    clip["loseRepTxt"].setText("-");
    clip["loseTotalRepTxt"].setText(qRound64(result["opponent_reputation"].toNumber()));
    clip["prestigeTxt"].setText(u'+' + QString::number(result["prestige"].toInt64()));
}

void ClanBattleResults::onOk()
{
    offClick(clip["okBtn"]);
    ask(Clan.getClanData(), keepClanRecords, &ClanBattleResults::onClanData)
        .otherwise(&ClanBattleResults::onNoClanData);
}

void ClanBattleResults::onClanData()
{
    leave();
    main.loadPanel("Panels.ClanVillage");
    main.refreshHud();
}

// The creation screen needs the log-in, which the clan village takes along when it closes.
void ClanBattleResults::onNoClanData(const Value& refusal)
{
    const bool hasNoClan = refusal["code"].toInt() == 404;
    leave();
    Clan.delayDestroy(hasNoClan);
    leaveClanVillage(main);
    Clan.destroy();
    Clan.delayDestroy(false);
    if (hasNoClan)
        main.loadPanel("Panels.ClanCreate");
    else
        reportFailure(main, refusal, noWordOfClan);
}

void ClanBattleResults::leave()
{
    destroy();
    if (main.combat)
        putBattleAway(main);
}
