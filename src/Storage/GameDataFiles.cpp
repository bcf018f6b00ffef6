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
#include "platform/data/JsonItems.h"

#include <QtConcurrentMap>

namespace {

struct Unpacking {
    GameDataFile file;
    QByteArray packed;
    Table::Entries draft;
    std::optional<Failure> failure;
};

// One record at a time: the next one is read into the memory that the last has left.
void unpack(Unpacking& job)
{
    const auto prepare = [&](const Value& record) { job.file.table->prepare(job.draft, record); };
    const Result<QByteArray> text = bytes::inflate(job.packed);
    job.failure = text ? json::readItems(*text, prepare) : Failure{text.error()};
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

    QtConcurrent::blockingMap(jobs, unpack);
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
