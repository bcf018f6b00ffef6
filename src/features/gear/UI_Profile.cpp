/*
 * Shows the character's name, rank, elements, talents, class and clan, and lets the player spread
 * element points over five elements. The constructor fills the page once, and the title and the
 * clan banner come later, with their answers. Each move of points writes straight into
 * `Character`, and `getAttributePoints` then redraws the numbers, buttons and stats from there.
 * `savePoints` sends the result; closing by way of `save` calls it only if `hasMovedPoints` is
 * set.
 */
#include "features/gear/UI_Profile.h"

#include "Storage/Character.h"
#include "Storage/StatManager.h"
#include "app/kit/Badges.h"
#include "app/kit/FriendProfile.h"
#include "app/kit/ItemTexts.h"
#include "app/kit/StatSheet.h"
#include "platform/io/Desktop.h"

namespace {

// In the order in which the server takes them.
constexpr struct PointedElement {
    // The name is also part of the names of the clips: "wind" leads to "txt_wind", "add_wind",
    // "sub_wind", "maxWind" and "windDesc". Renaming one here means renaming its clips as well.
    const char* name;
    int PlayerState::*spent;
    const char* description;
} pointedElements[]{
    {"wind", &PlayerState::atrrib_wind,
     "Each point increases 0.4% dodge chance, 1 agility and 1% extra damage to Wind Ninjutsu"},
    {"fire", &PlayerState::atrrib_fire,
     "Each point increases 0.4% extra damage to all types of damage, 0.4% chance to increase all types of damage by "
     "30% for 1 turn (known as Combustion) and 1% extra damage to Fire Ninjutsu."},
    {"lightning", &PlayerState::atrrib_lightning,
     "Each point increases 0.4% critical chance, increase critical strike damage bonus by 0.8% and 1% extra damage to "
     "Thunder Ninjutsu."},
    {"water", &PlayerState::atrrib_water,
     "Each point increases the max CP by 30, 0.4% chance to remove all negative effect at the start of the turn (known "
     "as Purify), 1% extra damage to Water Ninjutsu and 1% healing bonus."},
    {"earth", &PlayerState::atrrib_earth,
     "Each point increases the max HP by 30, 0.4% chance to cause 30% damage taken to the attacker as well (known as "
     "Reactive Force) and 1% extra damage to Rock Ninjutsu!"},
};

// A character has one point per level, and what is left is worked out rather than stored. At level
// 60 with 20, 10, 5, 0 and 5 points spent, 20 remain. The result is negative if more is spent than
// the level gives, so callers have to allow for that.
int unspentPoints()
{
    int unspent = Character.level();
    for (const PointedElement& element : pointedElements)
        unspent -= Character.*element.spent;
    return unspent;
}

} // namespace

UI_Profile::UI_Profile(Main& main) : Screen(main, "UI_Profile"), figure(*this, clip["char_mc"])
{
    onClick(clip["btn_close"], &UI_Profile::savePoints);
    onClick(clip["btn_save"], &UI_Profile::savePoints);
    onClick(clip["btn_rename"], [&main] { main.loadPanel("Popups.Rename"); });
    onClick(clip["btn_Animation_Shop"], [&main] { main.loadPanel("Panels.Animation_Shop"); });
    onClick(clip["btn_Achievement"], [&main] { main.loadExternalSwfPanel("Achievement"); });
    onClick(clip["btn_viewAsFriend"], &UI_Profile::openFriendProfile);
    onClick(clip["txt_id"], &UI_Profile::onCopyText, Character.char_id.toString(), QString("ID Copied!"));
    // The name is read from the field at the click, which gives what is shown there rather than
    // the markup that `getBasicData` put in.
    onClick(clip["txt_name"], [this] { onCopyText(clip["txt_name"].text(), "Nickname Copied!"); });
    icons.showDynamicTooltip(clip["btn_help"], "You can instantly maxed your element points by clicking on its icon.");
    icons.showDynamicTooltip(clip["btn_viewAsFriend"], "View as friend");
    icons.showDynamicTooltip(clip["btn_Animation_Shop"], "Animation");
    icons.showDynamicTooltip(clip["btn_Achievement"], "Achievement");

    getBasicData();
    getAttributePoints();
    addPointListeners();
    addClanLogo();
    ask("Achievement.getTitle", asPlayer(), &UI_Profile::onTitle).unseen();
}

