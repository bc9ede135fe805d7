#include "platform/delivery/CacheController.h"

#include "core/data/Crc32Algorithm.h"
#include "core/serializer/Records.h"
#include "engine/base/Clock.h"
#include "engine/data/Paths.h"
#include "engine/run/Tasks.h"
#include "platform/delivery/CacheMigration.h"
#include "platform/delivery/WharfAnalytics.h"

namespace platform {

namespace {

using engine::Date;
using engine::Files;
using engine::Path;

constexpr auto MetaEnding = ".vbm";
constexpr auto CdnsFile = "coord";

Path MetaOf(Path file) {
    return file += MetaEnding;
}

std::optional<CachedResourceMetaV2> ReadMeta(const Path& file) {
    const auto bytes = Files().Read(MetaOf(file));
    if (!bytes) return std::nullopt;
    auto meta = core::ReadRecord<CachedResourceMetaV2>(*bytes);
    return meta ? std::optional(std::move(*meta)) : std::nullopt;
}

bool Write(const Path& file, std::string_view bytes, const std::string& object) {
    const auto written = Files().WriteSpare(file, bytes);
    if (!written) ReportWharfFault(HandledExceptionReason::write_exception, object, written.Fault());
    return written.Ok();
}

bool WriteMeta(const Path& file, const CachedResourceMetaV2& meta) {
    const auto bytes = core::WriteRecord(meta);
    if (!bytes)
        ReportWharfFault(HandledExceptionReason::write_exception, file.filename().string(), bytes.Fault());
    return bytes && Write(MetaOf(file), *bytes, MetaOf(file).filename().string());
}

void Delete(const Path& file) {
    for (const Path& gone : {MetaOf(file), file}) {
        if (const auto removed = Files().Remove(gone); !removed) {
            ReportWharfFault(HandledExceptionReason::delete_exception, gone.string(), removed.Fault());
        }
    }
}

/// Runs all work on the files of one resource, one task after another.
auto JobsOf(const Path& file) {
    return engine::Tasks().Queue(file.string());
}

/// Reads a time such as "03/15/2026 14:05:09".
std::optional<Date> ParseAccessTime(const std::string& text) {
    if (text.size() != 19) return std::nullopt;
    return Date::Parse(
        text.substr(6, 4) + "-" + text.substr(0, 2) + "-" + text.substr(3, 2) + "T" + text.substr(11));
}

}  // namespace

CacheController::CacheController() : _folder(engine::Paths().Persistent / "wharf_cache") {
    MigrateCacheToRecords(_folder);
    ClearExpired();
}

std::string CacheController::AccessTimeNow() {
    return engine::Clock().UtcNow().Format("MM/dd/yyyy HH:mm:ss");
}

std::optional<Path> CacheController::PathOf(const std::string& resourceId) const {
    const auto path = engine::FileStore::Inside(_folder, resourceId);
    const char* fault = nullptr;
    if (resourceId.empty()) {
        fault = "Validate resource id failed - resourceId is null or empty";
    } else if (resourceId.ends_with(MetaEnding)) {
        fault = "Resource can't have format .vbm";
    } else if (!path) {
        fault = "Resource id leaves the cache's folder";
    } else if (path->lexically_normal() == (_folder / CdnsFile).lexically_normal()) {
        fault = "Resource id cant be equal to coords filename: coord";
    }
    if (!fault) return path;
    ReportWharfFault(HandledExceptionReason::invalid_value, resourceId, fault);
    return std::nullopt;
}

std::optional<Path> CacheController::FindPath(const std::string& resourceId) const {
    const auto path = PathOf(resourceId);
    std::error_code fault;
    return path && std::filesystem::is_regular_file(*path, fault) ? path : std::nullopt;
}

std::optional<CachedResourceMetaV2> CacheController::GetCachedResourceMeta(
    const std::string& resourceId) const {
    const auto path = FindPath(resourceId);
    return path ? ReadMeta(*path) : std::nullopt;
}

void CacheController::Read(
    const std::string& resourceId, std::function<void(std::optional<std::string>)> done) {
    const auto path = FindPath(resourceId);
    if (!path) return done(std::nullopt);
    JobsOf(*path)
        .Run([path = *path, resourceId, now = AccessTimeNow()]() -> std::optional<std::string> {
            auto bytes = Files().Read(path);
            // The makers know a failed read by this reason, too.
            if (!bytes) ReportWharfFault(HandledExceptionReason::write_exception, resourceId, bytes.Fault());
            auto meta = ReadMeta(path);
            const bool isWhole =
                bytes && meta && (meta->Crc == 0 || meta->Crc == core::Crc32Algorithm::Compute(*bytes));
            if (!isWhole) {
                Delete(path);  // the next request downloads it again
                return std::nullopt;
            }
            meta->LastAccessTimeUtc = now;
            WriteMeta(path, *meta);
            return std::move(*bytes);
        })
        .Then(*this, std::move(done));
}

void CacheController::CacheResource(const std::string& resourceId,
    std::string bytes,
    CachedResourceMetaV2 meta,
    std::function<void(bool)> done) {
    const auto path = PathOf(resourceId);
    if (!path) return done(false);
    JobsOf(*path)
        .Run([path = *path, resourceId, bytes = std::move(bytes), meta = std::move(meta)] {
            const auto state = Files().Exists(path) ? ResourceState::updated : ResourceState::downloaded;
            const bool isWritten = Write(path, bytes, resourceId);
            const bool isKept = isWritten && WriteMeta(path, meta);
            // If the disk is full, an older version stays.
            if (isWritten && !isKept) Delete(path);
            SendResourceState(resourceId, isKept ? state : ResourceState::deleted_cache_failed);
            return isKept;
        })
        .Then(*this, std::move(done));
}

void CacheController::KeepForever(const std::string& resourceId) {
    const auto path = FindPath(resourceId);
    if (!path) return;
    JobsOf(*path).Run([path = *path] {
        auto meta = ReadMeta(path);
        if (!meta || meta->ExpirationSeconds == 0) return;
        meta->ExpirationSeconds = 0;
        WriteMeta(path, *meta);
    });
}

void CacheController::ClearCachedResource(const std::string& resourceId) {
    const auto path = PathOf(resourceId);
    if (!path) return;
    // The deletion must end before this function does. Otherwise the caller could request the resource in its
    // next line and get the old file.
    JobsOf(*path).Run([path = *path] { Delete(path); }).Wait();
    SendResourceState(resourceId, ResourceState::invalidated);
}

void CacheController::ClearExpired() {
    const Date now = engine::Clock().UtcNow();
    for (std::string name : Files().List(_folder)) {
        if (!name.ends_with(MetaEnding)) continue;
        name.resize(name.size() - std::string_view(MetaEnding).size());
        JobsOf(_folder / name).Run([path = _folder / name, name, now] {
            const auto meta = ReadMeta(path);
            if (!meta) return;
            if (!Files().Exists(path)) return Delete(path);  // only the record of a missing file is left
            if (meta->ExpirationSeconds <= 0) return;
            const auto accessed = ParseAccessTime(meta->LastAccessTimeUtc);
            if (!accessed || (now - *accessed).TotalSeconds() < meta->ExpirationSeconds) return;
            Delete(path);
            SendResourceState(name, ResourceState::deleted_expired);
        });
    }
}

void CacheController::CacheCdns(const CoordContentResponseModelV2& cdns) const {
    auto bytes = core::WriteRecord(cdns);
    if (!bytes) return;
    const Path file = _folder / CdnsFile;
    JobsOf(file).Run([file, bytes = std::move(*bytes)] { Write(file, bytes, file.string()); });
}

std::vector<std::string> CacheController::GetCachedCdns() const {
    const Path file = _folder / CdnsFile;
    if (!Files().Exists(file)) return {};
    const auto bytes = Files().Read(file);
    if (!bytes) {
        ReportWharfFault(HandledExceptionReason::no_file, file.string(), bytes.Fault());
        return {};
    }
    auto cdns = core::ReadRecord<CoordContentResponseModelV2>(*bytes);
    if (cdns) return std::move(cdns->Cdns);
    ReportWharfFault(HandledExceptionReason::parse_error, CdnsFile, cdns.Fault().Reason);
    (void)Files().Remove(file);
    return {};
}

}  // namespace platform
