#pragma once

#include "app/kit/Previews.h"
#include "app/kit/RewardScrollPane.h"

// The shop window: the announced packages, with their outfits on a doll and their skills, pets and poses at play.
// Nothing is bought here; the button leads to the top-up page.
class Showcase : public Screen {
public:
    // How one showcase differs from the other.
    struct Kind {
        QString panel;
        bool pairsSetsWithHair = false; // a set without a hair style beside it isn't shown
        bool showsBasicAttack = false;
    };

    Showcase(Main& main, Clip content, Kind kind);

private:
    void showTile(int index);
    void selectPackage(int index);
    void selectSetNumber(int number);
    void handleChangeGender();
    void updateRewardPane();

    Value package() const { return announced["content"][selectedPackage]; }
    QStringList forGender(const Value& ids) const;
    QStringList partsOf(const QString& list) const;
    QString chosen(const QString& list) const; // empty for none
    Outfit chosenOutfit() const;

    void loadIconPreview();
    void showPart(const Clip& button, const QString& id);
    void dressDoll();
    void previewAnimation(const QString& label);
    void closePreviewAnimation();
    void wirePreviews();

    const Kind kind;
    const Value announced;
    const Clip panelMC = clip["panelMC"];
    const Clip previewIdle = panelMC["previewIdle"];
    const Clip doll = panelMC["char_mc"].add(main.create("CharFigure"));
    RewardScrollPane rewardPane{*this, panelMC["scrollPaneHolder"]};
    SkillPreview skillPreview{*this, panelMC["previewSkill"]};
    FighterPreview petPreview{*this, panelMC["previewPet"], "petMc"};
    std::optional<OutfitManager> dresser, poseDresser;
    QString poseLabel;
    int gender;
    int selectedPackage = 0;
    int currentSet = 0;
};
