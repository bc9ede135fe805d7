#pragma once

#include "engine/data/Paths.h"
#include "engine/run/Tasks.h"
#include "events/core/packages/PackageRecords.h"
#include "events/core/packages/PackagesDownloader.h"

namespace events {

/// The packages on the disk. Of each there is one version in use, and perhaps a newer one that takes its
/// place at the next start. The game may be killed at any moment: a file is never taken for another version.
class InstalledPackages {
public:
    /// Updates that the last run fetched take their places.
    InstalledPackages();

    /// That very version.
    bool Has(const MasterConfigEventPackage& package) const;
    /// It is there for the next start.
    bool HasUpdate(const MasterConfigEventPackage& package) const;
    engine::Path FileOf(const MasterConfigEventPackage& package) const;
    /// Where a version arrives, and waits for the next start.
    engine::Path ArrivingFileOf(const MasterConfigEventPackage& package) const;

    /// What has arrived there is whole and sound. False: it could not be put into its place.
    bool Install(const PackagesDownloader::Came& package);
    void Remove(const MasterConfigEventPackage& package);
    void RemoveUpdate(const MasterConfigEventPackage& package);

private:
    void TakeUpdates();
    bool Place(const CachedPackageMeta& package, std::string& why);
    /// A worker writes, one after another. A kill before that costs a download.
    void Save();

    engine::Path _folder;
    engine::Task _writing;  // the last one
    PackagesCachingControllerData _data;
};

}  // namespace events
