/*
 * Ties the game to the document clip, lets go of it again, and signs texts with the client
 * library. setMainMc stores the clip before it starts the main process, fills Central and asks for
 * the policy files. releaseMainMc empties the clip and puts defaults in the place of the libraries
 * that act on the screen. getHash, getArrayHash and updateSequence read the session key from
 * Account at each call, so they follow a change of it.
 */
#include "legacy/client/shell/Shell.h"

#include "legacy/Main.h"
#include "legacy/client/base/SkillRegistry.h"
#include "legacy/client/battle/Battle.h"
#include "legacy/client/data/Data.h"
#include "legacy/client/data/LanguageData.h"
#include "legacy/client/link/Account.h"
#include "legacy/client/link/Central.h"
#include "legacy/client/link/Clan.h"
#include "legacy/client/link/Token.h"
#include "legacy/client/missions/Mission.h"
#include "legacy/client/outside/Libraries.h"
#include "legacy/client/shell/PageBridge.h"
#include "legacy/client/shell/Panel.h"
#include "legacy/client/shell/Umbravel.h"
#include "legacy/client/social/FeatureControl.h"
#include "legacy/client/social/SNS.h"
#include "legacy/client/utils/TextFilter.h"
#include "legacy/data/AppData.h"
#include "legacy/utils/NumberUtil.h"
#include "platform/time/Clock.h"

namespace legacy {

Shell::~Shell()
{
    // The function stored there captures this shell, so it must not outlive it.
    Main::btnTxt = nullptr;
}

void Shell::setMainMc(const Clip& document)
{
    mainMc = document;
    // The language library is looked up at each call, so the one in place at that moment answers.
    Main::btnTxt = [this](const QString& label) { return the<Outside>().language->btnTxt(label); };
    the<MainProcess>().start();
    fillCentral();
    the<TextFilter>().dictionaryList = LanguageData::foulLanguage();
    the<SNS>().initFBJSListener();
    loadPolicyFiles();
}

void Shell::fillCentral()
{
    Central& central = the<Central>();
    central.main = this;
    central.battle = &the<Battle>();
    central.skill = &the<SkillRegistry>();
    central.panel = &the<Panel>();
    central.map = &the<Map>();
    central.mission = &the<Mission>();
    central.token = &the<Token>();
    central.sns = &the<SNS>();
    central.clan = &the<Clan>();
}

// They allow to fetch from other hosts. A number that changes gets past the caches.
void Shell::loadPolicyFiles()
{
    for (QString address : the<Data>().SECURITY_FILES()) {
        // The address is a copy, so the list stays as it is. The suffix begins a query, for
        // example "/crossdomain.xml?x=4821", so the address must not have one yet.
        if (address.contains("/crossdomain.xml"))
            address += "?x=" + QString::number(NumberUtil::randomInt(0, 9999));
        the<Outside>().page->loadPolicyFile(address);
    }
}

void Shell::releaseMainMc()
{
    // Loads that nobody waits for any more.
    struct Silent : Preloader {
        // Done is never called here, so whatever was to follow a load doesn't happen.
        void loadSwf(const QStringList&, const Done&, const QString&) override {}
        void loadSwfByVersion(const std::vector<Versioned>&, const Done&, const QString&) override {}
        void dynamicLoad(const QString&, const std::function<void(const LoadedMoviePtr&)>&) override {}
    };

    mainMc = {};
    Outside& outside = the<Outside>();
    Umbravel& screens = the<Umbravel>();
    // What stands on the document is still to be seen, and no longer answers. It may be what called.
    Clock::instance().releaseLater(std::make_shared<Outside>(outside));
    // The exchange empties each member at once, while the movie itself lives on until the clock
    // lets go of it.
    for (LoadedMoviePtr* movie : {&screens.mapMc, &screens.mapMenuMc, &screens.engageMc})
        Clock::instance().releaseLater(std::exchange(*movie, nullptr));

    // Only the fields named below go back to their defaults. Others, such as language and client,
    // stay, so text and getHash still have their libraries.
    const Outside absent;
    outside.preloader = std::make_shared<Silent>();
    outside.popup = absent.popup;
    outside.confirmation = absent.confirmation;
    outside.amfLoader = absent.amfLoader;
    outside.dialogue = absent.dialogue;
    outside.mapMission = absent.mapMission;
    outside.rank = absent.rank;
    outside.dailyTask = absent.dailyTask;
    outside.specialReward = absent.specialReward;
}

Value Shell::text(int entry) const
{
    return the<Outside>().language->txt(entry);
}

QString Shell::getHash(const QString& text) const
{
    return the<Outside>().client->getHash(the<Account>().getAccountSessionKey(), text);
}

QString Shell::getArrayHash(const Value& list) const
{
    return the<Outside>().client->getArrayHash(the<Account>().getAccountSessionKey(), list);
}

QString Shell::updateSequence()
{
    // The number is raised first, so the first hash is that of "1". Each call uses up a number,
    // even if its result isn't sent.
    return getHash(QString::number(++amfSeq));
}

QString Shell::generateHash(const QString& first, const QString& second) const
{
    return the<Outside>().client->generateHash(first, second);
}

QString Shell::getLoginHash() const
{
    return the<Outside>().client->loginSignature();
}

void Shell::checkFeatureControl(const QString& applicationType)
{
    the<FeatureControl>().checkFeatureControl(applicationType);
    // This goes by AppData::type, not by the argument.
    if (AppData::type == AppData::FB || AppData::type == AppData::MP || AppData::type == AppData::OK)
        the<PageBridge>().callJS("sizeChangeCallback");
}

void Shell::initRank()
{
    // An empty clip also ends the repetition after releaseMainMc, which resets the rank library
    // used below.
    if (!mainMc || !the<SNS>().friendList.isNone())
        return;
    the<Outside>().rank->init();
    the<MainProcess>().addState(rankStrip, 30'000, true, "initRank");
}

} // namespace legacy
