/*
 * Puts the packages announced in EventHubState on show, with one of them dressed on the doll. The
 * state is selectedPackage, currentSet and gender. Choosing a package runs through selectPackage
 * and selectSetNumber to loadIconPreview, which redraws the doll, the part buttons and the skills;
 * a change of gender goes to loadIconPreview directly. The package's parts reach buttons, doll and
 * previews through partsOf and chosen, which keeps the three in agreement.
 */
#include "features/shops/Showcase.h"

#include "Storage/AnimationLibrary.h"
#include "Storage/Character.h"
#include "Storage/Library.h"
#include "Storage/PetInfo.h"
#include "Storage/Reward.h"
#include "Storage/SkillLibrary.h"
#include "app/tasks/EventHubState.h"

namespace {

// Limits of the panel's clips, not of the data: a fifth package, a fourth set or a fourth skill
// gets no clip.
constexpr int showcaseTiles = 4, showcaseSets = 3, showcaseSkills = 3;

// Joins a clip of the panel to the list that fills it. Skills are absent, because they show up to
// three entries of one list, while each of these shows the single chosen entry.
constexpr struct PartButton {
    const char* name;
    const char* list; // of a package's `outfits`
} partButtons[]{{"mcHairstyle", "hair"},      {"mcSet", "set"}, {"mcBackItem", "back"}, {"mcWeapon", "weapon"},
                {"mcAccessory", "accessory"}, {"mcPet", "pet"}, {"mcAnimation", "ani"}};

QString nameOnTile(const QString& reward)
{
    // Whatever follows a colon is dropped, and the text before the first underscore decides where
    // the name is looked up. "tokens_500:1" gives the id "tokens_500", the kind "tokens" and the
    // name "500 Tokens".
    const QString id = reward.section(':', 0, 0), kind = id.section('_', 0, 0);
    if (kind == "skill")
        return SkillLibrary.getSkillInfo(id)["skill_name"].toString();
    if (kind == "pet")
        return PetInfo.getPetStats(id)["pet_name"].toString();
    if (kind == "ani")
        return AnimationLibrary.getAnimation(id)["name"].toString();
    if (kind == "tokens")
        return id.section('_', 1, 1) + " Tokens";
    if (kind == "emblem")
        return "Permanent Emblem";
    return Library.getItemInfo(id)["item_name"].toString();
}

} // namespace

Showcase::Showcase(Main& main, Clip content, Kind given)
    : Screen(main, std::move(content)), kind(std::move(given)), announced(EventHubState.event_data["packages"]),
      gender(Character.character_gender)
{
    // Leaves before coverHub and the wiring, since the rest of the constructor counts on at least
    // one package to select.
    if (announced["content"].isEmpty()) {
        main.showMessage("No packages are on show today.");
        destroy();
        return;
    }
    coverHub();
    onClick(panelMC["btn_close"], &Showcase::destroy);
    onClick(panelMC["btn_buy"], [&main] { main.openWebPage("topup"); });
    onClick(panelMC["genderChange"], &Showcase::handleChangeGender);
    for (int number = 0; number < showcaseSets; ++number)
        onClick(panelMC.numbered("btn_set_", number), &Showcase::selectSetNumber, number);
    wirePreviews();

    panelMC["txt_title"].setText(announced["name"].toString());
    panelMC["txt_eventDate"].setText(announced["date"].toString());
    panelMC["genderChange"].gotoAndStop(frameOfIndex(gender));
    for (int index = 0; index < showcaseTiles; ++index)
        showTile(index);
    selectPackage(0);
}

// Runs for all four tiles, however many packages there are. With two announced, indexes 2 and 3
// yield no record and their tiles are hidden.
void Showcase::showTile(int index)
{
    const Clip tile = panelMC.numbered("item_", index);
    const Value offered = announced["content"][index];
    tile.setVisible(offered.isRecord());
    tile["iconMc"].gotoAndStop(frameOfIndex(index));
    tile["txt_packageName"].setText(offered["name"].toString());
    tile["txt_packagePrice"].setText(offered["price"].toString());
    onClick(tile, &Showcase::selectPackage, index);

    QStringList lines{offered["name"].toString(), "", "This package contains these following items: ", ""};
    for (const QString& reward : forGender(offered["rewards"]))
        lines << nameOnTile(reward);
    // Escaped as a whole, so that a "<" in a name appears as text; the line breaks pass through
    // unchanged.
    icons.showDynamicTooltip(tile["iconMc"], lines.join('\n').toHtmlEscaped());
}

void Showcase::selectPackage(int index)
{
    // Assigned first, because package(), and through it partsOf, reads this field.
    selectedPackage = index;
    for (int each = 0; each < showcaseTiles; ++each)
        panelMC.numbered("item_", each)["highlight"].setVisible(each == index);
    // The longer list decides: three hair styles and one set give three buttons, and the one set
    // is worn with each style.
    const qsizetype sets = std::max(partsOf("hair").size(), partsOf("set").size());
    for (int number = 0; number < showcaseSets; ++number)
        panelMC.numbered("btn_set_", number).setVisible(number < sets);
    panelMC["txt_packageName"].setText(package()["name"].toString());
    updateRewardPane();
    selectSetNumber(currentSet);
}

void Showcase::selectSetNumber(int number)
{
    currentSet = number;
    for (int each = 0; each < showcaseSets; ++each)
        panelMC.numbered("btn_set_", each).gotoAndStop(each == number ? "selected" : "normal");
    loadIconPreview();
}

