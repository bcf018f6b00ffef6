#pragma once

#include "app/kit/ScreenPart.h"

class SkillPreview;

struct Milestone {
    QString id; // cut for the player's gender
    qint64 requirement = 0;
    int quantity = 1;

    // Of {id, requirement, quantity}, as the game data has them.
    static std::vector<Milestone> listOf(const Value& rows);
    QString reward() const; // as an entry of a reward list: "material_01:3"
};

// Rewards that open as a count grows, each claimed once. The screen makes the calls: `fill` shows what there is to win,
// and `showProgress` what the server says of it.
class MilestoneTrack : public ScreenPart {
public:
    // Paths within `art`, in which "%1" stands for the row. The art may lack all but the slot and the claim button.
    struct Setup {
        Clip art;
        QString requirement = "reward_%1.txt_requiredBattle", slot = "reward_%1.iconMc", claim = "reward_%1.btn_claim";
        QString lock = "reward_%1.lock";       // shown until the row is reached
        QString reached = "reward_%1.reached"; // shown from then on
        QString tick = "reward_%1.tick";       // shown once it is claimed
        QString unit = " Battles";             // behind each requirement
        SkillPreview* preview = nullptr;       // which a slot's `btn_preview` opens
        std::function<void(int row)> claiming;
    };

    MilestoneTrack(Screen& screen, Setup setup);

    // Rows for which the art has no place are left out. Nothing can be claimed until `showProgress`.
    void fill(std::vector<Milestone> rows);
    // `claimed` has a flag for each row; one without a flag stays locked.
    void showProgress(qint64 count, const Value& claimed);

    const Milestone& operator[](int row) const { return milestones.at(row); }

private:
    enum class State { Unknown, Locked, Claimable, Claimed };

    Clip part(const QString& path, int row) const { return setup.art.find(path.arg(row)); }
    void showState(int row, State state) const;

    const Setup setup;
    std::vector<Milestone> milestones;
};
