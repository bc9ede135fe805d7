#pragma once

#include "core/serializer/StoredForm.h"
#include "events/core/config/MasterConfig.h"

#include <cstdint>
#include <string>
#include <vector>

namespace events {

/// The addresses from which packages are downloaded, the preferred one first.
struct CdnContent {
    std::vector<std::string> Api;
};
struct CdnResponse {
    bool Success = false;
    CdnContent Content;
    std::vector<std::string> Errors;
};

/// A package on the disk.
struct CachedPackageMeta {
    core::StoredEnum<EventPackageType> PackageType = EventPackageType::Banner;
    std::uint32_t PackageId = 0;
    std::uint32_t PackageVersion = 0;

    bool operator==(const CachedPackageMeta&) const = default;
};

/// The content of the file "packages": which packages are on the disk.
struct PackagesCachingControllerData {
    std::vector<CachedPackageMeta> Registry;  // packages in use: one version of each
    std::vector<CachedPackageMeta> ToUpdate;  // updates, to be installed at the next start
};

}  // namespace events

template <>
inline constexpr auto core::StoredForm<events::CdnContent> = core::Record(
    {.Class = 2}, core::StoredArray(1, &events::CdnContent::Api));
template <>
inline constexpr auto core::StoredForm<events::CdnResponse> = core::Record({.Container = 2, .Class = 1},
    core::Stored(1, &events::CdnResponse::Success),
    core::Stored(2, &events::CdnResponse::Content),
    core::StoredArray(3, &events::CdnResponse::Errors));
template <>
inline constexpr auto core::StoredForm<events::CachedPackageMeta> = core::Record({.Class = 2},
    core::Stored(1, &events::CachedPackageMeta::PackageType),
    core::Stored(2, &events::CachedPackageMeta::PackageId),
    core::Stored(3, &events::CachedPackageMeta::PackageVersion));
template <>
inline constexpr auto core::StoredForm<events::PackagesCachingControllerData> = core::Record(
    {.Container = 10, .Class = 1},
    core::Stored(1, &events::PackagesCachingControllerData::Registry),
    core::Stored(2, &events::PackagesCachingControllerData::ToUpdate));
