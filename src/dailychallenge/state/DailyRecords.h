#pragma once

#include "core/serializer/StoredForm.h"

#include <cstdint>
#include <map>
#include <string>
#include <vector>

namespace dailychallenge {

// What the module stores, and what the content service sends. A month is known by the seconds from the start
// of 1970 to its first day, on the player's own clock: see MonthKey.

using MonthKey = std::uint32_t;

// ---- The file ModuleData: how far the player is

struct MonthProgress {
    MonthKey Key = 0;
    bool IsAwardReceived = false;
    bool IsCompletedMonth = false;  // set once, never taken back
    std::vector<float> Days;        // 0 to 1, day 1 first
};

struct DailyModuleData {
    std::uint32_t InstallDate = 0;
    std::uint32_t FirstMonthDate = 0;
    bool IsTutorialShown = false;
    std::map<MonthKey, MonthProgress> Months;
    std::string Version;          // of an older game, which wrote it
    bool IsMigrateTo330 = false;  // the single files of older games have been taken over
};

// ---- The catalog: which pack has the levels of which month

/// One month.
struct DailyContent {
    MonthKey Date = 0;
    std::uint32_t FileId = 0;
    std::uint32_t AwardId = 0;    // the month's cup; 0: none
    std::uint32_t UpdatedAt = 0;  // the larger, the newer
};

/// One pack. It lies in the module's folder under its number.
struct DailyFile {
    std::uint32_t FileId = 0;
    std::string Url;  // below each content network's address
    std::uint32_t Crc = 0;
    std::uint32_t UpdatedAt = 0;
};

struct DailyCatalog {
    std::vector<DailyContent> Content;
    std::vector<DailyFile> Files;
    std::vector<std::string> Cdn;
    /// A month without levels of its own may play those of the same month in another year.
    bool IsRepeatable = false;

    const DailyFile* FindFile(std::uint32_t id) const;
};

/// The file ResourcesManagerData: the catalog that came last.
struct StoredCatalog {
    DailyCatalog Response;
    std::uint32_t ServerTime = 0;  // 0: no answer yet
    std::string ResponseEtag;
};

/// The file CacheManagerData: what is in force, and which packs are there.
struct PackRecord {
    std::map<std::uint32_t, DailyFile> CachedFiles;
    std::map<MonthKey, DailyContent> CachedContent;
    std::map<MonthKey, DailyContent> CachedContentToUpdate;  // newer, waiting for their packs
};

}  // namespace dailychallenge

template <>
inline constexpr auto core::StoredForm<dailychallenge::MonthProgress> = core::Record({.Class = 3},
    core::Stored(1, &dailychallenge::MonthProgress::Key),
    core::Stored(2, &dailychallenge::MonthProgress::IsAwardReceived),
    core::Stored(3, &dailychallenge::MonthProgress::IsCompletedMonth),
    core::StoredArray(4, &dailychallenge::MonthProgress::Days));

template <>
inline constexpr auto core::StoredForm<dailychallenge::DailyModuleData> = core::Record(
    {.Container = 1, .Class = 2},
    core::Stored(1, &dailychallenge::DailyModuleData::InstallDate),
    core::Stored(2, &dailychallenge::DailyModuleData::FirstMonthDate),
    core::Stored(3, &dailychallenge::DailyModuleData::IsTutorialShown),
    core::Stored(4, &dailychallenge::DailyModuleData::Months),
    core::Stored(5, &dailychallenge::DailyModuleData::Version),
    core::Stored(6, &dailychallenge::DailyModuleData::IsMigrateTo330));

template <>
inline constexpr auto core::StoredForm<dailychallenge::DailyContent> = core::Record({.Class = 102},
    core::Stored(1, &dailychallenge::DailyContent::Date),
    core::Stored(2, &dailychallenge::DailyContent::FileId),
    core::Stored(3, &dailychallenge::DailyContent::AwardId),
    core::Stored(4, &dailychallenge::DailyContent::UpdatedAt));

template <>
inline constexpr auto core::StoredForm<dailychallenge::DailyFile> = core::Record({.Class = 103},
    core::Stored(1, &dailychallenge::DailyFile::FileId),
    core::Stored(2, &dailychallenge::DailyFile::Url),
    core::Stored(3, &dailychallenge::DailyFile::Crc),
    core::Stored(4, &dailychallenge::DailyFile::UpdatedAt));

template <>
inline constexpr auto core::StoredForm<dailychallenge::DailyCatalog> = core::Record(
    {.Container = 100, .Class = 101},
    core::StoredArray(1, &dailychallenge::DailyCatalog::Content),
    core::StoredArray(2, &dailychallenge::DailyCatalog::Files),
    core::StoredArray(3, &dailychallenge::DailyCatalog::Cdn),
    core::Stored(4, &dailychallenge::DailyCatalog::IsRepeatable));

template <>
inline constexpr auto core::StoredForm<dailychallenge::StoredCatalog> = core::Record(
    {.Container = 4, .Class = 5},
    core::Stored(1, &dailychallenge::StoredCatalog::Response),
    core::Stored(2, &dailychallenge::StoredCatalog::ServerTime),
    core::Stored(3, &dailychallenge::StoredCatalog::ResponseEtag));

template <>
inline constexpr auto core::StoredForm<dailychallenge::PackRecord> = core::Record(
    {.Container = 6, .Class = 7},
    core::Stored(1, &dailychallenge::PackRecord::CachedFiles),
    core::Stored(3, &dailychallenge::PackRecord::CachedContent),
    core::Stored(4, &dailychallenge::PackRecord::CachedContentToUpdate));
