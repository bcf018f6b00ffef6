/*
 * Dresses heads and figures, each a small screen that owns the OutfitManager working on its clip.
 * The functions at the end put such a screen into a holder, or hand it to the caller in the case
 * of createPlayerMc. Where pieces load through a queue of the screen's own, closing the screen
 * empties it.
 */
#include "app/kit/PlayerArt.h"

#include "Storage/Character.h"
#include "app/figures/OutfitManager.h"
#include "app/kit/GF.h"

namespace {

class PlayerHead : public Screen {
public:
    explicit PlayerHead(Main& main) : Screen(main, "CharHead")
    {
        outfit.fillHead(clip, Character.character_hair, Character.character_face, Character.character_color_hair,
                        Character.character_color_skin);
    }

private:
    OutfitManager outfit;
};

class ListedHead : public Screen {
public:
    ListedHead(Main& main, const Value& sets) : Screen(main, "CharHead")
    {
        const Outfit looks = Outfit::ofSets(sets);
        // The hair comes under one of three names, of which the first present wins. The other
        // looks are read by Outfit::ofSets.
        const QString hair = sets["hairstyle"].orElse(sets["hair_style"]).orElse(sets["hair"]).toString();
        outfit.useLoader(queue).fillHead(clip, hair, looks.face, looks.hair_colors, looks.skin_colors);
    }

private:
    // Drops pieces still on their way, which would otherwise arrive for a head that is gone.
    void onDestroy() override { queue.clear(); }

    // Declared before the outfit that loads through it, and so destroyed after it.
    LoadQueue queue;
    OutfitManager outfit;
};

class StandingFigure : public Screen {
public:
    StandingFigure(Main& main, const Outfit& looks) : Screen(main, "CharFigure")
    {
        outfit.useLoader(queue).fillOutfit(clip, looks);
    }

private:
    void onDestroy() override { queue.clear(); }

    LoadQueue queue;
    OutfitManager outfit;
};

class PlayerFigure : public Screen {
public:
    // Like any fighter it asks for its record. It wears what the player wears, so a refusal doesn't leave it bare.
    explicit PlayerFigure(Main& main) : Screen(main, "CharacterModel")
    {
        constexpr double scaleInBattle = 0.42;
        clip.setScale(scaleInBattle * 1.7);
        // Both outcomes lead to dress, which ignores the reply, so the figure stays undressed just
        // until an answer of either kind.
        ask("CharacterService.getInfo", asPlayer(Character.char_id, ""), &PlayerFigure::dress)
            .withoutOverlay()
            .otherwise(&PlayerFigure::dress);
    }

private:
    void dress(const Value&)
    {
        clip["weapon"].hide();
        Outfit unarmed = Outfit::ofCharacter();
        // Changes a local outfit, so the player's own gear is untouched.
        unarmed.weapon = unarmed.back_item = {};
        if (!Character.is_stickman)
            outfit.fillOutfit(clip, unarmed);
    }

    OutfitManager outfit;
};

} // namespace

Clip getPlayerHead(Main& main, const Clip& holder)
{
    // Unlike showHead this doesn't empty the holder, so a second call adds a second head.
    return showScreen<PlayerHead>(holder, main)->clip;
}

Clip showHead(Main& main, const Clip& holder, const Value& sets)
{
    GF::removeAllChild(holder);
    return showScreen<ListedHead>(holder, main, sets)->clip;
}

void showFigure(Main& main, const Clip& holder, const Outfit& outfit)
{
    GF::removeAllChild(holder);
    showScreen<StandingFigure>(holder, main, outfit);
}

std::shared_ptr<Screen> createPlayerMc(Main& main)
{
    return makeScreen<PlayerFigure>(main);
}
