#include "engine/data/FolderLock.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>

namespace engine {

FolderLock::~FolderLock() {
    if (_file >= 0) ::close(_file);
}

bool FolderLock::Take(const Path& folder) {
    std::error_code ignored;  // if the folder can't be made, saving reports it later
    std::filesystem::create_directories(folder, ignored);
    _file = ::open((folder / "lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0644);
    return _file < 0 || ::flock(_file, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK;
}

}  // namespace engine
