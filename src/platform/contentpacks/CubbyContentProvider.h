#pragma once

#include "core/data/FileBinaryDataProvider.h"
#include "core/serializer/StoredForm.h"
#include "engine/assets/Pack.h"
#include "platform/network/Download.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace platform {

/// The cached files that were complete and had the right checksum.
struct CubbyCachedContentData {
    std::vector<std::string> CachedData;
};

using ContentPack = std::shared_ptr<const engine::Pack>;

struct ContentPackRequest {
    std::string Path;               // the same on each network and in the cache
    std::uint32_t Crc = 0;          // 0: any checksum is accepted
    std::vector<std::string> Cdns;  // asked one after the other; the path is added directly to each
    std::function<void(const ContentPack&)> OnSuccess;  // empty: the file is only cached
    std::function<void()> OnFailed;
    // Called when the downloaded file is in the cache; not if it was there before.
    std::function<void()> OnCached;
    int Priority = 0;
    float TimeOutSeconds = 0;
    std::vector<int> RetryDelays = {60, 120, 240, 300};  // seconds between the attempts of each network
    bool CacheAvailable = true;                          // false: the cache is neither read nor written
    bool InternetCheck = true;  // false: asks every network once, without checking the connection first
};

/// Downloads packages of pictures from content networks and keeps them as files. Several requests for the
/// same package share one download.
class CubbyContentProvider final : public engine::Tracked {
public:
    /// `contentType` chooses one of the game's folders. The cache is in its `subfolder`.
    CubbyContentProvider(VNetwork& network, core::FileDataType contentType, const std::string& subfolder);

    /// Gets a package from the cache or from a network. Its callbacks may be called before this function
    /// returns.
    void RequestContent(ContentPackRequest request);
    /// Whether a package is in the cache. Doesn't open it.
    bool ContentCached(const std::string& path) const;
    /// Call this when the player waits for a package: its present network and those that follow then have one
    /// more attempt each.
    void ForceUseLastAttemptRequestContent(const std::string& path);
    /// Deletes a file that can't be used. The next request downloads it again.
    void InvalidateContent(const std::string& path);

private:
    struct Shared {
        ContentPackRequest First;  // the first request, whose networks and checksum are used
        std::vector<ContentPackRequest> Waiting;
        std::size_t Network = 0;  // the one that is being asked
        std::unique_ptr<Download> Running = nullptr;
        ContentPack Pack = nullptr;
    };
    using SharedPtr = std::shared_ptr<Shared>;

    bool IsCached(const std::string& path) const;
    ContentPack OpenCached(const std::string& path);
    void Start(Shared& download);
    void Finish(const Shared& download);
    void Keep(const Shared& download, const std::string& bytes);
    void SaveRecord() const;

    VNetwork& _network;
    core::FileBinaryDataProvider _files;
    CubbyCachedContentData _cached;
    std::vector<SharedPtr> _downloads;
};

}  // namespace platform

template <>
inline constexpr auto core::StoredForm<platform::CubbyCachedContentData> = core::Record(
    {.Container = 1, .Class = 1, .ReportsFaults = true},
    core::StoredArray(1, &platform::CubbyCachedContentData::CachedData));
