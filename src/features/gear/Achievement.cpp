/*
 * Shows the achievements as patches on a coat, and lets the player wear the title of one that is
 * earned. The server's reply fills the list and the id of the worn one, a click changes the chosen
 * place, and showCoat redraws everything from these three fields. Title lies outside the screen,
 * and is brought up to date both when the list arrives and when another title is put on.
 */
#include "features/gear/Achievement.h"

#include "Storage/Character.h"
#include "app/kit/Frames.h"
#include "app/kit/PlayerArt.h"

namespace {

double shareDone(const Value& achievement)
{
    // The divisor is at least 1, so a goal of 0 can't divide by zero, and the clamp keeps the bar
    // within its art: 3 of 12 gives 0.25, and 15 of 12 gives 1.
    return std::clamp(achievement["count"].toNumber() / std::max(1.0, achievement["goal"].toNumber()), 0.0, 1.0);
}

QString countText(const Value& achievement)
{
    return achievement["count"].toString() + " / " + achievement["goal"].toString();
}

// If no entry has the worn id, Title keeps what it had.
void keepWornTitle(const Value& reply)
{
    for (const Value& achievement : reply["achievements"])
        if (achievement["id"] == reply["worn"])
            keepTitle(achievement);
}

} // namespace

// Takes a single achievement as well as the reply to wear, since it reads nothing but the title
// field.
void keepTitle(const Value& reply)
{
    Title.worn = reply["title"].toString();
}

Achievement::Achievement(Main& main, Clip content) : Screen(main, std::move(content))
{
    onClick(panelMC["btnClose"], &Achievement::destroy);
    onClick(panelMC["btnWear"], &Achievement::wear);
    for (int place = 0; place < int(patches.size()); ++place)
        onClick(patches[place], &Achievement::choose, place);
    getPlayerHead(main, panelMC["charHolder"]);
    panelMC["txtName"].setText(Character.character_name);

    clip.hide();
    reloadWith(&Achievement::getData);
    getData();
}

void Achievement::getData()
{
    ask("Achievement.getData", asPlayer(), keepWornTitle, &Achievement::onData)
        .orUnavailable("Achievements", "achievements");
}

// It opens on the title that is worn.
void Achievement::onData(const Value& reply)
{
    achievements = reply["achievements"];
    worn = reply["worn"];
    // Without a match chosen stays as it was, which is 0 on a fresh screen.
    for (int place = 0; place < achievements.size(); ++place)
        if (achievements[place]["id"] == worn)
            chosen = place;
    clip.show();
    showCoat();
}

void Achievement::choose(int place)
{
    chosen = place;
    showCoat();
}

void Achievement::showCoat()
{
    showPatches();
    showChosen();
}

void Achievement::showPatches()
{
    int earned = 0;
    for (int place = 0; place < int(patches.size()); ++place) {
        const Value achievement = achievements[place];
        const Clip patch = patches[place];
        // Places without a record are hidden and skipped, so they add nothing to earned.
        patch.setVisible(achievement.isRecord());
        if (!patch.isVisible())
            continue;
        const bool isEarned = achievement["earned"].toBool(), isWorn = achievement["id"] == worn;
        earned += isEarned;
        patch["sewing"].gotoAndStop(isEarned ? "sewn" : "chalk");
        gotoLabel(patch["sewing.emblem"], achievement["picture"].toString());
        patch["progress"].setVisible(!isEarned && shareDone(achievement) > 0);
        patch["progress.bar"].setScaleX(shareDone(achievement));
        patch["chosen"].setVisible(place == chosen);
        patch["worn"].setVisible(isWorn);
        if (isWorn)
            panelMC["txtWorn"].setText(achievement["title"].toString());
    }
    clip["txtSewn"].setText(QString("%1 of %2 sewn on").arg(earned).arg(achievements.size()));
}

void Achievement::showChosen()
{
    const Value achievement = achievements[chosen];
    const bool isEarned = achievement["earned"].toBool(), isWorn = achievement["id"] == worn;
    gotoLabel(panelMC["emblem"], achievement["picture"].toString());
    panelMC["txtTitle"].setText(achievement["title"].toString());
    panelMC["txtTask"].setText(achievement["task"].toString());
    panelMC["txtCount"].setText(countText(achievement));
    panelMC["bar"].setScaleX(shareDone(achievement));
    panelMC["btnWear"].setVisible(isEarned && !isWorn);
    // An earned title that isn't worn gets no text, as btnWear is shown for it instead.
    panelMC["txtState"].setText(isWorn ? "You wear this title" : isEarned ? "" : "Not sewn on yet");
}

void Achievement::wear()
{
    // The id is taken before the call, so the reply marks the title that was asked for, even if
    // chosen has moved on by then.
    const Value id = achievements[chosen]["id"];
    change("Achievement.wear", asPlayer(id), keepTitle, [this, id] {
        worn = id;
        showCoat();
    });
}
