// Plays a skill, or an enemy, a person or a pet, outside a battle: in a screen's preview box.
//
//     preview.emplace(main.loader, loaded.content[id], record);
//     holder.add(preview->preview_mc).gotoAndPlay(2); // a skill; the others play "standby"
#pragma once

#include "app/figures/OutfitManager.h"

#include <list>

class PreviewManager {
public:
    // Full-screen effects go on top of `screens`. A record with a `skill_id` is a skill's; its figure wears the outfit.
    PreviewManager(const Clip& screens, const Clip& clip, const Value& record, Outfit outfit = Outfit::ofCharacter());
    ~PreviewManager() { destroy(); }

    void destroy();

    Clip preview_mc;
    bool rewindsAtEnd = false; // a skill then rests on its first frame, not on its last
    QPointF target{1200, 800}; // on the stage: where a skill throws things
    Scope::Action ended;       // a skill has been shown, or has stalled

private:
    void wireSkill();
    void wireEntity();
    void wireFullScreen(const Value& anims);
    void atIndex(const Value& index, Scope::Action action);

    void fillOutfit(const Clip& figure);
    void handleEndAnimation();
    void standByFrameEnd();
    void addFullScreen();
    void removeFullScreen();
    void handleGenderSplash();
    void handleFlyingObject(const Clip& object, const QString& type);

    // The watchdog brings a clip that has stalled back to rest.
    bool isFrozen();
    void watchSkill();
    void watchEntity();

    Clip screens;
    Value preview_info;
    Outfit outfit_list;
    std::list<OutfitManager> outfits;
    Clip fullScreen; // the effect that is shown

    int lastFrame = -1;
    qint64 lastChange = 0;
    QString lastLabel;
    int ticksInLabel = 0;
    Scope scope;
};
