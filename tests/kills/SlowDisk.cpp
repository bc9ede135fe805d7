// Loaded before a program, this makes each sync of a file as slow as on a phone, and now and then a save
// can't be read for a moment, as on a worn disk. With DISK_ROOM the disk is nearly full: it has room for any
// number of files up to that size, but for no larger one.
#include <fcntl.h>
#include <sys/statvfs.h>
#include <sys/syscall.h>
#include <unistd.h>

#include <cerrno>
#include <cstdarg>
#include <cstdlib>
#include <cstring>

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

int Open(int folder, const char* path, int flags, va_list more) {
    constexpr int often = 7;
    thread_local int reads = 0;
    const bool isRead = (flags & O_ACCMODE) == O_RDONLY && std::strstr(path, "/save");
    if (isRead && ++reads % often == 0) {
        errno = EIO;
        return -1;
    }
    const mode_t mode = flags & O_CREAT ? va_arg(more, mode_t) : 0;
    return static_cast<int>(::syscall(SYS_openat, folder, path, flags, mode));
}

}  // namespace

extern "C" int open(const char* path, int flags, ...) {
    va_list more;
    va_start(more, flags);
    const int file = Open(AT_FDCWD, path, flags, more);
    va_end(more);
    return file;
}
extern "C" int openat(int folder, const char* path, int flags, ...) {
    va_list more;
    va_start(more, flags);
    const int file = Open(folder, path, flags, more);
    va_end(more);
    return file;
}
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
    const int file = static_cast<int>(::syscall(SYS_openat, AT_FDCWD, path, O_RDONLY | O_CLOEXEC));
    const int result = ::fstatvfs(file, facts);
    ::close(file);
    if (Room()) facts->f_bavail = Room() / facts->f_frsize;
    return result;
}
