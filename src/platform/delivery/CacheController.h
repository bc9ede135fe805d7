#pragma once

#include "engine/base/Ref.h"
#include "engine/data/Files.h"
#include "platform/delivery/WharfRecords.h"

#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace platform {

/// Downloaded resources as files, each with a small file beside it that holds its version and checksum.
/// Whatever touches the files of one resource happens in the order in which it was asked for, and a file is
/// only ever replaced whole: nobody sees half of it, and a new one isn't mistaken for a damaged one.
class CacheController final : public engine::Tracked {
public:
    CacheController();  // takes over what older games left, and deletes what has expired

    bool IsResourceCached(const std::string& resourceId) const { return FindPath(resourceId).has_value(); }
    std::optional<engine::Path> FindPath(const std::string& resourceId) const;
    std::optional<CachedResourceMetaV2> GetCachedResourceMeta(const std::string& resourceId) const;

    /// The bytes, or none when they are missing or damaged; then the files are gone, too.
    void Read(const std::string& resourceId, std::function<void(std::optional<std::string>)> done);
    void CacheResource(const std::string& resourceId,
        std::string bytes,
        CachedResourceMetaV2 meta,
        std::function<void(bool)> done);
    /// The service confirmed that the file is current.
    void KeepForever(const std::string& resourceId);
    void ClearCachedResource(const std::string& resourceId);
    void ClearAll();

    void CacheCdns(const CoordContentResponseModelV2& cdns) const;
    std::vector<std::string> GetCachedCdns() const;

    static std::string AccessTimeNow();

private:
    std::optional<engine::Path> PathOf(const std::string& resourceId) const;
    void ClearExpired();

    engine::Path _folder;
};

}  // namespace platform
