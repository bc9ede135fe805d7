#pragma once

#include "engine/run/Tasks.h"
#include "events/core/packages/PackageRecords.h"
#include "events/core/packages/PackagesDownloader.h"

namespace events {

/// The packages on the disk: one version of each in use, and perhaps a newer one that replaces it at the next
/// start. Even if the game is killed, a file is never taken for another version.
class InstalledPackages {
public:
    /// Installs the updates that the last run downloaded.
    InstalledPackages();

    /// Whether exactly this version is in use.
    bool Has(const MasterConfigEventPackage& package) const;
    /// Whether this version is in use, or will be from the next start on.
    bool HasUpdate(const MasterConfigEventPackage& package) const;
    engine::Path FileOf(const MasterConfigEventPackage& package) const;
    /// The path to which a package is downloaded. An update stays there until the next start.
    engine::Path ArrivingFileOf(const MasterConfigEventPackage& package) const;

    /// Installs a downloaded file that has been checked. Returns false if it can't be moved to its place.
    bool Install(const PackagesDownloader::Came& package);
    /// Deletes a package. If an update of it waits for the next start, it takes the place at once.
    void Remove(const MasterConfigEventPackage& package);
    void RemoveUpdate(const MasterConfigEventPackage& package);

private:
    void TakeUpdates();
    engine::Result<void> Place(const CachedPackageMeta& package);
    /// Writes the list of installed packages on another thread, in the order of the calls. If the game is
    /// killed before that, a package is downloaded again.
    void Save();

    engine::Path _folder;
    engine::Task _writing;     // the latest write of the list of packages
    engine::Task _leavingOut;  // the latest one after which the list no longer names a removed package
    PackagesCachingControllerData _data;
};

}  // namespace events
