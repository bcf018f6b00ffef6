/*
 * Logs the player in by a chain of server calls, in which each step starts from the reply to the
 * one before. A site's user goes through onFbLogin and requireLogin to snsLogin; a session key
 * goes to snsLogin directly. Both ways end in onAmfLoginResult, which fills LoginState, sets up
 * the account and loads the data library for the language, after which checkAmf takes over. A
 * reply that fails validateAmfResponse ends the chain where it is.
 */
#include "legacy/client/data/Data.h"
#include "legacy/client/data/DataParser.h"
#include "legacy/client/link/AMFConnector.h"
#include "legacy/client/link/Account.h"
#include "legacy/client/shell/Popups.h"
#include "legacy/client/shell/Requests.h"
#include "legacy/client/shell/Shell.h"
#include "legacy/client/shell/State.h"
#include "legacy/client/shell/Umbravel.h"
#include "legacy/client/social/SNS.h"
#include "legacy/data/AppData.h"

namespace legacy {

// The site can be chosen by hand, too.
void Umbravel::onClickChooseType(const Clip& button)
{
    the<Shell>().checkFeatureControl(button.property("AppType").toString());
    for (const char* name : {"buttonMC1", "buttonMC2", "buttonMC3"})
        document->clip.find(name).hide();
    gotoLogin();
}

void Umbravel::gotoLogin()
{
    the<Outside>().preloader->hide();
    initSocialPlatform();
}

void Umbravel::initSocialPlatform()
{
    // Packs the page's parameters into the same kind of record that onFBConnect gets from the
    // connector, so that onFbLogin serves all three sites.
    const auto logInAs = [this](const char* uid, const char* name, const QString& picture) {
        onFbLogin(Value::record({{"uid", parameter(uid)}, {"name", parameter(name)}, {"pic_square", picture}}));
    };
    // A session key counts for TS and SN alone. Without one, or for a type not named here, the
    // login frame is shown.
    const bool hasOwnLogin = AppData::type == AppData::TS || AppData::isSN();
    if (AppData::type == AppData::FB)
        logInAs("fb_uid", "fb_name", the<SNS>().FB_GRAPH_API + parameter("fb_uid") + "/picture");
    else if (AppData::type == AppData::OK)
        logInAs("orkut_id", "orkut_name", parameter("orkut_pic"));
    else if (AppData::type == AppData::MP)
        logInAs("myspace_id", "myspace_name", parameter("orkut_pic"));
    else if (const QString session = parameter("session_key"); hasOwnLogin && !session.isNull())
        login(session);
    else
        showScreen(Timeline::LOGIN);
}

void Umbravel::onFBConnect(const QString&)
{
    if (const auto& connector = the<SNS>().fbConnector)
        connector->initData([this](const Value& user) { onFbLogin(user); });
}

void Umbravel::onFbLogin(const Value& user)
{
    if (user.isNone()) {
        the<Requests>().onError("0", "Oops! Sorry, there is an error connecting to Facebook server. Please refresh "
                                     "this page or try again later.");
        return;
    }
    FBUser& self = the<FBUser>();
    // Kept in FBUser, since requireLoginResponse takes the uid from there and not from the reply.
    // An empty picture leaves the former one.
    self.uid = user["uid"].toString();
    self.username = user["name"].toString();
    if (const QString picture = user["pic_square"].toString(); !picture.isEmpty())
        self.pic = picture;
    the<AMFConnector>().service("SystemService.requireLogin", {page("time"), page("hash_time"), self.uid},
                                [this](const Value& reply) { requireLoginResponse(reply); });
}

void Umbravel::requireLoginResponse(const Value& reply)
{
    if (!the<Requests>().validateAmfResponse(reply))
        return;
    the<LoginState>().ACCESS_TOKEN = parameter("fb_at");
    // The arguments go by position. The result of requireLogin is handed back here as the fourth.
    the<AMFConnector>().service("SystemService.snsLogin",
                                {the<FBUser>().uid, AppData::type, the<Data>().BUILD_NO, reply["result"],
                                 the<Shell>().getLoginHash(), page("fb_sig"), page("fb_at"), AppData::lang},
                                [this](const Value& answer) { onAmfLoginResult(answer); });
}

void Umbravel::login(const QString& sessionKey)
{
    const QString build = the<Data>().BUILD_NO;
    const Value arguments =
        AppData::isSN() ? Value{sessionKey, build}
                        : Value{sessionKey, AppData::type, build, "", the<Shell>().getLoginHash(), AppData::lang};
    the<AMFConnector>().service("SystemService.snsLogin", arguments,
                                [this](const Value& reply) { onAmfLoginResult(reply); });
}

void Umbravel::onAmfLoginResult(const Value& reply)
{
    if (!the<Requests>().validateAmfResponse(reply))
        return;
    LoginState& state = the<LoginState>();
    state.country_area = reply["country_area"].toInt();
    state.isNewAccount = reply["isNewAccount"].toBool();
    state.promoteId = reply["promote_id"].toInt();
    notePaymentLock(reply["account_lock"]);
    if (AppData::isSN())
        state.RR_SESSION_KEY = state.ACCESS_TOKEN = parameter("rr_session_key");

    // If this fails, the login stops with a message and no data is loaded; what was noted in
    // LoginState above remains.
    if (!the<Account>().setupAccount(reply["result"], reply["signature"].toString())) {
        the<Popups>().showInfo(the<Shell>().text(310).toString());
        return;
    }
    state.accRegTutStatus = reply["account_registered_tutored"].toInt();
    state.accRegActiveStatus = reply["account_registered_password"].toInt();
    // The versions are read before dataVer() is asked for the one to load by.
    the<DataParser>().parseVersionData(reply["swf_versions"]);
    const QString path = "swf/language/data_library_" + AppData::lang + ".swf";
    the<Outside>().preloader->loadSwfByVersion(
        {{path, AppData::dataVer()}}, [this, path](const LoadedMovies& loaded) { loadDataFinish(loaded.value(path)); },
        the<Shell>().text(314).toString());
}

void Umbravel::loadDataFinish(const LoadedMoviePtr& library)
{
    // A movie of another class leaves the former data in place; checkAmf is called either way.
    if (const auto data = std::dynamic_pointer_cast<DataLibrary>(library))
        the<Outside>().data = data;
    the<Requests>().checkAmf();
}

// A locked account logs in all the same. The village tells why, in the server's words if it marks them as its own.
void Umbravel::notePaymentLock(const Value& lock)
{
    LoginState& state = the<LoginState>();
    // Written even when there is no lock, so that the status from an earlier reply is replaced;
    // the other fields then stay as they were.
    state.paymentStatus = lock["status"].toBool();
    if (lock.isNone())
        return;
    QString title = lock["title"].toString(), reason = lock["reason"].toString();
    state.showLearnMoreBtn = lock["showLearnMoreBtn"].toBool();
    // Compares the title as the server sent it, before the mark is cut off or another title takes
    // its place.
    state.showNewLockPopup = title == (AppData::lang == AppData::ZH ? "賬單出現問題" : "New Payment Cancelled");

    const QString mark = "title:";
    // A title of "Title:Card refused" is kept as "Card refused", and the server's reason goes with
    // it unchanged, even if it is empty.
    if (title.startsWith(mark, Qt::CaseInsensitive)) {
        title = title.mid(mark.size());
    } else {
        // Without the mark the server's title is dropped. The reason, or text 953 in place of an
        // empty one, picks the new title: entry 3 of text 1724 if it contains "hack" in upper or
        // lower case, otherwise entry 2.
        if (reason.isEmpty())
            reason = the<Shell>().text(953).toString();
        title = the<Shell>().text(1724)[reason.contains("hack", Qt::CaseInsensitive) ? 3 : 2].toString();
    }
    state.paymentTitle = title;
    state.paymentText = reason;
}

} // namespace legacy
