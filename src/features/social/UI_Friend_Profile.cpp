/*
 * Shows the profile of one character and lets the player befriend or unfriend them. The
 * constructor asks for the data, and `friendProfileCallback` stores the reply in `profile` before
 * the sections are drawn from it. The detail view reads that stored reply and sends no request of
 * its own. Changes to the friendship go out as requests, and `friendsChanged` passes the news to
 * whoever has set it.
 */
#include "features/social/UI_Friend_Profile.h"

#include "Storage/Character.h"
#include "Storage/Library.h"
#include "Storage/PetInfo.h"
#include "Storage/SkillLibrary.h"
#include "Storage/StatManager.h"
#include "app/figures/OutfitManager.h"
#include "app/kit/GF.h"
#include "app/kit/ItemTexts.h"
#include "app/kit/PlayerArt.h"
#include "app/kit/StatSheet.h"
#include "app/kit/ToolTip.h"
#include "features/social/CharacterMarks.h"
#include "features/social/ProfileStats.h"
#include "features/social/Team.h"
#include "platform/io/Desktop.h"

namespace {

// The gear below fills slots 0 to 4 of the detail view, so the pet has slot 5. One more piece of
// gear would have to move it on.
constexpr int profileSkillSlots = 8, profilePetSlot = 5;

// The field of `character_sets` for each slot of the detail view, and what its tooltip calls it.
constexpr std::pair<const char*, const char*> profileGear[]{{"hairstyle", "Hairstyle"},
                                                            {"clothing", "Clothes"},
                                                            {"back_item", "Back Item"},
                                                            {"weapon", "Weapon"},
                                                            {"accessory", "Accessory"}};

// Builds the text line by line: the name, "(Weapon)", a gap, "Level 20", the facts if there are
// some, another gap, and the description.
QString belongingTooltip(const Value& name, const QString& caption, const Value& level, const Value& description,
                         const QStringList& facts = {})
{
    QStringList lines{name.toString(), "(" + caption + ")", "", "Level " + level.toString().toHtmlEscaped()};
    return (lines << facts << "" << description.toString()).join(u'\n');
}

} // namespace

UI_Friend_Profile::UI_Friend_Profile(Main& main, const Value& arguments)
    : Screen(main, "UI_Friend_Profile"), char_id(arguments["id"]), is_sw(arguments["is_sw"].toBool())
{
    failures.refusal = FailureStyle::Notice;
    onClick(clip["btn_close"], &UI_Friend_Profile::destroy);
    onClick(clip["btn_detail"], &UI_Friend_Profile::openDetail);
    onClick(detailMC["closeBtn"], &UI_Friend_Profile::closeDetail);
    clip["achTitleText"].setPointerEnabled(false);
    // These stay hidden until the reply tells which of them apply. On the player's own profile the
    // friend buttons are never brought back.
    for (const char* later : {"detailMC", "btn_AddFriend", "btn_unfriend", "rankMC", "classMC"})
        clip[later].hide();
    clip["xpBar"].setScaleX(0);
    // A reload fetches the profile again but redraws just the friend buttons. `friendsChanged` is
    // looked up when the reload runs, so a handler set after construction is the one that gets
    // called.
    reloadWith([this] {
        friendsChanged();
        ask("CharacterService.getInfo", asPlayer(char_id), [this](const Value& reply) {
            profile = reply;
            showFriendButtons();
        });
    });
    ask("CharacterService.getInfo", asPlayer(char_id), &UI_Friend_Profile::friendProfileCallback);
    addAchievementTitle();
}

void UI_Friend_Profile::addAchievementTitle()
{
    if (char_id.toString().isEmpty())
        return;
    const auto showTitle = [this](const Value& reply) {
        // A reply without a title leaves the text as it is.
        if (reply["title"].toBool())
            clip["achTitleText"].setText("« " + reply["title"].toString() + " »");
    };
    ask("Achievement.getTitle", asPlayer(char_id), showTitle).unseen();
}

