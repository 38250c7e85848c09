#include "server/DataFolder.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>
#include <stdexcept>
#include <system_error>

namespace Corvane::Falvora::Server {

DataFolder::DataFolder(const std::filesystem::path& path) {
    const bool isOwn = std::filesystem::create_directories(path) || std::filesystem::is_empty(path);
    if (isOwn) std::filesystem::permissions(path, std::filesystem::perms::owner_all);
    _lock = open((path / "lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    if (_lock >= 0 && flock(_lock, LOCK_EX | LOCK_NB) == 0) return;  // the system unlocks it however the server ends
    const int failure = errno;
    if (_lock >= 0) close(_lock);
    if (failure == EWOULDBLOCK) throw std::runtime_error("another server uses " + path.string());
    throw std::system_error(failure, std::generic_category(), path.string());
}

DataFolder::~DataFolder() {
    close(_lock);
}

}  // namespace Corvane::Falvora::Server
