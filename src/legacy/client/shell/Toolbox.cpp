/*
 * Gives callers one object through which to reach many services of the client, and adds small
 * helpers for button layout, reward ids, event currencies, prices and sound. The getters look
 * their service up in the shared context on each call. The currency helpers work on two stores:
 * coins are counters in `EventState`, while dragon balls are records in `dragonBallList`, found by
 * their bare number. Most helpers treat a missing player, clip or library as an ordinary case and
 * fall back to zero, false or no action.
 */
#include "legacy/client/shell/Toolbox.h"

#include "legacy/client/base/CharacterBattle.h"
#include "legacy/client/data/AchievementData.h"
#include "legacy/client/data/CoreData.h"
#include "legacy/client/data/DataParser.h"
#include "legacy/client/data/ErrorData.h"
#include "legacy/client/data/Formula.h"
#include "legacy/client/items/Asset.h"
#include "legacy/client/items/GraphicController.h"
#include "legacy/client/items/LocalCache.h"
#include "legacy/client/link/AMFConnector.h"
#include "legacy/client/link/Account.h"
#include "legacy/client/objects/Character.h"
#include "legacy/client/outside/Libraries.h"
#include "legacy/client/shell/MainProcess.h"
#include "legacy/client/shell/Party.h"
#include "legacy/client/shell/Shell.h"
#include "legacy/client/shell/State.h"
#include "legacy/client/social/Achievement.h"
#include "legacy/client/social/TrackingSystem.h"
#include "legacy/client/utils/Sounds.h"
#include "legacy/utils/Out.h"

#include <cmath>

