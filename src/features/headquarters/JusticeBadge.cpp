/*
 * Sells the offers of the game data for badges. The count of badges owned comes from the server:
 * the offers are drawn once without it, again when getEventData answers, and again after each
 * exchange. An exchange passes through a question first, and onFailure serves both requests.
 */
#include "features/headquarters/JusticeBadge.h"

#include "Storage/Character.h"
#include "Storage/GameData.h"
#include "Storage/StatManager.h"
#include "Storage/Util.h"
#include "app/kit/Grants.h"
#include "app/kit/Price.h"

namespace {

const QString MATERIAL_BADGE = "material_2110";
constexpr int badgeOffers = 4;

// Experience is given as a percentage of what the player's level asks.
QString describeBadgeOffer(const Value& offer)
{
    // An id is a kind and an amount around the first underscore: `gold_50000` reads as 50000 gold.
    // For `xp_25` at a level that asks 8000, it is 8000 * 25 / 100 = 2000; the product comes first
    // because 25 / 100 alone is 0 in whole numbers.
    const QString id = offer["id"].toString(), kind = id.section(u'_', 0, 0);
    const qint64 amount = id.section(u'_', 1).toLongLong();
    if (kind == u"xp")
        return "+" + Util::formatNumberWithDot(StatManager.calculate_xp(Character.level()) * amount / 100) + " XP";
    return Util::formatNumberWithDot(amount) + " " + (kind == u"gold" ? "Gold" : kind.toUpper());
}

bool isRefusalInWords(const Value& reply)
{
    return isRefusal(reply) && reply.has("result");
}

// Books what the reply grants, not what the offer on the screen promised.
void grantBadgeReward(const Value& reply)
{
    Character.addRewards(reply["rewards"]);
    takeExperience(reply);
}

} // namespace

JusticeBadge::JusticeBadge(Main& main, Clip content)
    : Screen(main, std::move(content)), panelMC(clip["panelMC"]), rewards(GameData.get("justice_badge")["rewards"])
{
    onClick(panelMC["btn_close"], &JusticeBadge::destroy);
    // Nothing is known to be owned yet, so any offer that asks for a badge starts out disabled.
    showOffers();
    reloadWith(&JusticeBadge::getEventData);
    getEventData();
}

void JusticeBadge::getEventData()
{
    ask("JusticeBadgeEvent2024.getEventData", asPlayer(), &JusticeBadge::onEventData)
        .otherwise(&JusticeBadge::onFailure)
        .orClose();
}

void JusticeBadge::onFailure(const Value& reply)
{
    if (isRefusalInWords(reply))
        main.showMessage(reply["result"].toString());
    else
        main.getError(reply["error"].toString());
}

void JusticeBadge::onEventData(const Value& reply)
{
    ownedMaterial = reply["materials"].toInt();
    panelMC["endTxt"].setText(reply["end"].toString());
    showOffers();
}

void JusticeBadge::showOffers()
{
    panelMC["ownedTxt"].setText("x" + QString::number(ownedMaterial));
    // Stops at the shorter of the two: with three offers the fourth button is left as it is, and a
    // fifth offer isn't drawn.
    for (int index = 0; index < std::min(rewards.size(), badgeOffers); ++index) {
        const Value offer = rewards[index];
        const Clip button = panelMC.numbered("exchangeBtn_", index);
        panelMC.numbered("priceTxt_", index).setText("x" + offer["requirement"].toString());
        panelMC.numbered("rewardTxt_", index).setText(describeBadgeOffer(offer));
        // Owning exactly the requirement is enough. The buttons are set anew at each drawing, so
        // one may go either way as the count changes.
        if (ownedMaterial >= offer["requirement"].toInt())
            initButton(button, &JusticeBadge::askToExchange, "Exchange", index);
        else
            initButtonDisable(button, "Exchange");
    }
}

void JusticeBadge::askToExchange(int index)
{
    const int requirement = rewards[index]["requirement"].toInt();
    confirm(QString("Are you sure that you want to exchange %1 for %2 Justice Badge?")
                .arg(describeBadgeOffer(rewards[index]))
                .arg(requirement),
            &JusticeBadge::exchange, requirement);
}

// The requirement is both the price and the only thing that tells the server which offer is meant,
// so no two offers should share one.
void JusticeBadge::exchange(int requirement)
{
    change("JusticeBadgeEvent2024.exchange", asPlayer(requirement),
           paying({MATERIAL_BADGE, requirement}, grantBadgeReward), &JusticeBadge::onExchanged)
        .otherwise(&JusticeBadge::onFailure);
}

void JusticeBadge::onExchanged(const Value& reply)
{
    // The new count must be in place before the offers are drawn, or the buttons would still go by
    // the old one.
    ownedMaterial = reply["materials"].toInt();
    showOffers();
    showGranted(main, reply, reply["rewards"]);
}
