#pragma once

#include <QSslConfiguration>

// What a server on this machine needs to speak TLS. The certificate is made on the spot, for an hour; nobody has
// vouched for it.
QSslConfiguration withOwnCertificate();
