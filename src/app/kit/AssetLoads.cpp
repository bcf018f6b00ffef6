#include "app/kit/AssetLoads.h"

#include "Storage/SkillLibrary.h"
#include "app/Log.h"
#include "app/kit/GF.h"

namespace {

void load(const QString& queue, const QString& folder, const QString& id, LoadQueue::Done done,
          LoadQueue::Done failed = {})
{
    LoadQueue::named(queue).add({folder + "/" + id + ".swf"}, [=](const Loaded& loaded) {
        if (!loaded.ok())
            Log::warning("Main", loaded.error);
        if (const LoadQueue::Done& answer = loaded.ok() ? done : failed)
            answer(loaded);
    });
}

void loadNamedSkill(const QString& skillId, const Clip& nameText, LoadQueue::Done done)
{
    nameText.setText(SkillLibrary.getSkillInfo(skillId)["skill_name"].toString());
    load("assets", "skills", skillId, std::move(done));
}

} // namespace

void loadSwf(const QString& folder, const QString& id, LoadQueue::Done done, LoadQueue::Done failed)
{
    load("combat", folder, id, std::move(done), std::move(failed));
}

void loadEnemySWF(const QString& id, LoadQueue::Done done, LoadQueue::Done failed)
{
    loadSwf("enemy", id, std::move(done), std::move(failed));
}

void loadNpcSWF(const QString& id, LoadQueue::Done done, LoadQueue::Done failed)
{
    loadSwf("npcs", id, std::move(done), std::move(failed));
}

void loadSkillSWF(const QString& id, LoadQueue::Done done, LoadQueue::Done failed)
{
    loadSwf("skills", id, std::move(done), std::move(failed));
}

void loadPetSWF(const QString& id, LoadQueue::Done done, LoadQueue::Done failed)
{
    loadSwf("pets", id, std::move(done), std::move(failed));
}

void loadSkillSWF2(const QStringList& skillIds, std::function<void(const std::vector<Loaded>&)> done)
{
    LoadQueue& queue = LoadQueue::named("etc");
    queue.onComplete = [&queue, done](const std::vector<Loaded>& all) {
        queue.onComplete = {};
        done(all);
    };
    for (const QString& id : skillIds)
        load("etc", "skills", id, {});
}

void getSkillIcon(const QString& skillId, const Clip& holder, const Clip& nameText)
{
    loadNamedSkill(skillId, nameText, [holder](const Loaded& loaded) {
        loaded.content.stopAll();
        GF::removeAllChild(holder);
        holder.add(loaded.content.find("icon"));
    });
}

void getSkillAnimation(const QString& skillId, const Clip& holder, const Clip& nameText)
{
    loadNamedSkill(skillId, nameText, [=](const Loaded& loaded) { holder.add(Clip::of(*loaded.movie, skillId)); });
}
