// Windows in which a skill or a fighter shows what it does. Their art is `skill-preview` and `fighter-preview`.
#pragma once

#include "app/figures/PreviewManager.h"
#include "app/kit/ScreenPart.h"

// Hidden until a movie has come, behind the loading overlay; `exitBtn` hides it again.
class PreviewWindow : public ScreenPart {
public:
    void close();

    // In place of telling the player that the movie couldn't be loaded.
    Main::Action failed;
    bool rewindsAtEnd = false; // see PreviewManager

protected:
    PreviewWindow(Screen& screen, const Clip& window, const QString& holder);

    // The movie folder/id.swf has a clip named by the id.
    void load(const QString& folder, const QString& id, const Value& record, const Outfit& outfit = {});
    virtual void begin() = 0;
    Clip actor() const { return driver ? driver->preview_mc : Clip(); }

    const Clip window;

private:
    void onDestroy() override { close(); }
    void fail(const Loaded& loaded);

    const Clip holder;
    LoadQueue queue{1};
    Main::Hold overlay;
    std::optional<PreviewManager> driver;
};

class SkillPreview : public PreviewWindow {
public:
    SkillPreview(Screen& screen, const Clip& window, const QString& holder = "skillMc");

    void open(const QString& skillId, const Outfit& outfit = Outfit::ofCharacter());
    // The button shows only if the reward is a skill, and then opens its preview.
    void offer(const Clip& button, const QString& reward);

private:
    void begin() override { actor().gotoAndPlay(2); }
};

// Of an enemy, a person or a pet: a button for each of its attacks, as far as the art has them, and one each for
// "dodge", "hit" and "dead".
class FighterPreview : public PreviewWindow {
public:
    FighterPreview(Screen& screen, const Clip& window, const QString& holder = "enemyMc");

    // `folder` is "enemy", "npcs" or "pets"; `record` is that of the id's table.
    void open(const QString& folder, const QString& id, const Value& record);

    std::function<void(const Value& attack)> attacked;

private:
    void begin() override;
    void play(const QString& label) const;

    std::vector<Clip> attackButtons;
    Value attacks;
    int offered = 0; // a pet without a list of attacks shows whatever its clip has
};
