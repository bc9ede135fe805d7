#pragma once

#include "core/serializer/StoredForm.h"

#include <cstdint>
#include <map>
#include <string>
#include <vector>

namespace platform {

/// What the cache has stored about a file.
struct CachedResourceMetaV2 {
    std::string ETag;                    // identifies the version for the service; may be empty
    std::int32_t ExpirationSeconds = 0;  // after the last use; 0: never
    std::string LastAccessTimeUtc;       // in the form 03/15/2026 14:05:09
    std::uint32_t Crc = 0;               // 0: unknown
};

/// The content networks, in the order in which downloads try them.
struct CoordContentResponseModelV2 {
    std::vector<std::string> Cdns;
};

struct CoordResponseModelV2 {
    std::vector<std::string> Errors;
    bool Success = false;
    CoordContentResponseModelV2 Content;
};

/// A file to download. Its address is that of a network, a slash and the `Url`.
struct ResourceResponseModel {
    std::string ResourceId;
    std::string Etag;
    std::string Url;
    std::int32_t ExpirationTime = 0;  // seconds
    std::uint32_t Crc = 0;            // 0: unknown
};

/// The server's answer: the files that are newer than those in the request.
struct ResourcesResponseModelV2 {
    std::vector<ResourceResponseModel> Value;
};

struct ResourcesRequest {
    std::map<std::string, std::string> Resources;  // id and entity tag; the tag is empty for a missing file
};

}  // namespace platform

template <>
inline constexpr auto core::StoredForm<platform::CachedResourceMetaV2> = core::Record(
    {.Container = 1, .Class = 1},
    core::Stored(1, &platform::CachedResourceMetaV2::ETag),
    core::Stored(2, &platform::CachedResourceMetaV2::ExpirationSeconds),
    core::Stored(3, &platform::CachedResourceMetaV2::LastAccessTimeUtc),
    core::Stored(4, &platform::CachedResourceMetaV2::Crc));

template <>
inline constexpr auto core::StoredForm<platform::CoordContentResponseModelV2> = core::Record(
    {.Container = 3, .Class = 3}, core::StoredArray(1, &platform::CoordContentResponseModelV2::Cdns));

template <>
inline constexpr auto core::StoredForm<platform::CoordResponseModelV2> = core::Record(
    {.Container = 2, .Class = 2},
    core::StoredArray(1, &platform::CoordResponseModelV2::Errors),
    core::Stored(2, &platform::CoordResponseModelV2::Success),
    core::Stored(3, &platform::CoordResponseModelV2::Content));

template <>
inline constexpr auto core::StoredForm<platform::ResourceResponseModel> = core::Record({.Class = 5},
    core::Stored(1, &platform::ResourceResponseModel::ResourceId),
    core::Stored(2, &platform::ResourceResponseModel::Etag),
    core::Stored(3, &platform::ResourceResponseModel::Url),
    core::Stored(4, &platform::ResourceResponseModel::ExpirationTime),
    core::Stored(5, &platform::ResourceResponseModel::Crc));

template <>
inline constexpr auto core::StoredForm<platform::ResourcesResponseModelV2> = core::Record(
    {.Container = 4, .Class = 4}, core::StoredArray(1, &platform::ResourcesResponseModelV2::Value));

template <>
inline constexpr auto core::StoredForm<platform::ResourcesRequest> = core::Record(
    {.Container = 5, .Class = 6}, core::Stored(1, &platform::ResourcesRequest::Resources));
