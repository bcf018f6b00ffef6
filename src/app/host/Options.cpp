/*
 * Applies the player's saved options to the stage, the clock, the sound and Character, and picks
 * quality and frame rate by itself where the saved value can't be used. A lowend.cfg in the
 * application folder lowers those two fallbacks and nothing else. Full screen goes its own way: it
 * is read apart from the rest, and saved at the moment it is chosen.
 */
#include "app/host/Options.h"

#include "Storage/Character.h"
#include "app/host/SavedLogin.h"
#include "platform/display/Stage.h"
#include "platform/time/Clock.h"

#include <QFile>

bool isLowEnd(const Settings& settings)
{
    return QFile::exists(settings.applicationFolder + "/lowend.cfg");
}

int savedFrameRate(Runtime& runtime)
{
    const int rate = runtime.options()["option_framerate"].toInt();
    // Only 24 to 40 is accepted. A saved 60 is dropped, not clamped, and gives 30 on a slow device
    // and 40 elsewhere.
    return rate >= 24 && rate <= 40 ? rate : isLowEnd(runtime.settings) ? 30 : 40;
}

void applySavedOptions(Main& main)
{
    const Value saved = main.runtime.options();
    const bool lowEnd = isLowEnd(main.runtime.settings);

    // An unknown or missing name gives -1, which leaves the choice to lowEnd.
    const qsizetype quality = qualityNames.indexOf(saved["option_quality"].toString());
    Stage::current().quality = quality >= 0 ? Stage::Quality(quality)
                               : lowEnd     ? Stage::Quality::Low
                                            : Stage::Quality::Medium;
    Clock::instance().setFrameRate(savedFrameRate(main.runtime));

    main.runtime.sound.setVolume(std::clamp(saved["option_volume"].orElse(1).toNumber(), 0.0, 1.0));
    main.runtime.sound.setEffectsEnabled(saved["option_enable_sfx"].toBool());
    main.bgm_enabled = saved["option_enable_bgm"].toBool();

    Character.is_stickman = saved["option_is_stickman"].toBool();
    Character.play_items_animation = saved["option_item_animation"].orElse(true).toBool();
    Character.intel_class_animation = saved["option_intel_animation"].orElse(true).toBool();
    Character.senjutsu_animation = saved["option_senjutsu_animation"].orElse(true).toBool();
}

void applySavedFullScreen(Runtime& runtime)
{
    // Without a saved choice the window stays as it is.
    if (const Value saved = runtime.options()["option_fullscreen"]; !saved.isNone())
        runtime.setFullScreen(saved.toBool());
}

void chooseFullScreen(Runtime& runtime, bool wanted)
{
    runtime.setFullScreen(wanted);
    runtime.options().set("option_fullscreen", wanted);
    runtime.saveOptions();
}

bool resetPreferences(Main& main)
{
    // The login goes first, because the name of its keychain entry is itself an option and
    // couldn't be looked up after the clearing.
    SavedLogin::forget(main);
    return main.runtime.stores.clear("kestrova");
}
