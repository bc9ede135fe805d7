#pragma once

#include "events/core/packages/PackageContent.h"
#include "events/core/packages/PackagesDownloader.h"

#include <functional>
#include <vector>

namespace events {

class InstalledPackages;

/// EventPackages on the disk and from the networks.
class PackagesOfEvent final : public EventPackages {
public:
    struct Services {
        InstalledPackages& Installed;
        PackagesDownloader& Downloader;
        /// The event wants others than before, and may no longer need these.
        std::function<void(const PackageList& left)> Changed;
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

    /// All that it uses or awaits.
    PackageList Named() const;
    /// What of it has to be fetched.
    std::vector<PackagesDownloader::Wanted> Wanted() const;

private:
    enum class Phase {
        Missing,
        Broken,  // it came and was of no use, twice: it isn't fetched again in this session
        There,
        Reading,
        Ready,
    };
    struct File {
        MasterConfigEventPackage Package;
        events::PackagesOfEvent::Phase Phase = Phase::Missing;
        std::optional<PackageCallbackReason> Trouble;  // why it is still missing
        bool WasBroken = false;                        // in this session
    };
    enum class Use { None, Fetched, Read, Over };
    struct Read;

    File* Find(EventPackageType type);
    const File* Find(EventPackageType type) const;
    bool IsInUse() const { return _use == Use::Fetched || _use == Use::Read; }
    bool IsComing(const File& file) const;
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
    Use _use = Use::None;  // of all of them
};

}  // namespace events
