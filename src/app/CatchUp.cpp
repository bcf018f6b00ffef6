#include "app/CatchUp.h"

#include "Storage/AnimationLibrary.h"
#include "Storage/Character.h"
#include "Storage/Library.h"
#include "Storage/SkillLibrary.h"
#include "app/Call.h"
#include "net/Account.h"
#include "net/AmfManager.h"
#include "platform/data/Counted.h"
#include "platform/display/Stage.h"

namespace {

constexpr int breath = 3000; // between two attempts that nobody sees
constexpr int moment = 300;  // for which a screen that has no overlay goes without

// "5 tokens", "1 Bandage"
QString amountOf(const QString& id, qint64 count)
{
    static const QHash<QString, QString> pieces{
        {"tokens", "token"}, {"pvp", "PvP point"}, {"level", "level"}, {"rank", "rank"}, {"pets", "pet"}};
    if (pieces.contains(id))
        return counted(count, pieces[id]);
    const QString kind = id.section('_', 0, 0);
    const QString name = kind == "skill"    ? SkillLibrary.getSkillInfo(id)["skill_name"].toString()
                         : kind == "ani"    ? AnimationLibrary.getAnimation(id)["name"].toString()
                         : id.contains('_') ? Library.getItemInfo(id)["item_name"].toString()
                         : id.size() == 2   ? id.toUpper() // XP, TP, SS
                                            : id;
    return QString::number(count) + ' ' + name;
}

// What has gone comes first, since there may be much that has come.
QString differenceOf(const Holdings& had, const Holdings& has)
{
    constexpr int most = 3; // which a toast has room for
    QStringList less, more;
    for (const auto& [id, by] : has.changesSince(had))
        (by < 0 ? less : more) << amountOf(id, std::abs(by)) + (by < 0 ? " less" : " more");
    QStringList all = less + more;
    if (const qsizetype left = all.size() - most; left > 0)
        all = all.first(most) << "and " + counted(left, "other thing");
    return all.join(", ");
}

bool isInPlay()
{
    return !Character.character_weapon.isNull();
}

} // namespace

CatchUp::CatchUp(Main& main) : main(main)
{
    scope.on(Stage::current().root, Event::Press, [this, &main](Event& event) {
        if (main.loader.contains(event.target)) // and not the overlay
            isFollowing = false;
    });
}

std::shared_ptr<CatchUp::Errand> CatchUp::begin(const Request& request, bool isChange, Cover cover)
{
    const Main::Hold change = isChange ? holdChange(request, cover) : nullptr;
    if (isChange && !change)
        return nullptr;
    const auto errand = std::make_shared<Errand>(Errand{cover != Unseen && !isChange && isFollowing});
    if (cover == Always)
        errand->overlay = main.holdLoading();
    else if (errand->untilAnswered)
        scope.after(moment, [&main = main, errand] {
            if (errand->untilAnswered)
                errand->overlay = main.holdLoading();
        });
    if (isChange) {
        ++changesBegun;
        errand->change = change;
    }
    return errand;
}

Main::Hold CatchUp::holdChange(const Request& request, Cover cover)
{
    std::erase_if(changes, [](const auto& change) { return change.second.expired(); });
    const auto isTheSame = [&](const auto& change) {
        return change.first.method == request.method && change.first.arguments == request.arguments;
    };
    if (cover != Unseen && std::ranges::any_of(changes, isTheSame))
        return nullptr;
    const Main::Hold change = std::make_shared<bool>();
    changes.emplace_back(cover == Unseen ? Request() : request, change);
    return change;
}

bool CatchUp::isChanging() const
{
    return std::ranges::any_of(changes, [](const auto& change) { return !change.second.expired(); });
}

// The screen may send the same again when it reads what it shows.
void CatchUp::clearUp(const std::shared_ptr<Errand>& errand, Tell tell)
{
    errand->change.reset();
    errand->overlay = main.holdLoading();
    unclear.push_back({errand, std::move(tell)});
    isInPlay() ? ask() : tellThem(nullptr);
}

void CatchUp::ask()
{
    ++changesBegun; // what is being read may be older than the reason to ask

    if (isInPlay() && !std::exchange(isReading, true)) // or else entering the village reads everything
        read();
}

// Totals that cross with a change may or may not hold it, so they don't count.
void CatchUp::read()
{
    if (isChanging())
        return readAgain();
    const int round = changesBegun;
    askFor("SystemLogin.getAllCharacters", Character.account_id, [=, this](const Value& list) {
        askFor("SystemLogin.getCharacterData", Character.char_id, [=, this](const Value& record) {
            if (round != changesBegun)
                return read();
            isReading = false;
            const Holdings had = Holdings::now(); // with what the answers to other changes have brought
            applyPossessions(list, record);
            main.refreshHud();
            tellThem(&had);
        });
    });
}

// A broken connection is tried again until there is an answer. Where the server fails, the old purse would invite to
// pay once more, so only a new log-in leads on.
void CatchUp::askFor(const QString& method, const Value& id, const Main::OnReply& onSuccess)
{
    const auto onReply = [=, this](const Value& reply) {
        if (isSuccess(reply))
            return onSuccess(reply);
        if (AmfManager::isConnectionLost(reply) && !AmfManager::isServerFault(reply))
            return readAgain();
        isReading = false;
        const bool hasFailed = !isRefusal(reply) || AmfManager::isServerFault(reply) || reply["status"].toInt() >= 500;
        if (!endsSession(reply) && (!hasFailed || unclear.empty()))
            return tellThem(nullptr);
        unclear.clear();
        main.getError(reply["error"].toString());
    };
    main.service(method, {id, Character.sessionkey}, onReply, !unclear.empty());
}

void CatchUp::readAgain()
{
    scope.after(breath, [this] { read(); });
}

void CatchUp::tellThem(const Holdings* had)
{
    const auto open = std::exchange(unclear, {});
    isFollowing |= !open.empty();
    const QString difference = had ? differenceOf(*had, Holdings::now()) : QString();
    const QStringList gains = had && !open.empty() ? Holdings::now().gainsSince(*had) : QStringList();
    const QString words = !difference.isEmpty() ? "Since then: " + difference + '.'
                          : had                 ? "What you own is as it was."
                                                : "This is how things stand now.";
    for (const auto& [errand, tell] : open) {
        tell("The connection broke. " + words, !difference.isEmpty());
        errand->end();
    }
    if (!gains.isEmpty())
        main.giveReward(Main::Gift::Got, gains);
}

std::function<bool()> CatchUp::watchForChanges() const
{
    return [this, round = changesBegun, wasBusy = isChanging()] { return wasBusy || round != changesBegun; };
}
