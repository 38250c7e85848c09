#include "engine/net/HttpClient.h"

#include <dlfcn.h>
#include <gtest/gtest.h>
#include <httplib.h>
#include <netdb.h>
#include <openssl/evp.h>
#include <openssl/pem.h>
#include <openssl/x509v3.h>

#include <chrono>
#include <functional>
#include <optional>
#include <thread>

#include "engine/base/Log.h"
#include "engine/net/TcpSocket.h"

using namespace Kite;

/// Takes the system's place: the name server is silent about one name, which the system notices only after a while.
extern "C" int getaddrinfo(const char* name, const char* service, const addrinfo* hints, addrinfo** result) {
    if (name && std::string_view(name) == "silent.test") {
        std::this_thread::sleep_for(std::chrono::seconds(2));
        return EAI_AGAIN;
    }
    static const auto system = reinterpret_cast<decltype(&getaddrinfo)>(dlsym(RTLD_NEXT, "getaddrinfo"));
    return system(name, service, hints, result);
}

namespace {

/// A key with the certificate that it signed itself, valid for this machine.
struct LocalCertificate {
    std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)> key{EVP_EC_gen("P-256"), EVP_PKEY_free};
    std::unique_ptr<X509, decltype(&X509_free)> certificate{X509_new(), X509_free};
    std::string pem;

    LocalCertificate() {
        X509_set_version(certificate.get(), 2);
        X509_gmtime_adj(X509_getm_notBefore(certificate.get()), -60);
        X509_gmtime_adj(X509_getm_notAfter(certificate.get()), 3600);
        X509_set_pubkey(certificate.get(), key.get());
        X509_NAME* name = X509_get_subject_name(certificate.get());
        X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const unsigned char*>("local"), -1, -1,
                                   0);
        X509_set_issuer_name(certificate.get(), name);
        X509_EXTENSION* names =
            X509V3_EXT_conf_nid(nullptr, nullptr, NID_subject_alt_name, "DNS:localhost,IP:127.0.0.1");
        X509_add_ext(certificate.get(), names, -1);
        X509_EXTENSION_free(names);
        X509_sign(certificate.get(), key.get(), EVP_sha256());

        BIO* text = BIO_new(BIO_s_mem());
        PEM_write_bio_X509(text, certificate.get());
        char* data;
        long length = BIO_get_mem_data(text, &data);
        pem.assign(data, std::size_t(length));
        BIO_free(text);
    }
};

