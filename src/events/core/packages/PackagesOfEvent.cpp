#include "events/core/packages/PackagesOfEvent.h"

#include "core/data/Crc32Algorithm.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/run/Tasks.h"
#include "events/core/packages/InstalledPackages.h"
#include "events/core/packages/PackageChoice.h"
#include "platform/packed/RPKPackageParser.h"

#include <algorithm>
#include <iterator>

namespace events {

std::optional<std::string> LevelsPackage::Read(std::string_view name) const {
    return Read(platform::HashValue::Hash(name));
}

namespace {

/// Levels are kept in memory, because a newer version may replace the file while the event uses them.
class LevelsFile final : public LevelsPackage {
public:
    explicit LevelsFile(engine::Path file) : _file(std::move(file)) {}

    bool Open(std::string package) {
        return _parser.Initialize(std::move(package)) && !_parser.Resources().empty();
    }
    std::optional<std::string> Read(std::uint32_t nameHash) const override {
        auto bytes = _parser.Read(nameHash);
        if (bytes) return std::move(*bytes);
        // A package needn't contain every entry, but none may be damaged.
        if (bytes.Fault().Reason != platform::RpkFailReason::ResourceNotFound) {
            Failures.Report(_file.string(),
                "read_exception",
                "package_" + _file.filename().string(),
                *bytes.Fault().GetAsStringMessage());
        }
        return std::nullopt;
    }

private:
    engine::Path _file;  // for reports
    platform::RPKPackageParser _parser;
};

}  // namespace

/// The content of a package's file, read on another thread.
struct PackagesOfEvent::Read {
    std::string Fault;
    bool IsDamaged = false;  // the file isn't as it was downloaded
    std::shared_ptr<const engine::Pack> Files;
    std::shared_ptr<LevelsFile> Levels;

