/*
 * Loads the movie of a skill or a fighter and plays it in a window. `load` closes what was on
 * show, waits behind the overlay, then builds the PreviewManager, shows the window and calls
 * `begin`, where each subclass starts its own way. `actor` is an empty clip until the manager
 * exists, so playing belongs in `begin` or later.
 */
#include "app/kit/Previews.h"

#include "Storage/SkillLibrary.h"
#include "app/Log.h"
#include "platform/display/QuickTaps.h"

PreviewWindow::PreviewWindow(Screen& screen, const Clip& window, const QString& holder)
    : ScreenPart(screen), window(window), holder(window[holder])
{
    window.hide();
    onClick(window["exitBtn"], [this] { close(); });
}

void PreviewWindow::close()
{
    // Emptied first, so that a movie still under way can't open the window again. Closing is
    // harmless when nothing is open, which load and onDestroy rely on.
    queue.clear();
    overlay.reset();
    driver.reset();
    holder.removeChildren();
    window.hide();
}

void PreviewWindow::load(const QString& folder, const QString& id, const Value& record, const Outfit& outfit)
{
    close();
    overlay = main.holdLoading();
    queue.add({folder + "/" + id + ".swf"}, [=, this](const Loaded& loaded) {
        overlay.reset();
        // Comes back empty both when the load failed and when the movie has no clip named by the
        // id; fail tells the two apart by loaded.ok().
        const Clip clip = loaded.content.find(id);
        if (!clip)
            return fail(loaded);
        const Clip withinFrame = window.find("fullScreenMc");
        holder.add(driver.emplace(withinFrame ? withinFrame : main.loader, clip, record, outfit).preview_mc);
        // Set after the manager is built, since close has thrown away the one before, and ahead of
        // begin, so that it holds from the first run.
        driver->rewindsAtEnd = rewindsAtEnd;
        window.show();
        begin();
    });
}

void PreviewWindow::fail(const Loaded& loaded)
{
    Log::warning("Preview", loaded.ok() ? loaded.path + " has nothing that plays" : loaded.error);
    if (failed)
        failed();
    else
        main.showMessage(loaded.ok() ? "This one has no preview."
                                     : "The preview couldn't be loaded. Please try again.");
}

SkillPreview::SkillPreview(Screen& screen, const Clip& window, const QString& holder)
    : PreviewWindow(screen, window, holder)
{
    onClick(window["replayBtn"], [this] { begin(); });
}

void SkillPreview::open(const QString& skillId, const Outfit& outfit)
{
    const Value skill = SkillLibrary.getSkillInfo(skillId);
    window.find("txt_name").setText(skill["skill_name"].toString());
    load("skills", skillId, skill, outfit);
}

void SkillPreview::offer(const Clip& button, const QString& reward)
{
    button.setVisible(reward.contains("skill_"));
    // A button is offered anew with each list. Without this, a click would also open the previews
    // of earlier rewards.
    eventHandler.removeListener(button, Event::Click);
    onClick(button, [this, reward] { open(reward.section(':', 0, 0)); });
}

// A button has the name of the label that it plays.
FighterPreview::FighterPreview(Screen& screen, const Clip& window, const QString& holder)
    : PreviewWindow(screen, window, holder)
{
    for (const QString caption : {"Dodge", "Hit", "Dead"})
        eventHandler.initButton(
            window[caption.toLower()], [this, caption] { play(caption.toLower()); }, caption);

    // Buttons count from "attack_01", and the first gap in the numbers ends the search.
    for (int index = 0; const Clip button = window.find(QString::asprintf("attack_%02d", index + 1)); ++index) {
        const auto attack = [this, index, label = button.name()] {
            play(label);
            // A pet without a list of attacks still plays its clip, but there is no record to
            // report.
            if (attacked && index < attacks.size())
                attacked(attacks[index]);
        };
        eventHandler.initButton(button, attack, QString("Skill %1").arg(index + 1));
        takeQuickTaps(button);
        attackButtons.push_back(button);
    }
}

void FighterPreview::open(const QString& folder, const QString& id, const Value& record)
{
    attacks = record["attacks"];
    // Set before load, because begin reads it when the movie arrives. With six buttons and a list
    // of three attacks the first three are offered; a pet without a list is offered all six.
    offered = folder == "pets" && !attacks.isList() ? int(attackButtons.size()) : attacks.size();
    load(folder, id, record);
}

void FighterPreview::begin()
{
    // Being offered isn't enough: the clip must also have the label, or the button would do
    // nothing.
    for (int index = 0; const Clip& button : attackButtons)
        button.setVisible(index++ < offered && actor().hasLabel(button.name()));
    play("standby");
}

void FighterPreview::play(const QString& label) const
{
    if (actor().hasLabel(label))
        actor().gotoAndPlay(label);
}
