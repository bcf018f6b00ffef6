#pragma once

#include "app/kit/MoneyRow.h"
#include "app/kit/Previews.h"
#include "app/kit/lists/PagedList.h"
#include "app/kit/lists/Tabs.h"

// Where new skills are learned. Who may learn what is the server's to say.
class Academy : public Screen {
public:
    explicit Academy(Main& main);

private:
    void loadElement(int tab);
    void showLesson(const PagedList::Row& row) const;
    void openSkillInfo(const PagedList::Row& row);
    void offerToLearn() const;
    void askToLearn();
    void learnSkill();
    void onLearned(const QString& skill, const Value& reply);
    void showWhatIsOwned();
    void onLearningFailed(const Value& reply);
    void openReset();

    const Clip skillInfoMC = clip["skillInfoMC"];
    QString selected_skill_id;
    MoneyRow money{*this, MoneyRow::goldAndTokens(clip)};
    PagedList lessons;
    Tabs tabs;
    SkillPreview preview{*this, clip["preview"]};
};
