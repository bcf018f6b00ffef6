// Dresses a figure or a head: loads a movie for each piece, puts its members into the holders, and tints them.
//
//     outfit.fillOutfitSelf(holder.add(main.create("CharFigure")));
//     outfit.fillHead(holder.add(main.create("CharHead")), hair, face, hairColors, skinColors);
//
// Each piece shows when its movie arrives. Keep the manager until then: one that is gone places nothing.
#pragma once

#include "platform/io/LoadQueue.h"
#include "platform/time/Scope.h"

// Ids of items; an empty one leaves its holder alone. Colours are two decimal numbers joined by "|", of which "null"
// leaves a region as drawn; without any, the player's own are taken.
struct Outfit {
    QString weapon, back_item, set, hair, face;
    QString hair_colors, skin_colors;

    static Outfit ofCharacter();
    static Outfit ofSets(const Value& sets); // the `character_sets` of a character's record
};

class OutfitManager {
public:
    static const QStringList char_bodyArray;

    explicit OutfitManager(bool removeCharMc = true) : removeCharMc(removeCharMc) {}

    // In place of the queue "assets". A queue that is handed in must outlive the fills.
    OutfitManager& useLoader(LoadQueue& queue);
    OutfitManager& useLoader(const QString& name) { return useLoader(LoadQueue::named(name)); }

    void fillOutfit(const Clip& figure, const Outfit& outfit);
    void fillOutfitSelf(const Clip& figure) { fillOutfit(figure, Outfit::ofCharacter()); }
    // Changes pieces of the figure that was last filled.
    void loadItem(const QString& weapon, const QString& back, const QString& set, const QString& hair,
                  const QString& face);
    // Tints the hair that the figure wears, and any that it gets later.
    void setHairColors(const QString& colors);

    // Heads are filled one after the other.
    void fillHead(const Clip& head, const QString& hair, const QString& face = "face_01_0",
                  const QString& hairColors = "0|0", const QString& skinColors = "0|0");

    void clearChilds(); // empties the holders; with `removeCharMc` the figure too
    void destroy();

    // A set's cape lies in the holder `back`, above the back item.
    static void applySetBack(const Clip& figure, const Clip& setMovie);
    static void raiseSetBack(const Clip& figure);
    static void clearSetBack(const Clip& back);
    static void clearBackItem(const Clip& back);

private:
    using Placing = void (OutfitManager::*)(const Clip& movie);

    LoadQueue& queue() const { return loader ? *loader : LoadQueue::named("assets"); }
    void request(const QString& id, QString& newest, Placing place);
    void placeWeapon(const Clip& movie);
    void placeBackItem(const Clip& movie);
    void placeSet(const Clip& movie);
    void placeHair(const Clip& movie);
    void placeFace(const Clip& movie);
    QString hairColors() const;
    QString skinColors() const;

    bool removeCharMc;
    LoadQueue* loader = nullptr;
    Clip char_mc, char_head_mc;
    Outfit wanted;
    bool char_head_loaded = true;
    Scope scope;
};
