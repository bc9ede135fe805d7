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
/// is read where it is, so the game needs no free space to start. A newer file from the server is kept beside
/// the player's data. The newer one of the two is used, or the older one if the newer one is damaged. Files
/// are read, checked and replaced on a worker, one after another.
class DownloadableAssetController final : public engine::Tracked {
public:
    /// A function that checks whether a data file can be used together with one of the files `others`. It
    /// also returns the data file's version.
    using ValidityCheck = PackValidityData (*)(std::string_view file, std::span<const engine::Path> others);

    /// `name` is the file's path among the shipped assets. `partner` keeps the file that this one is used
    /// with. No server is asked if there is no resource id, or if `remote` is null.
    DownloadableAssetController(std::string name,
        DownloadableAssetController& partner,
        std::string resourceId,
        IRemoteFiles* remote,
        ValidityCheck check);

    /// Raised with the path of the data file that the game must load now: once at the start, even if all
    /// copies are damaged, then for each newer copy.
    engine::Event<engine::Path> AssetUpdated;
    /// Raised when a downloaded file is used from now on, with its resource id.
    engine::Event<std::string> AssetDownloadedAndCopied;

    /// Checks the shipped and the downloaded copy of the file, then asks the server for a newer one. Does
    /// nothing if an earlier call is still at work.
    void ConfigureAsset();
    void CheckAssetForUpdates();

    /// The path of the copy that the game uses; empty until the shipped and the downloaded copy are checked.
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
        std::string Fault = {};  // the disk's fault, if the file couldn't be read or written
    };
    static Places PlacesOf(const std::string& name);
    static Choice Choose(const Places& places, const Places& partner, ValidityCheck check);
    template <class T>
    void OnWorker(std::function<T()> work, std::function<void(T)> next);
    /// Takes the server's copy if it is newer and fits a copy of the other level file. New versions of the
    /// two files may only fit each other: then the first one waits for the second.
    void LookAtOffered();

    const std::string _name;
    const std::string _resourceId;
    IRemoteFiles* const _remote;
    const ValidityCheck _checkAssetValidity;
    const Places _places;
    DownloadableAssetController& _partner;
    engine::Path _used;
    core::Version _version{0, 0, 0};  // the version of the file in use
    engine::Path _offered;            // the path of the server's copy; empty while the server is asked for it
    bool _isConfiguring = false;
    bool _isDownloading = false;
};

}  // namespace gameplay
