// The jobs that make the assets: one for each record, with that record as its recipe.
#include "moviec/assets/Catalog.h"
#include "moviec/assets/CharacterClip.h"
#include "moviec/assets/Generators.h"
#include "platform/data/Json.h"

namespace moviec {
namespace {

void copySounds(Workbench& bench)
{
    for (const QString& file : bench.list("sounds", "*.mp3"))
        bench.write("app/sounds/" + file, bench.read("sounds/" + file));
}

// Wearing it takes a back item off.
void writeNoBackItem(Workbench& bench)
{
    bench.write("server/assets/items/back_00.swf", movieOf({{"back_item", stack()}, {"icon", stack()}}));
}

// A mistake says which record led to it.
Job jobFor(const QString& name, const Value& record, const std::function<void(Workbench&)>& run)
{
    // Both are captured by value, since the job runs after this call is over. Exceptions of other
    // types pass through without the record's name.
    return {name, json::write(record), [name, run](Workbench& bench) {
                try {
                    run(bench);
                } catch (const Error& error) {
                    throw error.within(name);
                }
            }};
}

} // namespace

std::vector<Job> assetJobs(const Folders& folders)
{
    // These three have no record, so their recipe is empty, and they don't go through `jobFor`,
    // which would add their name to an error.
    std::vector<Job> jobs{
        {"character", {}, writeCharacterClasses}, {"sounds", {}, copySounds}, {"no back item", {}, writeNoBackItem}};
    for (const Value& pose : readTable(folders.content, "animation"))
        jobs.push_back(jobFor(pose["id"].toString(), pose, [pose](Workbench& bench) { writePoseIcon(bench, pose); }));
    // The lambda takes only the talent's art, while the job's recipe is the whole talent.
    for (const auto& [id, talent] : readScreenData(folders.content, "talent_info").fields())
        jobs.push_back(jobFor(id + "_logo", talent, [name = id + "_logo", art = talent["art"]](Workbench& bench) {
            writeClass(bench, name, skillIcon(bench, art));
        }));
    // The path names the job and is also where the movie goes. Each lambda holds a copy of its
    // asset, because the loop's reference doesn't outlast this function.
    for (const Asset& asset : listAssets(folders.content))
        jobs.push_back(jobFor(asset.path, asset.record, [asset](Workbench& bench) {
            bench.write(asset.path, movieOf(asset.generate(bench, asset.record)));
        }));
    return jobs;
}

} // namespace moviec
