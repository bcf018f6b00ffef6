// Makes a new character: the player chooses name, gender, hair and element, and sees the figure change.
#pragma once

#include "app/Screen.h"
#include "app/figures/OutfitManager.h"
#include "net/Account.h"
#include "platform/widgets/ColorPicker.h"

// The methods meet in choice: handlers change it, the outfit is drawn from it, and createChar
// sends it.
class CharacterCreate : public Screen {
public:
    explicit CharacterCreate(Main& main);

private:
    void wireHairColor(int which);
    // The code counts hair as 0 and its accent as 1, while the names in the art begin at 1. So
    // which 0 is cPicker1, and its suggestions start with color1_.
    Clip pickerButton(int which) const { return clip.numbered("cPicker", which + 1); }
    Clip suggestion(int which, int index) const { return clip.numbered(QString("color%1_").arg(which + 1), index); }

    void swapGender();
    void showGender();
    void swapHair(int step);
    void setHairStyle(int style);
    void setHairColor(int which, QColor color);
    void selectElement(int element);

    void createChar();
    void regResponse(const QString& name, const Value& reply);
    void onRefused(const Value& reply);
    void changeCharacter();

    NewCharacter choice;
    OutfitManager outfit;
    // Optional because a picker needs its button; wireHairColor fills each one.
    std::array<std::optional<ColorPicker>, 2> pickers;
};
