#include "server/wire/Calls.h"

#include <openssl/ssl.h>
#include <sys/socket.h>

#include <algorithm>
#include <cstdint>

namespace Corvane::Falvora::Server {

/// From the greeting to the last answer; the game needs a second.
constexpr double LongestCall = 20;
/// Each has a thread, and there are 500. Whoever only waits makes room for those who come.
constexpr std::size_t MostCalls = 400;
/// The library keeps a line until it ends, however long that takes.
constexpr std::uint64_t MostBytes = 1 << 20;

/// Comes before every read.
static long RefuseFloods(BIO* socket, int operation, const char*, std::size_t, int, long, int result, std::size_t*) {
    if (operation != BIO_CB_READ || BIO_number_read(socket) < MostBytes) return result;
    BIO_clear_retry_flags(socket);
    return -1;
}

void Calls::Watch(ssl_ctx_st* context) {
    SSL_CTX_set_app_data(context, this);
    SSL_CTX_set_info_callback(context, [](const SSL* connection, int moment, int) {
        if ((moment & SSL_CB_HANDSHAKE_START) == 0) return;
        auto* calls = static_cast<Calls*>(SSL_CTX_get_app_data(SSL_get_SSL_CTX(connection)));
        calls->Begin(const_cast<SSL*>(connection));
    });
}

void Calls::Begin(ssl_st* connection) {
    // The connection is freed before its socket is closed, so nobody else ever has the number that is kept here.
    static const int entry = SSL_get_ex_new_index(
        0, nullptr, nullptr, nullptr, [](void* freed, void* calls, CRYPTO_EX_DATA*, int, long, void*) {
            if (calls) static_cast<Calls*>(calls)->Forget(static_cast<const SSL*>(freed));
        });
    SSL_set_ex_data(connection, entry, this);
    BIO_set_callback_ex(SSL_get_rbio(connection), &RefuseFloods);
    const std::lock_guard lock(_lock);
    const int socket = SSL_get_fd(connection);
    _calls.try_emplace(connection, Call{socket, _clock.Seconds()});  // it may greet again
    if (_isEnding) shutdown(socket, SHUT_RDWR);
    if (_calls.size() <= MostCalls) return;
    const auto oldest = std::ranges::min_element(_calls, {}, [](const auto& call) { return call.second.since; });
    shutdown(oldest->second.socket, SHUT_RDWR);
    _calls.erase(oldest);
}

void Calls::Forget(const ssl_st* connection) {
    const std::lock_guard lock(_lock);
    _calls.erase(connection);
}

void Calls::EndLongOnes() {
    const std::lock_guard lock(_lock);
    for (const auto& [connection, call] : _calls) {
        if (_clock.Seconds() - call.since > LongestCall) shutdown(call.socket, SHUT_RDWR);
    }
}

void Calls::EndAll() {
    const std::lock_guard lock(_lock);
    _isEnding = true;
    for (const auto& [connection, call] : _calls) shutdown(call.socket, SHUT_RDWR);
}

}  // namespace Corvane::Falvora::Server
