#include "engine/data/Files.h"

#include "engine/base/Format.h"
#include "engine/base/Singletons.h"
#include "engine/data/Paths.h"

#include <fcntl.h>
#include <fnmatch.h>
#include <sys/stat.h>
#include <sys/statvfs.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <cerrno>
#include <chrono>
#include <cstring>
#include <limits>
#include <mutex>

namespace engine {

namespace {

class File {
public:
    File(const Path& path, int flags) : _handle(::open(path.c_str(), flags | O_CLOEXEC, 0644)) {}
    ~File() {
        if (_handle >= 0) ::close(_handle);
    }
    File(const File&) = delete;
    File& operator=(const File&) = delete;
    bool IsOpen() const { return _handle >= 0; }
    int Handle() const { return _handle; }

    bool WriteAll(std::string_view content) const {
        while (!content.empty()) {
            const ssize_t count = ::write(_handle, content.data(), content.size());
            if (count < 0 && errno == EINTR) continue;
            if (count < 0) return false;
            content.remove_prefix(static_cast<std::size_t>(count));
        }
        return true;
    }

private:
    int _handle;
};

Fail<std::string> SystemFault(const Path& path) {
    return Fail(Format("{0}: {1}", path.string(), std::strerror(errno)));
}

Fail<std::string> NoRoomFor(const Path& path) {
    errno = ENOSPC;
    return SystemFault(path);
}

constexpr std::uint64_t ReserveBytes = 256 * 1024, FilesInReserve = 256;

Path ReserveFile() {
    return Paths().Persistent.parent_path() / "reserve";
}

Result<void> MakeFolderOf(const Path& path) {
    std::error_code error;
    if (path.has_parent_path()) std::filesystem::create_directories(path.parent_path(), error);
    if (error) return Fail(Format("{0}: {1}", path.parent_path().string(), error.message()));
    return {};
}

/// Some disks refuse this, such as a USB stick that belongs to another user. Files have the time of writing
/// there.
void TrySetModifiedOf(int handle, Date utc) {
    const std::int64_t seconds = utc.ToUnix();
    const std::int64_t rest = (utc - Date::FromUnix(seconds)).Ticks;
    const timespec times[2] = {{seconds, rest * 100}, {seconds, rest * 100}};
    (void)::futimens(handle, times);
}

bool HasLink(Path at, const Path& inner) {
    std::error_code error;
    return std::any_of(inner.begin(), inner.end(), [&](const Path& part) {
        at /= part;
        return std::filesystem::is_symlink(at, error);
    });
}

/// The part of a temporary file's name that says which run of the game writes it: the process id and the
/// start time. The id alone isn't enough, because the system gives old ids to new processes.
const std::string& RunName() {
    static const std::string name = Format("{0}_{1}",
        ::getpid(),
        std::chrono::duration_cast<std::chrono::microseconds>(
            std::chrono::system_clock::now().time_since_epoch())
            .count());
    return name;
}

}  // namespace

FileStore& Files() {
    return Singleton<FileStore>();
}

Result<std::string> FileStore::Read(const Path& path) const {
    const File file(path, O_RDONLY);
    struct stat facts {};
    if (!file.IsOpen() || ::fstat(file.Handle(), &facts) != 0) return SystemFault(path);
    if (!S_ISREG(facts.st_mode)) return Fail(path.string() + ": not a file");
    std::string content(static_cast<std::size_t>(facts.st_size), '\0');
    std::size_t done = 0;
    while (done < content.size()) {
        const ssize_t count = ::read(file.Handle(), content.data() + done, content.size() - done);
        if (count < 0 && errno == EINTR) continue;
        if (count < 0) return SystemFault(path);
        if (count == 0) break;
        done += static_cast<std::size_t>(count);
    }
    content.resize(done);
    return content;
}

Result<void> FileStore::Write(
    const Path& path, std::string_view content, std::optional<Date> modified) const {
    auto written = TryWrite(path, content, modified);
    if (written || !IsWantOfRoom(written.Fault())) return written;
    const std::lock_guard lock(_reserve);
    const Path reserve = ReserveFile();
    std::uint64_t left = Size(reserve).ValueOr(0), piece = content.size() + 4096;
    // The rest stays for the next saves: other programs would take it.
    do {
        left -= std::min(left, piece);
        piece *= 4;
        if (left == 0 || ::truncate(reserve.c_str(), static_cast<off_t>(left)) != 0)
            ::unlink(reserve.c_str());
        written = TryWrite(path, content, modified);
    } while (!written && IsWantOfRoom(written.Fault()) && left > 0);
    return written;
}

Result<void> FileStore::TryWrite(
    const Path& path, std::string_view content, std::optional<Date> modified) const {
    if (auto made = MakeFolderOf(path); !made) return made;
    const Path temporary = Unfinished(path);
    {
        const File file(temporary, O_WRONLY | O_CREAT | O_TRUNC);
        const bool isWritten = file.IsOpen() && file.WriteAll(content);
        if (isWritten && modified) TrySetModifiedOf(file.Handle(), *modified);
        if (!isWritten || ::fdatasync(file.Handle()) != 0) {
            auto fault = SystemFault(path);
            ::unlink(temporary.c_str());
            return fault;
        }
    }
    if (::rename(temporary.c_str(), path.c_str()) != 0) {
        auto fault = SystemFault(path);
        ::unlink(temporary.c_str());
        return fault;
    }
    SyncFolder(path.parent_path());
    return {};
}

Path FileStore::Unfinished(const Path& path) const {
    static std::atomic<unsigned> next = 0;  // makes the names differ if two threads write the same file
    Path temporary = path;
    temporary += Format(".{0}_{1}.tmp", RunName(), next++);
    return temporary;
}

void FileStore::RemoveUnfinished(const Path& folder) const {
    const auto isOfAnotherRun = [](const Path& file) {
        // The part of a temporary name that differs for each run and file: ".PROCESS_TIME_NUMBER".
        const std::string run = file.stem().extension().string();
        return file.extension() == ".tmp" && run.size() > 1 &&
               run.find_first_not_of("0123456789_", 1) == std::string::npos &&
               !run.starts_with("." + RunName());
    };
    std::vector<Path> left;
    std::error_code error;
    for (std::filesystem::recursive_directory_iterator at(folder, error), end; !error && at != end;
         at.increment(error)) {
        if (isOfAnotherRun(at->path())) left.push_back(at->path());
    }
    for (const Path& file : left) ::unlink(file.c_str());
}

void FileStore::SyncFolder(const Path& folder) const {
    const File handle(folder.empty() ? Path(".") : folder, O_RDONLY | O_DIRECTORY);
    if (handle.IsOpen()) ::fsync(handle.Handle());
}

Result<void> FileStore::Append(const Path& path, std::string_view content) const {
    if (auto made = MakeFolderOf(path); !made) return made;
    const File file(path, O_WRONLY | O_CREAT | O_APPEND);
    if (!file.IsOpen() || !file.WriteAll(content)) return SystemFault(path);
    return {};
}

// These don't wait for a save that takes the reserve's room: then there is none for them.

Result<void> FileStore::WriteSpare(const Path& path, std::string_view content) const {
    const std::shared_lock lock(_reserve, std::try_to_lock);
    return lock && MakeReserve() ? TryWrite(path, content, std::nullopt) : NoRoomFor(path);
}

Result<void> FileStore::AppendSpare(const Path& path, std::string_view content) const {
    const std::shared_lock lock(_reserve, std::try_to_lock);
    return lock && MakeReserve() ? Append(path, content) : NoRoomFor(path);
}

bool FileStore::HasReserve() const {
    const std::shared_lock lock(_reserve, std::try_to_lock);
    return lock && MakeReserve();
}

bool FileStore::MakeReserve() const {
    const Path reserve = ReserveFile();
    if (Size(reserve).ValueOr(0) < ReserveBytes) {
        if (FreeBytes(reserve) < ReserveBytes) return false;  // a full disk takes long to look for room
        const Path temporary = Unfinished(reserve);
        (void)MakeFolderOf(reserve);
        const File file(temporary, O_WRONLY | O_CREAT);
        // Where nothing can be saved, no room need be kept free.
        if (!file.IsOpen()) return errno != ENOSPC && errno != EDQUOT;
        const bool isMade = ::posix_fallocate(file.Handle(), 0, ReserveBytes) == 0 &&
                            ::rename(temporary.c_str(), reserve.c_str()) == 0;
        if (!isMade) {
            ::unlink(temporary.c_str());
            return false;
        }
    }
    // Some disks also limit the number of files.
    struct statvfs disk {};
    return ::statvfs(reserve.c_str(), &disk) != 0 || disk.f_files == 0 || disk.f_favail >= FilesInReserve;
}

Result<void> FileStore::Move(const Path& from, const Path& to) const {
    if (auto made = MakeFolderOf(to); !made) return made;
    if (::rename(from.c_str(), to.c_str()) != 0) return SystemFault(from);
    return {};
}

Result<void> FileStore::Remove(const Path& path) const {
    std::error_code error;
    std::filesystem::remove_all(path, error);
    if (error) return Fail(Format("{0}: {1}", path.string(), error.message()));
    return {};
}

bool FileStore::Exists(const Path& path) const {
    std::error_code error;
    return std::filesystem::exists(path, error);
}

std::vector<std::string> FileStore::List(const Path& folder, std::string_view pattern) const {
    std::vector<std::string> names;
    std::error_code error;
    for (std::filesystem::directory_iterator at(folder, error), end; !error && at != end;
         at.increment(error)) {
        std::string name = at->path().filename().string();
        if (::fnmatch(std::string(pattern).c_str(), name.c_str(), 0) == 0) names.push_back(std::move(name));
    }
    std::sort(names.begin(), names.end());
    return names;
}

Result<std::uint64_t> FileStore::Size(const Path& path) const {
    struct stat facts {};
    if (::stat(path.c_str(), &facts) != 0) return SystemFault(path);
    return static_cast<std::uint64_t>(facts.st_size);
}

Result<Date> FileStore::Modified(const Path& path) const {
    struct stat facts {};
    if (::stat(path.c_str(), &facts) != 0) return SystemFault(path);
    return Date::FromUnix(facts.st_mtim.tv_sec) + Duration{facts.st_mtim.tv_nsec / 100};
}

Result<Date> FileStore::Created(const Path& path) const {
    struct statx facts {};
    if (::statx(AT_FDCWD, path.c_str(), 0, STATX_BTIME, &facts) != 0) return SystemFault(path);
    if (!(facts.stx_mask & STATX_BTIME)) return Fail(path.string() + ": nobody knows when it was made");
    return Date::FromUnix(facts.stx_btime.tv_sec) + Duration{facts.stx_btime.tv_nsec / 100};
}

std::uint64_t FileStore::FreeBytes(const Path& path) const {
    Path folder = path;
    while (!folder.empty() && !Exists(folder) && folder != folder.parent_path())
        folder = folder.parent_path();
    struct statvfs facts {};
    const bool isAnswered = ::statvfs(folder.empty() ? "." : folder.c_str(), &facts) == 0;
    // Some file systems report only zeros, which means that the free space isn't known.
    if (!isAnswered || facts.f_blocks == 0) return std::numeric_limits<std::int64_t>::max();
    return static_cast<std::uint64_t>(facts.f_bavail) * facts.f_frsize;
}

std::uint64_t FileStore::FreeBytesForSaves() const {
    return FreeBytes(Paths().Persistent) + Size(ReserveFile()).ValueOr(0);
}

bool FileStore::IsWantOfRoom(const std::string& fault) {
    // The text of a fault ends with the system's own words for the error.
    return fault.ends_with(std::strerror(ENOSPC)) || fault.ends_with(std::strerror(EDQUOT));
}

std::optional<Path> FileStore::Inside(const Path& folder, std::string_view name) {
    if (name.empty() || name.find('\0') != std::string_view::npos ||
        name.find('\\') != std::string_view::npos) {
        return std::nullopt;
    }
    const Path inner(name);
    if (inner.is_absolute()) return std::nullopt;
    for (const Path& part : inner) {
        if (part == ".." || part == "." || part.empty()) return std::nullopt;
    }
    // The path may contain a symbolic link that leads out of the folder.
    std::error_code error;
    if (!HasLink(folder, inner)) return folder / inner;
    const Path root = std::filesystem::weakly_canonical(folder, error);
    const Path full = std::filesystem::weakly_canonical(folder / inner, error);
    const auto [end, at] = std::mismatch(root.begin(), root.end(), full.begin(), full.end());
    if (error || (end != root.end() && !end->empty())) return std::nullopt;
    return folder / inner;
}

}  // namespace engine
