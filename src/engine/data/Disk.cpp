#include "engine/data/Disk.h"

#include "engine/base/Format.h"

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
#include <thread>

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

Result<std::string> ReadOnce(const Path& path) {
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
    return std::ranges::any_of(inner, [&](const Path& part) {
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

Result<std::string> Disk::Read(const Path& path) const {
    auto content = ReadOnce(path);
    if (content || !Exists(path)) return content;
    // A worn disk, or a program that holds the file, refuses it only for a moment.
    std::this_thread::sleep_for(std::chrono::milliseconds(20));
    return ReadOnce(path);
}

Result<void> Disk::TryWrite(
    const Path& path, const Path& temporary, std::string_view content, std::optional<Date> modified) const {
    auto written = MakeFolderOf(path);
    if (written) {
        const File file(temporary, O_WRONLY | O_CREAT);
        const bool isWritten = file.IsOpen() && file.WriteAll(content) &&
                               ::ftruncate(file.Handle(), static_cast<off_t>(content.size())) == 0;
        if (isWritten && modified) TrySetModifiedOf(file.Handle(), *modified);
        if (!isWritten || ::fdatasync(file.Handle()) != 0 || ::rename(temporary.c_str(), path.c_str()) != 0)
            written = SystemFault(path);
    }
    if (written) {
        SyncFolder(path.parent_path());
    } else {
        ::unlink(temporary.c_str());
    }
    return written;
}

Path Disk::Unfinished(const Path& path) const {
    static std::atomic<unsigned> next = 0;  // makes the names differ if two threads write the same file
    Path temporary = path;
    temporary += Format(".{0}_{1}.tmp", RunName(), next++);
    return temporary;
}

void Disk::RemoveUnfinished(const Path& folder) const {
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

void Disk::SyncFolder(const Path& folder) const {
    const File handle(folder.empty() ? Path(".") : folder, O_RDONLY | O_DIRECTORY);
    if (handle.IsOpen()) ::fsync(handle.Handle());
}

Result<void> Disk::Append(const Path& path, std::string_view content) const {
    if (auto made = MakeFolderOf(path); !made) return made;
    const File file(path, O_WRONLY | O_CREAT | O_APPEND);
    if (!file.IsOpen() || !file.WriteAll(content)) return SystemFault(path);
    return {};
}

Result<void> Disk::Move(const Path& from, const Path& to) const {
    if (auto made = MakeFolderOf(to); !made) return made;
    if (::rename(from.c_str(), to.c_str()) != 0) return SystemFault(from);
    return {};
}

Result<void> Disk::Remove(const Path& path) const {
    std::error_code error;
    std::filesystem::remove_all(path, error);
    if (error) return Fail(Format("{0}: {1}", path.string(), error.message()));
    return {};
}

bool Disk::Exists(const Path& path) const {
    std::error_code error;
    const bool isThere = std::filesystem::exists(path, error);
    return error ? std::filesystem::exists(path, error) : isThere;  // it may fail only once
}

std::vector<std::string> Disk::List(const Path& folder, std::string_view pattern) const {
    std::vector<std::string> names;
    std::error_code error;
    for (std::filesystem::directory_iterator at(folder, error), end; !error && at != end;
         at.increment(error)) {
        std::string name = at->path().filename().string();
        if (::fnmatch(std::string(pattern).c_str(), name.c_str(), 0) == 0) names.push_back(std::move(name));
    }
    std::ranges::sort(names);
    return names;
}

Result<std::uint64_t> Disk::Size(const Path& path) const {
    struct stat facts {};
    if (::stat(path.c_str(), &facts) != 0) return SystemFault(path);
    return static_cast<std::uint64_t>(facts.st_size);
}

Result<Date> Disk::Modified(const Path& path) const {
    struct stat facts {};
    if (::stat(path.c_str(), &facts) != 0) return SystemFault(path);
    return Date::FromUnix(facts.st_mtim.tv_sec) + Duration{facts.st_mtim.tv_nsec / 100};
}

Result<Date> Disk::Created(const Path& path) const {
    struct statx facts {};
    if (::statx(AT_FDCWD, path.c_str(), 0, STATX_BTIME, &facts) != 0) return SystemFault(path);
    if (!(facts.stx_mask & STATX_BTIME)) return Fail(path.string() + ": nobody knows when it was made");
    return Date::FromUnix(facts.stx_btime.tv_sec) + Duration{facts.stx_btime.tv_nsec / 100};
}

std::uint64_t Disk::FreeBytes(const Path& path) const {
    Path folder = path;
    while (!folder.empty() && !Exists(folder) && folder != folder.parent_path())
        folder = folder.parent_path();
    struct statvfs facts {};
    const bool isAnswered = ::statvfs(folder.empty() ? "." : folder.c_str(), &facts) == 0;
    // Some file systems report only zeros, which means that the free space isn't known.
    if (!isAnswered || facts.f_blocks == 0) return std::numeric_limits<std::int64_t>::max();
    return static_cast<std::uint64_t>(facts.f_bavail) * facts.f_frsize;
}

bool Disk::IsWantOfRoom(const std::string& fault) {
    // The text of a fault ends with the system's own words for the error.
    return fault.ends_with(std::strerror(ENOSPC)) || fault.ends_with(std::strerror(EDQUOT));
}

Fail<std::string> Disk::NoRoomFor(const Path& path) {
    errno = ENOSPC;
    return SystemFault(path);
}

std::optional<Path> Disk::Inside(const Path& folder, std::string_view name) {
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
