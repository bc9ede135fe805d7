#pragma once

#include "engine/base/Ref.h"
#include "engine/data/Files.h"
#include "platform/delivery/WharfRecords.h"

#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace platform {

/// Keeps downloaded resources as files. Beside each is a small file with its version and checksum. All work
/// on the files of one resource is done in the order of the calls. A file is always replaced as a whole, so
/// that nobody reads half of it.
class CacheController final : public engine::Tracked {
public:
    CacheController();  // takes over the cache of older versions of the game, and deletes expired files

    bool IsResourceCached(const std::string& resourceId) const { return FindPath(resourceId).has_value(); }
    std::optional<engine::Path> FindPath(const std::string& resourceId) const;
    std::optional<CachedResourceMetaV2> GetCachedResourceMeta(const std::string& resourceId) const;

    /// Reads the bytes of a cached file. If the file is missing or damaged, `done` gets none, and what is
    /// left of the file is deleted.
    void Read(const std::string& resourceId, std::function<void(std::optional<std::string>)> done);
    void CacheResource(const std::string& resourceId,
        std::string bytes,
        CachedResourceMetaV2 meta,
        std::function<void(bool)> done);
    /// Lets a cached file never expire, because the service has confirmed that it is current.
    void KeepForever(const std::string& resourceId);
    void ClearCachedResource(const std::string& resourceId);

    void CacheCdns(const CoordContentResponseModelV2& cdns) const;
    std::vector<std::string> GetCachedCdns() const;

    static std::string AccessTimeNow();

private:
    std::optional<engine::Path> PathOf(const std::string& resourceId) const;
    void ClearExpired();

    engine::Path _folder;
};

}  // namespace platform
