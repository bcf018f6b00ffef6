#pragma once

#include "legacy/client/Context.h"
#include "legacy/client/base/Fighter.h"
#include "platform/display/Clip.h"

namespace legacy {

class Account;
class Achievement;
class AchievementData;
class AMFConnector;
class Asset;
class CoreData;
class DataParser;
class ErrorData;
class Formula;
class GraphicController;
class LocalCache;
class MainProcess;
class TrackingSystem;

// What loaded movies expect to find at the shell: its services by name, a little arithmetic, and the volume.
class Toolbox : Member {
public:
    explicit Toolbox(Context& context) : Member(context) {}

    // ---- The services
    MainProcess& getInstance() const;
    TrackingSystem& tracking() const;
    DataParser& dataParser() const;
    Achievement& achievement() const;
    AMFConnector& amfClient() const;
    Formula& formula() const;
    Account& account() const;
    CoreData& coreData() const;
    AchievementData& achievementData() const;
    ErrorData& errorData() const;
    Asset& asset() const;
    LocalCache& localCache() const;
    GraphicController& graphicController() const;

    // ---- Advertisements, for characters of level 6 or more
    bool showAds() const { return _showAds; }
    void setShowAds(bool show);

    QString getTitle(const QString& key) const;
    unsigned calcSkillDamage(const FighterPtr& fighter, const Value& skill) const; // of a bloodline or sage skill

    // ---- Rows and columns of buttons
    static constexpr const char *SHIFT_X_RIGHT = "X_right", *SHIFT_X_LEFT = "X_left", *SHIFT_Y_DOWN = "Y_down",
                                *SHIFT_Y_UP = "Y_up", *SHIFT_X_RIGHT_TO_LEFT = "X_right_to_left";
    static void shiftBtnPos(const Clip& container, const QStringList& names, const QString& direction, double gap = 0,
                            const Value& options = {}); // {startPoint}

    // ---- Items and coins
    static QString itemPrototype(const QString& rewardId); // "wpn_12" is the item "wpn12", "gold_500" the number
    void addCurrency(const QString& itemId);
    void reduceCurrency(const QString& itemId);
    Value dragonBallList = dragonBalls(); // five lists of {id, amount}

    static constexpr const char *PAY_TOKEN = "token", *PAY_GOLD = "gold";
    Value recruitFriendPrice(int friendLevel) const; // {payType, recruitPrice}

    // ---- Sound
    void updateMusic() {}
    void setAllSoundEffectVolume(double volume); // 0 to 1
    double getMusicLength(const QString& name);  // of a sound in the shell's library, in milliseconds

private:
    static Value dragonBalls();
    int* coinsOf(const QString& itemId);

    bool _showAds = false;
};

} // namespace legacy
