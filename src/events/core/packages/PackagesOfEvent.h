#pragma once

#include "events/core/packages/PackageContent.h"
#include "events/core/packages/PackagesDownloader.h"

#include <functional>
#include <vector>

namespace events {

class InstalledPackages;

/// The packages of one event, as the game uses them: from the disk and the networks.
class PackagesOfEvent final : public EventPackages {
public:
    struct Services {
        const EventsSettings& Settings;
        InstalledPackages& Installed;
        PackagesDownloader& Downloader;
        /// Called when the event needs other packages than before. `left` are the packages that it needs no
        /// longer.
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
    /// In a new session, broken packages are downloaded again.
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

    /// All packages that the event uses or waits for.
    PackageList Named() const;
    /// The packages that must be downloaded.
    std::vector<PackagesDownloader::Wanted> Wanted() const;

private:
    enum class Phase {
        Missing,
        Broken,  // can't be used; downloaded again in the next session, or when the player is waiting
        There,
        Reading,
        Ready,
    };
    struct File {
        MasterConfigEventPackage Package;
        events::PackagesOfEvent::Phase Phase = Phase::Missing;
        std::optional<PackageCallbackReason> Trouble;  // why the package is still missing
        bool WasDamaged = false;  // was downloaded again in this session, because its file was damaged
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
    /// Deletes a package that can't be used. `why` is reported, unless it is empty.
    void Drop(File& file, const std::string& why, Phase next);
    void Report(const MasterConfigEventPackage& broken, const std::string& why) const;

    Services _services;
    const EventTypeInfo& _kind;
    AnalyticsEventMeta _event;
    EventPackagesData& _stored;
    std::function<void()> _changed;
    std::vector<File> _files;  // the event's packages, in the order in which its kind lists them
    PackageContent _content;
    std::shared_ptr<LevelsPackage> _levels;
    PackageList _replaced;  // packages of the last run that this one doesn't use
    Use _use = Use::None;   // whether the event's packages may be downloaded, and read
};

}  // namespace events
