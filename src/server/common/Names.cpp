#include "server/common/Names.h"

#include "server/Refusal.h"

#include <QHash>
#include <QRegularExpression>

namespace server {
namespace {

// Letters, and the Latin ones that they are taken for.
constexpr std::pair<QStringView, QStringView> doubles[]{
    {u"01Iı", u"olli"},
    {u"ɑɡɩɪʏᴄᴏꜱᴜᴠᴡᴢ", u"agiiycosuvwz"},
    {u"АВЕЅІЈКМНОРСТУХҮԀԌԚԜӀ", u"abesljkmhopctyxydgqwl"}, // Cyrillic
    {u"авеѕіјкморстухүԁԛԝӏһгѵ", u"abesijkmopctyxydqwlhrv"},
    {u"ΑΒΕΖΗΙΚΜΝΟΡΤΥΧϹϺ", u"abezhlkmnoptyxcm"}, // Greek
    {u"αγικνορτυχϲϳ", u"ayikvoptuxcj"},
    {u"ՍՕՏԼհոսօցզյ", u"uoslhnuogqj"},                             // Armenian
    {u"ᎪᏴᏟᎠᎬᏀᎻᎫᏦᏞᎷᏢᎡᏚᎢᏙᎳᏃᎩ", u"abcdeghjklmprstvwzy"},             // Cherokee
    {u"ꓮꓐꓚꓓꓰꓝꓖꓧꓲꓙꓗꓡꓟꓠꓳꓑꓣꓢꓔꓴꓦꓪꓫꓬꓜ", u"abcdefghljklmnoprstuvwxyz"}, // Lisu
};

const QHash<QChar, QChar>& looks()
{
    static const QHash<QChar, QChar> table = [] {
        QHash<QChar, QChar> made;
        for (const auto& [letters, latin] : doubles) {
            Q_ASSERT(letters.size() == latin.size());
            for (qsizetype at = 0; at < letters.size(); ++at)
                made.insert(letters[at], latin[at]);
        }
        return made;
    }();
    return table;
}

// Wide, ornate and accented letters come apart first, so an accent still counts, on whichever letter it stands.
QString lookOf(const QString& name)
{
    QString look;
    for (const QChar letter : name.normalized(QString::NormalizationForm_KD))
        if (letter != QChar(0x115f) && letter != QChar(0x1160)) // letters that show nothing
            look += looks().value(letter, letter);
    return look.toLower();
}

} // namespace

void checkName(const QString& name, int status)
{
    static const QRegularExpression wellFormed(R"(\A[\p{L}\p{N}][\p{L}\p{N} _.-]{1,19}\z)");
    require(wellFormed.match(name).hasMatch(), "A name has 2 to 20 letters, digits, blanks, points or dashes.", status);
    const auto isSeen = [](QChar letter) { return !QStringView(u" _.-").contains(letter); };
    require(std::ranges::any_of(lookOf(name), isSeen), "Nobody could see that name.", status);
}

// A capital may look like another letter than its small one does: "I" like "l", the Cyrillic "Н" like "H".
bool lookAlike(const QString& name, const QString& other)
{
    return lookOf(name) == lookOf(other) || lookOf(name.toLower()) == lookOf(other.toLower());
}

} // namespace server
