/*
 * Loads a movie with a piece of music and plays it through the shared Mixer. An A_Sound is made
 * only once its movie has come, so its methods need no check for loading.
 */
#include "legacy/client/graphic/A_Sound.h"

#include "legacy/client/data/Data.h"
#include "legacy/client/link/AssetLoader.h"
#include "legacy/client/utils/Assets.h"
#include "legacy/client/utils/Mixer.h"

namespace legacy {

void A_Sound::load(Context& context, const QString& movieName, const QString& className, const Done& done)
{
    const QString path = context.the<Data>().genSwfFilePath("sound", movieName);
    context.the<AssetLoader>().load(path, {}, {}, [&context, className, done](const AssetLoader::Request& loaded) {
        if (!loaded.swf)
            Out::error("A_Sound", loaded.path + " can't be loaded");
        if (done)
            done(loaded.swf ? std::shared_ptr<A_Sound>(new A_Sound(context, className, loaded.swf)) : nullptr);
    });
}

bool A_Sound::play()
{
    // The cast gives null for a symbol that is missing or is no sound, and the mixer gets that
    // null as its track.
    return the<Mixer>().playMusic(Mixer::Tracks{std::dynamic_pointer_cast<SoundObject>(getAsset(swf, className))});
}

void A_Sound::stop()
{
    the<Mixer>().stopMusic();
}

} // namespace legacy
