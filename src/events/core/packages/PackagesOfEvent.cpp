#include "events/core/packages/PackagesOfEvent.h"

#include "core/data/Crc32Algorithm.h"
#include "engine/base/Format.h"
#include "engine/run/Tasks.h"
#include "events/core/packages/InstalledPackages.h"
#include "events/core/packages/PackageChoice.h"
#include "platform/packed/RPKPackageParser.h"

#include <algorithm>
#include <array>

namespace events {

std::optional<std::string> LevelsPackage::Read(std::string_view name) const {
    return Read(platform::HashValue::Hash(name));
}

namespace {

/// In memory, so an event keeps its levels while a newer version takes the file's place.
class LevelsFile final : public LevelsPackage {
public:
    bool Open(std::string package) {
        return _parser.Initialize(std::move(package)) && !_parser.Resources().empty();
    }
    std::optional<std::string> Read(std::uint32_t nameHash) const override {
        return _parser.ResourceBytes(nameHash);
    }

private:
    platform::RPKPackageParser _parser;
};

}  // namespace

/// What a worker has made of a file.
struct PackagesOfEvent::Read {
    std::string Fault;
    std::shared_ptr<const engine::Pack> Files;
    std::shared_ptr<LevelsFile> Levels;

    static Read From(const engine::Path& file, const MasterConfigEventPackage& package) {
        auto bytes = engine::Files().Read(file);
        if (!bytes) return {.Fault = bytes.Fault(), .Files = {}, .Levels = {}};
        const bool isSound = package.Crc == 0 || core::Crc32Algorithm::Compute(*bytes) == package.Crc;
        if (!isSound) return {.Fault = "the file has changed on the disk", .Files = {}, .Levels = {}};
        Read read;
        if (package.PackageType == EventPackageType::Levels) {
            read.Levels = std::make_shared<LevelsFile>();
            if (!read.Levels->Open(std::move(*bytes))) read.Fault = "no package of levels";
        } else if (auto files = engine::Pack::Open(std::move(*bytes))) {
            read.Files = std::move(*files);
        } else {
            read.Fault = files.Fault();
        }
        return read;
    }
};

PackagesOfEvent::PackagesOfEvent(const Services& services,
    const EventTypeInfo& kind,
    const AnalyticsEventMeta& event,
    EventPackagesData& stored,
    const PackageList& offered,
    std::function<void()> changed)
    : _services(services), _kind(kind), _event(event), _stored(stored), _changed(std::move(changed)),
      _content(kind, engine::Format("{0}_{1}", kind.Name, event.EventId)) {
    auto choice = PackageChoice::Make(stored, offered, [&](const MasterConfigEventPackage& package) {
        return services.Installed.Has(package);
    });
    for (const EventPackageType type : kind.Packages) {
        if (const auto* package = FindPackage(choice.Chosen.Current, type)) _files.push_back({*package});
    }
    if (stored == choice.Chosen) return;
    stored = std::move(choice.Chosen);
    _changed();
    if (!choice.Left.empty()) _services.Leave(choice.Left);
}

PackagesOfEvent::~PackagesOfEvent() = default;

PackagesOfEvent::File* PackagesOfEvent::Find(EventPackageType type) {
    const auto found =
        std::ranges::find_if(_files, [type](const File& file) { return file.Package.PackageType == type; });
    return found == _files.end() ? nullptr : &*found;
}
const PackagesOfEvent::File* PackagesOfEvent::Find(EventPackageType type) const {
    return const_cast<PackagesOfEvent*>(this)->Find(type);
}

bool PackagesOfEvent::Names(const MasterConfigEventPackage& package) const {
    const auto isSame = [&](const MasterConfigEventPackage& own) {
        return own.PackageType == package.PackageType && own.PackageId == package.PackageId;
    };
    return !_isRemoved &&
           (std::ranges::any_of(_stored.Current, isSame) || std::ranges::any_of(_stored.Update, isSame));
}

// ---- On their way

void PackagesOfEvent::Start() {
    _isStarted = true;
    FetchNext();
    if (!_isRemoved) FetchUpdates();
}

/// All at once, or each after the one before it. What is on the disk serves in any case: a missing picture
/// doesn't keep a won level from counting.
void PackagesOfEvent::FetchNext() {
    const auto life = GetLife();  // whoever hears that one is there may end the event
    bool isOneMissing = false;
    for (std::size_t i = 0; i < _files.size(); ++i) {
        const bool waits = isOneMissing && _kind.ArePackagesOneByOne;
        File& file = _files[i];
        if (!file.IsAsked && (!waits || _services.Installed.Has(file.Package))) Fetch(file);
        if (!life->Lasts() || _isRemoved) return;
        isOneMissing = isOneMissing || !_files[i].IsThere;
    }
}

void PackagesOfEvent::Fetch(File& file) {
    file.IsAsked = true;
    file.IsAnswered = false;
    file.Trouble.reset();
    const MasterConfigEventPackage package = file.Package;
    if (_services.Installed.Has(package)) return OnAnswer(package, PackageCallbackReason::Success);
    _services.Downloader.Fetch(package, _event, false, *this, [this, package](PackageCallbackReason reason) {
        OnAnswer(package, reason);
    });
}

void PackagesOfEvent::FetchUpdates() {
    for (const MasterConfigEventPackage& update : _stored.Update) {
        if (_services.Installed.HasUpdate(update)) continue;
        _services.Downloader.Fetch(update, _event, true, *this, {});
    }
}

void PackagesOfEvent::OnAnswer(const MasterConfigEventPackage& package, PackageCallbackReason reason) {
    File* file = Find(package.PackageType);
    if (!file || file->Package != package || _isRemoved) return;  // another version is wanted by now
    file->IsAnswered = true;
    if (reason != PackageCallbackReason::Success) {
        // The networks may soon have a sound one; BadFile stays for what was whole and yet of no use.
        file->Trouble = reason == PackageCallbackReason::BadFile ? PackageCallbackReason::Error : reason;
        return Failed.Raise(reason);
    }
    file->IsThere = true;
    file->Trouble.reset();
    const auto life = GetLife();
    Downloaded.Raise(package.PackageType);
    if (!life->Lasts() || _isRemoved) return;
    if (_isOpen) ReadFile(*Find(package.PackageType));
    if (_kind.ArePackagesOneByOne) FetchNext();
}

void PackagesOfEvent::Offer(const PackageList& offered) {
    const EventPackagesData before = _stored;
    for (File& file : _files) {
        const MasterConfigEventPackage* newest = FindPackage(offered, file.Package.PackageType);
        if (!newest) continue;
        const auto* waiting = FindPackage(_stored.Update, newest->PackageType);
        const bool isUsed = file.Package == *newest;
        const bool isAwaited = !isUsed && waiting && *waiting == *newest;
        if (waiting && !isAwaited) DropUpdate(newest->PackageType);
        if (isUsed || isAwaited) continue;
        if (file.IsThere) {
            _stored.Update.push_back(*newest);
            continue;
        }
        // Nobody uses the older one yet, and the networks may no longer have it.
        _services.Downloader.Drop(file.Package, *this);
        std::ranges::replace(_stored.Current, file.Package, *newest);
        file = {*newest};
    }
    if (_stored == before) return;
    const auto life = GetLife();
    _changed();
    if (life->Lasts() && _isStarted && !_isRemoved) Start();
}

void PackagesOfEvent::DropUpdate(EventPackageType type) {
    const MasterConfigEventPackage update = *FindPackage(_stored.Update, type);
    std::erase(_stored.Update, update);
    _services.Downloader.Drop(update, *this);
    _services.Installed.RemoveUpdate(update);
    _services.Leave({update});  // one of another number is installed already
}

void PackagesOfEvent::Hurry() {
    const auto life = GetLife();
    for (std::size_t i = 0; i < _files.size() && life->Lasts() && !_isRemoved; ++i) {
        File& file = _files[i];
        if (!file.IsAsked || file.IsThere) continue;
        if (file.Trouble == PackageCallbackReason::BadFile) continue;  // until the next session
        file.IsAnswered = false;
        file.Trouble.reset();
        _services.Downloader.Hurry(file.Package);
    }
    if (life->Lasts() && !_isRemoved) FetchNext();
}

void PackagesOfEvent::Remove() {
    if (std::exchange(_isRemoved, true)) return;
    PackageList all = _stored.Current;
    std::ranges::copy(_stored.Update, std::back_inserter(all));
    for (const MasterConfigEventPackage& package : all) _services.Downloader.Drop(package, *this);
    _services.Leave(all);
}

// ---- In use

void PackagesOfEvent::Open() {
    if (std::exchange(_isOpen, true)) return;
    for (File& file : _files) {
        if (file.IsThere) ReadFile(file);
    }
}

void PackagesOfEvent::ReadFile(File& file) {
    if (std::exchange(file.IsReading, true)) return;
    engine::Tasks()
        .Run([package = file.Package, path = _services.Installed.FileOf(file.Package)] {
            return Read::From(path, package);
        })
        .Then(*this, [this, package = file.Package](Read read) { OnRead(package, std::move(read)); });
}

void PackagesOfEvent::OnRead(const MasterConfigEventPackage& package, Read read) {
    File* file = Find(package.PackageType);
    if (!file || file->Package != package || _isRemoved) return;
    file->IsReading = false;
    if (read.Fault.empty() && read.Files) {
        if (const auto taken = _content.Take(package.PackageType, read.Files); !taken)
            read.Fault = taken.Fault();
    }
    if (!read.Fault.empty()) return ReDownload(package.PackageType, read.Fault);
    if (read.Levels) _levels = read.Levels;
    file->IsReady = true;
    Ready.Raise(package.PackageType);
}

void PackagesOfEvent::ReDownload(EventPackageType broken, const std::string& why) {
    File* file = Find(broken);
    if (!file || _isRemoved) return;
    if (!why.empty()) {
        _event.Send("lo_validation_error",
            {engine::Format("package_{0}_{1}", NameInLog(broken), file->Package.PackageId), why});
    }
    file->IsReady = file->IsThere = false;
    _services.Installed.Remove(file->Package);
    if (!std::exchange(file->WasBroken, true)) return Fetch(*file);
    file->Trouble = PackageCallbackReason::BadFile;
    Failed.Raise(PackageCallbackReason::BadFile);
}

void PackagesOfEvent::OnSession() {
    for (std::size_t i = 0; i < _files.size() && !_isRemoved; ++i) {
        File& file = _files[i];
        file.WasBroken = false;
        if (file.Trouble == PackageCallbackReason::BadFile) Fetch(file);
    }
}

// ---- How they stand

bool PackagesOfEvent::IsDownloaded(EventPackageType type) const {
    const File* file = Find(type);
    return file && file->IsThere;
}

bool PackagesOfEvent::IsDownloaded() const {
    return std::ranges::all_of(_kind.Packages, [&](EventPackageType type) { return IsDownloaded(type); });
}

bool PackagesOfEvent::IsReady(EventPackageType type) const {
    const File* file = Find(type);
    return file && file->IsReady;
}

bool PackagesOfEvent::IsReady() const {
    return std::ranges::all_of(_kind.Packages, [&](EventPackageType type) { return IsReady(type); });
}

bool PackagesOfEvent::IsBusy() const {
    return std::ranges::any_of(
        _files, [](const File& file) { return (file.IsAsked && !file.IsAnswered) || file.IsReading; });
}

std::optional<PackageCallbackReason> PackagesOfEvent::Trouble() const {
    using enum PackageCallbackReason;
    for (const auto worst : {BadFile, NoSpace, Error, NoInternet}) {
        const auto has = [&](const File& file) { return file.Trouble == worst; };
        if (std::ranges::any_of(_files, has)) return worst;
    }
    return std::nullopt;
}

bool PackagesOfEvent::IsHaveSpaceToDownload() const {
    std::int64_t missing = 0;
    for (const File& file : _files) missing += file.IsThere ? 0 : file.Package.SizeBytes;
    return missing <= PackagesDownloader::FreeSpace();
}

}  // namespace events
