// What a developer reads who has made a common mistake.
#include "support/Checkout.h"

#include <QProcess>
#include <QRegularExpression>
#include <gtest/gtest.h>

TEST(Mistakes, AHandlerOfTheWrongSignatureIsOneLineOfError)
{
    QProcess compiler;
    QProcessEnvironment environment = QProcessEnvironment::systemEnvironment();
    // Keeps the compiler's messages untranslated, as the counts below look for English words.
    environment.insert("LC_ALL", "C");
    compiler.setProcessEnvironment(environment);
    // INCLUDES holds several arguments joined by a bar. The compiler checks the file without
    // producing any output.
    compiler.start(COMPILER, QStringList{"-std=c++20", "-fPIC", "-fsyntax-only"} + QString(INCLUDES).split('|') +
                                 QStringList{inCheckout("tests/mistakes/WrongHandlers.cpp")});
    ASSERT_TRUE(compiler.waitForFinished(-1));
    const QString told = QString::fromUtf8(compiler.readAllStandardError());
    // Three errors in all and three that speak of a handler: together they rule out any follow-up
    // error.
    EXPECT_EQ(told.count("error: "), 3) << told.toStdString();
    EXPECT_EQ(told.count(QRegularExpression("error: [^\n]*A handler")), 3) << told.toStdString();
}
