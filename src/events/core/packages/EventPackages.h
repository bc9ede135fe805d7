#pragma once

#include "core/runtime/FeatureScope.h"
#include "core/serializer/Records.h"
#include "engine/base/Event.h"
#include "events/core/config/MasterConfig.h"
#include "services/content/FeaturePackage.h"

#include <memory>
#include <optional>
#include <string>
#include <string_view>

namespace events {

/// The versions of packages that an event uses. They are stored in its record.
struct EventPackagesData {
    PackageList Current;
    PackageList Update;  // downloaded while the event runs, in use from the next start on

    bool operator==(const EventPackagesData&) const = default;
};

/// Why a package is missing. Reports contain these names.
enum class PackageCallbackReason : std::int32_t { Success, NoInternet, NoSpace, BadFile, Error };
engine::AsWritten Names(PackageCallbackReason);

/// The package with an event's levels and the balance of what they give.
class LevelsPackage {
public:
    virtual ~LevelsPackage() = default;

    /// The bytes of the package's entry with this name, or none if the package doesn't contain it.
    virtual std::optional<std::string> Read(std::uint32_t nameHash) const = 0;
    std::optional<std::string> Read(std::string_view name) const;
    template <core::StoredRecord T>
    engine::Result<T> Record(std::string_view name) const {
        const std::optional<std::string> bytes = Read(name);
        if (!bytes) return engine::Fail(std::string(name) + " is not there");
        auto record = core::ReadRecord<T>(*bytes);
        if (!record) return engine::Fail(record.Fault().Reason);
        return std::move(*record);
    }
};

/// What an event's packages contain for its windows and banners, by the names of the files: "banner",
/// "screen", "tutorial", "won", "over", "card", "promo". Each is none until its package is ready.
class EventContent {
public:
    virtual ~EventContent() = default;

    template <class T>
    std::shared_ptr<const T> Get(std::string_view part) const {
        return std::static_pointer_cast<const T>(Find(typeid(T), part));
    }
    /// Whether a package's root entry turns this on, such as "UseCustomActionSheet".
    virtual bool IsOn(std::string_view /*setting*/) const { return false; }
    /// All files of a package, for code that knows more of them than the game. None until it is ready.
    virtual std::shared_ptr<const engine::Pack> Files(EventPackageType) const { return nullptr; }
    /// The texts, colors and sounds of all packages that are ready.
    virtual const std::shared_ptr<const core::FeatureContent>& Feature() const = 0;

protected:
    virtual std::shared_ptr<const void> Find(std::type_index type, std::string_view part) const = 0;
};

/// The packages of one live event: downloaded, installed, read and checked. They can be used without a
/// network later. `PackagesRegistry::Open` makes them; tests have their own.
class EventPackages : public engine::Tracked {
public:
    /// Downloads the event's missing packages. Packages that are on the disk are reported within this call.
    virtual void Start() = 0;
    /// Takes the packages of a newer offer. New versions are downloaded now, and used from the next start on.
    virtual void Offer(const PackageList& offered) = 0;
    /// Reads the packages that are on the disk, and later ones when they are downloaded. Before this call,
    /// packages are only downloaded.
    virtual void Open() = 0;
    /// The player is waiting: repeats failed downloads at once, and clears `Trouble`.
    virtual void Hurry() = 0;
    /// The event has ended: stops its downloads, and deletes files that no other event uses.
    virtual void Remove() = 0;

    virtual bool IsDownloaded(EventPackageType type) const = 0;
    virtual bool IsDownloaded() const = 0;  // all packages of the event
    /// Whether the package is read, checked and in use.
    virtual bool IsReady(EventPackageType type) const = 0;
    virtual bool IsReady() const = 0;
    /// Whether a package is being read, or is on its way and nothing has failed yet.
    virtual bool IsBusy() const = 0;
    /// The worst reason why packages are missing. None: nothing has failed.
    virtual std::optional<PackageCallbackReason> Trouble() const = 0;
    virtual bool IsHaveSpaceToDownload() const = 0;

    virtual const EventContent& Content() const = 0;
    /// The package with levels, or none until it is ready.
    virtual const LevelsPackage* Levels() const = 0;
    /// Downloads a package again in the next session, because it can't be used, or its newer version at once
    /// if there is one. `why` is reported, unless it is empty because that was done before.
    virtual void ReDownload(EventPackageType broken, const std::string& why) = 0;

    engine::Event<EventPackageType> Downloaded;
    engine::Event<EventPackageType> Ready;
    /// A package of this or the last run isn't used any more: it was replaced, it is broken, or the event has
    /// ended.
    engine::Event<const MasterConfigEventPackage&> Left;
};

}  // namespace events
