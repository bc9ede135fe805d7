#pragma once

#include "core/storage/SavedRecord.h"
#include "services/content/FeaturePackage.h"
#include "tournaments/records/StoredRecords.h"
#include "tournaments/state/TournamentLook.h"

#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <vector>

namespace tournaments {

/// The package with a tournament's texts, colors and pictures, from the service that delivers resources. The
/// file "cached_resources" lists the downloaded packages; a new version of the game downloads them again.
class TournamentPackage final : public engine::Tracked {
public:
    /// If `bannerType` isn't empty, only packages with a banner of that type can be used.
    explicit TournamentPackage(core::LocalStorage& storage, std::string bannerType = {});

    enum class State {
        None,
        Ready,
        Missing,  // not there yet, or left out after crashes; a later attempt may succeed
        Broken,   // the package has arrived, but can't be used
    };
    State Now() const { return _state; }

    /// Gets a tournament's package, and drops the one before. `done` is called as soon as the result is
    /// known, which may be at once, and again if the package arrives after a failure.
    void Use(const std::string& resourceId, const std::string& tournament, std::function<void()> done);
    /// Drops the package for good, because nothing of it is shown any more and it won't be needed again.
    void Drop();

    /// The texts, pictures and templates in the package. Call this only when the package is ready.
    const TournamentLook& Look() const { return _look; }

    struct Opened {
        std::unique_ptr<services::FeaturePackage> Files;
        TournamentLook Look;
        std::vector<std::string> LeftOut;  // reasons why optional parts aren't used
    };
    /// Reads a package. The content check uses this, too.
    static engine::Result<Opened> Read(
        const std::string& name, const std::string& bytes, const std::string& bannerType);
    /// All files that a package may have.
    static std::span<const services::PackageEntry> Entries();

private:
    void Fetch();
    void Open(const std::string& bytes);
    void Forget(const std::string& resourceId);

    core::SavedRecord<CachedResourcesData> _fetched;
    const std::string _bannerType;
    std::string _resourceId, _tournament;
    std::function<void()> _done;
    State _state = State::None;
    std::unique_ptr<services::FeaturePackage> _package;  // owns the package's sounds and texts
    TournamentLook _look;
    std::optional<engine::Tracked> _download;  // when this is destroyed, no callback comes any more
};

}  // namespace tournaments
