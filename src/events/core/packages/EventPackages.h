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

/// Which versions an event uses, as its record stores them.
struct EventPackagesData {
    PackageList Current;
    PackageList Update;  // fetched while the event runs, in use from the next start on

    bool operator==(const EventPackagesData&) const = default;
};

/// Why a package isn't there. The numbers are those of reports.
enum class PackageCallbackReason : std::int32_t { Success, NoInternet, NoSpace, BadFile, Error };
engine::AsWritten Names(PackageCallbackReason);

/// The levels that an event brings, with the balance that says what they lead to.
class LevelsPackage {
public:
    virtual ~LevelsPackage() = default;

    /// None when the package doesn't have it.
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

/// What an event's packages bring for those who show it, by the names under which it was written: "banner",
/// "screen", "tutorial", "won", "over", "card", "promo". Each is None until its package has come.
class EventContent {
public:
    virtual ~EventContent() = default;

    template <class T>
    std::shared_ptr<const T> Get(std::string_view part) const {
        return std::static_pointer_cast<const T>(Find(typeid(T), part));
    }
    /// Texts, colors and sounds of all packages that are there, as one.
    virtual const std::shared_ptr<const core::FeatureContent>& Feature() const = 0;

protected:
    virtual std::shared_ptr<const void> Find(std::type_index type, std::string_view part) const = 0;
};

/// The packages of one live event: fetched, installed, read and checked. They stay usable without network.
/// `PackagesRegistry::Open` makes them; tests of an event's life have their own.
class EventPackages : public engine::Tracked {
public:
    /// Fetches what is missing. What is there already is reported within this call.
    virtual void Start() = 0;
    /// A newer offer: other versions are fetched for the next start.
    virtual void Offer(const PackageList& offered) = 0;
    /// Reads what has come and what will come. Before that, packages only arrive.
    virtual void Open() = 0;
    /// The player waits for them: what failed is tried again, pauses end. Marks of trouble are taken back.
    virtual void Hurry() = 0;
    /// The event has ended: nothing is fetched any more, and files that no other event uses go.
    virtual void Remove() = 0;

    virtual bool IsDownloaded(EventPackageType type) const = 0;
    virtual bool IsDownloaded() const = 0;  // all of them
    /// Read, checked and in use.
    virtual bool IsReady(EventPackageType type) const = 0;
    virtual bool IsReady() const = 0;
    /// One was asked for and hasn't been answered.
    virtual bool IsBusy() const = 0;
    /// The worst that stands in the way now. None: nothing does.
    virtual std::optional<PackageCallbackReason> Trouble() const = 0;
    virtual bool IsHaveSpaceToDownload() const = 0;

    virtual const EventContent& Content() const = 0;
    /// None until it is ready.
    virtual const LevelsPackage* Levels() const = 0;
    /// Something in it can't be used: it is fetched again, once in a session. The log hears why, unless that
    /// is empty: then it has heard.
    virtual void ReDownload(EventPackageType broken, const std::string& why) = 0;

    engine::Event<EventPackageType> Downloaded;
    engine::Event<EventPackageType> Ready;
};

}  // namespace events