void UI_Profile::onTitle(const Value& reply)
{
    keepTitle(reply);
    setAchievementTitle(Title.worn);
}

void UI_Profile::setAchievementTitle(const QString& title)
{
    // Without a title the field is emptied, since the quotation marks would otherwise stand there
    // alone.
    clip.find("achievementTitle").setText(title.isEmpty() ? title : "« " + title + " »");
}

void UI_Profile::getBasicData()
{
    const int needed = StatManager.calculate_xp(Character.level());
    clip["txt_name"].setHtml(Character.colorifyText(Character.char_id, Character.character_name));
    clip["txt_id"].setText("ID  " + Character.char_id.toString());
    clip["txt_lvl"].setText("Lv. " + Character.character_lvl);
    clip["txt_xp"].setText(Character.character_xp + " / " + QString::number(needed));
    // The bar is scaled by the share reached: 300 of 1200 XP gives 0.25. The cast keeps this from
    // being a division of whole numbers, which would give 0 until the level is full.
    clip["xpBar"].setScaleX(double(Character.xp()) / needed);
    clip["emblemMC"].gotoAndStop(Character.isPremium() ? 2 : 1);
    showRank(clip["rankMC"], Character.rank());
    showElementsAndTalents();
    showClassBadge();
}

void UI_Profile::showElementsAndTalents()
{
    const QStringList elements{Character.character_element_1, Character.character_element_2,
                               Character.character_element_3};
    const QStringList talents{Character.character_talent_1, Character.character_talent_2, Character.character_talent_3};
    const bool showsSecretTalents = Character.level() == 50 || Character.rank() > 3;
    for (int place = 0; place < 3; ++place) {
        // The third element place depends on the account type. When it is closed, "0" is shown in
        // place of the stored element, and the place takes no clicks.
        const bool hasElementPlace = place < 2 || Character.account_type != 0;
        const Clip element = clip.numbered("element_", place + 1);
        showElement(element, hasElementPlace ? elements[place] : "0");
        if (hasElementPlace)
            onClick(element, &UI_Profile::openAcademy);
        // The first talent is passed on as it is; the second and third are passed as empty until
        // `showsSecretTalents` holds.
        showTalent(main, clip.numbered("talent_", place + 1), place == 0 || showsSecretTalents ? talents[place] : "",
                   place > 0);
    }
}

// The badge and its button have separate conditions. At rank 5 and level 60 without a class, the
// badge is visible but the button is disabled; at rank 5 and level 40 without a class, nothing is
// shown; from rank 7 on, the button works at any level. The text "null" counts as no class, just
// as an empty one does.
void UI_Profile::showClassBadge()
{
    const bool hasClass = !Character.character_class.isEmpty() && Character.character_class != "null";
    const bool mayChange = hasClass || Character.rank() >= 7;
    clip["classMC"].setVisible(Character.rank() >= 5 && (Character.level() >= 60 || mayChange));
    showClass(clip["classMC.badge"], Character.character_class);
    if (mayChange)
        initButton(
            clip["classMC.changeClassBtn"], [this] { main.loadExternalSwfPanel("SpecialClassChange"); }, "Change");
    else
        initButtonDisable(clip["classMC.changeClassBtn"], "Change");
}

