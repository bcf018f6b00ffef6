#include "Storage/GameDataFiles.h"

#include "Storage/AnimationLibrary.h"
#include "Storage/EnemyInfo.h"
#include "Storage/GameData.h"
#include "Storage/GearBuffs.h"
#include "Storage/Library.h"
#include "Storage/MissionLibrary.h"
#include "Storage/NpcInfo.h"
#include "Storage/PetInfo.h"
#include "Storage/SkillLevels.h"
#include "Storage/SkillLibrary.h"
#include "platform/data/Bytes.h"
#include "platform/data/FileShelf.h"
#include "platform/data/JsonItems.h"

#include <QtConcurrentMap>

namespace {

struct Unpacking {
    GameDataFile file;
    QByteArray packed;
    Table::Entries draft;
    std::optional<Failure> failure;
};

// What all the files together may ask of the machine: a few kilobytes can unpack into more than any memory holds.
struct DataBudget {
    static constexpr qsizetype largestFile = 32 << 20;
    static constexpr int valuesOfRecord = 10; // a table fills in the fields that a record lacks

    std::atomic<qint64> bytes = 96 << 20;
    json::Allowance values = json::mostValues;
};

FileShelf<Table::Entries> drafts;

// One record at a time: the next one is read into the memory that the last has left.
std::optional<Failure> unpack(Unpacking& job, DataBudget& budget)
{
    const QByteArray nameAndBytes = job.file.name.toUtf8() + job.packed;
    job.draft = drafts.find(nameAndBytes);
    if (!job.draft.isEmpty())
        return {};
    const Result<QByteArray> text = bytes::inflate(job.packed, DataBudget::largestFile);
    if (!text)
        return Failure{text.error()};
    if ((budget.bytes -= text->size()) < 0)
        return Failure{"The game data is larger than allowed."};
    const auto failure = json::readItems(*text, budget.values, [&](const Value& record) {
        budget.values -= DataBudget::valuesOfRecord;
        job.file.table->prepare(job.draft, record);
    });
    if (!failure)
        drafts.keep(nameAndBytes, job.draft);
    return failure;
}

} // namespace

const std::vector<GameDataFile>& gameDataFiles()
{
    static const std::vector<GameDataFile> files = {
        {"skills", &SkillLibrary},
        {"library", &Library},
        {"enemy", &EnemyInfo},
        {"npc", &NpcInfo},
        {"pet", &PetInfo},
        {"mission", &MissionLibrary},
        {"gamedata", &GameData},
        {"talents", &TalentSkillLevel},
        {"senjutsu", &SenjutsuSkillLevel},
        {"skill-effect", &SkillBuffs},
        {"weapon-effect", &WeaponBuffs},
        {"back_item-effect", &BackItemBuffs},
        {"accessory-effect", &AccessoryBuffs},
        {"arena-effect", &ArenaBuffs},
        {"animation", &AnimationLibrary},
    };
    return files;
}

// No table knows of another, so each file has a thread to itself.
std::optional<Failure> buildTables(const QHash<QString, QByteArray>& files)
{
    std::vector<Unpacking> jobs;
    for (const GameDataFile& file : gameDataFiles())
        jobs.push_back({file, files.value(file.name)});

    DataBudget budget;
    QtConcurrent::blockingMap(jobs, [&](Unpacking& job) { job.failure = unpack(job, budget); });
    for (const Unpacking& job : jobs)
        if (job.failure)
            return Failure{QString("%1.bin: %2").arg(job.file.name, job.failure->message)};

    for (Unpacking& job : jobs)
        job.file.table->adopt(std::move(job.draft));
    return {};
}

bool battleTablesAreBuilt()
{
    return Library.constructed() && SkillLibrary.constructed() && SkillBuffs.constructed();
}
