/*
 * Works out from an entry whom a deed strikes, how hard and with what effects, and builds the
 * skill table's record with its art and timing. The Deed constructor takes its factors from the
 * curve and its effects from the battle vocabulary, then puts its own sentences before those of
 * the effects. skillRecord doesn't use Deed: it needs the entry and the timing of its clip.
 */
#include "worldpack/Deed.h"

namespace worldpack {
namespace {

const QHash<QString, const char*> skillTypes = {
    {"wind", "1"},     {"fire", "2"},     {"lightning", "3"}, {"earth", "4"},  {"water", "5"},
    {"taijutsu", "6"}, {"genjutsu", "7"}, {"talent", "9"},    {"class", "10"}, {"sage", "11"},
};

// What fills the stage, or is thrown, finds its target without the caster's help.
const char* positionOf(const Entry& entry, const Move& move)
{
    const bool onOwnSide = entry["aim"] == Value("self") || entry["aim"] == Value("team");
    if (onOwnSide || move.anims.has("fullscreen") || move.anims.has("effects"))
        return "startpos";
    return move.isClose ? "meele_2" : "range_3";
}

} // namespace

Deed::Deed(const World& world, const Entry& entry, const Scale& scale, const QString& buffsReach)
{
    const QString aim = entry["aim"].orElse("one").toString();
    const double spread = world.curve.of("aim", aim, entry);
    onSelf = aim == "self" || aim == "team";
    onAll = aim == "all";
    hits = entry["hits"].orElse(1).toInt();
    cooldown = entry["cooldown"].toInt();

    const double strength = world.curve.of("power", entry["power"].orElse(onSelf ? "none" : "plain").toString(), entry);
    // The spread and the hits share out the strength: strength 2, spread 0.6 and 3 hits leave 0.4
    // for a hit. The exertion below starts from the undivided strength, so splitting a blow
    // doesn't make it cheaper.
    power = strength * spread / hits;
    exertion = std::max(1.0, strength) * (onAll || aim == "team" ? 1.5 : 1);

    Described described =
        world.battleEffects.inBattle(entry, scale, {aim == "team" ? "team" : buffsReach, onAll ? "all" : "target"});
    if (power > 0 && (onAll || hits > 1)) {
        const QString times = hits > 1 ? QString(" %1 times").arg(hits) : QString();
        const char* again = hits > 1 && !described.sentences.isEmpty() ? ", and each hit does this" : "";
        described.sentences.prepend(QString("Strikes%1%2%3.").arg(onAll ? " all enemies" : "", times, again));
    }
    // Prepended after the sentence about strikes, so it comes first in the description.
    if (entry["sure"].toBool())
        described.sentences.prepend("Can't be dodged.");
    effects = described.records;
    description = describe(entry, described.sentences);
}

Value skillRecord(const World& world, const Entry& entry, const QString& element, double size)
{
    // Checked before the lookup below, which would give a null pointer for an unknown element.
    if (!skillTypes.contains(element))
        entry.fail(QString("\"%1\" is no element").arg(element));
    Value art = entry.pick("main second studs").set("picture", entry.need("picture")).set("element", element);
    Value record = Value::record({{"id", entry.id()},
                                  {"name", entry.need("name")},
                                  {"type", skillTypes[element]},
                                  {"description", entry.need("text")},
                                  {"art", art}});
    if (!entry.fields.has("effect") && !entry.fields.has("shows"))
        return record;

    // For an entry without its own "effect", "shows" supplies the one that the clip is timed by.
    // Such an entry gets the art of the move, but returns before "anims" is set.
    const Value shown = joined(Value::record({{"effect", entry["shows"]}}), entry.fields);
    const Move move = world.timing.skillMove({entry.place, shown});
    // The result isn't kept: the join has to land in art, which the record already holds.
    joined(art, move.art).set("size", hundredths(size));
    if (!entry.fields.has("effect"))
        return record; // the battle knows it as one without a move
    return record.set("anims", move.anims)
        .set("attack_hit_position", entry["position"].orElse(positionOf(entry, move)));
}

QString rankSuffix(int rank)
{
    // Rank 2 gives " II"; a rank outside the list is written in digits, so 7 gives " 7".
    return QStringList{"", " II", " III", " IV", " V", " VI"}.value(rank - 1, " " + QString::number(rank));
}

} // namespace worldpack
