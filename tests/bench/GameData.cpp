// Building the tables from 20 MB of made-up game data, and looking into them.
#include "Storage/GameDataFiles.h"
#include "Storage/Library.h"
#include "Storage/Storage.h"
#include "bench/Figure.h"
#include "platform/data/Bytes.h"

#include <QRandomGenerator>

#include <malloc.h>

namespace {

// In the records, @ stands for a running number, $ for a sentence and # for an effect.
struct Sample {
    const char* name;
    // In millions of bytes, counted before the text is deflated.
    double megabytes;
    const char* record;
};

// It holds none of the three signs itself, so it can be put into a record before the others are
// replaced.
const char* const effect = R"({"effect":"burn","effect_name":"Burn","type":"Debuff","target":"enemy",)"
                           R"("calc_type":"percent","amount":5,"duration":3,"chance":80})";
const char* const fighter =
    R"({"id":"ene_@","name":"Hungry Lantern @","level":20,"description":"$","hp":@,"cp":900,"dodge":5,"critical":5,)"
    R"("purify":0,"accuracy":5,"agility":31,"size_x":0.6,"size_y":0.6,"attacks":[)"
    R"({"animation":"attack_01","dmg":40,"cooldown":0,"effects":[],"anims":{"hit":[18]}},)"
    R"({"animation":"attack_02","dmg":75,"cooldown":3,"effects":[#],"anims":{"hit":[22,30]}}]})";
const char* const level = R"({"id":"skill_@:1","name":"Heron's Patience","description":"$","talent_skill_damage":120,)"
                          R"("talent_skill_cp_cost":300,"skill_cooldown":12,"effects":[#]})";
const char* const gear = R"({"id":"wpn_@","effects":[#,#]})";

// The sizes add up to the 20 MB. Each name becomes the key under which buildTables gets the file.
const Sample samples[] = {
    {"skills", 2.5,
     R"({"id":"skill_@","type":"2","name":"Wet Ember @","level":12,"description":"$","damage":60,"cp_cost":90,)"
     R"("cooldown":4,"target":"Single","premium":false,"buyable":true,"price_gold":@,"price_tokens":0,)"
     R"("attack_hit_position":"range_2","anims":{"hit":[24]}})"},
    {"library", 5,
     R"({"id":"wpn_@","type":"wpn","name":"Letter Opener @","level":12,"description":"$","damage":34,)"
     R"("premium":false,"buyable":true,"price_gold":@,"price_tokens":0,"sell_price":250,"attack_type":"attack_01"})"},
    {"enemy", 2.5, fighter},
    {"npc", 0.3, fighter},
    {"pet", 0.7, fighter},
    {"mission", 1,
     R"({"id":"msn_@","name":"Late Letter @","grade":"b","level":20,"bg":"mission_03","description":"$",)"
     R"("enemies":["ene_1","ene_@"],"dialog":["$","$"],"rewards":{"gold":@,"xp":700}})"},
    {"gamedata", 1,
     R"({"id":"event_@","data":{"bosses":[{"id":"ene_@","description":"$","gold":"level*120",)"
     R"("rewards":["wpn_@","material_01:3","tokens_5"]}]}})"},
    {"talents", 1.5, level},
    {"senjutsu", 1.5, level},
    {"skill-effect", 1.8, R"({"skill_id":"skill_@","skill_effect":[#,#]})"},
    {"weapon-effect", 1, gear},
    {"back_item-effect", 0.6, gear},
    {"accessory-effect", 0.4, gear},
    {"arena-effect", 0.1, R"({"id":"squad_@","buff":{"name":"Rested","description":"$","effect":#}})"},
    {"animation", 0.1, R"({"id":"ani_@","name":"Bow @","price":50,"buyable":true,"category":"win","label":"win_@"})"},
};

// Eighteen words, each with a space after it, the last one too. The generator is the caller's, so
// each call goes on in its sequence and gives another sentence.
QByteArray sentence(QRandomGenerator& random)
{
    static const QByteArrayList words =
        QByteArray("ink seal reed tide heron letter moor quill burns turns strikes the a of for lantern").split(' ');
    QByteArray text;
    for (int count = 0; count < 18; ++count)
        text += words[random.bounded(int(words.size()))] + ' ';
    return text;
}

// Repeats the record until the text has reached its size, which it exceeds by less than one
// record, and deflates it as a JSON array. Within a record each @ gets the same number and each $
// the same sentence, so both dialog lines of a mission are alike.
QByteArray madeUpFile(const Sample& sample)
{
    // The fixed seed gives the same data in each run, so that figures can be compared.
    QRandomGenerator random(1);
    const QByteArray pattern = QByteArray(sample.record).replace('#', effect);
    QByteArray text = "[";
    for (int number = 1; text.size() < sample.megabytes * 1e6; ++number)
        text += QByteArray(pattern).replace('@', QByteArray::number(number)).replace('$', sentence(random)) + ',';
    // The comma after the last record becomes the closing bracket. This relies on at least one
    // record, and so on a size above zero.
    text.back() = ']';
    return bytes::deflate(text);
}

// Made on the first call and kept for the rest of the process. The figures for time and memory
// call it before they measure, or the making would count as part of the building.
const QHash<QString, QByteArray>& madeUpFiles()
{
    static QHash<QString, QByteArray> files;
    if (files.isEmpty())
        for (const Sample& sample : samples)
            files[sample.name] = madeUpFile(sample);
    return files;
}

void build(benchmark::State& state)
{
    if (const auto failure = buildTables(madeUpFiles()))
        state.SkipWithError(qPrintable(failure->message));
}

// glibc counts large blocks that it maps one by one apart from the rest of the heap, so both are
// added. Memory that has been freed but not given back to the system isn't included, unlike in
// residentMegabytes.
double megabytesInUse()
{
    const struct mallinfo2 heap = mallinfo2();
    return double(heap.uordblks + heap.hblkhd) / 1e6;
}

} // namespace

FIGURE("game-data", kSecond)
{
    madeUpFiles();
    for (auto _ : state) {
        state.PauseTiming();
        // The tables of the turn before are thrown away while the timing is paused, so each turn
        // builds from nothing.
        resetStorage();
        malloc_trim(0); // the game builds its tables once, in memory that it has yet to get from the system
        state.ResumeTiming();
        build(state);
    }
}

FIGURE_ONCE("game-data-memory", kSecond)
{
    madeUpFiles();
    resetStorage();
    // Read after the files are made and the storage is emptied, so that the difference is what
    // building adds.
    const double before = megabytesInUse();
    for (auto _ : state)
        build(state);
    report(state, megabytesInUse() - before, "MB");
}

FIGURE("item-lookup", kNanosecond)
{
    build(state);
    const QStringList ids = Library.getItemIds();
    QRandomGenerator random(1);
    // Picked before the loop, so that the drawing of random numbers isn't timed. The loop goes
    // round them: turn 1024 asks for the first again.
    std::array<QString, 1024> asked;
    // Going through a view copies the characters. A plain assignment would share the buffer of the
    // string in ids, and the lookup would then be asked with that very string.
    for (QString& id : asked)
        id = QStringView(ids[random.bounded(int(ids.size()))]).toString();

    size_t turn = 0;
    // Without this the compiler could drop a lookup whose result nobody uses.
    for (auto _ : state)
        benchmark::DoNotOptimize(Library.getItemInfo(asked[turn++ % asked.size()]));
}
