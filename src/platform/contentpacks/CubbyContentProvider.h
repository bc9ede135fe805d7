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
    std::string Path;                                   // below each of the networks, and in the cache
    std::uint32_t Crc = 0;                              // 0: whatever comes
    std::vector<std::string> Cdns;                      // tried in this order; the path follows directly
    std::function<void(const ContentPack&)> OnSuccess;  // none: it is only to be cached
    std::function<void()> OnFailed;
    int Priority = 0;
    float TimeOutSeconds = 0;
    std::vector<int> RetryDelays = {60, 120, 240, 300};  // seconds, each time that all networks failed
    bool CacheAvailable = true;  // off: neither take it from the cache nor put it there
};

/// Packages of pictures from content networks, kept as files. Who asks for one that is on its way shares it.
class CubbyContentProvider final : public engine::Tracked {
public:
    /// The cache lies in a folder of its own among the data of that type.
    CubbyContentProvider(VNetwork& network, core::FileDataType contentType, const std::string& subfolder);

    /// Callbacks may run inside the call.
    void RequestContent(ContentPackRequest request);
    /// The player waits: no more retries of the download under way.
    void ForceUseLastAttemptRequestContent(const std::string& path);
    /// It was of no use; the next request downloads it again.
    void InvalidateContent(const std::string& path);

private:
    struct Shared {
        ContentPackRequest First;  // its networks and checksum count for all
        std::vector<ContentPackRequest> Waiting;
        std::unique_ptr<Download> Running;
        ContentPack Pack;
    };
    using SharedPtr = std::shared_ptr<Shared>;

    bool IsCached(const std::string& path) const;
    ContentPack OpenCached(const std::string& path);
    void Start(Shared& download);
    void Finish(const Shared& download);
    void Keep(const std::string& path, const std::string& bytes);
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
