/*
 * Runs the screen on which two pets are combined into a new one, with an optional paid boost to
 * the rate. getData resets the choices and asks for the boost state, and its reply connects the
 * buttons. Each side then fetches the pets and opens the parent list, whose choice lands in
 * parents through choose(). showChoices derives the baskets, the gold price and the combine button
 * from parents, so it must run after every change to them. The combination is confirmed, sent, and
 * ends in a success or a failure popup, whose OK button clears everything.
 */
#include "features/pets/PetCombination.h"

#include "Storage/Character.h"
#include "Storage/PetInfo.h"
#include "app/kit/Price.h"
#include "features/pets/DragonHuntReward.h"
#include "features/pets/PetService.h"

PetCombination::PetCombination(Main& main, Clip content)
    : Screen(main, std::move(content)), panelMC(clip["panelMC"]), popupFailed(panelMC["popupCombineFailed"]),
      popupSuccess(panelMC["popupCombineSuccess"]),
      money(*this, {{"gold", panelMC["goldTxt"]}, {"token", panelMC["tokenTxt"], panelMC["getMoreBtn"]}}),
      parentList(*this, panelMC["popupSelectPet"])
{
    onClick(panelMC["btnClose"], &PetCombination::destroy);
    onClick(popupFailed["btnOk"], &PetCombination::clearCombine);
    onClick(popupSuccess["btnOk"], &PetCombination::clearCombine);
    panelMC["txt_required_token"].setText(BOOST_PRICE);
    reloadWith(&PetCombination::getData);
    getData();
}

void PetCombination::getData()
{
    clearCombine();
    ask("PetCombination.getData", asPlayer(), &PetCombination::onGetEventData);
}

void PetCombination::onGetEventData(const Value& reply)
{
    // These buttons get their handlers only once the first reply has come, so they do nothing
    // before the boost state is known.
    for (const int side : {0, 1})
        onClick(panelMC.numbered("btn_change_icon", side), &PetCombination::getPetList, side);
    onClick(panelMC["combine_btn_mc"], &PetCombination::openCombineConfirmation);
    onClick(panelMC["successUpBtn"], &PetCombination::openBoostConfirmation);
    onClick(panelMC["reward_list_btn"], &PetCombination::openRewards);
    onClick(panelMC["convertBtn"], [this] { main.loadExternalSwfPanel("Headquarter"); });
    panelMC["successUpBtn"].setVisible(reply["boost"].toInt64() <= 0);
    updateTimeLeft(reply["boost"]);
}

void PetCombination::updateTimeLeft(const Value& boost)
{
    // A reply without a boost leaves the incense, the button and any running countdown untouched.
    if (boost.isNone())
        return;
    // The incense and the boost button are opposites: while the boost burns it cannot be bought
    // again, and when the countdown ends the button returns.
    const auto burn = [this](bool burns) {
        panelMC["incense"].setVisible(burns);
        panelMC["successUpBtn"].setVisible(!burns);
    };
    const auto showTime = [this](const Countdown::TimeLeft& left) {
        panelMC["timeTxt"].setText(QString("%1:%2:%3").arg(left.days).arg(left.hours).arg(left.minutes));
    };
    burn(boost.toInt64() > 0);
    countdown.start(Deadline(boost.toInt64()), showTime, [burn] { burn(false); });
}

void PetCombination::getPetList(int side)
{
    ask(petService, petAction("getPets"), [this, side](const Value& reply) {
        // 1 - side is the opposite basket: side 0 hands over parents[1] as the partner, which lets
        // the list refuse the same pet twice.
        parentList.open(reply["pets"], parents[size_t(1 - side)], std::bind_front(&PetCombination::choose, this, side));
    });
}

void PetCombination::choose(int side, const Value& pet)
{
    parents[size_t(side)] = pet;
    const Clip basket = panelMC.numbered("iconMc_", side);
    icons.loadIconSWF("pets", pet["pet_swf"].toString(), basket["iconHolder"]);
    icons.showDynamicTooltip(basket, QString("%1\n\nLevel %2\n\nMP %3")
                                         .arg(pet["pet_name"].toString().toHtmlEscaped(),
                                              QString::number(pet["pet_level"].toInt()),
                                              QString::number(pet["pet_mp"].toInt())));
    showChoices();
}

