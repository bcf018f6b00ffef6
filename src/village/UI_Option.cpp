#include "village/UI_Option.h"

#include "Combat/controls/AutoOrderEditor.h"
#include "Storage/Character.h"
#include "app/host/LoadQueues.h"
#include "app/host/Options.h"
#include "platform/data/Numbers.h"
#include "platform/display/Stage.h"
#include "platform/io/Files.h"
#include "platform/time/Clock.h"

#include <QDir>

namespace {

constexpr std::array frameRates{24, 30, 40};
constexpr double knobTravel = 145;

struct Animation {
    const char* toggle;
    const char* key;
    bool player::Session::*flag;
    bool waitsForNextBattle;
};

constexpr Animation animations[]{
    {"toggle_stickman", "option_is_stickman", &PlayerState::is_stickman, true},
    {"toggle_itemAnims", "option_item_animation", &PlayerState::play_items_animation, true},
    {"toggle_intelAnims", "option_intel_animation", &PlayerState::intel_class_animation, true},
    {"toggle_senjutsuAnims", "option_senjutsu_animation", &PlayerState::senjutsu_animation, false},
};

constexpr std::pair<const char*, const char*> hints[]{
    {"hint_stickman", "Turn your character into stickman and will not showing any outfit that equipped."},
    {"hint_fullscreen", "Set the game resolution to Full Screen."},
    {"hint_itemAnims", "Disable all animation that available on equipped items such as Weapon and Back Item. Turn off "
                       "for smoother gameplay."},
    {"hint_senjutsu", "Disable Senjutsu Transition animation when changing from basic skill to senjutsu skill."},
    {"hint_intel", "Disable Intelligence Class Intro Animation that played at every start of battle. Only works if you "
                   "are using Intelligence Special Class."},
};

constexpr std::pair<const char*, const char*> webPages[]{
    {"btn_news", "news"}, {"facebookPage", "community"}, {"facebookGroup", "community"}, {"discordChannel", "discord"}};

int ontoTheList(double rate)
{
    return rate >= 40 ? 40 : rate >= 30 ? 30 : 24;
}

} // namespace

UI_Option::UI_Option(Main& main)
    : Screen(main, "UI_Option"), panel(clip["panel"]), knob(panel["soundMc.volume.slider"]),
      frameRate(ontoTheList(main.combat ? savedFrameRate(main.runtime) : Clock::instance().frameRate()))
{
    panel["txt_charId"].setText(Character.char_id.toString());
    panel["txt_version"].setText(Character.build_num);
    panel["txt_emblem"].setText(Character.isPremium() ? "Premium User" : "Free User");
    for (const auto& [mark, hint] : hints)
        icons.showDynamicTooltip(panel[mark], hint);
    setUpPicture();
    setUpSwitches();
    setUpVolume();
    setUpWaysOut();
    onClick(panel["btn_AutoOrder"], &UI_Option::openAutoOrder);
}

void UI_Option::openAutoOrder()
{
    if (const auto open = autoOrder.lock())
        open->destroy();
    autoOrder = showScreen<AutoOrderEditor>(clip, main);
}

void UI_Option::onDestroy()
{
    Value options = main.runtime.options();
    options.set("option_volume", main.runtime.sound.volume());
    options.set("option_quality", qualityNames[int(Stage::current().quality)]);
    options.set("option_framerate", frameRate);
    options.set("option_enable_bgm", main.bgm_enabled);
    options.set("option_enable_sfx", main.runtime.sound.effectsEnabled());
    for (const Animation& animation : animations)
        options.set(animation.key, Character.*animation.flag);
    main.runtime.saveOptions();

    for (const QString& queue : loadQueueNames)
        if (!inBattle || queue != "combat") // a skill may be on its way
            LoadQueue::named(queue).clear();
    if (!inBattle && main.combat)
        std::exchange(main.combat, nullptr)->destroy();
}

void UI_Option::setUpPicture()
{
    for (int quality = 0; quality < qualityNames.size(); ++quality)
        onClick(panel["radio_" + qualityNames[quality]], &UI_Option::chooseQuality, quality);
    for (const int rate : frameRates)
        onClick(panel.numbered("radio_", rate), &UI_Option::chooseFrameRate, rate);
    chooseQuality(int(Stage::current().quality));
    chooseFrameRate(frameRate);
}

void UI_Option::chooseQuality(int quality)
{
    Stage::current().quality = Stage::Quality(quality);
    for (const QString& name : qualityNames)
        panel["radio_" + name]["dot"].setVisible(name == qualityNames[quality]);
}

void UI_Option::chooseFrameRate(int rate)
{
    Clock& clock = Clock::instance();
    const double speed = main.combat ? clock.frameRate() / frameRate : 1;
    frameRate = rate;
    clock.setFrameRate(rate * speed);
    for (const int offered : frameRates)
        panel.numbered("radio_", offered)["dot"].setVisible(offered == rate);
}