    static Read From(const engine::Path& file, const MasterConfigEventPackage& package) {
        auto bytes = engine::Files().Read(file);
        if (!bytes) return {.Fault = bytes.Fault(), .IsDamaged = true, .Files = {}, .Levels = {}};
        const bool isSound = package.Crc == 0 || core::Crc32Algorithm::Compute(*bytes) == package.Crc;
        if (!isSound) {
            return {
                .Fault = "the file has changed on the disk", .IsDamaged = true, .Files = {}, .Levels = {}};
        }
        Read read;
        if (package.PackageType == EventPackageType::Levels) {
            read.Levels = std::make_shared<LevelsFile>(file);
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
      _content(kind,
          engine::Format("{0}_{1}", kind.Name, event.EventId),
          services.Settings.Of(kind.Name).OverrideClickSoundId) {
    auto choice = PackageChoice::Make(stored, offered, [&](const MasterConfigEventPackage& package) {
        return services.Installed.Has(package);
    });
    for (const EventPackageType type : kind.Packages) {
        if (const auto* package = FindPackage(choice.Chosen.Current, type)) _files.push_back({*package});
    }
    services.Downloader.Answered.Add(*this, &PackagesOfEvent::OnAnswer);
    std::ranges::copy_if(stored.Current, std::back_inserter(_replaced), [&](const auto& package) {
        return std::ranges::find(choice.Chosen.Current, package) == choice.Chosen.Current.end();
    });
    if (stored == choice.Chosen) return;
    stored = std::move(choice.Chosen);
    _changed();
    _services.Changed(choice.Left);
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

PackageList PackagesOfEvent::Named() const {
    if (_use == Use::Over) return {};
    PackageList all = _stored.Current;
    all.insert(all.end(), _stored.Update.begin(), _stored.Update.end());
    return all;
}

// ---- Downloading

/// Whether this file should be downloaded now. Some kinds download their files one after another.
bool PackagesOfEvent::IsComing(const File& file) const {
    if (file.Phase != Phase::Missing || !IsInUse()) return false;
    const auto first =
        std::ranges::find_if(_files, [](const File& each) { return each.Phase < Phase::There; });
    return &file == &*first || !_kind.ArePackagesOneByOne;
}

std::vector<PackagesDownloader::Wanted> PackagesOfEvent::Wanted() const {
    std::vector<PackagesDownloader::Wanted> wanted;
    for (const File& file : _files) {
        if (IsComing(file)) wanted.push_back({file.Package, _event});
    }
    for (const MasterConfigEventPackage& update : _stored.Update) {
        if (IsInUse() && !_services.Installed.HasUpdate(update)) wanted.push_back({update, _event, true});
    }
    return wanted;
}

/// Files on the disk are used even if others are missing, so that a won level counts without a picture.
void PackagesOfEvent::Start() {
    if (_use == Use::None) _use = Use::Fetched;
    for (const MasterConfigEventPackage& package : std::exchange(_replaced, {})) Left.Raise(package);
    const auto life = GetLife();  // the event may end when a package is reported
    for (const MasterConfigEventPackage& package : PackageList(_stored.Current)) {
        if (!life->Lasts()) return;
        if (_services.Installed.Has(package)) OnAnswer(package, PackageCallbackReason::Success);
    }
    if (life->Lasts()) _services.Changed({});
}

void PackagesOfEvent::OnAnswer(const MasterConfigEventPackage& package, PackageCallbackReason reason) {
    File* file = Find(package.PackageType);
    if (!file || file->Package != package || file->Phase != Phase::Missing || !IsInUse()) return;
    if (reason != PackageCallbackReason::Success) {
        // A bad file counts as `Error`, because the networks may soon have a valid one.
        const bool isBad = reason == PackageCallbackReason::BadFile;
        if (IsComing(*file)) file->Trouble = isBad ? PackageCallbackReason::Error : reason;
        return;
    }
    file->Phase = Phase::There;
    file->Trouble.reset();
    const auto life = GetLife();
    Downloaded.Raise(package.PackageType);
    if (!life->Lasts() || _use == Use::Over) return;
    if (_use == Use::Read) ReadFile(*Find(package.PackageType));
    _services.Changed({});
}

void PackagesOfEvent::Offer(const PackageList& offered) {
    const EventPackagesData before = _stored;
    PackageList left;
    for (File& file : _files) {
        const MasterConfigEventPackage* newest = FindPackage(offered, file.Package.PackageType);
        if (!newest) continue;
        const auto* waiting = FindPackage(_stored.Update, newest->PackageType);
        const bool isUsed = file.Package == *newest;
        const bool isAwaited = !isUsed && waiting && *waiting == *newest;
        if (waiting && !isAwaited) {
            left.push_back(*waiting);
            std::erase(_stored.Update, left.back());
        }
        if (isUsed || isAwaited) continue;
        if (file.Phase >= Phase::There) {
            _stored.Update.push_back(*newest);
            continue;
        }
        // A package that isn't downloaded yet is replaced by its newest version, because the networks may not
        // have the old version any more.
        left.push_back(file.Package);  // another version of it may be on the disk
        std::ranges::replace(_stored.Current, file.Package, *newest);
        file = {*newest};
    }
    if (_stored == before) return;
    const auto life = GetLife();
    _changed();
    if (!life->Lasts()) return;
    _services.Changed(left);
    if (IsInUse()) Start();
}

void PackagesOfEvent::Hurry() {
    PackageList coming;
    for (File& file : _files) {
        if (file.Phase == Phase::Broken) {
            file.Phase = Phase::Missing;
            _services.Changed({});
        }
        if (!IsComing(file)) continue;
        file.Trouble.reset();
        coming.push_back(file.Package);
    }
    PackagesDownloader& downloader = _services.Downloader;  // the event may end when a package is reported
    for (const MasterConfigEventPackage& package : coming) downloader.Hurry(package);
}

void PackagesOfEvent::Remove() {
    const PackageList all = Named();
    _use = Use::Over;
    for (const MasterConfigEventPackage& package : _stored.Current) Left.Raise(package);
    _services.Changed(all);
}

// ---- Reading and using packages

void PackagesOfEvent::Open() {
    if (_use >= Use::Read) return;
    _use = Use::Read;
    for (File& file : _files) {
        if (file.Phase == Phase::There) ReadFile(file);
    }
}

void PackagesOfEvent::ReadFile(File& file) {
    // After several crashes, only levels are read, so that wins count. The other files wait for a later run.
    if (file.Package.PackageType != EventPackageType::Levels && services::FeaturePackage::AreLeftOut())
        return;
    file.Phase = Phase::Reading;
    engine::Tasks()
        .Run([package = file.Package, path = _services.Installed.FileOf(file.Package)] {
            return Read::From(path, package);
        })
        .Then(*this, [this, package = file.Package](Read read) { OnRead(package, std::move(read)); });
}

void PackagesOfEvent::OnRead(const MasterConfigEventPackage& package, Read read) {
    File* file = Find(package.PackageType);
    if (!file || file->Package != package || _use == Use::Over) return;
    if (!read.Fault.empty()) {
        const engine::Path path = _services.Installed.FileOf(package);
        const bool isLevels = package.PackageType == EventPackageType::Levels;
        const std::string event = isLevels ? "" : std::to_string(_event.EventId) + "_";
        Failures.Report(
            path.string(), "read_exception", "package_" + event + path.filename().string(), read.Fault);
    } else if (read.Files) {
        if (const auto taken = _content.Take(package.PackageType, read.Files); !taken)
            read.Fault = taken.Fault();
    }
    // A damaged file counts as missing, but only once in a session: the disk may be bad.
    const bool isLost = read.IsDamaged && !std::exchange(file->WasDamaged, true);
    if (!read.Fault.empty()) return Drop(*file, read.Fault, isLost ? Phase::Missing : Phase::Broken);
    if (read.Levels) _levels = read.Levels;
    file->Phase = Phase::Ready;
    Ready.Raise(package.PackageType);
}

void PackagesOfEvent::ReDownload(EventPackageType broken, const std::string& why) {
    File* file = Find(broken);
    // If the package is on its way again, the broken file is gone already.
    if (file && file->Phase == Phase::Ready && _use != Use::Over) Drop(*file, why, Phase::Broken);
}

void PackagesOfEvent::Drop(File& file, const std::string& why, Phase next) {
    if (!why.empty()) Report(file.Package, why);
    _services.Installed.Remove(file.Package);
    file.Phase = next;
    Left.Raise(file.Package);
    _services.Changed({});
    // A newer version that waits for the next start takes this one's place now.
    if (FindPackage(_stored.Update, file.Package.PackageType)) Offer(std::exchange(_stored.Update, {}));
}

void PackagesOfEvent::Report(const MasterConfigEventPackage& broken, const std::string& why) const {
    const auto name = [&](const auto& type) {
        return engine::Format("package_{0}_{1}", type, broken.PackageId);
    };
    const std::string known = name(NameInLog(broken.PackageType));
    engine::Log().Warning(known + ": " + why);
    if (!_kind.AreBrokenPackagesFailures) return _event.Send("lo_validation_error", {known, why});
    const auto part = broken.PackageType == EventPackageType::Banner      ? _kind.BannerRoot
                      : broken.PackageType == EventPackageType::Resources ? _kind.ResourcesRoot
                                                                          : "balance";
    _event.Failures().Report(name(static_cast<std::uint32_t>(broken.PackageType)),
        "invalid_value",
        part,
        engine::Format("event_id:{0} error:{1}", _event.EventId, why));
}

void PackagesOfEvent::OnSession() {
    for (File& file : _files) {
        file.WasDamaged = false;
        if (file.Phase == Phase::Broken) file.Phase = Phase::Missing;
    }
    _services.Changed({});
}

// ---- Which packages are downloaded and ready

bool PackagesOfEvent::IsDownloaded(EventPackageType type) const {
    const File* file = Find(type);
    return file && file->Phase >= Phase::There;
}

bool PackagesOfEvent::IsDownloaded() const {
    return std::ranges::all_of(_kind.Packages, [&](EventPackageType type) { return IsDownloaded(type); });
}

bool PackagesOfEvent::IsReady(EventPackageType type) const {
    const File* file = Find(type);
    return file && file->Phase == Phase::Ready;
}

bool PackagesOfEvent::IsReady() const {
    return std::ranges::all_of(_kind.Packages, [&](EventPackageType type) { return IsReady(type); });
}

bool PackagesOfEvent::IsBusy() const {
    return std::ranges::any_of(_files, [this](const File& file) {
        return file.Phase == Phase::Reading || (IsComing(file) && !file.Trouble);
    });
}

std::optional<PackageCallbackReason> PackagesOfEvent::Trouble() const {
    using enum PackageCallbackReason;
    if (services::FeaturePackage::AreLeftOut()) return BadFile;
    if (std::ranges::find(_files, Phase::Broken, &File::Phase) != _files.end()) {
        // Packages that come one by one are tried again when the player asks for the event, others only in
        // the next session.
        return _kind.ArePackagesOneByOne ? Error : BadFile;
    }
    for (const auto worst : {NoSpace, NoInternet, Error}) {
        const auto has = [&](const File& file) { return file.Trouble == worst; };
        if (std::ranges::any_of(_files, has)) return worst;
    }
    return std::nullopt;
}

bool PackagesOfEvent::IsHaveSpaceToDownload() const {
    std::int64_t missing = 0;
    for (const File& file : _files) missing += file.Phase >= Phase::There ? 0 : file.Package.SizeBytes;
    return missing <= PackagesDownloader::FreeSpace();
}

}  // namespace events
