/*
 * Shows the reason it is given, with a button that ends the application.
 */
#include "boot/StartFailure.h"

#include <QCoreApplication>

StartFailure::StartFailure(Main& main, const QString& reason) : Screen(main, "StartFailure")
{
    clip["txt_reason"].setText(reason);
    onClick(clip["btn_quit"], &StartFailure::quit);
}

void StartFailure::quit()
{
    QCoreApplication::quit();
}
