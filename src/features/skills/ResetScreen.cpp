#include "features/skills/ResetScreen.h"

#include "Storage/Character.h"
#include "app/kit/lists/Looks.h"

namespace {

constexpr int sealsOfAFreeAccount = 5, sealsOfAPremiumAccount = 1;

int sealsNeeded()
{
    return Character.isPremium() ? sealsOfAPremiumAccount : sealsOfAFreeAccount;
}

} // namespace

ResetScreen::ResetScreen(Main& main, Clip content, const ResetKind& kind)
    : Screen(main, std::move(content)), kind(kind),
      money(*this, {{"token", clip["txt_token"], clip["btn_gettoken"]}, {kind.seal, clip["essenceSkillTxt"]}}),
      seals(*this, {.art = clip["buyItemMC"],
                    .item = kind.seal,
                    .method = kind.buyMethod,
                    .bought = std::bind_front(&ResetScreen::buyMaterialRes, this),
                    .tell = &Main::giveMessage,
                    .failures = {},
                    .closesToBuy = kind.isRitual})
{
    onClick(clip["btn_close"], &ResetScreen::destroy);
    onClick(clip["btn_getessence"], &ResetScreen::buyItem);
    onClick(clip["btn_cancel"], &ResetScreen::removeSelectedSkill);
    onClick(clip["panelMC.btn_reset"], &ResetScreen::confirmation);
    onClick(clip["panelMC.btn_resetemblem"], &ResetScreen::confirmation);
    onClick(confirmationMc["btn_confirm"], &ResetScreen::resetAmf);
    onClick(confirmationMc["btn_close"], [this] { confirmationMc.hide(); });
    for (int place = 0; place < held.size(); ++place) {
        onClick(tag(place), &ResetScreen::choose, place);
        Looks().followPointer(tag(place), scope);
    }
    if (kind.isRitual)
        coverHub();

    confirmationMc.hide();
    clip["titleTxt"].setText(kind.title);
    clip["subTitle"].setText(kind.subtitle);
    clip["descTxt"].setText(kind.description);
    clip["panelMC.freeuserMc.extremeTxt"].setText(sealsOfAFreeAccount);
    clip["panelMC.emblemuserMc.extremeTxt"].setText(sealsOfAPremiumAccount);
    reloadWith(&ResetScreen::onCaughtUp);
    loadBasicData();
}

// Nothing stays chosen that the basin no longer shows.
void ResetScreen::loadBasicData()
{
    for (int place = 0; const QString& id : held) {
        const Clip mark = tag(place++);
        mark["txt_name"].setText(kind.draw(main, icons, mark, id));
    }
    clip["panelMC.btn_reset"].setVisible(!Character.isPremium());
    clip["panelMC.btn_resetemblem"].setVisible(Character.isPremium());
    Looks().show(clip["panelMC.freeuserMc"], !Character.isPremium());
    Looks().show(clip["panelMC.emblemuserMc"], Character.isPremium());
    removeSelectedSkill();
}

// No place is chosen twice, and an empty one only in the ritual, where the server objects to it.
void ResetScreen::choose(int place)
{
    if (!kind.choosesSeveral)
        chosen.clear();
    const bool isNew = (kind.isRitual || !held[place].isEmpty()) && !chosen.contains(place);
    if (isNew)
        chosen << place;
    showChoice();
    if (isNew)
        clip["ResetTypeMc"].numbered("btnLearnSkill", place + 1).gotoAndPlay("switchLeft");
}

void ResetScreen::showChoice()
{
    for (int place = 0; const QString& id : held) {
        const Clip floating = clip["ResetTypeMc"].numbered("btnLearnSkill", place + 1);
        floating.setVisible(chosen.contains(place));
        Looks().show(tag(place), chosen.contains(place));
        kind.draw(main, icons, floating, id);
        ++place;
    }
    clip["hintMC"].setVisible(chosen.isEmpty());
}

void ResetScreen::removeSelectedSkill()
{
    chosen.clear();
    showChoice();
}

void ResetScreen::buyItem()
{
    if (!kind.titleWhileBuying.isEmpty())
        clip["titleTxt"].setText(kind.titleWhileBuying);
    seals.open();
}

void ResetScreen::buyMaterialRes(int quantity, const Value& reply)
{
    if (kind.isRitual)
        main.showMessage(reply["result"].toString());
    else
        main.giveMessage(QString("%1 Essence Gan Successfully Bought!").arg(quantity));
    loadBasicData();
}

// Where several can be chosen, it is the server that objects to none.
void ResetScreen::confirmation()
{
    if (balanceOf(kind.seal) < sealsNeeded())
        return buyItem();
    if (chosen.isEmpty() && !kind.choosesSeveral)
        return main.getNotice(kind.chooseFirst);
    confirmationMc.show();
    confirmationMc["txt_reset"].focus();
}

void ResetScreen::resetAmf()
{
    if (chosen.isEmpty() && kind.isRitual)
        return main.showMessage("Please select a senjutsu first!");
    if (confirmationMc["txt_reset"].text() != "RESET")
        return main.giveMessage("Wrong Input! Must Type RESET in Uppercase");
    QStringList values;
    for (const int place : chosen)
        values << held[place];
    const auto forget = [forget = kind.forget, values](const Value& reply) {
        if (forget && !values.isEmpty())
            forget(values.first(), reply);
    };
    change(kind.resetMethod, asPlayer(values), paying({kind.seal, sealsNeeded()}, forget), [this] {
        onReset();
    }).otherwise(&ResetScreen::onResetFailed);
}

// A reset whose reply was lost has happened if something is gone.
void ResetScreen::onCaughtUp()
{
    if (kind.held() != held)
        onReset();
}

void ResetScreen::onReset()
{
    destroy();
    if (kind.startsAnew)
        main.loadPanel("Panels.CharacterSelect");
    main.getNotice(kind.done);
}

void ResetScreen::onResetFailed(const Value& reply)
{
    if (reply["status"].toInt() == 0)
        main.giveMessage(kind.chooseFirst);
    else
        reportFailure(main, reply);
}
