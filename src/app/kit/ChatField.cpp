#include "app/kit/ChatField.h"

#include "Storage/Character.h"
#include "Storage/FeatureState.h"

#include <map>
#include <ranges>

namespace {

struct UnsentLines {
    std::map<QString, QStringList> ofRoom;
};
FeatureState<UnsentLines> unsent;

// Servers tidy the blanks.
qsizetype placeOf(const QStringList& lines, const QString& words)
{
    const auto found =
        std::ranges::find_if(lines, [&](const QString& line) { return line.simplified() == words.simplified(); });
    return found == lines.end() ? -1 : found - lines.begin();
}

} // namespace

// A blank line is passed on by nobody.
QString ChatField::take()
{
    const QString line = text.text();
    text.setText("");
    if (!line.simplified().isEmpty())
        underWay << line;
    return line;
}

// Servers answer in order, so a line that was sent before it has been passed over. One that the server has altered can
// only be the oldest.
void ChatField::hear(const Value& message)
{
    if (message["character"]["id"] != Character.char_id)
        return;
    const QString words = message["message"].toString();
    if (const qsizetype place = placeOf(underWay, words); place >= 0) {
        returned() += underWay.first(place);
        underWay.remove(0, place + 1);
    } else if (!takeBack(words) && !underWay.isEmpty()) {
        underWay.removeFirst();
    }
    giveBack();
}

// What has got through all the same is the last that the player has said. Such words may have been said before, too.
void ChatField::hearHistory(const Value& messages)
{
    for (const Value& message : messages | std::views::reverse)
        if (message["character"]["id"] == Character.char_id && !takeBack(message["message"].toString()))
            break;
    giveBack();
}

// A line that was given back too early, unless it has been changed meanwhile. Answers whether there was one.
bool ChatField::takeBack(const QString& words)
{
    if (text.text() == givenBack)
        putAside();
    const qsizetype early = placeOf(returned(), words);
    if (early >= 0)
        returned().removeAt(early);
    return early >= 0;
}

void ChatField::refuse()
{
    if (!underWay.isEmpty())
        returned() << underWay.takeFirst();
    giveBack();
}

void ChatField::lose()
{
    returned() += std::exchange(underWay, {});
    giveBack();
}

void ChatField::forget()
{
    underWay.clear();
}

void ChatField::enter(const QString& nextRoom)
{
    putAside();
    room = nextRoom;
}

// What stands in a field in which nobody can write is no line of theirs.
void ChatField::putAside()
{
    if (const QString line = text.text(); !line.isEmpty() && text.textSettings().input)
        returned().prepend(line);
    text.setText("");
}

// Not into a field that is closed, since it is emptied when it opens.
void ChatField::giveBack()
{
    if (!returned().isEmpty() && text.isShown() && text.text().isEmpty())
        text.setText(givenBack = returned().takeFirst());
}

// The line may have been dead for a while without anybody knowing.
void ChatField::close()
{
    lose();
    putAside();
}

QStringList& ChatField::returned() const
{
    return unsent.ofRoom[room];
}