void UI_Friend_Profile::friendProfileCallback(const Value& reply)
{
    // Has to come first, since the steps below read `profile` and not the reply.
    profile = reply;
    showClanBanner(bannerQueue, icons, clip["clanLogoHolder"], profile["clan"]);
    showFriendButtons();
    showWho();
    showNumbers();
    showFigure(main, clip["char_mc"], Outfit::ofSets(profile["character_sets"]));
    showSkills();
}

void UI_Friend_Profile::showFriendButtons()
{
    // Both ids are compared as numbers, so it doesn't matter if one of them arrives as text. The
    // buttons then stay hidden, as the constructor left them.
    if (char_id.toInt() == Character.char_id.toInt())
        return;
    // One of the two buttons shows, never both. Anything but a plain true counts as not being
    // friends.
    clip["btn_unfriend"].setVisible(profile["friend"] == true);
    clip["btn_AddFriend"].setVisible(profile["friend"] != true);
    onClick(clip["btn_AddFriend"], &UI_Friend_Profile::sendFriendRequest);
    onClick(clip["btn_unfriend"], [this] {
        confirm("Are you sure want to unfriend " + name() + "?", &UI_Friend_Profile::unfriendCharacter);
    });
}

void UI_Friend_Profile::showWho()
{
    const Value data = profile["character_data"];
    clip["profileTitle"].setText(name() + "'s Profile");
    clip["txt_id"].setText("ID  " + char_id.toString());
    clip["txt_name"].setHtml(Character.colorifyText(char_id, name()));
    clip["txt_lvl"].setText("Lv. " + data["character_level"].toString());
    // A click copies the bare id, without the "ID" label shown in front of it.
    onClick(clip["txt_id"], &UI_Friend_Profile::copy, char_id.toString(), QString("ID Copied!"));
    onClick(clip["txt_name"], &UI_Friend_Profile::copy, name(), QString("Nickname Copied!"));
    showCharacterMarks(main, clip, profile);
    // One of the three conditions is enough. Level 45 with rank 7 shows the badge, while level 45
    // with rank 6 and no class doesn't.
    clip["classMC"].setVisible(data["character_level"].toInt() >= 60 || !data["character_class"].isNone() ||
                               data["character_rank"].toInt() >= 7);
}

void UI_Friend_Profile::showNumbers()
{
    // The reply's keys are spelled "atrrib_wind" and so on, and the lookup depends on that
    // spelling.
    for (const QString element : {"wind", "fire", "lightning", "water", "earth"})
        clip["txt_" + element].setText(profile["character_points"]["atrrib_" + element].toString());

    showStats(clip, ProfileStats(profile));

    const Value xp = profile["character_data"]["character_xp"];
    const int needed = StatManager.calculate_xp(profile["character_data"]["character_level"].toInt());
    clip["txt_xp"].setText(xp.toString() + " / " + QString::number(needed));
    // At least 1 is divided by, so a need of 0 can't break the sum, and the clamp keeps the bar
    // inside its frame. 150 of 600 gives 0.25, and 700 of 600 gives 1.
    clip["xpBar"].setScaleX(std::clamp(double(xp.toInt64()) / std::max(1, needed), 0.0, 1.0));
}

// A skill that the game doesn't know ends the row.
void UI_Friend_Profile::showSkills()
{
    clip["bgSkill"].setVisible(!is_sw);
    for (int place = 1; place <= profileSkillSlots; ++place)
        clip.numbered("skill_", place).setVisible(!is_sw);
    if (is_sw)
        return;
    // Ids beyond the eighth are dropped, as there are no slots for them.
    const QStringList ids = profile["character_sets"]["skills"].toString().split(u',').mid(0, profileSkillSlots);
    for (int place = 0; place < ids.size() && SkillLibrary.has(ids[place]); ++place) {
        // The ids count from 0 and the slots from 1, so the first id goes into "skill_1".
        const Clip slot = clip.numbered("skill_", place + 1);
        icons.loadIconSWF("skills", ids[place], slot["iconHolder"]);
        explain(slot, skillTooltip(SkillLibrary.getSkillInfo(ids[place])));
    }
}

void UI_Friend_Profile::explain(const Clip& slot, const QString& tooltip)
{
    // The handler runs long after this call has returned, so it keeps its own copies of the text
    // and the slot.
    on(slot, Event::RollOver, [=, this] { main.tooltip().show(tooltip, {.fixedWidth = 350, .isTitled = true}, slot); });
}

