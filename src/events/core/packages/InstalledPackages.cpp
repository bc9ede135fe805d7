#include "events/core/packages/InstalledPackages.h"

#include "core/serializer/Records.h"
#include "engine/base/Format.h"
#include "engine/run/App.h"
#include "events/core/packages/CoreFiles.h"

#include <algorithm>
#include <utility>

namespace events {

namespace {

CachedPackageMeta MetaOf(const MasterConfigEventPackage& package) {
    return {package.PackageType, package.PackageId, package.UpdatedAtUnix};
}

engine::Path SavedName(const CachedPackageMeta& package) {
    return engine::Path("packages-save") /
           engine::Format("{0}_{1}", static_cast<std::uint32_t>(package.PackageType), package.PackageId);
}
engine::Path UpdateName(const CachedPackageMeta& package) {
    return engine::Path("packages-update") / engine::Format("{0}_{1}_{2}",
                                                 static_cast<std::uint32_t>(package.PackageType),
                                                 package.PackageId,
                                                 package.PackageVersion);
}

bool Contains(const std::vector<CachedPackageMeta>& list, const CachedPackageMeta& package) {
    return std::ranges::find(list, package) != list.end();
}
/// Finds the same package in any version.
auto SamePackage(const CachedPackageMeta& package) {
    return [&package](const CachedPackageMeta& other) {
        return other.PackageType == package.PackageType && other.PackageId == package.PackageId;
    };
}

engine::Result<void> Write(const engine::Path& list, const PackagesCachingControllerData& data) {
    const auto bytes = core::WriteRecord(data);
    if (!bytes) return engine::Fail(bytes.Fault());
    return engine::Files().Write(list, *bytes);
}

}  // namespace

InstalledPackages::InstalledPackages() : _folder(CoreFiles()) {
    if (const auto bytes = engine::Files().Read(_folder / "packages")) {
        auto data = core::ReadRecord<PackagesCachingControllerData>(*bytes);
        if (data) {
            _data = std::move(*data);
        } else {
            Failures.Report("packages", "parse_error", "packages_registry", data.Fault().Reason);
        }
    }
    if (!_data.ToUpdate.empty()) TakeUpdates();
    (void)engine::Files().Remove(_folder / "packages-update");  // unfinished downloads of earlier runs
}

void InstalledPackages::TakeUpdates() {
    for (const CachedPackageMeta& update : std::vector(_data.ToUpdate)) {
        const bool isThere = engine::Files().Exists(_folder / UpdateName(update));
        // Whether the last run was killed after it had moved the package's file, but before it had saved the
        // list of packages.
        const bool wasPlaced = !isThere && std::ranges::none_of(_data.Registry, SamePackage(update)) &&
                               engine::Files().Exists(_folder / SavedName(update));
        if (wasPlaced) _data.Registry.push_back(update);
        if (isThere) (void)Place(update);  // if this fails, the event downloads the update again
    }
    _data.ToUpdate.clear();
    Save();
}

bool InstalledPackages::Has(const MasterConfigEventPackage& package) const {
    return Contains(_data.Registry, MetaOf(package)) && engine::Files().Exists(FileOf(package));
}

bool InstalledPackages::HasUpdate(const MasterConfigEventPackage& package) const {
    const bool isWaiting = Contains(_data.ToUpdate, MetaOf(package));
    return (isWaiting && engine::Files().Exists(ArrivingFileOf(package))) || Has(package);
}

engine::Path InstalledPackages::FileOf(const MasterConfigEventPackage& package) const {
    return _folder / SavedName(MetaOf(package));
}

engine::Path InstalledPackages::ArrivingFileOf(const MasterConfigEventPackage& package) const {
    return _folder / UpdateName(MetaOf(package));
}

bool InstalledPackages::Install(const PackagesDownloader::Came& came) {
    const CachedPackageMeta package = MetaOf(came.Package);
    const bool isForLater = came.IsUpdate && std::ranges::any_of(_data.Registry, SamePackage(package)) &&
                            engine::Files().Exists(FileOf(came.Package));
    if (isForLater) {
        if (!Contains(_data.ToUpdate, package)) _data.ToUpdate.push_back(package);
    } else if (const auto placed = Place(package); !placed) {
        Failures.Report(UpdateName(package).string(),
            "write_exception",
            engine::Format("package_{0}_{1}_{2}",
                came.Event.EventId,
                static_cast<std::uint32_t>(package.PackageType),
                package.PackageId),
            placed.Fault());
        return false;
    }
    Save();
    constexpr float megabyte = 1024 * 1024;
    came.Event.Send("lo_package_download_success",
        {came.Seconds,
            static_cast<float>(PackagesDownloader::FreeSpace()) / megabyte,
            came.Url,
            NameInLog(package.PackageType),
            isForLater ? "true" : "false"});
    return true;
}

/// Moves a downloaded package to its place. The list of packages names no version of it until that is done,
/// so it never names a wrong one, even if the game is killed or the disk is full.
engine::Result<void> InstalledPackages::Place(const CachedPackageMeta& package) {
    const auto before = _data.Registry;
    const bool replaces = std::erase_if(_data.Registry, SamePackage(package)) > 0;
    // No frame waits for a list that only names more packages, as when those of a new event come together.
    (replaces ? _writing : _leavingOut).Wait();
    engine::Result<void> placed;
    if (replaces) placed = Write(_folder / "packages", _data);
    if (placed) placed = engine::Files().Move(_folder / UpdateName(package), _folder / SavedName(package));
    if (placed) {
        _data.Registry.push_back(package);
    } else if (std::exchange(_data.Registry, before) != before) {
        Save();
    }
    return placed;
}

void InstalledPackages::Remove(const MasterConfigEventPackage& package) {
    const CachedPackageMeta removed = MetaOf(package);
    if (std::erase_if(_data.Registry, SamePackage(removed)) > 0) {
        Save();
        _leavingOut = _writing;
    }
    (void)engine::Files().Remove(FileOf(package));  // if this fails, a later version replaces the file
    const auto update = std::ranges::find_if(_data.ToUpdate, SamePackage(removed));
    if (update == _data.ToUpdate.end()) return;
    (void)Place(*update);  // if this fails, the event downloads the update again
    _data.ToUpdate.erase(update);
    Save();
}

void InstalledPackages::RemoveUpdate(const MasterConfigEventPackage& package) {
    if (std::erase(_data.ToUpdate, MetaOf(package)) > 0) Save();
    (void)engine::Files().Remove(ArrivingFileOf(package));
}

void InstalledPackages::Save() {
    const engine::Path file = _folder / "packages";
    auto written =
        engine::Tasks().Queue(file.string()).Run([file, data = _data] { return Write(file, data); });
    written.Then(engine::App::Current(), [](const engine::Result<void>& result) {
        if (!result) Failures.Report("packages", "write_exception", "packages_registry", result.Fault());
    });
    _writing = written;
}

}  // namespace events
