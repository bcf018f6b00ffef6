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
#include "platform/data/Json.h"

#include <QtConcurrentMap>

namespace {

struct Unpacking {
    GameDataFile file;
    QByteArray packed;
    Result<Value> records = Value();
};

Result<Value> unpack(const QByteArray& packed)
{
    const Result<QByteArray> text = bytes::inflate(packed);
    if (!text)
        return Failure{text.error()};
    Result<Value> records = json::read(*text);
    if (records && !records->isList())
        return Failure{"It is no list of records."};
    return records;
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

    QtConcurrent::blockingMap(jobs, [](Unpacking& job) { job.records = unpack(job.packed); });
    for (const Unpacking& job : jobs)
        if (!job.records)
            return Failure{QString("%1.bin: %2").arg(job.file.name, job.records.error())};

    QtConcurrent::blockingMap(jobs,
                              [](Unpacking& job) { job.file.table->constructData(std::exchange(*job.records, {})); });
    return {};
}

bool battleTablesAreBuilt()
{
    return Library.constructed() && SkillLibrary.constructed() && SkillBuffs.constructed();
}