void UI_Option::setUpSwitches()
{
    Runtime& runtime = main.runtime;
    addSwitch("toggle_fullscreen", runtime.isFullScreen(), [&](bool isOn) { chooseFullScreen(runtime, isOn); });
    scope.eachFrame([&runtime, toggle = panel["toggle_fullscreen"]] { // F11 and the desktop change it, too
        toggle.gotoAndStop(runtime.isFullScreen() ? "on" : "off");
    });
    addSwitch("toggle_bgm", main.bgm_enabled, [this](bool isOn) { enableMusic(isOn); });
    addSwitch("toggle_sfx", runtime.sound.effectsEnabled(), [&](bool isOn) { runtime.sound.setEffectsEnabled(isOn); });
    for (const Animation& animation : animations) {
        addSwitch(animation.toggle, Character.*animation.flag, [this, &animation](bool isOn) {
            Character.*animation.flag = isOn;
            if (inBattle && animation.waitsForNextBattle)
                main.getNotice("\nThe setting will be applied on the next battle");
        });
    }
}

void UI_Option::addSwitch(const QString& name, bool isOn, std::function<void(bool)> apply)
{
    const Clip toggle = panel[name];
    toggle.gotoAndStop(isOn ? "on" : "off");
    onClick(toggle, [toggle, apply] {
        const bool turnsOn = toggle.currentLabel() == "off";
        toggle.gotoAndStop(turnsOn ? "on" : "off");
        apply(turnsOn);
    });
}

void UI_Option::enableMusic(bool enabled)
{
    main.bgm_enabled = enabled;
    if (enabled)
        main.startBgm(inBattle ? "battle" : "xmas");
    else
        main.stopAllBgm();
}

void UI_Option::setUpVolume()
{
    setVolume(main.runtime.sound.volume());
    onClick(panel["soundMc.btnPlus"], &UI_Option::stepVolume, 0.1);
    onClick(panel["soundMc.btnMin"], &UI_Option::stepVolume, -0.1);
    onClick(panel["soundMc.btnToggleSound"], &UI_Option::toggleSound);
    on(knob, Event::Press, [this] { knob.startDrag(QRectF(0, knob.y(), knobTravel, 0)); });
    on(clip, Event::Release, [this] {
        knob.stopDrag();
        stepVolume(0);
    });
}

void UI_Option::setVolume(double volume)
{
    main.runtime.sound.setVolume(volume);
    knob.setX(volume * knobTravel);
    panel["soundMc.volume.level"].setScaleX(volume);
    panel["soundMc.btnToggleSound.waves"].setVisible(volume > 0);
}

void UI_Option::stepVolume(double step)
{
    setVolume(double(roundHalfUp(100 * std::clamp(knob.x() / knobTravel + step, 0.0, 1.0))) / 100);
}

void UI_Option::toggleSound()
{
    const bool wasOn = main.runtime.sound.volume() > 0;
    setVolume(wasOn ? 0 : 1);
    main.showMessage(wasOn ? "Sound Off" : "Sound On");
}

void UI_Option::setUpWaysOut()
{
    for (const auto& [link, page] : webPages)
        onClick(
            panel[link], [this](const char* name) { main.openWebPage(name); }, page);
    onClick(panel["btn_ManageData"], [this] {
        confirm("Are you sure that you want to delete all your data?\n"
                "These are the pictures and sounds that were downloaded. Your characters stay." +
                    whatIsLost(),
                &UI_Option::deleteData);
    });
    onClick(panel["btn_download"], &UI_Option::downloadAssets);
    onClick(panel["btn_change"], &UI_Option::changeCharacter);
    onClick(panel["btn_logout"], [this] {
        if (inBattle)
            confirm("Do you want to log out?" + whatIsLost(), &UI_Option::logout);
        else
            logout();
    });
    onClick(panel["btn_close"], &UI_Option::destroy);
    icons.showDynamicTooltip(panel["btn_download"],
                             "Download game files to this device so missions, battles and skills load faster.");
}

// By whoever logs out now.
QString UI_Option::whatIsLost() const
{
    return inBattle ? "\nThat loses this battle: it brings nothing, and what it cost is gone." : QString();
}

void UI_Option::downloadAssets()
{
    if (inBattle)
        return main.showMessage("Download Assets is only available outside of battle.");
    destroy();
    main.loadExternalSwfPanel("AssetDownload");
}

// What was downloaded goes; the options and the saved login lie elsewhere.
void UI_Option::deleteData()
{
    const QDir storage(main.runtime.settings.storageFolder());
    for (const QString& entry :
         storage.entryList(QDir::AllEntries | QDir::Hidden | QDir::System | QDir::NoDotAndDotDot))
        files::removeTree(storage.filePath(entry));
    logout();
}

void UI_Option::changeCharacter()
{
    destroy();
    main.loadPanel("Panels.CharacterSelect");
}

void UI_Option::logout()
{
    destroy();
    main.logout();
}