void Showcase::handleChangeGender()
{
    // Swaps 0 and 1. The set buttons can stay as they are, since the gender changes the ids but
    // not how many there are.
    gender = 1 - gender;
    panelMC["genderChange"].gotoAndStop(frameOfIndex(gender));
    loadIconPreview();
    updateRewardPane();
}

void Showcase::updateRewardPane()
{
    rewardPane.updateRewardPane(forGender(package()["rewards"]),
                                {.x = 105, .y = 110, .width = 250, .height = 515, .scroll_visible = true});
}

// Gives one id for each that comes in, in the same order, so that counts and indexes hold for
// either gender.
QStringList Showcase::forGender(const Value& ids) const
{
    QStringList filled;
    for (const Value& id : ids)
        filled << withGender(id.toString(), gender);
    return filled;
}

// Where sets are paired with hair, the sets are cut to the number of hair styles: three sets
// beside two styles leave the first two, and no styles leave no set.
QStringList Showcase::partsOf(const QString& list) const
{
    const Value outfits = package()["outfits"];
    const QStringList parts = forGender(outfits[list]);
    return kind.pairsSetsWithHair && list == "set" ? parts.mid(0, outfits["hair"].size()) : parts;
}

// A list of one serves every set number.
QString Showcase::chosen(const QString& list) const
{
    // value() returns an empty string past the end, so set number 2 of a list with two entries
    // counts as no part at all.
    const QStringList parts = partsOf(list);
    return parts.value(parts.size() > 1 ? currentSet : 0);
}

// Parts that the package lacks go in as empty strings. The face comes from no package and follows
// the gender alone: 1 gives "face_01_1".
Outfit Showcase::chosenOutfit() const
{
    return {.weapon = chosen("weapon"),
            .back_item = chosen("back"),
            .set = chosen("set"),
            .hair = chosen("hair"),
            .face = "face_01_" + QString::number(gender),
            .hair_colors = "null|null",
            .skin_colors = "null|null"};
}

void Showcase::loadIconPreview()
{
    const QString pet = chosen("pet");
    panelMC["pet_mc"].setVisible(!pet.isEmpty());
    if (!pet.isEmpty())
        icons.loadIconSWF("pets", pet, panelMC["pet_mc"], pet);
    dressDoll();
    for (const PartButton& button : partButtons)
        showPart(panelMC[button.name], chosen(button.list));
    // Skills go by their own index and not by currentSet, so changing the set leaves them as they
    // were.
    for (int index = 0; index < showcaseSkills; ++index)
        showPart(panelMC.numbered("mcSkill", index), partsOf("skill").value(index));
    panelMC["mcBasicAtk"].setVisible(kind.showsBasicAttack && !chosen("weapon").isEmpty());
}

void Showcase::showPart(const Clip& button, const QString& id)
{
    button.setVisible(!id.isEmpty());
    if (!id.isEmpty())
        icons.loadItemIcon(button, id);
}

// Of a part that the package lacks, the doll keeps what it wore, except for the weapon and the hair at its back.
void Showcase::dressDoll()
{
    // Both removals have to come before fillOutfit, or they would take off what it has just put
    // on.
    if (chosen("weapon").isEmpty())
        doll["weapon"].removeChildren();
    doll["back_hair"].removeChildren();
    // emplace destroys the OutfitManager of the previous outfit before it makes the new one.
    dresser.emplace().fillOutfit(doll, chosenOutfit());
}

// Called once, from the constructor. The click handlers ask for the chosen parts when they run, so
// they follow later changes of package, set or gender without being wired again.
void Showcase::wirePreviews()
{
    for (int index = 0; index < showcaseSkills; ++index)
        onClick(panelMC.numbered("mcSkill", index),
                [this, index] { skillPreview.open(partsOf("skill").value(index), chosenOutfit()); });

    onClick(panelMC["mcPet"], [this] { petPreview.open("pets", chosen("pet"), PetInfo.getPetStats(chosen("pet"))); });
    petPreview.attacked = [this](const Value& attack) { main.showMessage(attack["name"].toString()); };

    onClick(panelMC["mcAnimation"],
            [this] { previewAnimation(AnimationLibrary.getAnimation(chosen("ani"))["label"].toString()); });
    onClick(panelMC["mcBasicAtk"],
            [this] { previewAnimation(Library.getItemInfo(chosen("weapon"))["attack_type"].toString()); });
    icons.showDynamicTooltip(panelMC["mcBasicAtk"], "Exclusive Weapon Basic Attack");
    // Child 0 is the fighter that previewAnimation has added, and poseLabel is kept for this
    // replay.
    onClick(previewIdle["replayBtn"], [this] { previewIdle["char_mc"].childAt(0).gotoAndPlay(poseLabel); });
    onClick(previewIdle["exitBtn"], &Showcase::closePreviewAnimation);
    closePreviewAnimation();
}

// The label is checked before poseLabel or the preview is touched, so a pose that the model lacks
// leaves both unchanged. The fighter has a dresser of its own, apart from the doll's.
void Showcase::previewAnimation(const QString& label)
{
    const Clip fighter = main.create("CharacterModel");
    if (!fighter.hasLabel(label))
        return main.showMessage("This one has no preview.");
    poseLabel = label;
    poseDresser.emplace().fillOutfit(previewIdle["char_mc"].add(fighter), chosenOutfit());
    fighter.loopAtEndOf(label);
    fighter.gotoAndPlay(label);
    previewIdle.show();
}

// Drops the dresser before the fighter that it dressed. The constructor also ends up here, by way
// of wirePreviews, to start with the preview hidden.
void Showcase::closePreviewAnimation()
{
    poseDresser.reset();
    previewIdle["char_mc"].removeChildren();
    previewIdle.hide();
}
