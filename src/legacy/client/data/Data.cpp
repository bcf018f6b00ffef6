/*
 * Works out where the client loads from and which pages it opens, and holds fixed tables for a
 * character's looks and for mission grades. The constructor fills the server list, build number
 * and policy files according to the movie's copy. The methods that build addresses read those and
 * the host settings at each call, so the settings must be in place first. The tables need no
 * object: each is built at its first use, and the two for creating a character are picked by index
 * from the full ones.
 */
#include "legacy/client/data/Data.h"

#include "legacy/Copy.h"
#include "legacy/client/social/SNS.h"
#include "legacy/data/AppData.h"

namespace legacy {

// Both ends of a run count: the kind `skill` with a run from 3 to 5 gives `skill3`, `skill4`,
// `skill5`. A run whose start is above its end gives nothing, and runs that overlap give
// duplicates.
QStringList Data::ids(const char* kind, std::initializer_list<Run> numbers)
{
    QStringList ids;
    for (const Run& run : numbers)
        for (int number = run.from; number <= run.to; ++number)
            ids << kind + QString::number(number);
    return ids;
}

Data::Data(Context& context) : Member(context)
{
    // Inside this lambda `hosts` is the number of servers, counted from 1; outside it is the
    // member with the host settings.
    const auto content = [this](const char* scheme, int hosts) {
        for (int host = 1; host <= hosts; ++host)
            STATIC_SERVERS << QString("%1://content%2.umbravel.example/").arg(scheme).arg(host);
    };
    // This copy gets ten servers, five for each scheme, and returns early, so `BUILD_NO` and
    // `hosts.policies` keep their initial values. The other gets nine.
    if (the<Copy>().hasLaterData) {
        content("http", 5);
        content("https", 5);
        return;
    }
    BUILD_NO = "0.0.1003";
    content("http", 8);
    content("https", 1);
    hosts.policies = {"https://content.network.example/crossdomain.xml", "xmlsocket://policy.umbravel.example:843"};
}

QStringList Data::SECURITY_FILES() const
{
    return hosts.policies + QStringList{hosts.application + "/crossdomain.xml"};
}

// The platform decides the branch. A field that a branch doesn't name keeps the default of
// `Pages`.
Data::Pages Data::pages() const
{
    const QString main = hosts.application + (the<Copy>().hasLaterData ? "/amf_live1/" : "/amf_dev/");

    if (AppData::type == AppData::FB) {
        // Spanish and Chinese have the language added to the folder of the payment gateway;
        // `earnToken` and `paymentPhp` use the common folder for every language.
        const bool hasOwnPage = AppData::lang == AppData::ES || AppData::lang == AppData::ZH;
        return {.gateway = main,
                .earnToken = hosts.canvas + "/umbravel/earn-token.php",
                .paymentGateway =
                    hosts.canvas + (hasOwnPage ? "/umbravel_" + AppData::lang : "/umbravel") + "/fb_buy_token.php",
                .paymentPhp = hosts.canvas + "/umbravel/fb_buy_token.php",
                .application = hosts.canvas + "/umbravel/"};
    }
    // `earnToken` goes on with `&`, so `orkutApplication` must already hold a query.
    // `paymentGateway` stops at `id=` and is complete only with an id appended.
    if (AppData::type == AppData::OK)
        return {.gateway = main,
                .earnToken = hosts.orkutApplication + "&appParams=%7B%22page%22%3A%22earn-token%22%7D",
                .paymentGateway = hosts.payment + "/payment.php?id=",
                .application = hosts.orkutApplication};
    if (AppData::type == AppData::MP)
        return {.gateway = main,
                .earnToken = hosts.web + "/myspace/earn-token.php?uid=" + the<FBUser>().uid,
                .paymentGateway = hosts.payment + "/payment.php?id=",
                .application = hosts.myspaceProfile};
    // The session key is copied into the address now; pages fetched before it is set don't get it
    // later.
    if (AppData::type == AppData::TS) {
        const QString payment = hosts.portal + "/payment/mycard.php?session_key=" + sessionKey;
        return {.gateway = hosts.portal + "/amf/",
                .paymentGateway = payment,
                .paymentPhp = payment,
                .application = hosts.web};
    }
    return {.gateway = AppData::isSN() ? hosts.furtherGateway : main, .application = hosts.web};
}

QString Data::genSwfFilePath(const QString& kind, const QString& name) const
{
    const QString path = "swf/" + kind + '/' + name + ".swf";
    if (StaticVariables::loadType == LOAD_TYPE_LOCAL || name.contains("http://") || name.contains("https://"))
        return path;
    // `swf/` comes twice, before and after the build number: `swf/0.0.1003/swf/` and then kind and
    // name. `STATIC_SERVER` has to end in a slash, as the entries of `STATIC_SERVERS` do.
    return STATIC_SERVER + "swf/" + BUILD_NO + '/' + path;
}

Value Data::getBodyPartArr()
{
    static const Value parts{"upper_body",      "lower_body",      "left_upper_arm", "left_lower_arm",
                             "left_hand",       "left_upper_leg",  "left_lower_leg", "left_shoe",
                             "right_upper_arm", "right_lower_arm", "right_hand",     "right_upper_leg",
                             "right_lower_leg", "right_shoe"};
    return parts;
}

// Twenty pairs of colours, at 0 to 19. `getHairColorArr_create` picks by position, so add new
// pairs at the end.
Value Data::getHairColorArr()
{
    static const Value colors{{0x1E1E1E, 0x151515}, {0xA40000, 0x660000}, {0xFFB1B1, 0xFF6363}, {0xFF9327, 0xF07800},
                              {0xA36F58, 0x6F4A3C}, {0xFFCC00, 0xFF9900}, {0x005B5B, 0x003333}, {0xC54121, 0xA40E00},
                              {0x490905, 0x300000}, {0x8E336F, 0x75013D}, {0x21748F, 0x134353}, {0xDEEEFF, 0xA5D1FF},
                              {0xB7B7DB, 0x8080C0}, {0x5353A6, 0x3A3A74}, {0x8B8B8B, 0x585858}, {0xF2F2F2, 0xD4D4D4},
                              {0xF18501, 0xEA5700}, {0xFFFF99, 0xE6CD67}, {0xC2D2D6, 0xA9A0A4}, {0x8D631D, 0x743100}};
    return colors;
}

Value Data::getSkinColorArr()
{
    static const Value colors{0xCEDEEC, 0x99B9D9, 0x4983BA, 0x335E88, 0xD5ECBD, 0xA0D56C, 0x7CC038,
                              0x4A8240, 0xE86553, 0xCC342D, 0xEDD3C6, 0xF3C7C6, 0xD7A49F, 0xF6CAAF,
                              0xEEA89A, 0xFFCDA3, 0xE9B383, 0xD48C76, 0x9B6653, 0x583A30};
    return colors;
}

Value Data::getHairColorArr_create()
{
    static const Value choice = [] {
        Value choice = Value::list();
        // The index goes along as third value, so that a choice can be traced to the full table:
        // the first entry is 0xFFFF99, 0xE6CD67, 17.
        for (const int index : {17, 5, 19, 4, 14, 1, 9, 0}) {
            const Value pair = getHairColorArr()[index];
            choice.push({pair[0], pair[1], index});
        }
        return choice;
    }();
    return choice;
}

Value Data::getSkinColorArr_create()
{
    static const Value choice = [] {
        Value choice = Value::list();
        // The order here is the order of the choice. The first entry is 0xF3C7C6 with its index
        // 11; 0 to 10 and 12 aren't offered.
        for (const int index : {11, 13, 15, 16, 14, 17, 18, 19})
            choice.push({getSkinColorArr()[index], index});
        return choice;
    }();
    return choice;
}

Value Data::getMissionGradeArr()
{
    static const auto grade = [](const char* id, int level) {
        return Value::record({{"id", id}, {"name", QString("Grade %1").arg(id)}, {"level", level}});
    };
    static const Value grades{grade("A", 1), grade("B", 40), grade("C", 40), grade("D", 20), grade("E", 1)};
    return grades;
}

} // namespace legacy
