/*
 * Looks after what surrounds the fighters: background, music, chat and the hints for beginners.
 * changeBg does the swapping of backgrounds, and syncBackground comes back to it when its file has
 * loaded. prepareChat sets up the chat clip that onIncomingRoomMessage later writes to.
 */
#include "legacy/client/battle/Battle.h"
#include "legacy/client/data/Data.h"
#include "legacy/client/missions/Mission.h"
#include "legacy/client/shell/MapMenu.h"
#include "legacy/client/shell/Movies.h"
#include "legacy/client/shell/Sequences.h"
#include "legacy/client/shell/Shell.h"
#include "legacy/client/utils/Assets.h"
#include "legacy/client/utils/Mixer.h"

namespace legacy {

// What is seen and heard around the fighters.

void Battle::changeBg(const Clip& background)
{
    if (!battleMc)
        return;
    const Clip holder = battleMc->clip["bgHolder"];
    // The old picture goes first, so the holder has one at a time; an empty background leaves it
    // bare.
    holder.removeChildren();
    if (background)
        holder.add(background);
    if (the<Mission>().curMissionID == "msn135")
        background.setName("bg"); // it changes as the battle goes on
}

void Battle::syncBackground(const QString& number)
{
    const QString arena = "swf/panels/arena_bg.swf";
    the<Movies>().loadSwf({arena}, [this, arena, number](const LoadedMovies& loaded) {
        const MovieObjectPtr background = legacy::getAsset(loaded.value(arena), "background" + number);
        // Loading may end much later. A battleBg set by then wins over the loaded one, and
        // changeBg itself returns if there is no battle screen.
        if (background && !battleBg)
            changeBg(background->clip);
    });
}

void Battle::startMusic()
{
    const auto sound = [this](const char* name) {
        return std::dynamic_pointer_cast<SoundObject>(legacy::getAsset(the<Shell>().lib, name));
    };
    if (the<Mixer>().isPlayingMusic())
        the<Sequences>().stopMusic();
    // Fetched on first use and kept for later battles.
    if (!battleMusic)
        battleMusic = sound("BattleBGM");
    Mixer::Tracks tracks{battleMusic};
    // In this mission the tutorial's tune is placed ahead of the battle's in the list.
    if (the<Mission>().curMissionID == "msn0")
        tracks.insert(tracks.begin(), sound("TutorialBGM"));
    the<Mixer>().playMusic(tracks);
    onBattleMusic = true;
}

// ---- Words of other players.

void Battle::prepareChat()
{
    const Clip chat = battleMc->clip["chatDisplayMc"];
    chat.setVisible(isNetwork());
    // Chat belongs to network battles. In others the input is hidden as well, and the rest is
    // skipped.
    if (!isNetwork())
        return the<MapMenu>().mapMenu()->hideChatInput();
    chat.changeText([](movie::Text& text) {
        text.format.font = "Arial";
        text.format.size = 14;
    });
    battleMc->setChatBackground(QColor(0, 0, 0, 128));
    the<MapMenu>().mapMenu()->showChatInput();
}

void Battle::onIncomingRoomMessage(const QString& message)
{
    constexpr int cut = 200;
    const QString newLine = "<br>";
    const Clip chat = battleMc ? battleMc->clip.find("chatDisplayMc") : Clip();
    if (!chat)
        return;
    QString said = chat.html();
    if (said.size() >= Data::CHAT_MAX_DISPLAY_CHARACTERS) {
        // The search starts at character 200: a break found at 230 keeps the text from 234 on. If
        // there is none, all the old text goes.
        const auto lineEnd = said.indexOf(newLine, cut); // no half of a line, let alone of a tag
        said = lineEnd < 0 ? "" : said.mid(lineEnd + newLine.size());
    }
    // A message arrives as Base64 of UTF-8 text. It is escaped after decoding, so tags typed by a
    // player appear as letters and do not act as markup.
    const QString line = QString::fromUtf8(QByteArray::fromBase64(message.toLatin1())).toHtmlEscaped();
    // The break at the end is what the shortening above looks for.
    chat.setHtml(said + "<font color=\"#FFFFFF\">" + line + "</font>" + newLine);
    chat.scrollTextToEnd();
}

// ---- Hints for a new player.

void Battle::showTutorialTips(const QString& label)
{
    struct Hint {
        const char* label;
        const char* field;
        int text;
    };
    static constexpr Hint hints[] = {
        {"attack", "lbl_tutorial_attack", 411}, {"charge", "lbl_tutorial_useskill", 413},
        {"charge", "lbl_tutorial_charge", 412}, {"run", "lbl_tutorial_run", 414},
        {"skill", "lbl_tutorial_skill", 415},
    };
    const Clip hint = the<Shell>().getMainMc()["tutorialHintMc"], tips = hint["tutorialTipsMc"];
    hint.show();
    tips.gotoAndStop(label);
    // Every field is written each time, so hints of the last label disappear. "charge" fills two
    // fields, with texts 413 and 412, and blanks the others.
    for (const Hint& one : hints)
        tips[one.field].setText(label == one.label ? the<Shell>().text(one.text).toString() : "");
}

} // namespace legacy
