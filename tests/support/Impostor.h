#pragma once

#include "support/Certificate.h"

#include <QSslServer>

// An HTTPS server on this machine that nobody has vouched for.
class Impostor {
public:
    Impostor()
    {
        server.setSslConfiguration(withOwnCertificate());
        server.listen(QHostAddress::LocalHost);
    }

    QString url() const { return QString("https://127.0.0.1:%1").arg(server.serverPort()); }

private:
    QSslServer server;
};
