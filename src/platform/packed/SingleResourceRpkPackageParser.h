#pragma once

#include "engine/data/Files.h"
#include "platform/packed/RpkPackageParsers.h"

namespace platform {

/// Takes one resource out of a package and tells exactly why when it can't. Keeps nothing, reads no more than
/// it must. For any thread.
class OptimizedSingleResourceRpkPackageParser {
public:
    static engine::Result<std::string, RpkFailMessage> TryGetBytes(
        const engine::Path& package, const RpkKey& resource);
    /// From where the stream stands.
    static engine::Result<std::string, RpkFailMessage> TryGetBytes(
        std::istream* package, const RpkKey& resource);
    static engine::Result<std::string, RpkFailMessage> TryGetBytesOf(
        std::string data, const RpkKey& resource);
};

/// Opens a package for one resource. A sound package without it is no failure: there are no bytes then.
class SingleResourceRpkPackageParser {
public:
    bool Initialize(const engine::Path& package, const RpkKey& resource) { return Take(package, resource); }
    bool Initialize(std::string data, const RpkKey& resource) { return Take(std::move(data), resource); }
    const std::optional<std::string>& TryGetResourceBytes() const { return _resourceData; }

private:
    template <class Source>
    bool Take(Source source, const RpkKey& resource);

    std::optional<std::string> _resourceData;
};

}  // namespace platform
