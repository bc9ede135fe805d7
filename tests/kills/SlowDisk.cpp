// Loaded before a program, this makes each sync of a file as slow as on a phone.
#include <sys/syscall.h>
#include <unistd.h>

namespace {

constexpr unsigned microseconds = 20'000;

int SyncSlowly(long call, int file) {
    ::usleep(microseconds);
    return static_cast<int>(::syscall(call, file));
}

}  // namespace

extern "C" int fsync(int file) {
    return SyncSlowly(SYS_fsync, file);
}
extern "C" int fdatasync(int file) {
    return SyncSlowly(SYS_fdatasync, file);
}
