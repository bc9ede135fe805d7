#pragma once

#include "core/storage/SavedRecord.h"
#include "dailychallenge/state/DailyRecords.h"
#include "engine/base/Date.h"
#include "engine/base/Event.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace dailychallenge {

/// A pack of daily levels that ships with the game.
struct ShippedPack {
    DailyContent Content;
    DailyFile File;
    std::string Bytes;
};

/// The packs on the disk, and which pack has the levels of which month.
///
/// A newer pack is used as soon as it is downloaded. An older one replaces it only if it is lost. Each pack
/// is saved in one deed with the record that lists it.
class DailyPacks final : public engine::Tracked {
public:
    explicit DailyPacks(core::LocalStorage& storage);

    /// The pack with this month's levels, or with those of the same month in another year. It may not be
    /// downloaded yet. None: there is no such pack.
    const DailyFile* Find(engine::Date month) const;
    bool IsHere(engine::Date month) const;
    /// The number of the month's cup. 0: there is no cup, or the catalog doesn't have this month yet.
    std::uint32_t CupOf(engine::Date month) const;
    /// A text from the month's pack. None if the pack isn't there, empty if it has no such text. The name of
    /// a day's level is the day's number, such as "8".
    std::optional<std::string> GetResourceString(engine::Date month, std::string_view name);

    engine::Event<> Changed;  // there are other months, packs or cups
    engine::Event<> Damaged;  // a pack was damaged and has been deleted

    // ---- For adding packs

    const StoredCatalog& Catalog() const { return *_catalog; }
    /// Saves the server's answer. If it has no catalog, nothing has changed on the server.
    void Accept(std::optional<DailyCatalog> catalog, std::string etag, std::uint32_t serverTime);
    /// Packs that are needed now or for an update, but aren't on the disk. Deletes damaged ones.
    std::vector<DailyFile> Missing();
    /// Saves a downloaded pack. Returns false if its checksum is wrong.
    bool Save(const DailyFile& file, std::string bytes);

    /// Whether this month's pack, which ships with the game, is newer than the saved one or replaces a
    /// missing one.
    bool Lacks(const DailyContent& shipped) const;
    void BeginWith(const DailyCatalog& shipped);
    void SaveShipped(std::vector<ShippedPack> packs);

private:
    const DailyFile* FindCached(std::uint32_t id) const;
    std::optional<std::string> ReadPack(const DailyFile& file, std::string_view reader);
    bool Put(const DailyFile& file, std::string bytes);
    void Apply(const DailyContent& content);
    void RemoveUnused();
    bool IsUsed(std::uint32_t id) const;

    core::LocalStorage& _storage;
    core::SavedRecord<StoredCatalog> _catalog;
    core::SavedRecord<PackRecord> _packs;
};

}  // namespace dailychallenge