class HttpClientTest : public testing::Test {
protected:
    HttpClientTest() : server(identity.certificate.get(), identity.key.get()) {
        server.set_tcp_nodelay(true);
        server.Get("/echo", [](const httplib::Request& request, httplib::Response& response) {
            response.set_content("token=" + request.get_header_value("Token"), "text/plain");
        });
        server.Post("/form", [](const httplib::Request& request, httplib::Response& response) {
            response.set_content(request.get_header_value("Content-Type") + "\n" + request.body, "text/plain");
        });
        server.Get("/slow", [](const httplib::Request&, httplib::Response& response) {
            std::this_thread::sleep_for(std::chrono::milliseconds(500));
            response.set_content("late", "text/plain");
        });
        server.Get("/missing", [](const httplib::Request&, httplib::Response& response) {
            response.status = 404;
            response.set_content("a page that says so", "text/plain");
        });
        int port = server.bind_to_any_port("127.0.0.1");
        address = "https://localhost:" + std::to_string(port);
        thread = std::thread([this] { server.listen_after_bind(); });
        while (!server.is_running()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }

    ~HttpClientTest() override {
        client.reset();  // or the server waits for more on the open connection
        server.stop();
        thread.join();
    }

    void WaitFor(const std::shared_ptr<const HttpRequest>& request) {
        EXPECT_FALSE(request->IsDone()) << "never in the call that asked";
        while (!request->IsDone()) {
            client->Poll();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
    }

    LocalCertificate identity;
    httplib::SSLServer server;
    std::thread thread;
    std::string address;
    std::optional<HttpClient> client{std::in_place};
};

}  // namespace

TEST_F(HttpClientTest, GetsAndPostsWithTheExtraCertificateAlone) {
    LogCapture log;
    auto untrusted = client->Get(address + "/echo");
    WaitFor(untrusted);
    EXPECT_NE(untrusted->Error().find("certificate"), std::string::npos) << untrusted->Error();
    EXPECT_EQ(untrusted->Text(), "");

    client->TrustCertificate(identity.pem);
    auto get = client->Get(address + "/echo", {{"Token", "secret"}});
    auto post =
        client->Post(address + "/form", {{"_method", "POST"}, {"z", "a b&c=d+\xc3\xa9"}, {"a", ""}, {"key", "/w=="}});
    WaitFor(get);
    EXPECT_EQ(get->Error(), "");
    EXPECT_EQ(get->Text(), "token=secret");
    while (!post->IsDone()) client->Poll();
    EXPECT_EQ(post->Text(),
              "application/x-www-form-urlencoded\n_method=POST&z=a%20b%26c%3Dd%2B%C3%A9&a=&key=%2Fw%3D%3D");
    EXPECT_TRUE(log.Lines().empty()) << "forms and answers hold secrets";
}

TEST_F(HttpClientTest, AsksThisMachineWithoutTheProxyThatLeadsOutOfIt) {
    client->TrustCertificate(identity.pem);
    setenv("https_proxy", "http://127.0.0.1:1", 1);
    auto request = client->Get(address + "/echo");
    WaitFor(request);
    unsetenv("https_proxy");
    EXPECT_EQ(request->Error(), "");
}

TEST_F(HttpClientTest, AFailureHasAReasonAndNoText) {
    client->TrustCertificate(identity.pem);
    struct {
        std::string url, reason;
        float timeLimit = 30;
    } cases[] = {
        {address + "/missing", "404"},
        {address + "/slow", "timed out", 0.2f},
        {"https://127.0.0.1:1/", "connect"},
        {"file:///etc/hostname", "rotocol"},
        {"", "URL"},
    };
    for (const auto& [url, reason, timeLimit] : cases) {
        client->SetTimeLimit(timeLimit);
        auto request = client->Get(url);
        WaitFor(request);
        EXPECT_NE(request->Error().find(reason), std::string::npos) << url << ": " << request->Error();
        EXPECT_EQ(request->Text(), "");
    }
}

TEST(HttpClient, AsksOnceMoreWhereNothingWasAnsweredAndItDoesNoHarm) {
    TcpListener server("127.0.0.1", 0);
    const std::string address = "http://127.0.0.1:" + std::to_string(server.Port()) + "/";
    HttpClient client;
    using Ask = std::function<std::shared_ptr<const HttpRequest>()>;
    const std::pair<Ask, int> cases[] = {{[&] { return client.Get(address); }, 2},
                                         {[&] { return client.Post(address, {}); }, 1},
                                         {[&] { return client.Post(address, {}, {}, true); }, 2}};
    for (auto& [ask, calls] : cases) {
        auto request = ask();
        int count = 0;
        while (!request->IsDone()) {
            client.Poll();
            auto caller = server.Accept(0.001f);
            if (!caller) continue;
            ++count;
            while (caller->Available() == 0) client.Poll();
            std::uint8_t asked[1000];
            caller->Receive(asked);
            caller->Shutdown();
        }
        EXPECT_EQ(count, calls);
        EXPECT_EQ(request->Error(), "Empty reply from server");
    }
}

TEST_F(HttpClientTest, AsksOnceMoreForWhatRanOutOfTimeWhileTheGameWasAway) {
    client->TrustCertificate(identity.pem);
    client->SetTimeLimit(2);  // a busy machine takes half a second for the second try
    auto request = client->Get(address + "/echo");
    client->Poll();
    std::this_thread::sleep_for(std::chrono::milliseconds(2100));
    WaitFor(request);
    EXPECT_EQ(request->Error(), "");
    EXPECT_EQ(request->Text(), "token=");
}

TEST(HttpClient, AsksOnlyOnceForWhatMayHaveBeenDoneAlsoAfterAnotherRequest) {
    TcpListener server("127.0.0.1", 0);
    const std::string address = "http://127.0.0.1:" + std::to_string(server.Port()) + "/";
    HttpClient client;
    std::vector<TcpSocket> callers;
    int posts = 0;
    const auto finish = [&](const std::shared_ptr<const HttpRequest>& request) {
        while (!request->IsDone()) {
            client.Poll();
            if (auto caller = server.Accept(0.001f)) callers.push_back(std::move(*caller));
            for (TcpSocket& caller : callers) {
                std::uint8_t asked[1000];
                const int length = caller.Available() > 0 ? caller.Receive(asked) : 0;
                if (length == 0) continue;
                if (asked[0] == 'P') {
                    ++posts;
                    caller.Shutdown();
                } else {
                    constexpr std::string_view Answer = "HTTP/1.1 200 OK\r\nContent-Length: 0\r\n\r\n";
                    caller.Send({reinterpret_cast<const std::uint8_t*>(Answer.data()), Answer.size()});
                }
            }
        }
    };
    finish(client.Get(address));
    finish(client.Post(address, {}));
    EXPECT_EQ(posts, 1);
}

TEST_F(HttpClientTest, AnEndingClientSettlesWhatIsUnderWay) {
    std::shared_ptr<const HttpRequest> request;
    {
        HttpClient ending;
        request = ending.Get(address + "/slow");
        ending.Poll();
    }
    EXPECT_TRUE(request->IsDone());
    EXPECT_NE(request->Error(), "");
}

TEST(HttpClient, ASilentNameServerHoldsUpNeitherAFrameNorTheEnd) {
    using Clock = std::chrono::steady_clock;
    std::optional<HttpClient> client{std::in_place};
    client->SetTimeLimit(0.2f);
    auto request = client->Get("http://silent.test/");
    const auto begin = Clock::now();
    while (!request->IsDone()) client->Poll();
    EXPECT_LT(Clock::now() - begin, std::chrono::seconds(1));
    EXPECT_NE(request->Error().find("timed out"), std::string::npos) << request->Error();

    client->Get("http://silent.test/");
    client->Poll();
    const auto end = Clock::now();
    client.reset();
    EXPECT_LT(Clock::now() - end, std::chrono::seconds(1));
}
