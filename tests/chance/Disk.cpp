#include "tests/chance/Disk.h"

#include "core/storage/Backups.h"
#include "core/storage/LocalStorage.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <sys/statvfs.h>
#include <sys/syscall.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <cerrno>
#include <chrono>
#include <csignal>
#include <cstdarg>
#include <cstring>
#include <mutex>
#include <thread>
#include <vector>

namespace chance::disk {

namespace {

std::atomic<std::int64_t> changesLeft = -1;  // below 0: it lives on
std::atomic<unsigned> slowness = 0;
std::atomic<std::uint64_t> room = 0;  // 0: enough
std::atomic<const char*> refused = nullptr;
std::atomic<bool> isInFrame = false;
std::mutex oneAtATime;
thread_local bool isElsewhere = false;

/// True for the last change: then it is the caller's to die, perhaps after half of it.
bool IsLast() {
    if (changesLeft < 0 || isElsewhere) return false;
    const std::lock_guard lock(oneAtATime);  // nobody changes anything after the last one
    if (--changesLeft > 0) return false;
    // The main thread may itself wait for this change, or be just about to begin its frame.
    constexpr int longest = 3000, quiet = 200;  // milliseconds
    for (int i = 0, rest = 0; i < longest && rest < quiet; ++i) {
        rest = isInFrame ? 0 : rest + 1;
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return true;
}

bool IsOnMainThread() {
    return ::gettid() == ::getpid();
}

/// Whether this is a file of the device, such as its list of reminders. Its stand-ins write these files on
/// the main thread, where the game itself changes only saves.
bool IsOfDevice(const char* path) {
    return IsOnMainThread() && !std::strstr(path, "/save/");
}

bool IsRefused(const char* path) {
    const char* folder = refused;
    const bool isDying = changesLeft >= 0 || slowness > 0;
    if (!folder || isDying || isElsewhere || !std::strstr(path, folder)) return false;
    errno = EACCES;
    return true;
}

/// Whether nothing else knows what this file says: the newest copy of a save, a deed that death has
/// interrupted, the level order of a test group, or who the player is.
bool IsAlone(const std::filesystem::path& file) {
    const std::string name = file.string();
    if (name.ends_with("levels.order") || name.ends_with("save/deed")) return true;
    if (name.ends_with("IdentificationPlugin.json")) return true;
    const std::size_t copy = name.rfind("_back");
    if (copy == name.npos) return false;
    const int count = core::LocalStorageConfig().BackupsToKeep + 1;
    const auto ring = core::Backups::Find(name.substr(0, copy), count).Files;
    return !ring.empty() && ring.back() == file;
}

bool IsFile(int handle) {
    struct stat facts;
    return !isElsewhere && handle > STDERR_FILENO && ::fstat(handle, &facts) == 0 && S_ISREG(facts.st_mode);
}

}  // namespace

void DieAfter(std::int64_t changes) {
    changesLeft = changes;
}
void BeSlow(unsigned microseconds) {
    slowness = microseconds;
}
void HaveRoomFor(std::uint64_t bytes) {
    room = bytes;
}
Elsewhere::Elsewhere() {
    isElsewhere = true;
}
Elsewhere::~Elsewhere() {
    isElsewhere = false;
}
void Refuse(const char* folder) {
    refused = folder;
}

std::string SpoilFile(const std::filesystem::path& data, Dice& dice) {
    std::vector<std::filesystem::path> files;
    for (const auto& file : std::filesystem::recursive_directory_iterator(data)) {
        if (file.is_regular_file() && !IsAlone(file)) files.push_back(file);
    }
    if (files.empty()) return "no file is lost";
    std::ranges::sort(files);
    const auto& file = dice.OneOf(files);
    const std::string name = file.lexically_relative(data).string();
    // A copy only loses its content: their names tell which is the newest one.
    if (dice.Happens(0.5f) && name.find("_back") == name.npos) {
        std::filesystem::remove(file);
        return "lost: " + name;
    }
    std::filesystem::resize_file(file, 0);  // as after a power cut
    return "emptied: " + name;
}

void FrameBegins() {
    isInFrame = true;
}
void FrameEnds() {
    isInFrame = false;
}

void Die() {
    while (true) ::kill(::getpid(), SIGKILL);
}

}  // namespace chance::disk

// In place of the system's: the game is linked into this program.
using namespace chance::disk;

extern "C" {

ssize_t write(int file, const void* bytes, size_t count) {
    if (!IsOnMainThread() && IsFile(file) && IsLast()) {
        ::syscall(SYS_write, file, bytes, count / 2);
        Die();
    }
    if (room && count > room && IsFile(file)) {
        errno = ENOSPC;
        return -1;
    }
    return ::syscall(SYS_write, file, bytes, count);
}
int open(const char* path, int flags, ...) {
    if ((flags & O_CREAT) && IsRefused(path)) return -1;
    va_list more;
    va_start(more, flags);
    const mode_t mode = flags & (O_CREAT | O_TMPFILE) ? va_arg(more, mode_t) : 0;
    va_end(more);
    return static_cast<int>(::syscall(SYS_openat, AT_FDCWD, path, flags, mode));
}
int statvfs(const char* path, struct statvfs* facts) noexcept {
    const int file = ::open(path, O_RDONLY | O_CLOEXEC);
    const int result = ::fstatvfs(file, facts);
    ::close(file);
    if (room) facts->f_bavail = room / facts->f_frsize;
    return result;
}
int fsync(int file) {
    if (slowness) ::usleep(slowness);
    return static_cast<int>(::syscall(SYS_fsync, file));
}
int rename(const char* from, const char* to) noexcept {
    if (IsRefused(to)) return -1;
    if (!IsOfDevice(to) && IsLast()) Die();
    return ::renameat(AT_FDCWD, from, AT_FDCWD, to);
}
int unlink(const char* path) noexcept {
    if (!IsOfDevice(path) && IsLast()) Die();
    return ::unlinkat(AT_FDCWD, path, 0);
}

}  // extern "C"
