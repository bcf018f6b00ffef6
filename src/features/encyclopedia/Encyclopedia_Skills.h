/*
 * Declares a paged, tabbed book of skills with a detail panel and a preview for the chosen one.
 * Clicks are counted by the gesture, which ends in learnSkillRequest once the player agrees.
 */
#pragma once

#include "app/kit/Previews.h"
#include "app/kit/lists/PagedList.h"
#include "app/kit/lists/Tabs.h"
#include "features/encyclopedia/GrantGesture.h"

// The book of skills: a chapter for each type, and a search through all of them.
class Encyclopedia_Skills : public Screen {
public:
    explicit Encyclopedia_Skills(Main& main);

private:
    void initFilter();
    void changeCategory(int tab);
    void showSkillDetail(const PagedList::Row& row);
    void resetSkillDetail();
    void loadSkillAndPreview();

    void learnSkillRequest(const QString& id);
    void markLearnedSkills();
    void onLearningFailed(const Value& reply);

    const Clip skillInfoMC = clip["skillInfoMC"];
    // Declared before preview, so the place is read before SkillPreview is given the clip.
    const QPointF usualPreviewPlace = clip["preview.skillMc"].position();
    SkillPreview preview{*this, clip["preview"]};
    PagedList skills;
    Tabs tabs;
    QString selectedSkill;
    // The id handed over is the one that was clicked and confirmed, which need not be
    // selectedSkill by then.
    GrantGesture gesture{*this, "Do you want to learn this skill?",
                         [this](const QString& id) { learnSkillRequest(id); }};
};
