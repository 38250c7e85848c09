#include <openssl/pem.h>

#include <fstream>

#include "server/wire/Certificate.h"
#include "tests/server/LocalServer.h"

namespace Corvane::Falvora::Server {

TEST_F(ServerTest, ItsCertificateIsValidWhateverTheClockSaidAndMadeAnewIfDamaged) {
    const auto spoil = [this](const char* file) { std::ofstream(folder / file) << "-----BEGIN"; };
    const std::function<void()> damages[] = {
        [] {},
        [&] { spoil("gateway.crt"); },
        [&] { spoil("gateway.key"); },
        [&] {
            std::filesystem::create_directory(folder / "other");
            std::filesystem::copy_file(Certificate::In(folder / "other").key, folder / "gateway.key",
                                       std::filesystem::copy_options::overwrite_existing);
        },
    };
    for (const auto& damage : damages) {
        damage();
        Start();
        SignIn("device");
        Stop();
    }

    const Certificate kept = Certificate::In(folder);
    const auto madeAt = std::filesystem::last_write_time(kept.certificate);
    EXPECT_EQ(std::filesystem::last_write_time(Certificate::In(folder).certificate), madeAt) << "a good one stays";
    const std::unique_ptr<BIO, decltype(&BIO_free)> file(BIO_new_file(kept.certificate.c_str(), "r"), BIO_free);
    const std::unique_ptr<X509, decltype(&X509_free)> certificate(
        PEM_read_bio_X509(file.get(), nullptr, nullptr, nullptr), X509_free);
    std::time_t lostDate = 1, farAhead = 7'000'000'000;  // where machines may begin whose battery is empty
    EXPECT_LT(X509_cmp_time(X509_get0_notBefore(certificate.get()), &lostDate), 0);
    EXPECT_GT(X509_cmp_time(X509_get0_notAfter(certificate.get()), &farAhead), 0);
}

}  // namespace Corvane::Falvora::Server
