// Loaded before a program, this makes each sync of a file as slow as on a phone. With DISK_ROOM the disk is
// nearly full: it has room for any number of files up to that size, but for no larger one.
#include <fcntl.h>
#include <sys/statvfs.h>
#include <sys/syscall.h>
#include <unistd.h>

#include <cerrno>
#include <cstdlib>

namespace {

constexpr unsigned Microseconds = 20'000;

int SyncSlowly(long call, int file) {
    ::usleep(Microseconds);
    return static_cast<int>(::syscall(call, file));
}

/// 0: as much as there is.
unsigned long Room() {
    static const char* room = std::getenv("DISK_ROOM");
    return room ? std::strtoul(room, nullptr, 10) : 0;
}

}  // namespace

extern "C" int fsync(int file) {
    return SyncSlowly(SYS_fsync, file);
}
extern "C" int fdatasync(int file) {
    return SyncSlowly(SYS_fdatasync, file);
}
extern "C" ssize_t write(int file, const void* bytes, size_t count) {
    if (Room() && count > Room()) {
        errno = ENOSPC;
        return -1;
    }
    return ::syscall(SYS_write, file, bytes, count);
}
extern "C" int statvfs(const char* path, struct statvfs* facts) noexcept {
    const int file = ::open(path, O_RDONLY | O_CLOEXEC);
    const int result = ::fstatvfs(file, facts);
    ::close(file);
    if (Room()) facts->f_bavail = Room() / facts->f_frsize;
    return result;
}
