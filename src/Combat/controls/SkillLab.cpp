/*
 * Plays a skill's clip in place of the main player's figure while its x offset is tuned, then
 * posts the chosen position to the server. The offset, preset, lock and last skill live in `Lab`
 * and so survive the closing of the panel, while the clip, its effect and the `playing` scope
 * belong to the panel. A replay goes from labReplay through the load to labOnLoaded and
 * playFromStart. Later changes of position pass through labReposition, which rewinds the clip or
 * replays it. labRemoveClip undoes a run, both before the next one and when the panel is
 * destroyed.
 */
#include "Combat/controls/SkillLab.h"

#include "Combat/Battle.h"
#include "Combat/Hooks.h"
#include "Combat/controls/PlayerControls.h"
#include "Combat/rules/Arithmetic.h"
#include "Storage/Character.h"
#include "Storage/FeatureState.h"
#include "Storage/SkillLibrary.h"
#include "app/kit/AssetLoads.h"
#include "multiplayer/battle/SkillHandlerBase.h"
#include "platform/data/Json.h"
#include "platform/display/QuickTaps.h"
#include "platform/display/Stage.h"
#include "platform/io/HttpClient.h"

namespace {

struct LabPreset {
    const char* name;
    int x;
};

// "startpos" and "range_3" share x 0, so a preset can't be told from its offset and is kept by
// index. "custom" must stay last, because customPreset is taken from the count: 9 entries make it
// 8.
constexpr LabPreset LAB_PRESETS[] = {{"startpos", 0},  {"range_3", 0},   {"range_2", 110},
                                     {"range_1", 160}, {"meele_4", 260}, {"meele_3", 310},
                                     {"meele_2", 360}, {"meele_1", 460}, {"custom", 0}};
constexpr int presetCount = std::size(LAB_PRESETS), customPreset = presetCount - 1;

struct LabState {
    // Also the sign that the keys are installed.
    std::shared_ptr<Scope> keys;
    std::weak_ptr<SkillLab> labPanel;
    int labX = 0;
    int labPreset = 0;
    bool labLock = true;
    QString labSkillId; // of the last replay
};
FeatureState<LabState, Lasts::ForTheRun> Lab;

QString labPositionString()
{
    // Preset 2 gives "range_2"; the custom one at x 115 gives "custom:115", the form that
    // labLoadPositionFromData reads back.
    return Lab.labPreset == customPreset ? "custom:" + QString::number(Lab.labX) : LAB_PRESETS[Lab.labPreset].name;
}

std::shared_ptr<SkillLab> openLab()
{
    const auto lab = Lab.labPanel.lock();
    // A closed panel may still be held by someone for a while, so being alive doesn't prove it is
    // open.
    return lab && !lab->isClosed() ? lab : nullptr;
}

void toggleLab(Main& main)
{
    if (const auto lab = openLab())
        return lab->destroy();
    const Battle* battle = battleOnStage();
    if (!battle)
        return main.getNotice("Skill Position Lab hanya bisa dibuka saat battle.");
    // Used only until something has been replayed in this run; after that the last replayed skill
    // comes up again.
    const QString firstSkill = battle->clip["actionBar.skill_0"].property("item_id").orElse("skill_01").toString();
    Lab.labPanel =
        showScreen<SkillLab>(Stage::current().root, main, Lab.labSkillId.isEmpty() ? firstSkill : Lab.labSkillId);
}

QString animsLine(const Value& anims)
{
    const Value hit = anims["hit"], fullscreen = anims["fullscreen"];
    // Without either entry the line is left out altogether. An index of 9 in it means frame 10.
    if (hit.isNone() && fullscreen.isNone())
        return {};
    return "\nanims:     " + (hit.isNone() ? "" : "hit " + hit.toString()) +
           (fullscreen.isNone()
                ? ""
                : "   fullscreen " + fullscreen["add"].toString() + '-' + fullscreen["remove"].toString()) +
           "  (frame = idx+1)";
}

// Takes a saved position into the table, and answers what there is to say.
QString takeSaveReply(const QString& id, const QString& position, const HttpResponse& response)
{
    // No HTTP status means that no reply came, so there is no body to read.
    if (response.status == 0)
        return (response.isUntrusted ? "Gagal simpan (security): " : "Gagal simpan (server): ") + response.error;
    const Result<Value> parsed = json::read(response.body);
    // A body that isn't JSON becomes an empty value, fails the test for "ok", and is shown as the
    // error by its first 120 characters.
    const Value reply = parsed ? *parsed : Value();
    if (reply["ok"] != true)
        return "Gagal simpan: " + reply["error"].orElse(QString::fromUtf8(response.body).left(120)).toString();
    // Changed only after the server has agreed, so a failed save leaves the table as it was.
    SkillLibrary.getSkillInfo(id).set("attack_hit_position", position).set("skill_attack_hit_position", position);
    return "Tersimpan: " + id + " = " + position + " (dipakai mulai battle berikutnya).";
}

} // namespace

