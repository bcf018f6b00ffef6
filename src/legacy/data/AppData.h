#pragma once

#include "legacy/Copy.h"

#include <QHash>
#include <QStringList>

namespace legacy {

// Which site's page runs the client, and in which language. The old client's document sets them at its start
// (`Umbravel`). The game has none, so there every text is the English one.
struct AppData {
    static constexpr const char *FB = "facebook", *OK = "orkut", *MP = "myspace", *TS = "tessaro";
    static constexpr const char *EN = "en", *ZH = "zh", *ES = "es", *DE = "de", *CN = "cn", *PT = "pt", *TH = "th";

    static inline QString type, lang;
    static inline QString SN = "renren";                      // the type of one more site, a setting
    static inline QString FANPAGE_EN, FANPAGE_ES, FANPAGE_ZH; // settings, too

    static inline QHash<QString, QString> versions;             // of the movies, by their kinds
    static QString dataVer() { return versions.value("data"); } // of the data library's

    static QStringList SUPPORTED_LANGUAGE(const Copy& copy = {})
    {
        QStringList codes{EN, ZH, ES, DE, CN, PT};
        return copy.isLater ? codes << TH : codes;
    }

    static bool isSN() { return !SN.isEmpty() && type == SN; }

    // The movie that speaks with the site; null for all sites but the portal.
    static QString connectorPath() { return type == TS ? "swf/sns/tessaro_connector.swf" : QString(); }
};

// Set once, at the start.
struct StaticVariables {
    static inline QString loadType; // "load_type_local", "load_type_web"
    static inline QString actionVersion, enemiesVersion, itemsVersion, libraryVersion, missionVersion, npcVersion,
        panelsVersion, petsVersion, skillsVersion, snsVersion;
};

} // namespace legacy
