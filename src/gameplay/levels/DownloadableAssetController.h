#pragma once

#include "engine/base/Event.h"
#include "engine/data/Files.h"
#include "gameplay/levels/IRemoteFiles.h"
#include "gameplay/levels/PackValidityData.h"

#include <functional>
#include <string>

namespace gameplay {

/// Keeps a data file up to date that ships with the game and may be renewed from a server. The game reads its
/// own copy, whose place the shipped or the downloaded one takes whenever it is newer, or the copy is
/// damaged. Files are read, checked and replaced on a worker, one after another.
class DownloadableAssetController final : public engine::Tracked {
public:
    using ValidityCheck = PackValidityData (*)(std::string_view file);

    /// `name` is the file's path among the shipped assets. Without a resource id, or remote files, no server
    /// is asked.
    DownloadableAssetController(
        std::string name, std::string resourceId, IRemoteFiles* remote, ValidityCheck check);

    /// Load this file now. True: it has just been exchanged. Raised several times in a row.
    engine::Event<bool, engine::Path> AssetUpdated;
    /// A download has taken the place of the file: its resource id.
    engine::Event<std::string> AssetDownloadedAndCopied;

    /// Looks at all copies, then asks the server. Does nothing while that is going on.
    void ConfigureAsset();
    void CheckAssetForUpdates();

private:
    struct Offer {
        bool IsValid = false;
        bool IsTaken = false;
        std::string Fault;  // of the disk
    };
    static Offer TakeIfBetter(const engine::Path& offered, const engine::Path& local, ValidityCheck check);
    template <class T>
    void OnWorker(std::function<T()> work, std::function<void(T)> next);

    void LookAtLocal();
    void LookAtShipped();
    void LookAtDownloaded(const engine::Path& copy);
    void Report(bool isUpdated) { AssetUpdated.Raise(isUpdated, _localAssetPath); }

    const std::string _name;
    const std::string _resourceId;
    IRemoteFiles* const _remote;
    const ValidityCheck _checkAssetValidity;
    const engine::Path _localAssetPath;
    bool _isConfiguring = false;
    bool _isDownloading = false;
};

}  // namespace gameplay
