#pragma once

#include "events/core/packages/PackageContent.h"
#include "events/core/packages/PackagesRegistry.h"
#include "events/core/reports/EventsCoreAnalytics.h"

#include <functional>
#include <vector>

namespace events {

class InstalledPackages;
class PackagesDownloader;

/// EventPackages on the disk and from the networks.
class PackagesOfEvent final : public EventPackages {
public:
    struct Services {
        InstalledPackages& Installed;
        PackagesDownloader& Downloader;
        /// They may be of no use to anybody from now on.
        std::function<void(const PackageList&)> Leave;
    };
    PackagesOfEvent(const Services& services,
        const EventTypeInfo& kind,
        const AnalyticsEventMeta& event,
        EventPackagesData& stored,
        const PackageList& offered,
        std::function<void()> changed);
    ~PackagesOfEvent() override;

    void Start() override;
    void Offer(const PackageList& offered) override;
    void Open() override;
    void Hurry() override;
    void Remove() override;
    /// A new session: what was broken may be fetched once more.
    void OnSession();

    bool IsDownloaded(EventPackageType type) const override;
    bool IsDownloaded() const override;
    bool IsReady(EventPackageType type) const override;
    bool IsReady() const override;
    bool IsBusy() const override;
    std::optional<PackageCallbackReason> Trouble() const override;
    bool IsHaveSpaceToDownload() const override;

    const EventContent& Content() const override { return _content; }
    const LevelsPackage* Levels() const override { return _levels.get(); }
    void ReDownload(EventPackageType broken, const std::string& why) override;

    /// Whether it uses or awaits any version of that package.
    bool Names(const MasterConfigEventPackage& package) const;

private:
    /// One package on its way: wanted, there, read.
    struct File {
        MasterConfigEventPackage Package;
        bool IsAsked = false, IsAnswered = false;
        bool IsThere = false;
        bool IsReading = false, IsReady = false;
        bool WasBroken = false;  // in this session
        std::optional<PackageCallbackReason> Trouble;
    };
    struct Read;

    File* Find(EventPackageType type);
    const File* Find(EventPackageType type) const;
    void Fetch(File& file);
    void FetchNext();
    void FetchUpdates();
    void DropUpdate(EventPackageType type);
    void OnAnswer(const MasterConfigEventPackage& package, PackageCallbackReason reason);
    void ReadFile(File& file);
    void OnRead(const MasterConfigEventPackage& package, Read read);

    Services _services;
    const EventTypeInfo& _kind;
    AnalyticsEventMeta _event;
    EventPackagesData& _stored;
    std::function<void()> _changed;
    std::vector<File> _files;  // in the order of the kind
    PackageContent _content;
    std::shared_ptr<LevelsPackage> _levels;
    bool _isStarted = false, _isOpen = false, _isRemoved = false;
};

}  // namespace events
