#include "engine/run/Derived.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Singletons.h"
#include "engine/data/Paths.h"
#include "engine/run/Posted.h"
#include "engine/run/Tasks.h"

#include <zlib.h>

#include <utility>

namespace engine {

namespace {

// The head of one entry in the cache file. The entry's name and content follow it. The file itself begins
// with a line that identifies the program.
struct DerivedHead {
    std::uint32_t NameSize, Size, Sum;
};
constexpr std::uint32_t LongestName = 1024;
constexpr std::uint64_t LargestFile = 16 * 1024 * 1024, RoomForOneRun = LargestFile / 4;
// Results that nobody needs yet don't make the file larger than this. Otherwise they could fill it again in
// each run, and each start would begin a new one.
constexpr std::uint64_t LargestAhead = LargestFile / 8 * 5;

std::uint32_t SumOfDerived(std::string_view name, std::string_view content) {
    uLong sum = 0;
    for (const std::string_view part : {name, content})
        sum = crc32(sum, reinterpret_cast<const Bytef*>(part.data()), static_cast<uInt>(part.size()));
    return static_cast<std::uint32_t>(sum);
}

/// The line that identifies this build of the game. Another build may draw differently, so it can't use the
/// same file.
std::string ProgramLine() {
    std::error_code error;
    const Path program = std::filesystem::read_symlink("/proc/self/exe", error);
    const auto size = Files().Size(program);
    const auto made = Files().Modified(program);
    return Format("{0} {1}\n", size ? *size : 0, made ? made->Ticks() : 0);
}

template <class T>
bool ReadPart(std::ifstream& file, T* to, std::size_t size) {
    return size == 0 || file.read(reinterpret_cast<char*>(to), static_cast<std::streamsize>(size));
}

}  // namespace

DerivedThings& Derived() {
    return Singleton<DerivedThings>();
}

void DerivedThings::Open() {
    if (std::exchange(_isOpen, true)) return;
    _path = Paths().Cache / "derived";
    _size = Files().Size(_path).ValueOr(0);
    _file.open(_path, std::ios::binary);
    if (_size + RoomForOneRun > LargestFile || !ReadPlaces()) BeginAnew();
}

void DerivedThings::BeginAnew() {
    _places.clear();
    _file.close();  // the room of a deleted file is free only when nobody has it open
    (void)Files().Remove(_path);
    const std::string line = ProgramLine();
    _size = line.size() + _waiting.size();
    if (const auto begun = Files().AppendSpare(_path, line); !begun) Log().Once(LogKind::Info, begun.Fault());
    _file.open(_path, std::ios::binary);
}

/// Reads where each result lies in the cache file. Returns false if the file is damaged or belongs to another
/// build.
bool DerivedThings::ReadPlaces() {
    const std::string line = ProgramLine();
    std::string found(line.size(), '\0');
    if (!ReadPart(_file, found.data(), found.size()) || found != line) return false;
    std::uint64_t at = line.size();
    while (at < _size) {
        DerivedHead head{};
        if (!ReadPart(_file, &head, sizeof head) || head.NameSize > LongestName) return false;
        std::string name(head.NameSize, '\0');
        if (!ReadPart(_file, name.data(), name.size())) return false;
        at += sizeof head + name.size();
        _places[std::move(name)] = {at, head.Size, head.Sum};
        at += head.Size;
        _file.seekg(static_cast<std::streamoff>(at));
    }
    return at == _size;
}

std::optional<std::string> DerivedThings::Find(const std::string& name) {
    const std::lock_guard lock(_lock);
    Open();
    const auto found = _places.find(name);
    if (found == _places.end()) return std::nullopt;
    const Place& place = found->second;
    std::string content(place.Size, '\0');
    _file.clear();
    _file.seekg(static_cast<std::streamoff>(place.At));
    if (ReadPart(_file, content.data(), content.size()) && SumOfDerived(name, content) == place.Sum)
        return content;
    BeginAnew();  // other results in the cache file may be damaged, too
    return std::nullopt;
}

void DerivedThings::Keep(const std::string& name, std::string_view content) {
    const std::lock_guard lock(_lock);
    Open();
    const DerivedHead head{static_cast<std::uint32_t>(name.size()),
        static_cast<std::uint32_t>(content.size()),
        SumOfDerived(name, content)};
    const std::size_t size = sizeof head + name.size() + content.size();
    if (name.size() > LongestName || _size + size > LargestFile) return;
    _size += size;
    // All results that one frame adds to the cache are written to the file together.
    if (_waiting.empty()) Post([this] { Tasks().Queue(_path.string()).Run([this] { Write(); }); });
    _waiting.append(reinterpret_cast<const char*>(&head), sizeof head).append(name);
    _waitingPlaces.emplace_back(name, Place{_waiting.size(), head.Size, head.Sum});
    _waiting.append(content);
}

bool DerivedThings::HasRoomAhead(const std::string& name, std::size_t size) {
    const std::lock_guard lock(_lock);
    Open();
    // The last room on the disk is for downloads, such as a tournament that couldn't come without it.
    return !_places.contains(name) && _size + size <= LargestAhead && Files().FreeBytes(_path) > LargestFile;
}

void DerivedThings::Write() {
    std::unique_lock lock(_lock);
    // There was no room for the file, or somebody has emptied its folder.
    if (!Files().Exists(_path)) BeginAnew();
    const std::string bytes = std::exchange(_waiting, {});
    auto places = std::exchange(_waitingPlaces, {});
    lock.unlock();  // writing may take long
    const auto end = Files().Size(_path);
    const auto kept = end ? Files().AppendSpare(_path, bytes) : Result<void>(Fail(end.Fault()));
    if (!kept) return Log().Once(LogKind::Info, kept.Fault());
    lock.lock();
    for (auto& [name, place] : places) {
        place.At += *end;
        _places[std::move(name)] = place;
    }
}

}  // namespace engine