void UI_Profile::addClanLogo()
{
    const Clip holder = clip["clanLogoHolder"];
    holder.setVisible(!Character.clan_banner.isEmpty());
    if (!holder.isVisible())
        return;
    // The banner arrives after the page is built. If it can't be loaded, the holder stays empty
    // and gets no tooltip, and the rest of the page isn't affected.
    clanQueue.add({Character.clan_banner, LoadRequest::Picture}, [this, holder](const Loaded& banner) {
        if (!banner.ok())
            return;
        holder.add(banner.content).setScale(0.5);
        // The tooltip takes markup, so a clan name with "<" in it has to be escaped to appear as
        // it was written.
        icons.showDynamicTooltip(holder,
                                 "[" + QString::number(Character.clan_id) + "] " + Character.clan_name.toHtmlEscaped());
    });
}

void UI_Profile::addPointListeners()
{
    for (const PointedElement& element : pointedElements) {
        const QString name = element.name;
        // This points into the shared `Character`, not into the screen, so the handlers below
        // change the character itself.
        int* const spent = &(Character.*element.spent);
        onClick(clip["add_" + name], &UI_Profile::movePoints, spent, 1);
        onClick(clip["sub_" + name], &UI_Profile::movePoints, spent, -1);
        // The rest is counted at the click, not when the handler is set up, because every move
        // changes it.
        onClick(clip["max" + capitalizeFirstLetter(name)], [this, spent] { movePoints(spent, unspentPoints()); });
        icons.showDynamicTooltip(clip[name + "Desc"], element.description);
    }
    onClick(clip["btn_reset"], &UI_Profile::resetPoints);
}

void UI_Profile::getAttributePoints()
{
    // `atrrib_free` is only a copy, renewed here after each change. The limits in `movePoints` go
    // by `unspentPoints` instead.
    Character.atrrib_free = unspentPoints();
    clip["txt_free"].setText(QString::number(Character.atrrib_free) + " Available Points");
    for (const PointedElement& element : pointedElements) {
        const QString name = element.name;
        clip["txt_" + name].setText(Character.*element.spent);
        clip["add_" + name].setVisible(Character.atrrib_free > 0);
        clip["sub_" + name].setVisible(Character.*element.spent > 0);
    }

    showStats(clip, StatManager);
}

// Adds `count` points, or takes them away if it is negative. The inner limit stops at what is
// unspent: with 7 points left, 1 adds 1 and 7 adds 7, and with none left nothing is added. A count
// of -1 passes that limit unchanged, and the outer `max` keeps the element from going below 0.
void UI_Profile::movePoints(int* spent, int count)
{
    hasMovedPoints = true;
    *spent = std::max(0, *spent + std::min(count, std::max(0, unspentPoints())));
    getAttributePoints();
}

void UI_Profile::resetPoints()
{
    // A reset is a move like any other: without the flag, closing through `save` would skip the
    // request and the server would keep the old points.
    hasMovedPoints = true;
    for (const PointedElement& element : pointedElements)
        Character.*element.spent = 0;
    getAttributePoints();
}

// The book closes whatever the answer. If the points didn't get through, the error screen leads to a new log-in, so
// that no battle counts them.
void UI_Profile::savePoints()
{
    Value arguments = asPlayer();
    // The server gets the five numbers in table order and the unspent rest last, so reordering
    // `pointedElements` would give points to the wrong elements.
    for (const PointedElement& element : pointedElements)
        arguments.push(Character.*element.spent);
    ask("CharacterService.setPoints", arguments.push(unspentPoints()), [this] {
        save.finish();
    }).otherwise([this](const Value& reply) {
        main.getError(reply["error"].orElse(reply["result"]).toString());
        destroy();
    });
}

void UI_Profile::openAcademy()
{
    if (main.combat)
        main.giveMessage("You can't change your skill set during battle !");
}

void UI_Profile::onCopyText(const QString& text, const QString& message)
{
    desktop::copyToClipboard(text);
    main.showMessage(message);
}

void UI_Profile::openFriendProfile()
{
    // Moved points are dealt with before the other profile opens. The action captures `main` and
    // not this screen, which may be gone by then, and the leading `::` picks the free function
    // over this method of the same name.
    save.closeAndThen([&main = main] { ::openFriendProfile(main, Character.char_id); });
}

void UI_Profile::onDestroy()
{
    clanQueue.clear();
    main.refreshHud();
}
