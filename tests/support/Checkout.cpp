#include "support/Checkout.h"

QString inCheckout(const QString& path)
{
    return CHECKOUT "/" + path;
}

QString inContent(const QString& path)
{
    return inCheckout("build/content/" + path);
}
