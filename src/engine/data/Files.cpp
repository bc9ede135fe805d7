#include "engine/data/Files.h"

#include "engine/base/Singletons.h"
#include "engine/data/Paths.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <sys/statvfs.h>
#include <unistd.h>

#include <cerrno>
#include <mutex>

namespace engine {

namespace {

/// The reserve is a folder of small files, each of which has room for a save. Saves take the last ones first.
constexpr int PiecesInReserve = 64;
constexpr std::uint64_t PieceBytes = 4096, FilesInReserve = 256;

Path ReserveFolder() {
    return Paths().Persistent.parent_path() / "reserve";
}

Path PieceOfReserve(int number) {
    return ReserveFolder() / std::to_string(number);
}

/// The number of pieces that saves haven't taken.
int PiecesLeft() {
    int count = PiecesInReserve;
    while (count > 0 && !Files().Exists(PieceOfReserve(count - 1))) --count;
    return count;
}

/// Whether the file has other names, too. Programs that save room let equal files share their content, such
/// as the pieces of the reserve. Nothing may be written there: it would change all of them.
bool IsShared(const Path& file) {
    struct stat facts {};
    return ::stat(file.c_str(), &facts) == 0 && facts.st_nlink > 1;
}

}  // namespace

FileStore& Files() {
    return Singleton<FileStore>();
}

Result<void> FileStore::Write(
    const Path& path, std::string_view content, std::optional<Date> modified) const {
    const auto written = TryWrite(path, Unfinished(path), content, modified);
    if (written || !IsWantOfRoom(written.Fault())) return written;
    const std::lock_guard lock(_reserve);
    // The content is written over a piece of the reserve, so other programs can't take that room meanwhile. A
    // larger file, or a new folder, needs further pieces, whose room becomes free. `most` limits them: if
    // other programs take that room, the rest of the reserve stays for later saves.
    std::uint64_t most = content.size() / PieceBytes + 4;
    const Path piece = Unfinished(PieceOfReserve(0));  // the next start deletes it if the game is killed
    for (int number = PiecesInReserve; number-- > 0 && most > 0;) {
        const Path next = PieceOfReserve(number);
        if (IsShared(next)) ::unlink(next.c_str());
        if (::rename(next.c_str(), piece.c_str()) != 0) continue;
        --most;
        const auto again = TryWrite(path, piece, content, modified);
        if (again) return again;
        if (!IsWantOfRoom(again.Fault())) break;
    }
    return written;
}

// The next three functions don't wait while a save takes room from the reserve. The disk is full then, so
// they fail.

Result<void> FileStore::WriteSpare(const Path& path, std::string_view content) const {
    const std::shared_lock lock(_reserve, std::try_to_lock);
    return lock && MakeReserve() ? TryWrite(path, Unfinished(path), content, std::nullopt) : NoRoomFor(path);
}

Result<void> FileStore::AppendSpare(const Path& path, std::string_view content) const {
    const std::shared_lock lock(_reserve, std::try_to_lock);
    return lock && MakeReserve() ? Append(path, content) : NoRoomFor(path);
}

bool FileStore::HasReserve() const {
    const std::shared_lock lock(_reserve, std::try_to_lock);
    return lock && MakeReserve();
}

void FileStore::RefillReserve() const {
    if (Exists(ReserveFolder())) (void)HasReserve();
}

bool FileStore::MakeReserve() const {
    const Path last = PieceOfReserve(PiecesInReserve - 1);
    if (Size(last).ValueOr(0) < PieceBytes || IsShared(last)) {
        if (FreeBytes(last) < PieceBytes) return false;  // a full disk takes long to look for room
        std::error_code ignored;
        std::filesystem::create_directories(ReserveFolder(), ignored);
        for (int number = 0; number < PiecesInReserve; ++number) {
            const Path piece = PieceOfReserve(number);
            if (IsShared(piece)) ::unlink(piece.c_str());
            // Where the disk can't reserve room, the C library reads the file and writes to it.
            const int file = ::open(piece.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0644);
            // Any other fault than a full disk means that nothing can be saved here, so the reserve isn't
            // needed.
            if (file < 0) return errno != ENOSPC && errno != EDQUOT;
            const bool isMade = ::posix_fallocate(file, 0, PieceBytes) == 0;
            ::close(file);
            if (!isMade) return false;  // the pieces that are already made stay, and help the next saves
        }
    }
    // Some disks also limit the number of files.
    struct statvfs disk {};
    return ::statvfs(last.c_str(), &disk) != 0 || disk.f_files == 0 || disk.f_favail >= FilesInReserve;
}

bool FileStore::AddToReserve(const Path& file) const {
    std::error_code error;
    // A complete reserve must not be locked here: downloads would find it locked, and fail.
    if (Exists(PieceOfReserve(PiecesInReserve - 1)) || !Exists(ReserveFolder()) || IsShared(file) ||
        !std::filesystem::is_regular_file(std::filesystem::symlink_status(file, error))) {
        return false;
    }
    const std::lock_guard lock(_reserve);
    const int number = PiecesLeft();
    if (number == PiecesInReserve) return false;
    const Path piece = PieceOfReserve(number), temporary = Unfinished(piece);
    if (::rename(file.c_str(), temporary.c_str()) != 0) return false;
    SyncFolder(ReserveFolder());  // a power failure must not leave the file without its content
    (void)TryWrite(piece, temporary, std::string(PieceBytes, '\0'), std::nullopt);
    return true;
}

std::uint64_t FileStore::FreeBytesForSaves() const {
    const std::uint64_t free = FreeBytes(Paths().Persistent);  // first, as new pieces may just take it
    return free + static_cast<std::uint64_t>(PiecesLeft()) * PieceBytes;
}

}  // namespace engine
