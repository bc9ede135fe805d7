#include "platform/delivery/CacheMigration.h"

#include "core/serializer/Records.h"
#include "engine/data/Json.h"
#include "platform/delivery/WharfAnalytics.h"
#include "platform/delivery/WharfRecords.h"

#include <strings.h>

namespace platform {

namespace {

using engine::Files;
using engine::Json;
using engine::Path;

void Report(const std::string& object, const std::string& message) {
    ReportWharfFault(HandledExceptionReason::migration_exeption, object, message);
}

template <class T>
void Replace(const Path& file, const T& record) {
    const auto bytes = core::WriteRecord(record);
    const auto written = bytes ? Files().Write(file, *bytes) : engine::Result<void>(bytes.Fault());
    if (!written) Report(file.stem().string(), written.Fault());
}

/// A member of a JSON object. Older versions of the game wrote the names of members in lower or upper case.
Json Member(const Json& object, const char* name) {
    for (const auto& [key, value] : object.Members()) {
        if (strcasecmp(key.c_str(), name) == 0) return value;
    }
    return {};
}

void MigrateMeta(const Path& file) {
    const std::string text = Files().Read(file).ValueOr("");
    if (core::ReadRecord<CachedResourceMetaV2>(text)) return;  // converted before the game was killed
    const auto old = Json::Parse(text);
    if (!old || !old->IsObject()) {
        Report(file.stem().string(), "Incorrect meta: " + file.string() + ". Meta: " + text);
        (void)Files().Remove(file);
        return;
    }
    CachedResourceMetaV2 meta;
    meta.ETag = Member(*old, "ETag").Text();
    meta.ExpirationSeconds = static_cast<std::int32_t>(Member(*old, "ExpirationSeconds").Whole());
    meta.LastAccessTimeUtc = Member(*old, "LastAccessTimeUtc").Text();
    Replace(file, meta);
}

void MigrateCdns(const Path& file) {
    const Json old = Json::Parse(Files().Read(file).ValueOr("")).ValueOr({});
    CoordContentResponseModelV2 cdns;
    const Json cdnList = Member(old, "cdn");
    for (const Json& cdn : cdnList.Items()) cdns.Cdns.push_back(cdn.Text());
    if (cdns.Cdns.empty()) return Report("coord", "incorrect coord");
    Replace(file, cdns);
}

}  // namespace

void MigrateCacheToRecords(const Path& folder) {
    const Path marker = folder / "migrated_to_binary.vbm";
    if (Files().Exists(marker)) return;
    std::error_code fault;
    std::vector<Path> files;
    for (std::filesystem::recursive_directory_iterator at(folder, fault), end; !fault && at != end;
         at.increment(fault)) {
        if (at->path().extension() == ".vbm") files.push_back(at->path());
    }
    for (const Path& file : files) MigrateMeta(file);
    if (Files().Exists(folder / "coord")) MigrateCdns(folder / "coord");
    if (const auto written = Files().Write(marker, ""); !written) {
        Report("migrated_to_binary", written.Fault());
    }
}

}  // namespace platform