void installLabKeys(Main& main)
{
    // Each battle calls this, but one listener serves the whole run; a second would open the panel
    // and close it again on the same press.
    if (Lab.keys)
        return;
    Lab.keys = std::make_shared<Scope>();
    Lab.keys->on(Stage::current().root, Event::KeyDown, [&main](Event& event) {
        // F8 works even while a text is being typed into; the other keys then stay with the text.
        if (event.key == Qt::Key_F8)
            toggleLab(main);
        else if (const auto lab = openLab(); lab && !SenjutsuInfo::typingKey(event))
            lab->labOnKey(event.key);
    });
}

SkillLab::SkillLab(Main& main, const QString& skillId) : Screen(main, "SkillLab"), labIdInput(clip["labIdInput"])
{
    clip.moveTo(20, 60);
    on(clip["header"], Event::Press, [this] { clip.startDrag(); });
    on(clip, Event::Release, [this] { clip.stopDrag(); });
    on(labIdInput, Event::Enter, &SkillLab::labReplay);
    onClick(clip["btn_closeLab"], &SkillLab::destroy);
    onClick(clip["btn_replay"], &SkillLab::labReplay);
    onClick(clip["btn_previous"], &SkillLab::labCyclePreset, -1);
    onClick(clip["btn_following"], &SkillLab::labCyclePreset, 1);
    // Makes four buttons: 5 and 25 pixels, each to the left and to the right. "btn_left_" with 25
    // nudges by -25.
    for (const int pixels : {5, 25})
        for (const auto& [name, way] : {std::pair("btn_left_", -1), {"btn_right_", 1}}) {
            onClick(clip.numbered(name, pixels), &SkillLab::labNudge, way * pixels);
            takeQuickTaps(clip.numbered(name, pixels));
        }
    onClick(clip["labLockBtn"], &SkillLab::labToggleLock);
    onClick(clip["btn_save"], &SkillLab::labSave);

    labIdInput.setText(skillId);
    // Reads the id back from the input, so the text must be set first.
    labLoadPositionFromData();
    labUpdate();
}

void SkillLab::labOnKey(int key)
{
    // The code is there to be selected, so keys pressed while it has the focus don't move the
    // clip.
    if (Stage::current().focus() == clip["labCode"])
        return;
    switch (key) {
    case Qt::Key_Left: return labNudge(-5);
    case Qt::Key_Right: return labNudge(5);
    // Up and Down are coarse steps along the same x axis, not a vertical move.
    case Qt::Key_Up: return labNudge(25);
    case Qt::Key_Down: return labNudge(-25);
    case Qt::Key_L: return labToggleLock();
    case Qt::Key_R: return labReplay();
    }
}