void PetCombination::showChoices()
{
    for (int side = 0; const Value& pet : parents)
        panelMC.numbered("iconMc_", side++).setVisible(!pet.isNone());
    panelMC["txt_required_gold"].setText(combineGold());
    // The button appears only with both parents chosen, and combineAMF relies on that when it
    // reads both pet ids.
    panelMC["combine_btn_mc"].setVisible(std::ranges::none_of(parents, &Value::isNone));
}

void PetCombination::clearCombine()
{
    popupFailed.hide();
    popupSuccess.hide();
    // Both sides become none, so showChoices hides the baskets and the combine button and brings
    // the gold price down to 0.
    parents = {};
    showChoices();
}

// Adds up the price of each chosen pet's kind, so the figure grows as the baskets fill: kinds
// costing 1000 and 2500 show 1000 after the first choice and 3500 after the second. An empty side
// adds nothing.
qint64 PetCombination::combineGold() const
{
    qint64 gold = 0;
    for (const Value& pet : parents)
        if (!pet.isNone())
            gold += PetInfo.getPetStats(pet["pet_swf"].toString())["pet_combine_gold"].toInt64();
    return gold;
}

void PetCombination::openCombineConfirmation()
{
    confirm("If the combination process fails, the selected Pets and half of the Maturity Point (MP) will be returned.",
            &PetCombination::combineAMF);
}

void PetCombination::combineAMF()
{
    // The parents are copied when the request is made, so the pets removed are those that were
    // sent, even if the baskets are cleared meanwhile. An answer without success returns early:
    // the parents stay and no new pet is added.
    const auto loseParents = [parents = parents](const Value& reply) {
        if (!reply["success"].toBool())
            return;
        std::ranges::for_each(parents, losePet);
        Character.addRewards(reply["pets"]);
    };
    change("PetCombination.combinePet", asPlayer(parents[0]["pet_id"], parents[1]["pet_id"]),
           paying({"gold", combineGold()}, loseParents), &PetCombination::combineAMFResponse);
}

void PetCombination::combineAMFResponse(const Value& reply)
{
    if (reply["success"].toBool()) {
        icons.loadItemIcon(popupSuccess["IconMc.iconHolder"], reply["pets"].toString(), "icon");
        return popupSuccess.show();
    }
    // The parents are still needed here for their icons and MP, so they are cleared only by the
    // popup's OK button.
    for (int side = 0; const Value& pet : parents) {
        icons.loadIconSWF("pets", pet["pet_swf"].toString(), popupFailed.numbered("IconMc_", side)["iconHolder"]);
        // Integer division rounds the loss down: 100 MP shows "-50 MP", and 101 MP shows the same.
        popupFailed.numbered("failTxt_", side++).setText(QString("-%1 MP").arg(pet["pet_mp"].toInt() / 2));
    }
    popupFailed.show();
}

void PetCombination::openBoostConfirmation()
{
    confirm("Increase the combine rate? The boosted combine rate lasts for 3 hours.", &PetCombination::boostAMF);
}

void PetCombination::boostAMF()
{
    change("PetCombination.boostRate", asPlayer(), paying({"token", BOOST_PRICE}), [this](const Value& reply) {
        main.showMessage(reply["result"].toString());
        // Hidden here as well, because updateTimeLeft changes nothing when the reply carries no
        // boost.
        panelMC["successUpBtn"].hide();
        updateTimeLeft(reply["boost"]);
    });
}

void PetCombination::openRewards()
{
    // Set before the reward panel loads; its closePanel reads the flag to decide whether to open
    // this screen again.
    DragonHuntRewardState.returnToCombine = true;
    destroy();
    main.loadExternalSwfPanel("DragonHuntReward");
}
