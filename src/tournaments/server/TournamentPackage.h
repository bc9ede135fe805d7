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

/// What one tournament looks like: the package with its texts, colors and pictures, from the service that
/// delivers resources. The file "cached_resources" names those that were fetched; a new version of the game
/// fetches them anew.
class TournamentPackage final : public engine::Tracked {
public:
    /// With a type, a package without such a banner is of no use.
    explicit TournamentPackage(core::LocalStorage& storage, std::string bannerType = {});

    enum class State {
        None,
        Ready,
        Missing,  // it couldn't be had; it may come yet
        Broken,   // it has come and is of no use
    };
    State Now() const { return _state; }

    /// Calls back once it is known what can be had: now, if that package is there. When a missing one comes
    /// after all, it calls back again. Another package takes the place of this one.
    void Use(const std::string& resourceId, const std::string& tournament, std::function<void()> done);
    /// Nothing of it is shown any more, and it won't be needed again.
    void Drop();

    /// Once it is ready.
    const TournamentLook& Look() const { return _look; }

    struct Opened {
        std::unique_ptr<services::FeaturePackage> Files;
        TournamentLook Look;
        std::vector<std::string> LeftOut;  // why the tournament goes without something that it may have
    };
    /// What the game makes of a package: the content check reads them so, too.
    static engine::Result<Opened> Read(
        const std::string& name, const std::string& bytes, const std::string& bannerType);
    /// All that it may have.
    static std::span<const services::PackageEntry> Entries();

private:
    void Open(const std::string& bytes);
    void Forget(const std::string& resourceId);

    core::SavedRecord<CachedResourcesData> _fetched;
    const std::string _bannerType;
    std::string _resourceId, _tournament;
    std::function<void()> _done;
    State _state = State::None;
    std::unique_ptr<services::FeaturePackage> _package;  // its sounds and texts live as long
    TournamentLook _look;
    std::optional<engine::Tracked> _download;  // its end is the end of all callbacks
};

}  // namespace tournaments