void SkillLab::labUpdate()
{
    const QString position = labPositionString();
    clip["labPresetLabel"].setText(LAB_PRESETS[Lab.labPreset].name);
    clip["labLockBtn.label"].setText(Lab.labLock ? "LOCK: ON" : "LOCK: OFF");
    clip["labLockBtn"].setAlpha(Lab.labLock ? 1 : 0.6);
    if (clip["labCode"].text() != position) // it may be selected
        clip["labCode"].setText(position);

    QString info = "skill:     " + (Lab.labSkillId.isEmpty() ? "-" : Lab.labSkillId);
    info += "\nposition:  " + position + (Lab.labLock ? "  [LOCKED -> X]" : "");
    info += QString("\nX offset:  %1 px     ").arg(Lab.labX);
    if (labClip)
        info += QString("frame %1 / %2").arg(labClip.currentFrame()).arg(labClip.totalFrames());
    if (!Lab.labSkillId.isEmpty())
        info += animsLine(SkillLibrary.getSkillInfo(Lab.labSkillId)["anims"]);
    clip["labInfo"].setText(info);
}

// ---- The position.

void SkillLab::labLoadPositionFromData()
{
    const QString position = SkillLibrary.getSkillInfo(typedId())["attack_hit_position"].toString();
    // A position that matches no name falls back to "startpos" at 0. The loop leaves out the
    // custom preset, whose x comes from the text instead: "custom:115" gives 115.
    Lab.labPreset = 0;
    for (int preset = 0; preset < customPreset; ++preset)
        if (position == LAB_PRESETS[preset].name)
            Lab.labPreset = preset;
    Lab.labX = LAB_PRESETS[Lab.labPreset].x;
    if (position.startsWith(u"custom:")) {
        Lab.labPreset = customPreset;
        Lab.labX = Value(position.section(':', 1)).toInt();
    }
}

void SkillLab::labCyclePreset(int step)
{
    // Adding the count keeps the sum from going negative: from preset 0 a step of -1 gives (0 - 1
    // + 9) % 9 = 8, the custom one. That one has no x of its own and keeps the current offset.
    Lab.labPreset = (Lab.labPreset + step + presetCount) % presetCount;
    if (Lab.labPreset != customPreset)
        Lab.labX = LAB_PRESETS[Lab.labPreset].x;
    labReposition();
}

void SkillLab::labNudge(int pixels)
{
    // Any nudge leaves the named preset but starts from its offset: "range_2" at 110 nudged by 5
    // becomes "custom:115".
    Lab.labPreset = customPreset;
    Lab.labX = combat::cut(double(Lab.labX) + pixels);
    labReposition();
}

void SkillLab::labToggleLock()
{
    Lab.labLock = !Lab.labLock;
    labReposition();
}

// A full-screen effect has left its clip by now, so such a skill is loaded afresh.
void SkillLab::labReposition()
{
    if (labClip && labFsUsed)
        return labReplay();
    playFromStart();
}

void SkillLab::playFromStart()
{
    labClip.moveTo(Lab.labX, 0);
    labClip.gotoAndPlay(1);
    labUpdate();
}

// ---- The clip.

void SkillLab::labReplay()
{
    const QString id = typedId();
    if (id.isEmpty())
        return say("Isi skill id dulu.");
    // The stored position is read only when the skill changes, so replaying the same one keeps an
    // offset that isn't saved yet.
    if (std::exchange(Lab.labSkillId, id) != id)
        labLoadPositionFromData();
    // Must come before the load, whose callbacks are guarded by the same `playing` scope that this
    // clears.
    labRemoveClip();
    say("Memuat " + id + "...");
    loadSwf("skills", id, playing.guard([this](const Loaded& loaded) { labOnLoaded(loaded); }),
            playing.guard([this](const Loaded& failed) { say("Gagal memuat: " + failed.error); }));
    labUpdate();
}

