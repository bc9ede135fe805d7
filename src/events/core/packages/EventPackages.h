#pragma once

#include "core/runtime/FeatureScope.h"
#include "core/serializer/Records.h"
#include "engine/base/Event.h"
#include "events/core/config/MasterConfig.h"
#include "services/content/FeaturePackage.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

namespace events {

class PackagesRegistry;
struct AnalyticsEventMeta;
struct EventTypeInfo;

/// Which versions an event uses, as its record stores them.
struct EventPackagesData {
    PackageList Current;
    PackageList Update;  // fetched while the event runs, in use from the next start on

    bool operator==(const EventPackagesData&) const = default;
};

/// Why a package isn't there. The numbers are those of reports.
enum class PackageCallbackReason : std::int32_t { Success, NoInternet, NoSpace, BadFile, Error };
constexpr auto Names(PackageCallbackReason) {
    using engine::Named;
    return std::array{
        Named{PackageCallbackReason::Success, "Success"},
        Named{PackageCallbackReason::NoInternet, "NoInternet"},
        Named{PackageCallbackReason::NoSpace, "NoSpace"},
        Named{PackageCallbackReason::BadFile, "BadFile"},
        Named{PackageCallbackReason::Error, "Error"},
    };
}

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
class EventPackages final : public engine::Tracked {
public:
    /// `Current` and `Update` are chosen anew from what is stored and what is offered; `changed` saves them.
    EventPackages(PackagesRegistry& registry,
        const EventTypeInfo& kind,
        const AnalyticsEventMeta& event,
        EventPackagesData& stored,
        const PackageList& offered,
        std::function<void()> changed);
    ~EventPackages() override;

    /// Fetches what is missing. What is there already is reported within this call.
    void Start();
    /// A newer offer: other versions are fetched for the next start.
    void Offer(const PackageList& offered);
    /// Reads what has come and what will come. Before that, packages only arrive.
    void Open();
    /// The player waits for them: what failed is tried again, pauses end. Marks of trouble are taken back.
    void Hurry();
    /// The event has ended: nothing is fetched any more, and files that no other event uses go.
    void Remove();

    bool IsDownloaded(EventPackageType type) const;
    bool IsDownloaded() const;  // all of them
    /// Read, checked and in use.
    bool IsReady(EventPackageType type) const;
    bool IsReady() const;
    /// One was asked for and hasn't been answered.
    bool IsBusy() const;
    /// The worst that stands in the way now. None: nothing does.
    std::optional<PackageCallbackReason> Trouble() const;
    bool IsHaveSpaceToDownload() const;

    const EventContent& Content() const;
    /// None until it is ready.
    const LevelsPackage* Levels() const;
    /// Something in it can't be used: it is reported as broken and fetched again, once in a session.
    void ReDownload(EventPackageType broken, const std::string& why);

    engine::Event<EventPackageType> Downloaded;
    engine::Event<EventPackageType> Ready;
    engine::Event<PackageCallbackReason> Failed;

private:
    struct Parts;
    std::unique_ptr<Parts> _parts;
};

}  // namespace events
