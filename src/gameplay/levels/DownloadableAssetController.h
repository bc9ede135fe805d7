#pragma once

#include "engine/base/Event.h"
#include "engine/data/Files.h"
#include "gameplay/levels/IRemoteFiles.h"
#include "gameplay/levels/LevelFiles.h"

#include <array>
#include <functional>
#include <span>
#include <string>
#include <string_view>

namespace gameplay {

/// Keeps a data file up to date that ships with the game and may be renewed from a server. The shipped file
/// is read where it lies, so the game needs no room to start; a newer one from the server is kept beside the
/// player's data. Of the two the newer sound one is used. Files are read, checked and replaced on a worker,
/// one after another.
class DownloadableAssetController final : public engine::Tracked {
public:
    /// Whether the file could be played with one of its partner's `others`, and which version it has.
    using ValidityCheck = PackValidityData (*)(std::string_view file, std::span<const engine::Path> others);

    /// `name` is the file's path among the shipped assets, `partner` keeps the one it is used with. Without a
    /// resource id, or remote files, no server is asked.
    DownloadableAssetController(std::string name,
        DownloadableAssetController& partner,
        std::string resourceId,
        IRemoteFiles* remote,
        ValidityCheck check);

    /// Load this file now: the first one, even if none is sound, and each newer one.
    engine::Event<engine::Path> AssetUpdated;
    /// A download is in use from now on: its resource id.
    engine::Event<std::string> AssetDownloadedAndCopied;

    /// Looks at both copies, then asks the server. Does nothing while that is going on.
    void ConfigureAsset();
    void CheckAssetForUpdates();

    /// None until both copies were looked at.
    const engine::Path& Used() const { return _used; }
    const engine::Path& Shipped() const { return _places[0]; }

private:
    using Places = std::array<engine::Path, 2>;  // the shipped copy and the downloaded one
    struct Choice {
        engine::Path File;
        core::Version Version{0, 0, 0};
        bool IsShippedValid = false;
    };
    struct Offer {
        bool IsMissing = false;
        bool IsWhole = false;
        bool IsTaken = false;
        core::Version Version{0, 0, 0};
        std::string Fault = {};  // of the disk
    };
    static Places PlacesOf(const std::string& name);
    static Choice Choose(const Places& places, const Places& partner, ValidityCheck check);
    template <class T>
    void OnWorker(std::function<T()> work, std::function<void(T)> next);
    /// Takes the server's copy if it is newer and goes with a copy of its partner. A whole new set comes as
    /// two files that only go with each other: the first one waits for the second.
    void LookAtOffered();

    const std::string _name;
    const std::string _resourceId;
    IRemoteFiles* const _remote;
    const ValidityCheck _checkAssetValidity;
    const Places _places;
    DownloadableAssetController& _partner;
    engine::Path _used;
    core::Version _version{0, 0, 0};  // of the file in use
    engine::Path _offered;            // the server's copy; none while it is asked for
    bool _isConfiguring = false;
    bool _isDownloading = false;
};

}  // namespace gameplay