namespace legacy {

// Returns the `MainProcess`, not the toolbox itself.
MainProcess& Toolbox::getInstance() const
{
    return the<MainProcess>();
}
TrackingSystem& Toolbox::tracking() const
{
    return the<TrackingSystem>();
}
DataParser& Toolbox::dataParser() const
{
    return the<DataParser>();
}
Achievement& Toolbox::achievement() const
{
    return the<Achievement>();
}
AMFConnector& Toolbox::amfClient() const
{
    return the<AMFConnector>();
}
Formula& Toolbox::formula() const
{
    return the<Formula>();
}
Account& Toolbox::account() const
{
    return the<Account>();
}
CoreData& Toolbox::coreData() const
{
    return the<CoreData>();
}
AchievementData& Toolbox::achievementData() const
{
    return the<AchievementData>();
}
ErrorData& Toolbox::errorData() const
{
    return the<ErrorData>();
}
Asset& Toolbox::asset() const
{
    return the<Asset>();
}
LocalCache& Toolbox::localCache() const
{
    return the<LocalCache>();
}
GraphicController& Toolbox::graphicController() const
{
    return the<GraphicController>();
}

void Toolbox::setShowAds(bool show)
{
    constexpr unsigned fromLevel = 6;
    const auto player = the<Party>().getMainChar();
    // Worked out once, when called: level 5 gives false and level 6 gives true if `show` is set. A
    // player who gains a level later needs another call. Without a player the result is false.
    _showAds = show && player && player->getLevel() >= fromLevel;
}

QString Toolbox::getTitle(const QString& key) const
{
    return the<Outside>().language->titleTxt(key);
}

unsigned Toolbox::calcSkillDamage(const FighterPtr& fighter, const Value& skill) const
{
    // The fighter is dereferenced, so it must not be null. The table of bonuses is handed in from
    // `CoreData`, and the result is converted to a whole number.
    return unsigned(Formula::calcSkillDamage(*fighter, skill, the<CoreData>().SKILL_TYPE_BONUS));
}

void Toolbox::shiftBtnPos(const Clip& container, const QStringList& names, const QString& direction, double gap,
                          const Value& options)
{
    // The check for an empty list has to come before `first()` and `last()`, which need at least
    // one name.
    if (!container || names.isEmpty())
        return;
    constexpr double iconWidth = 49;
    const int count = int(names.size());
    const Clip first = container[names.first()], last = container[names.last()];
    // Read before the loop, because the loop moves the very buttons it is taken from. A given
    // `startPoint` replaces it and counts as x or y depending on the direction. A direction that
    // matches none of the constants moves nothing.
    const double start = !options.isNone()            ? options["startPoint"].toNumber()
                         : direction == SHIFT_X_RIGHT ? first.x()
                         : direction == SHIFT_X_LEFT || direction == SHIFT_X_RIGHT_TO_LEFT ? last.x()
                         : direction == SHIFT_Y_DOWN                                       ? first.y()
                         : direction == SHIFT_Y_UP                                         ? last.y()
                                                                                           : 0;
    // Each button's offset uses its own width or height, so the spacing is even only if the
    // buttons are equally large. To the right from 10, with a width of 40 and a gap of 5, three
    // buttons stand at 10, 55 and 100. `SHIFT_X_RIGHT_TO_LEFT` uses the fixed `iconWidth` instead:
    // with the last at 200 and a gap of 1, they stand at 100, 150 and 200.
    for (int index = 0; index < count; ++index) {
        const Clip button = container[names[index]];
        const int fromLast = count - 1 - index;
        if (direction == SHIFT_X_RIGHT)
            button.setX(start + button.width() * index + index * gap);
        else if (direction == SHIFT_X_LEFT)
            button.setX(start - button.width() * fromLast + index * gap);
        else if (direction == SHIFT_Y_DOWN)
            button.setY(start + button.height() * index + index * gap);
        else if (direction == SHIFT_Y_UP)
            button.setY(start - button.height() * fromLast + index * gap);
        else if (direction == SHIFT_X_RIGHT_TO_LEFT)
            button.setX(start - fromLast * (iconWidth + gap));
    }
}

QString Toolbox::itemPrototype(const QString& rewardId)
{
    // For these kinds the part after the underscore is an amount, so it is returned alone.
    static const QStringList amounts{"pet", "petxp", "xp", "gold"};
    const QStringList parts = rewardId.split('_');
    // "gold_500" gives "500", while "item_750" gives "item750". `value(1)` yields an empty string
    // if there is no underscore, so "item750" comes back unchanged and "gold" becomes empty.
    // Further parts are ignored.
    return amounts.contains(parts.first()) ? parts.value(1) : parts.first() + parts.value(1);
}

Value Toolbox::dragonBalls()
{
    constexpr int groups = 5, inGroup = 7;
    Value list = Value::list();
    // `id` runs on across the groups and is not reset: the first holds 775 to 781, the second 782
    // to 788, the last 803 to 809. The ids are stored without "item", the form that `addCurrency`
    // compares with.
    for (int group = 0, id = 775; group < groups; ++group) {
        Value balls = Value::list();
        for (int ball = 0; ball < inGroup; ++ball)
            balls.push(Value::record({{"id", QString::number(id++)}, {"amount", 0}}));
        list.push(balls);
    }
    return list;
}

// The events' coins; null for any other item.
int* Toolbox::coinsOf(const QString& itemId)
{
    // The pointer leads into the shared `EventState`, so a change through it is seen by everyone
    // who reads the coins. Two item ids share the Christmas counter.
    EventState& state = the<EventState>();
    return itemId == "item750" || itemId == "item772" ? &state.christmasCoin
           : itemId == "item773"                      ? &state.easterCoin
                                                      : nullptr;
}

void Toolbox::addCurrency(const QString& itemId)
{
    // Coins are dealt with first and never reach the search through the dragon balls.
    if (int* coins = coinsOf(itemId)) {
        ++*coins;
        return;
    }
    QString id = itemId;
    // Cuts out the first "item", so "item780" and "780" both find the ball with id 780. An id that
    // matches no ball changes nothing.
    if (const qsizetype at = id.indexOf("item"); at >= 0)
        id.remove(at, 4);
    // `ball` is a copy of the list's entry, and the count relies on it still referring to the same
    // record.
    for (const Value& group : dragonBallList)
        for (Value ball : group)
            if (ball["id"].toString() == id)
                ball.set("amount", ball["amount"].toInt() + 1);
}

void Toolbox::reduceCurrency(const QString& itemId)
{
    // Handles coins only; for any other item, dragon balls included, nothing happens.
    int* coins = coinsOf(itemId);
    if (!coins)
        return;
    // A counter stops at zero. Only the Christmas one logs an attempt to go lower.
    if (*coins > 0)
        --*coins;
    else if (coins == &the<EventState>().christmasCoin)
        Out::error("reduceCurrency", "christmas coin can't be less than zero");
}

// Gold for friends up to the player's own level, tokens for stronger ones.
Value Toolbox::recruitFriendPrice(int friendLevel) const
{
    const auto player = the<Party>().getMainChar();
    const int own = player ? int(player->getLevel()) : 0, difference = std::abs(friendLevel - own);
    const bool isStronger = friendLevel > own;
    // At level 10, a friend of level 16 costs 6 * 4 / 4 = 6 tokens. A friend of level 10 costs 242
    // gold and one of level 9 costs 121, as the gold price falls with the distance. Fractions are
    // rounded up at the end. The `1.0` keeps the division from being done in integers, which would
    // give 0 for any difference. Without a player the own level counts as 0.
    const double price =
        isStronger ? difference * std::sqrt(friendLevel) / 4 : 1.0 / (1 + difference) * 5 * std::pow(own, 1.68363);
    return Value::record({{"payType", isStronger ? PAY_TOKEN : PAY_GOLD}, {"recruitPrice", std::ceil(price)}});
}

void Toolbox::setAllSoundEffectVolume(double volume)
{
    the<SoundOutput>().setVolume(volume);
}

double Toolbox::getMusicLength(const QString& name)
{
    const LoadedMoviePtr& lib = the<Shell>().lib;
    // Creates the sound just to ask its length. A missing library, an unknown name that yields
    // null and an object that is not a sound all end as a null pointer, and so as length 0.
    const auto sound = std::dynamic_pointer_cast<SoundObject>(lib ? lib->create(name) : nullptr);
    return sound ? sound->length() : 0;
}

} // namespace legacy