void SkillLab::labOnLoaded(const Loaded& loaded)
{
    const Clip skill = loaded.content.find(Lab.labSkillId);
    if (!skill)
        return say("Clip " + Lab.labSkillId + " tidak ada di movie ini; mungkin skill ini tidak punya animasi.");
    const Battle* battle = battleOnStage();
    // The battle may have left the stage while the movie was loading.
    if (!battle)
        return;
    const Clip holder = battle->getObjectHolder(combat::mainPlayer);
    if (!holder.find("skillMc"))
        return say("Tidak ada player slot 0 di battle ini.");

    // Remembered so that labRemoveClip can show the figure again.
    hiddenFigure = holder["charMc"];
    hiddenFigure.hide();
    labClip = holder["skillMc"].add(skill);
    // The negative x scale mirrors the clip, and the offset goes in as the horizontal shift.
    labClip.setMatrix({-SkillHandlerBase::SKILL_SCALE, 0, 0, SkillHandlerBase::SKILL_SCALE, double(Lab.labX), 0});
    if (!Character.is_stickman)
        outfit.emplace(false).fillOutfitSelf(labClip);
    playing.atFrame(labClip, 1, {}); // where it would otherwise rest
    tieFullScreenEffect();
    playing.eachFrame([this] { labOnFrame(); });
    say("Diputar di offset X. Atur lalu SAVE.");
    // Started last, when the outfit, the effect's frames and the frame watcher are all in place.
    playFromStart();
}

void SkillLab::tieFullScreenEffect()
{
    const Value fullscreen = SkillLibrary.getSkillInfo(Lab.labSkillId)["anims"]["fullscreen"];
    // Needs both the table's entry and the child in the clip; with only one of them the skill
    // plays without the effect and can simply be rewound.
    labFsUsed = fullscreen.isRecord() && labClip.find("fullScreenEffect");
    if (!labFsUsed)
        return;
    playing.atFrame(labClip, frameOfIndex(fullscreen["add"].toInt()),
                    [this, scale = fullscreen["scale"].orElse(2).toInt()] { labFsAdd(scale); });
    playing.atFrame(labClip, frameOfIndex(fullscreen["remove"].toInt()), [this] { labFx.remove(); });
}

void SkillLab::labOnFrame()
{
    // With the lock on, the clip is put back at the offset each frame, whatever has moved it
    // since. With it off, such movement shows.
    if (Lab.labLock)
        labClip.moveTo(Lab.labX, 0);
    // Holds the last frame instead of starting over.
    if (labClip.currentFrame() == labClip.totalFrames())
        labClip.stop();
    labUpdate();
}

void SkillLab::labFsAdd(int scale)
{
    FullScreenLayer::place(labClip, scale);
    labFx.add(labClip, main.loader);
}

void SkillLab::labRemoveClip()
{
    labFx.remove();
    // Ends the frame watcher before the clip goes, so that labOnFrame doesn't run on an empty one.
    playing.clear();
    outfit.reset();
    labClip.stopAll();
    // Both members are left empty, so a later call, such as the one on destroy, has no old clip or
    // figure to touch.
    std::exchange(labClip, {}).removeFromParent();
    std::exchange(hiddenFigure, {}).show();
}

// ---- Saving.

void SkillLab::labSave()
{
    // The skill last replayed goes before the typed id, because the offset was tuned on that one.
    const QString id = Lab.labSkillId.isEmpty() ? typedId() : Lab.labSkillId;
    const QString position = labPositionString();
    if (id.isEmpty())
        return say("Isi skill id dulu.");

    say("Menyimpan " + id + " = " + position + "...");
    // Only the status line depends on the panel: the table is updated even if the panel has closed
    // before the reply. Encoding turns "custom:115" into "custom%3A115".
    sendHttp({.url = main.serverUrl("/dev/skill-position"),
              .method = "POST",
              .headers = {{"Content-Type", "application/x-www-form-urlencoded"}},
              .body = "id=" + QUrl::toPercentEncoding(id) + "&pos=" + QUrl::toPercentEncoding(position)},
             [id, position, tell = scope.guard([this](const QString& status) { say(status); })](
                 const HttpResponse& response) { tell(takeSaveReply(id, position, response)); });
}
