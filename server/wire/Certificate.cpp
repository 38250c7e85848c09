#include "server/wire/Certificate.h"

#include <openssl/evp.h>
#include <openssl/pem.h>
#include <openssl/rand.h>
#include <openssl/x509v3.h>

#include <memory>
#include <stdexcept>
#include <string>

#include "engine/keeping/KeptFile.h"

namespace Corvane::Falvora::Server {
namespace {

/// Always, so that a clock which runs ahead or has lost its date locks nobody out.
constexpr const char *ValidFrom = "19700101000000Z", *ValidUntil = "99991231235959Z";

template <auto Free>
struct OpenSslDeleter {
    template <class Object>
    void operator()(Object* object) const {
        Free(object);
    }
};
using PrivateKey = std::unique_ptr<EVP_PKEY, OpenSslDeleter<EVP_PKEY_free>>;
using X509Certificate = std::unique_ptr<X509, OpenSslDeleter<X509_free>>;
using Extension = std::unique_ptr<X509_EXTENSION, OpenSslDeleter<X509_EXTENSION_free>>;
using Memory = std::unique_ptr<BIO, OpenSslDeleter<BIO_free>>;

void ExpectSuccess(bool success) {
    if (!success) throw std::runtime_error("the gateway's certificate can't be made");
}

void AddExtension(X509* certificate, int kind, const char* value) {
    X509V3_CTX context;
    X509V3_set_ctx_nodb(&context);
    X509V3_set_ctx(&context, certificate, certificate, nullptr, nullptr, 0);
    const Extension extension(X509V3_EXT_conf_nid(nullptr, &context, kind, value));
    ExpectSuccess(extension && X509_add_ext(certificate, extension.get(), -1));
}

X509Certificate MakeCertificate(EVP_PKEY* key) {
    X509Certificate certificate(X509_new());
    ExpectSuccess(certificate != nullptr);
    std::uint32_t serial = 0;
    ExpectSuccess(RAND_bytes(reinterpret_cast<unsigned char*>(&serial), sizeof serial) == 1);
    X509_set_version(certificate.get(), 2);
    ASN1_INTEGER_set_uint64(X509_get_serialNumber(certificate.get()), serial | 1u);
    ASN1_TIME_set_string_X509(X509_getm_notBefore(certificate.get()), ValidFrom);
    ASN1_TIME_set_string_X509(X509_getm_notAfter(certificate.get()), ValidUntil);
    X509_set_pubkey(certificate.get(), key);

    X509_NAME* name = X509_get_subject_name(certificate.get());
    X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const unsigned char*>("localhost"), -1, -1,
                               0);
    X509_set_issuer_name(certificate.get(), name);
    AddExtension(certificate.get(), NID_subject_alt_name, "DNS:localhost,IP:127.0.0.1");
    AddExtension(certificate.get(), NID_basic_constraints, "critical,CA:TRUE");
    AddExtension(certificate.get(), NID_subject_key_identifier, "hash");
    ExpectSuccess(X509_sign(certificate.get(), key, EVP_sha256()) != 0);
    return certificate;
}

template <class Writer>
void WritePem(const std::filesystem::path& file, Writer&& write) {
    const Memory memory(BIO_new(BIO_s_mem()));
    ExpectSuccess(memory && write(memory.get()));
    char* text = nullptr;
    const long length = BIO_get_mem_data(memory.get(), &text);
    ExpectSuccess(Kite::ReplaceFile(file, std::string_view(text, std::size_t(length))));
}

/// Both can be read, belong together, and are valid today.
bool IsUsable(const Certificate& files) {
    const Memory certificateFile(BIO_new_file(files.certificate.c_str(), "r"));
    const Memory keyFile(BIO_new_file(files.key.c_str(), "r"));
    if (!certificateFile || !keyFile) return false;
    const X509Certificate certificate(PEM_read_bio_X509(certificateFile.get(), nullptr, nullptr, nullptr));
    const PrivateKey key(PEM_read_bio_PrivateKey(keyFile.get(), nullptr, nullptr, nullptr));
    return certificate && key && X509_check_private_key(certificate.get(), key.get()) == 1 &&
           X509_cmp_current_time(X509_get0_notBefore(certificate.get())) < 0 &&
           X509_cmp_current_time(X509_get0_notAfter(certificate.get())) > 0;
}

}  // namespace

Certificate Certificate::In(const std::filesystem::path& folder) {
    const Certificate files{folder / "gateway.crt", folder / "gateway.key"};
    if (IsUsable(files)) return files;

    const PrivateKey key(EVP_EC_gen("P-256"));
    ExpectSuccess(key != nullptr);
    const X509Certificate certificate = MakeCertificate(key.get());
    WritePem(files.key, [&](BIO* memory) {
        return PEM_write_bio_PrivateKey(memory, key.get(), nullptr, nullptr, 0, nullptr, nullptr);
    });
    WritePem(files.certificate, [&](BIO* memory) { return PEM_write_bio_X509(memory, certificate.get()); });
    return files;
}

}  // namespace Corvane::Falvora::Server
