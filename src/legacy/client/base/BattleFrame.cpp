/*
 * Draws a fighter's state into the frame around its battle clip: name, bars, rank, skills, the
 * pet's figures, selection marks and the sign of a lost connection. The frame is the parent of
 * charMc, and the frame's own parent holds what lies beside it, such as the detail boxes and the
 * pet's box. setCharMc() therefore has to come first; updateBattleFrame() then shows the figures
 * as they are at each call. Marks over the head depend on the sign of the horizontal scale of
 * `swf`, which tells whether the figure is mirrored.
 */
#include "legacy/client/base/CharacterBattle.h"
#include "legacy/client/base/OverheadNumber.h"
#include "legacy/client/battle/Battle.h"
#include "legacy/client/battle/CommandBar.h"
#include "legacy/client/data/Data.h"
#include "legacy/client/data/RankData.h"
#include "legacy/client/data/TitleData.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/outside/Libraries.h"
#include "legacy/client/shell/Movies.h"
#include "legacy/client/shell/Party.h"
#include "legacy/data/Timeline.h"
#include "legacy/utils/CreateFilter.h"
#include "legacy/utils/GF.h"
#include "legacy/utils/NumberUtil.h"
#include "legacy/utils/Out.h"
#include "platform/data/Numbers.h"

namespace legacy {

namespace bars {

double fraction(unsigned part, unsigned whole)
{
    // A whole of 0 gives an empty bar instead of a division by zero.
    return whole ? double(part) / whole : 0;
}

QString ofWhole(unsigned part, unsigned whole, QString (*write)(unsigned))
{
    return write(part) + '/' + write(whole);
}

QString plain(unsigned number)
{
    return QString::number(number);
}

QString inThousands(unsigned number) // 10500 is "11k"
{
    // 9999 is still written in full, while 10499 is "10k".
    return number < 10000 ? plain(number) : QString::number(roundHalfUp(number / 1000.0)) + 'k';
}

} // namespace bars

// ---- Its place on the battle screen.

void CharacterDisplay::setCharMc(const Clip& place)
{
    // Done before charMc changes, since the old frame is found through it. Otherwise a click on
    // the place left behind would still choose this fighter.
    if (place != charMc)
        scope.off(charMc.parent());
    charMc = place;
    if (charMc)
        resetCharMc();
}

void CharacterDisplay::resetCharMc()
{
    if (!charMc)
        return;
    if (const Clip box = detailBox()) {
        box.hide();
        showSkillsIn(box);
    }
    initSkill2003Lv();
}

// Enemies have one, beside their frames: "detail_box_2" is that of "enemyMc_2".
Clip CharacterDisplay::detailBox() const
{
    const Clip frame = charMc.parent();
    const QString name = frame.name();
    // Other frames give an empty clip, which resetCharMc() and updateBattleFrame() test for before
    // they fill a box.
    return name.startsWith("enemyMc") ? frame.parent()["detail_box_" + name.section('_', 1, 1)] : Clip();
}

// Four of an enemy's skills, in any order.
void CharacterDisplay::showSkillsIn(const Clip& box) const
{
    // A copy, from which each drawn skill is erased so that no entry is drawn twice. With two
    // skills, places 3 and 4 are hidden.
    std::vector<SkillClipPtr> left = skillSwfArr;
    for (int place = 1; place <= 4; ++place) {
        const Clip skill = box.numbered("skill_", place);
        if (left.empty()) {
            skill.hide();
            continue;
        }
        // The product is cut to an index: 0.6 of 4 skills is 2.4, so the third is drawn. The
        // random number has to stay below 1, or this would point past the last skill.
        const auto drawn = left.begin() + int(NumberUtil::getRandom() * left.size());
        skill["holder"].add((*drawn)->getAsset("icon"));
        left.erase(drawn);
    }
}

void CharacterDisplay::moveToFront()
{
    if (charMc)
        GF::moveToFront(charMc.parent(), {.raisesToTop = false}); // what lies over all fighters stays there
}

// Marks the fighter's head: a mirrored figure has it on the other side.
void CharacterDisplay::placeOverHead(const Clip& mark) const
{
    // With charMc at (200, 300) and a scaled size of 80 by 120, the mark goes to (160, 180), or to
    // (240, 180) for a mirrored figure.
    const QSizeF size = getHitArea() * Data::BATTLE_CHAR_SCALE;
    mark.moveTo(charMc.x() + (swf.scaleX() > 0 ? -1 : 1) * size.width() / 2, charMc.y() - size.height());
}

void CharacterDisplay::showOverheadNumber(const QString& kind, const QString& text)
{
    const Clip overhead = charMc.parent()["ohNumber"];
    // The number is drawn by the clip's owner; if that is of another type or absent, the text is
    // dropped and the clip is only moved.
    if (const auto number = std::dynamic_pointer_cast<OverheadNumber>(overhead.owner()))
        number->showNumber(kind, text);
    placeOverHead(overhead);
}

// ---- What it shows.

void CharacterDisplay::updateBattleFrame()
{
    const Clip frame = charMc.parent();
    // Without charMc there is no frame either, so one test covers both and the log tells which was
    // missing.
    if (!frame) {
        Out::error(getName(), QString("updateBattleFrame :: %1 is null").arg(charMc ? "battleFrame" : "charMc"));
        return;
    }
    const QString level = the<Outside>().language->titleTxt(TitleData::LV) + QString::number(getLevel());
    frame["nameTxt"].setText(level + ' ' + getCharacterName());

    const unsigned mostHP = maxHP(), mostCP = maxCP();
    static const QStringList seasonalBosses{"enemy293", "enemy294", "enemy295", "enemy296", "enemy297", "enemy298"};
    const bool isGrey = frame.name() == "enemyMc_1" && seasonalBosses.contains(the<Battle>().bossId);
    frame["hpBar"].setScaleX(bars::fraction(hp(), mostHP));
    // Set at each update, so that a bar which was grey for an earlier boss loses its filter.
    frame["hpBar"].setFilters(isGrey ? Filters{CreateFilter::getSaturationFilter(0)} : Filters());

    if (const Clip box = detailBox()) {
        box.hide();
        box["txt_hp"].setText(bars::ofWhole(hp(), mostHP, bars::inThousands));
        box["txt_cp"].setText(bars::ofWhole(cp(), mostCP, bars::inThousands));
    }
    updatePetStatus(frame, mostHP);

    const unsigned rank = unsigned(getData(DBCharacterData::RANK).toInt64());
    // A listed rank serves as the frame number of the icon.
    if (std::find(std::begin(RankData::ALL_RANK), std::end(RankData::ALL_RANK), rank) != std::end(RankData::ALL_RANK))
        frame["rankIcon"].gotoAndStop(int(rank));
    else
        frame["rankIcon"].hide();
}

// The box of the player's pet, which the pet itself fills.
void CharacterDisplay::updatePetStatus(const Clip& frame, unsigned mostHP) const
{
    const Clip status = frame.parent()["petStatus"];
    const auto player = the<Party>().getMainChar();
    if (!player || !player->pet()) {
        status.hide();
        return;
    }
    // Updates of other fighters come this way too, and must not write their own figures into the
    // pet's box.
    if (!frame.name().contains("playerPetMc"))
        return;
    status.setVisible(petMaxEp() > 0);
    if (petMaxEp() == 0)
        return;
    status["hpTxt"].setText(bars::ofWhole(hp(), mostHP, bars::plain));
    status["cpTxt"].setText(bars::ofWhole(petCP(), petMaxCP(), bars::plain));
    status["hpBar"].setScaleX(bars::fraction(hp(), mostHP));
    status["cpBar"].setScaleX(bars::fraction(petCP(), petMaxCP()));
}

void CharacterDisplay::showClassSkillDetail()
{
    detailBox().show();
}

void CharacterDisplay::hideClassSkillDetail()
{
    detailBox().hide();
}

void CharacterDisplay::initSkill2003Lv()
{
    charMc.parent().find("skill_2003_storage").hide();
}

// ---- A player who has left.

void CharacterDisplay::pvpPlayerDisconnect()
{
    const Clip holder = charMc.parent()["disconnect_holder"];
    holder.add(the<Movies>().getLib("disconnect_Icon"));
    const QSizeF size = getHitArea() * Data::BATTLE_CHAR_SCALE;
    // With a scaled width of 80 the icon goes 60 to the left of charMc, or 30 to the right for a
    // mirrored figure.
    const double x = swf.scaleX() > 0 ? -size.width() / 2 - 20 : size.width() / 2 - 10;
    // For a dead fighter only half the height counts, so the icon hangs lower.
    const double height = isDead ? size.height() / 2 : size.height();
    holder.moveTo(charMc.x() + x, charMc.y() - height - 20);
}

void CharacterDisplay::removePvpPlayerDisconnectIcon()
{
    charMc.parent()["disconnect_holder"].childAt(0).removeFromParent();
}

// ---- Its choice as a target, and whose command is awaited.

void CharacterDisplay::enableSelection()
{
    const Clip frame = charMc.parent();
    // Enabling it twice must not choose the target twice with one click.
    if (!scope.isOn(frame, Event::Click))
        scope.on(frame, Event::Click, [this](Event&) { the<CommandBar>().selectTarget(self()); });
}

void CharacterDisplay::disableSelection()
{
    hideSelection();
    scope.off(charMc.parent(), Event::Click);
}

void CharacterDisplay::displaySelection()
{
    const Clip frame = charMc.parent();
    frame.setFilters({CreateFilter::getGlowFilter()});
    frame["targetArrow"].gotoAndPlay(Timeline::SHOW);
    // Placed at each showing, because a melee move may have shifted charMc.
    placeOverHead(frame["targetArrow"]);
}

void CharacterDisplay::hideSelection()
{
    const Clip frame = charMc.parent();
    const Clip arrow = frame.find("targetArrow");
    if (!arrow)
        return;
    frame.setFilters({});
    arrow.gotoAndStop(Timeline::IDLE);
}

void CharacterDisplay::showCmdDisplay()
{
    // This glow and that of the selection share the frame's one list of filters: each replaces the
    // other, and hiding either clears both.
    charMc.parent().setFilters({CreateFilter::getGlowFilter(Qt::white)});
}

void CharacterDisplay::hideCmdDisplay()
{
    charMc.parent().setFilters({});
}

} // namespace legacy
