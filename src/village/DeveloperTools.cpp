/*
 * Wires a panel of buttons to requests and to two previews of outfits. A request goes through
 * change with two functions: the first alters the global Character and holds nothing of this
 * screen, the second shows the reply on it. The previews share showPreview, which must come before
 * dress, since it throws away the dressers that dress fills.
 */
#include "village/DeveloperTools.h"

#include "Storage/Character.h"
#include "Storage/GameData.h"
#include "Storage/Reward.h"

namespace {

// The arena's rewards by who gets them: the names of their figures and labels, for each gender.
struct ArenaGroup {
    const char* key;
    // The labels belong to the first places: all_squad dresses places 0 to 3 but labels only 0 to
    // 2.
    int outfits, labelled;
    // Indexed by gender, 0 or 1.
    std::array<const char*, 2> figure, label;
};

constexpr ArenaGroup arenaGroups[]{{"all_squad", 4, 3, {"char_mc_ab", "char_mc_ag"}, {"b", "g"}},
                                   {"winner_squad", 2, 1, {"char_mc_wb", "char_mc_wg"}, {"bw", "gw"}},
                                   {"global_rank", 2, 2, {"char_mc_gb", "char_mc_gg"}, {"bg", "gg"}}};

// The first piece found decides, so an outfit with both weapon and back item is labelled "wpn".
// With none of the three the label stays at the frame where it was.
void labelByFirstPiece(const Clip& label, const Value& outfit)
{
    for (const auto& [piece, frame] : {std::pair{"weapon", "wpn"}, {"back", "back"}, {"accessory", "acc"}}) {
        if (outfit[piece].toBool()) {
            label.gotoAndStop(frame);
            return;
        }
    }
}

} // namespace

DeveloperTools::DeveloperTools(Main& main) : Screen(main, "DeveloperTools")
{
    // Type 0 shows frame 1, and type 1 shows frame 2.
    clip["emblemMc"].gotoAndStop(Character.account_type + 1);
    onClick(clip["emblemMc"], &DeveloperTools::toggleEmblem);
    onClick(clip["addBtn"], &DeveloperTools::addItems);
    onClick(clip["setBtn"], &DeveloperTools::setCharInfo);
    onClick(clip["closeBtn"], &DeveloperTools::destroy);
    onClick(clip["changeBtn"], [this] {
        destroy();
        // Plain main would mean the constructor's parameter, which this function doesn't capture.
        this->main.loadPanel("Panels.CharacterSelect");
    });

    onClick(clip["btn_spoiler_clan"], &DeveloperTools::showClanRewards);
    onClick(clip["btn_spoiler_sw"], &DeveloperTools::showArenaRewards);
    for (const Clip& preview : {clip["spoilerMC"], clip["spoilerSWMC"]}) {
        preview.hide();
        // Closing goes through showPreview as well, so that the village's HUD comes back with it.
        onClick(preview["btn_close"], &DeveloperTools::showPreview, preview, false);
    }
}

void DeveloperTools::addItems()
{
    // What is added and shown comes from the reply, not from the text field.
    const auto grant = [](const Value& reply) { Character.addRewards(reply["items"]); };
    const auto show = [this](const Value& reply) {
        main.showMessage(reply["result"].toString());
        main.giveReward(Main::Gift::Got, reply["items"]);
    };
    change("CharacterService.addItems", asPlayer(clip["itemTxt"].text()), grant, show).withoutOverlay();
}

void DeveloperTools::setCharInfo()
{
    // Read once and copied into promote, so that typing on while the request is under way doesn't
    // change what the Character gets.
    const QString level = clip["levelTxt"].text(), rank = clip["rankTxt"].text();
    const auto promote = [level, rank](const Value&) {
        Character.reachLevel(level);
        Character.character_rank = rank;
    };
    const auto show = [this](const Value& reply) { main.showMessage(reply["result"].toString()); };
    change("CharacterService.setCharInfo", asPlayer(level, rank), promote, show).withoutOverlay();
}

void DeveloperTools::toggleEmblem()
{
    // Any type other than 0 goes back to 0. The emblem is drawn from the Character, so show needs
    // this to have run before it.
    const auto toggle = [](const Value&) { Character.account_type = Character.account_type == 0 ? 1 : 0; };
    const auto show = [this](const Value& reply) {
        main.showMessage(reply["result"].toString());
        clip["emblemMc"].gotoAndStop(Character.account_type + 1);
    };
    change("CharacterService.toggleEmblem", asPlayer(), toggle, show).withoutOverlay();
}

void DeveloperTools::showClanRewards()
{
    const Clip preview = clip["spoilerMC"];
    showPreview(preview, true);
    // The figures stand in one row of numbers, 0 to 4 for gender 0 and 5 to 9 for gender 1: place
    // 2 of gender 1 is figure 7.
    for (const int gender : {0, 1})
        for (int place = 0; place < 5; ++place)
            dress(preview.numbered("char_mc", place + 5 * gender), GameData.get("cwsw")["clan"][place], gender);
}

void DeveloperTools::showArenaRewards()
{
    const Clip preview = clip["spoilerSWMC"];
    showPreview(preview, true);
    for (const ArenaGroup& group : arenaGroups) {
        for (int place = 0; place < group.outfits; ++place) {
            const Value outfit = GameData.get("cwsw")["sw"][group.key][place];
            for (const int gender : {0, 1}) {
                dress(preview.numbered(group.figure[gender], place), outfit, gender);
                if (place < group.labelled)
                    labelByFirstPiece(preview.numbered(group.label[gender], place), outfit);
            }
        }
    }
}

void DeveloperTools::showPreview(const Clip& preview, bool shown)
{
    // Both opening and closing let go of the former figures' managers, so they don't pile up from
    // one preview to the next.
    dressers.clear();
    preview.setVisible(shown);
    main.handleVillageHUDVisibility(!shown);
}

void DeveloperTools::dress(const Clip& figure, const Value& outfit, int gender)
{
    figure["icon"].setVisible(outfit["accessory"].toBool());
    if (outfit["accessory"].toBool())
        icons.loadItemIcon(figure["icon"], outfit["accessory"].toString());

    // A figure from an earlier opening would otherwise stay in the holder beside the new one.
    figure["holder"].removeChildren();
    // A list leaves its elements where they are as it grows, so the managers of the figures
    // dressed before keep their addresses.
    dressers.emplace_back().fillOutfit(figure["holder"].add(main.create("CharFigure")),
                                       {.weapon = outfit["weapon"].toString(),
                                        .back_item = outfit["back"].toString(),
                                        .set = withGender(outfit["set"].toString(), gender),
                                        .hair = withGender(outfit["hair"].toString(), gender),
                                        .face = withGender("face_01_%s", gender)});
}
