#pragma once

#include "core/serializer/StoredForm.h"

#include <cstdint>
#include <map>
#include <string>
#include <vector>

namespace dailychallenge {

// The records that this module stores, and those of the content service. The key of a month is the time from
// the start of 1970 to its first day, in seconds on the player's own clock: see MonthKey.

using MonthKey = std::uint32_t;

// ---- The file ModuleData: the player's progress

struct MonthProgress {
    MonthKey Key = 0;
    bool IsAwardReceived = false;
    bool IsCompletedMonth = false;  // never changes back to false
    std::vector<float> Days;        // the progress of each day from 0 to 1, day 1 first
};

struct DailyModuleData {
    std::uint32_t InstallDate = 0;
    std::uint32_t FirstMonthDate = 0;
    bool IsTutorialShown = false;
    std::map<MonthKey, MonthProgress> Months;
    std::string Version;          // of the older game that wrote the file
    bool IsMigrateTo330 = false;  // the files of older games were taken over
};

// ---- The catalog: which pack has the levels of which month

/// A month of the calendar, with the pack that has its levels.
struct DailyContent {
    MonthKey Date = 0;
    std::uint32_t FileId = 0;
    std::uint32_t AwardId = 0;    // the month's cup; 0: none
    std::uint32_t UpdatedAt = 0;  // a larger number is newer
};

/// A pack of daily levels. Its file name is its number.
struct DailyFile {
    std::uint32_t FileId = 0;
    std::string Url;  // the pack's path below the address of a content network
    std::uint32_t Crc = 0;
    std::uint32_t UpdatedAt = 0;
};

struct DailyCatalog {
    std::vector<DailyContent> Content;
    std::vector<DailyFile> Files;
    std::vector<std::string> Cdn;
    /// A month without its own levels may use those of the same month in another year.
    bool IsRepeatable = false;

    const DailyFile* FindFile(std::uint32_t id) const;
};

/// The file ResourcesManagerData: the last catalog from the service.
struct StoredCatalog {
    DailyCatalog Response;
    std::uint32_t ServerTime = 0;  // 0: the service hasn't answered yet
    std::string ResponseEtag;
};

/// The file CacheManagerData: the packs on the disk, and the months that use them.
struct PackRecord {
    std::map<std::uint32_t, DailyFile> CachedFiles;
    std::map<MonthKey, DailyContent> CachedContent;
    std::map<MonthKey, DailyContent> CachedContentToUpdate;  // newer months, until their packs are downloaded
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
