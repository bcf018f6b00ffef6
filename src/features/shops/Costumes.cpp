/*
 * Shows a paged overview of costumes and, for each, a panel that sells it as one package.
 * ExoticPackage turns pages and opens the panel that belongs to a button. CostumePanel draws
 * itself empty, asks the server for the packages and picks its own by key, then draws again with
 * name, price and items. A purchase pays in tokens, grants the rewards and redraws the panel.
 */
#include "features/shops/Costumes.h"

#include "Storage/Character.h"
#include "app/kit/Grants.h"
#include "app/kit/ItemTexts.h"
#include "app/kit/Price.h"
#include "app/kit/QuietClicks.h"
#include "app/kit/RewardSlot.h"

namespace {

// Tells a refusal with a text in result from other failures, whose text is looked for in error.
bool isExplainedRefusal(const Value& reply)
{
    return isRefusal(reply) && !reply["result"].isNone();
}

} // namespace

ExoticPackage::ExoticPackage(Main& main, Clip content) : Screen(main, std::move(content))
{
    quietClicksWithin(clip);
    onClick(panelMC["btnClose"], &ExoticPackage::destroy);
    onClick(panelMC["pageMC.btn_prev"], &ExoticPackage::changePage, -1);
    onClick(panelMC["pageMC.btn_next"], &ExoticPackage::changePage, 1);
    changePage(0);
}

// A page is a frame, with buttons of its own.
void ExoticPackage::changePage(int step)
{
    constexpr int perPage = 5;
    exoticMC.gotoAndStop(exoticMC.currentFrame() + step);
    // Read back from the clip, so that number and buttons follow the frame it really stands on.
    // Buttons are numbered on across pages: place 3 on page 2 is costume (2 - 1) * 5 + 3 = 8.
    const int page = exoticMC.currentFrame();
    panelMC["pageMC.txt_page"].setText(QString("%1/%2").arg(page).arg(exoticMC.totalFrames()));
    for (int place = 0; place < perPage; ++place)
        onClick(exoticMC["content"].numbered("btn_", place), &ExoticPackage::openPanel, (page - 1) * perPage + place);
}

void ExoticPackage::openPanel(int index)
{
    // The last page may have more buttons than there are costumes left; those do nothing.
    if (index < int(std::size(costumes)))
        main.loadExternalSwfPanel(costumes[index].panel);
}

CostumePanel::CostumePanel(Main& main, Clip content, QString key)
    : Screen(main, std::move(content)), key(std::move(key))
{
    onClick(panelMC["btnClose"], &CostumePanel::destroy);
    onClick(panelMC["tokenMC.tokenBuy"], &CostumePanel::showConfirmation);
    reloadWith(&CostumePanel::showCostume);
    // Nothing has arrived yet, so this draws no items and hides the buy button until there is a
    // price to pay.
    showCostume();
    ask("ExoticPackage.get", asPlayer(), &CostumePanel::getDataResponse)
        .otherwise(&CostumePanel::onGetFailed)
        .orClose();
}

void CostumePanel::getDataResponse(const Value& reply)
{
    // A key that the server doesn't list gives no record, and the panel closes after saying so.
    costumeData = reply["packages"][key];
    if (costumeData.isRecord())
        return showCostume();
    main.showMessage("This costume isn't in stock.");
    destroy();
}

void CostumePanel::onGetFailed(const Value& reply)
{
    if (isExplainedRefusal(reply))
        main.showMessage(reply["result"].toString());
    else
        main.getError(reply["error"].toString());
}

void CostumePanel::showCostume()
{
    constexpr int slotCount = 6;
    panelMC["titleTxt"].setText(costumeData["name"].toString());
    panelMC["tokenMC"].setVisible(costumeData.isRecord());
    panelMC["tokenMC.tokenTxt"].setText(costumeData["price"].toInt64());
    // There are six icons, so of eight items the first six are shown and tried on; the question
    // before buying still looks at all of them.
    const QStringList items = Character.fillRewards(costumeData["items"].toStringList()).mid(0, slotCount);
    for (int index = 0; index < items.size(); ++index) {
        showReward(icons, panelMC.numbered("icon_", index), items[index]);
        figure.tryOn(items[index]);
    }
}

void CostumePanel::showConfirmation()
{
    confirm("Confirm buying " + costumeData["name"].toString() + " for " + costumeData["price"].toString() +
                " Token(s) ?" + whenUsable(costumeData["items"]),
            &CostumePanel::buyPackage);
}

void CostumePanel::buyPackage()
{
    change("ExoticPackage.buy", asPlayer(key), paying({"token", costumeData["price"].toInt64()}, grantRewards),
           &CostumePanel::buyResponse)
        .otherwise(&CostumePanel::onBuyFailed);
}

void CostumePanel::buyResponse(const Value& reply)
{
    main.giveReward(Main::Gift::Got, reply["rewards"], "anniversary");
    showCostume();
}

void CostumePanel::onBuyFailed(const Value& reply)
{
    // If neither text is there, the general message for an unknown failure stands in.
    main.showMessage(reply[isExplainedRefusal(reply) ? "result" : "error"].orElse(failures.unknown).toString());
}
