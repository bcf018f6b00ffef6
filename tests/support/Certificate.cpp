/*
 * Makes a P-256 key and a certificate signed with that same key in OpenSSL, then hands both to Qt
 * as PEM text in memory.
 */
#include "support/Certificate.h"

#include <QSslCertificate>
#include <QSslKey>

#include <memory>

#include <openssl/pem.h>
#include <openssl/x509v3.h>

QSslConfiguration withOwnCertificate()
{
    const std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)> key(EVP_EC_gen("P-256"), EVP_PKEY_free);
    const std::unique_ptr<X509, decltype(&X509_free)> made(X509_new(), X509_free);
    X509_set_version(made.get(), X509_VERSION_3);
    X509_NAME* name = X509_get_subject_name(made.get());
    X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const uchar*>("localhost"), -1, -1, 0);
    X509_set_issuer_name(made.get(), name);
    // A minute back, so that a clock slightly behind doesn't find it not yet valid.
    X509_gmtime_adj(X509_getm_notBefore(made.get()), -60);
    X509_gmtime_adj(X509_getm_notAfter(made.get()), 3600);
    // Clients compare the host they call with these entries, so a connection by address needs the
    // IP one.
    const std::unique_ptr<X509_EXTENSION, decltype(&X509_EXTENSION_free)> hosts(
        X509V3_EXT_conf_nid(nullptr, nullptr, NID_subject_alt_name, "DNS:localhost,IP:127.0.0.1"), X509_EXTENSION_free);
    X509_add_ext(made.get(), hosts.get(), -1);
    X509_set_pubkey(made.get(), key.get());
    // The signature covers the fields as they are now, so whatever is set must be set before.
    X509_sign(made.get(), key.get(), EVP_sha256());

    const std::unique_ptr<BIO, decltype(&BIO_free)> text(BIO_new(BIO_s_mem()), BIO_free);
    PEM_write_bio_X509(text.get(), made.get());
    PEM_write_bio_PrivateKey(text.get(), key.get(), nullptr, nullptr, 0, nullptr, nullptr);
    char* start = nullptr;
    const long length = BIO_get_mem_data(text.get(), &start);
    // A copy, as `start` points into memory that `text` still owns.
    const QByteArray pem(start, length);

    QSslConfiguration settings = QSslConfiguration::defaultConfiguration();
    settings.setLocalCertificate(QSslCertificate(pem));
    settings.setPrivateKey(QSslKey(pem, QSsl::Ec));
    return settings;
}
