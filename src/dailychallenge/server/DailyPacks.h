#pragma once

#include "core/storage/SavedRecord.h"
#include "dailychallenge/state/DailyRecords.h"
#include "engine/base/Date.h"
#include "engine/base/Event.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace dailychallenge {

/// One that comes with the game.
struct ShippedPack {
    DailyContent Content;
    DailyFile File;
    std::string Bytes;
};

/// Which pack has the levels of which month, and the packs that are here.
///
/// A newer edition of a month comes into force once its pack is here, an older one never takes the place of a
/// newer. Each pack is written in one deed with the record that names it.
class DailyPacks final : public engine::Tracked {
public:
    explicit DailyPacks(core::LocalStorage& storage);

    /// The pack that this month is played from: its own, or that of the same month in another year. It may
    /// still have to be fetched. None: nobody knows one.
    const DailyFile* Find(engine::Date month) const;
    bool IsHere(engine::Date month) const;
    /// The number of the month's cup; 0: it has none.
    std::uint32_t CupOf(engine::Date month) const;
    /// The text of one day. None without the pack, an empty one when the pack lacks the day.
    std::optional<std::string> ReadDay(engine::Date day);

    engine::Event<> Changed;  // which months there are, their packs or their cups
    engine::Event<> Damaged;  // a pack could not be read and is gone

    // ---- For those who bring them

    const StoredCatalog& Catalog() const { return *_catalog; }
    /// The server's answer. Without a catalog nothing has changed there.
    void Accept(std::optional<DailyCatalog> catalog, std::string etag, std::uint32_t serverTime);
    /// The packs that months in force, or about to be, still lack.
    std::vector<DailyFile> Missing() const;
    /// False when the bytes aren't those that the file promises.
    bool Save(const DailyFile& file, std::string bytes);

    /// What comes with the game. Whether that month's pack is of use.
    bool Lacks(const DailyContent& shipped) const;
    void BeginWith(const DailyCatalog& shipped);
    void SaveShipped(std::vector<ShippedPack> packs);

private:
    const DailyFile* FindCached(std::uint32_t id) const;
    bool Put(const DailyFile& file, std::string bytes);
    void Apply(const DailyContent& content);
    void RemoveUnused();
    bool IsUsed(std::uint32_t id) const;
    bool IsSound(const DailyFile& file) const;

    core::LocalStorage& _storage;
    core::SavedRecord<StoredCatalog> _catalog;
    core::SavedRecord<PackRecord> _packs;
};

}  // namespace dailychallenge
