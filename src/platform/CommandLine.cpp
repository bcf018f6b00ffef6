/*
 * Looks for stray words first and then goes through the options in their order, so the answer
 * names just the first fault it meets.
 */
#include "platform/CommandLine.h"

QString faultIn(const QCommandLineParser& line, const QList<QCommandLineOption>& options)
{
    if (const QStringList strays = line.positionalArguments(); !strays.isEmpty())
        return QString("\"%1\" belongs to no option; --help lists them.").arg(strays.first());
    for (const QCommandLineOption& option : options) {
        if (!line.isSet(option) || option.valueName().isEmpty())
            continue;
        const QString name = option.names().first(), value = line.value(option);
        if (value.isEmpty())
            return QString("--%1 needs a value.").arg(name);
        // `toInt` answers 0 for text that is no whole number, so "abc" fails here as "0" does.
        if (option.valueName() == "N" && value.toInt() < 1)
            return QString("--%1 takes a whole number from 1, and \"%2\" is none.").arg(name, value);
    }
    return {};
}