void UI_Friend_Profile::copy(const QString& text, const QString& toast)
{
    desktop::copyToClipboard(text);
    main.showMessage(toast);
}

void UI_Friend_Profile::openDetail()
{
    // Until the first reply has come there is nothing to show, and the click does nothing.
    if (profile.isMissing())
        return;
    detailMC.show();
    detailMC["nicknameTxt"].setText(name());
    // The order of `profileGear` decides the slot: the hairstyle goes into "item0" and the
    // accessory into "item4".
    for (int place = 0; const auto& [field, caption] : profileGear)
        showGear(detailMC.numbered("item", place++), profile["character_sets"][field].toString(), caption);
    showPet();
    showFigure(main, detailMC["char_mc"], Outfit::ofSets(profile["character_sets"]));
}

void UI_Friend_Profile::showGear(const Clip& slot, const QString& id, const QString& caption)
{
    // The second part of the id decides. "wpn_00" gives "00" and hides the slot, "wpn_12" gives
    // "12" and shows it, and an empty id hides it too.
    slot.setVisible(!id.isEmpty() && id.section(u'_', 1, 1) != "00");
    if (!slot.isVisible())
        return;
    const Value item = Library.getItemInfo(id);
    QStringList facts;
    if (id.startsWith("wpn_"))
        facts << "<font color=\"#ff0000\">Damage: " + item["item_damage"].toString() + "</font>";
    icons.loadIconSWF("items", id, slot["iconHolder"]);
    explain(slot, belongingTooltip(item["item_name"], caption, item["item_level"], item["item_description"], facts));
}

// A pet that the game doesn't know is left out.
void UI_Friend_Profile::showPet()
{
    const Value pet = profile["pet_data"];
    const QString id = pet["pet_swf"].toString();
    const Clip slot = detailMC.numbered("item", profilePetSlot), figure = detailMC["petMc.charMc"];
    slot.setVisible(PetInfo.has(id));
    if (!slot.isVisible())
        return;
    const Value kind = PetInfo.getPetStats(id);
    // This is the name that the pet itself has in the profile. The tooltip gives the name of its
    // kind, with this pet's level.
    detailMC["petTxt"].setText(pet["pet_name"].toString());
    icons.loadIconSWF("pets", id, slot["iconHolder"]);
    // The same file is loaded twice, once for the slot and once for the larger figure beside it.
    icons.loadIconSWF("pets", id, figure, id);
    figure.setScale(1.2);
    explain(slot, belongingTooltip(kind["pet_name"], "Pet", pet["pet_level"], kind["description"]));
}

void UI_Friend_Profile::closeDetail()
{
    detailMC.hide();
    // Empties what `openDetail` has filled. The count runs up to and including the pet's slot.
    for (int place = 0; place <= profilePetSlot; ++place)
        GF::removeAllChild(detailMC.numbered("item", place)["iconHolder"]);
    GF::removeAllChild(detailMC["petMc.charMc"]);
}

void UI_Friend_Profile::sendFriendRequest()
{
    // The screen stays open after a request, unlike after an unfriending, and the wording shown
    // comes from the reply.
    const auto onSent = [this](const Value& reply) {
        main.showMessage(reply["result"].toString());
        friendsChanged();
    };
    change("FriendService.addFriend", asPlayer(char_id), onSent)
        .withoutOverlay()
        .otherwise([this](const Value& reply) { reportFailure(main, reply); })
        .orLookAgain();
}

void UI_Friend_Profile::unfriendCharacter()
{
    // `team::losing` takes the character off the team too, just as unfriending from the list does.
    change("FriendService.removeFriend", asPlayer(char_id), team::losing(char_id),
           [this](const Value& reply) {
               main.giveMessage(reply["result"].toString());
               friendsChanged();
               // Comes last, because `friendsChanged` and `main` are reached through this screen.
               destroy();
           })
        .withoutOverlay()
        .orLookAgain();
}

void UI_Friend_Profile::onDestroy()
{
    // The queue was handed to `showClanBanner`, and loads still waiting in it would be for a
    // screen that is closing.
    bannerQueue.clear();
}
