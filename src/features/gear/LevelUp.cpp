#include "features/gear/LevelUp.h"

#include "Storage/Character.h"
#include "Storage/StatManager.h"
#include "platform/data/Counted.h"

namespace {
const QString fanfare = "sfx:level_up";
}

// Each figure is read when its frame comes, so a caller may raise the level after opening this.
LevelUp::LevelUp(Main& main) : Screen(main, "LevelUp"), figure(clip["charHolder"].add(main.create("CharacterModel")))
{
    if (!Character.is_stickman)
        outfit.fillOutfitSelf(figure);
    main.runtime.sound.load(fanfare, "sounds/level_up.mp3", Sound::Kind::Effect);

    atFrame(26, [this] { figure.gotoAndPlay("charge"); });
    atFrame(57, &LevelUp::cheer);
    atFrame(clip, 73, &LevelUp::showStat, "hp");
    atFrame(clip, 95, &LevelUp::showStat, "cp");
    atFrame(clip, 118, &LevelUp::showStat, "agility");
    atFrame(127, &LevelUp::tellOfPoints);
    atFrame(135, [this] {
        clip.stop();
        onClick(clip["btn_confirm"], &LevelUp::destroy);
    });
}

void LevelUp::cheer()
{
    clip["txt_lvl"].setText(Character.character_lvl);
    figure.gotoAndPlay("win");
    main.runtime.sound.play(fanfare, 0.5);
}

void LevelUp::showStat(const QString& stat)
{
    clip["txt_" + stat].setText(StatManager.calculate_stats(stat).toString());
}

// Each level brings one, and nothing else reminds of those that lie unused.
void LevelUp::tellOfPoints()
{
    if (const int points = Character.atrrib_free; points > 0)
        clip["txt_points"].setText(counted(points, "unused element point") + " on your profile");
}
