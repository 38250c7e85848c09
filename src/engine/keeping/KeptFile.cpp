#include "engine/keeping/KeptFile.h"

#include <fcntl.h>
#include <unistd.h>

#include <cerrno>
#include <cstdlib>
#include <cstring>
#include <fstream>
#include <iterator>

#include "engine/base/Log.h"

namespace Kite {

namespace {

/// An open file or folder, closed at the end.
class KeptFileDescriptor {
public:
    KeptFileDescriptor(const std::filesystem::path& path, int flags)
        : _number(open(path.c_str(), flags | O_CLOEXEC, 0600)) {}
    ~KeptFileDescriptor() {
        if (_number >= 0) close(_number);
    }
    KeptFileDescriptor(const KeptFileDescriptor&) = delete;
    KeptFileDescriptor& operator=(const KeptFileDescriptor&) = delete;

    bool Write(std::string_view content) const {
        while (_number >= 0 && !content.empty()) {
            ssize_t written = write(_number, content.data(), content.size());
            if (written < 0 && errno == EINTR) continue;
            if (written <= 0) return false;
            content.remove_prefix(size_t(written));
        }
        return _number >= 0;
    }
    bool ReachesDisk() const { return fsync(_number) == 0; }

private:
    int _number;
};

std::filesystem::path KeptFileBeside(std::filesystem::path path, const char* ending) {
    return path += ending;
}

}  // namespace

std::filesystem::path UserDataFolder() {
    const char* shared = std::getenv("XDG_DATA_HOME");
    if (shared && *shared) return shared;
    const char* home = std::getenv("HOME");
    return std::filesystem::path(home ? home : "") / ".local/share";
}

std::optional<std::string> ReadFile(const std::filesystem::path& path) {
    std::ifstream file(path, std::ios::binary);
    if (!file || std::filesystem::is_directory(path)) return std::nullopt;
    return std::string(std::istreambuf_iterator<char>(file), {});
}

std::filesystem::path PreviousOf(const std::filesystem::path& path) {
    return KeptFileBeside(path, ".previous");
}

bool ReplaceFile(const std::filesystem::path& path, std::string_view content, Previous previous) {
    std::error_code noFolder, ignored;
    std::filesystem::create_directories(path.parent_path(), noFolder);
    std::filesystem::path fresh = KeptFileBeside(path, ".new");
    std::filesystem::remove(fresh, ignored);  // left by a crash, perhaps with wider rights

    bool isWritten = [&] {
        KeptFileDescriptor file(fresh, O_WRONLY | O_CREAT | O_EXCL);
        return file.Write(content) && file.ReachesDisk();
    }();
    if (isWritten && previous == Previous::Keep) rename(path.c_str(), PreviousOf(path).c_str());
    if (!isWritten || rename(fresh.c_str(), path.c_str()) != 0) {
        Log::Error("Can't write " + path.string() + ": " + (noFolder ? noFolder.message() : std::strerror(errno)));
        std::filesystem::remove(fresh, ignored);
        return false;
    }
    KeptFileDescriptor(path.parent_path(), O_RDONLY | O_DIRECTORY).ReachesDisk();  // the new name, too
    return true;
}

}  // namespace Kite
