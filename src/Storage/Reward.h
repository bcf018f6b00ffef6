// An entry of a reward list: an item with an optional quantity ("material_01:3", "set_12_%s"), or a currency with its
// amount ("gold_500").
#pragma once

#include "platform/data/Value.h"

struct Reward {
    enum class Kind {
        Other, // poses, pets, emblems …
        Weapon,
        BackItem,
        Accessory,
        Set,
        Hair,
        Material,
        Consumable,
        Essential,
        Skill,
        Tokens,
        Gold,
        TalentPoints,
        SagePoints,
        Experience,
        Prestige,
        Merit,
        PvpPoints,
    };

    Kind kind = Kind::Other;
    QString prefix;    // what stands before the first "_"
    QString id;        // without the quantity, with the gender filled in
    int quantity = 1;  // of an item
    qint64 amount = 0; // of a currency

    bool isCurrency() const { return kind >= Kind::Tokens; }

    static Reward parse(const QString& entry, int gender);
    // Of a list of texts, or of one text whose entries are joined by ",".
    static std::vector<Reward> parseList(const Value& rewards, int gender);
    static QStringList entriesOf(const Value& rewards);
};

// Clothing and hair exist once for each gender: the first "%s" of an id stands for its digit.
QString withGender(QString id, int gender);
