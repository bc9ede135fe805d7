#include "tests/chance/Disk.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <sys/statvfs.h>
#include <sys/syscall.h>
#include <unistd.h>

#include <atomic>
#include <cerrno>
#include <chrono>
#include <csignal>
#include <mutex>
#include <thread>

namespace chance::disk {

namespace {

std::atomic<std::int64_t> changesLeft = -1;  // below 0: it lives on
std::atomic<unsigned> slowness = 0;
std::atomic<std::uint64_t> room = 0;  // 0: enough
std::atomic<bool> isInFrame = false;
std::mutex oneAtATime;
thread_local bool isElsewhere = false;

/// True for the last change: then it is the caller's to die, perhaps after half of it.
bool IsLast() {
    if (changesLeft < 0 || isElsewhere) return false;
    const std::lock_guard lock(oneAtATime);  // nobody changes anything after the last one
    if (--changesLeft > 0) return false;
    // The main thread may itself wait for this change, or be just about to begin its frame.
    constexpr int longest = 3000, quiet = 40;  // milliseconds
    for (int i = 0, rest = 0; i < longest && rest < quiet; ++i) {
        rest = isInFrame ? 0 : rest + 1;
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return true;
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
    if (IsFile(file) && IsLast()) {
        ::syscall(SYS_write, file, bytes, count / 2);
        Die();
    }
    if (room && count > room && IsFile(file)) {
        errno = ENOSPC;
        return -1;
    }
    return ::syscall(SYS_write, file, bytes, count);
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
    if (IsLast()) Die();
    return static_cast<int>(::syscall(SYS_rename, from, to));
}
int unlink(const char* path) noexcept {
    if (IsLast()) Die();
    return static_cast<int>(::syscall(SYS_unlink, path));
}

}  // extern "C"
