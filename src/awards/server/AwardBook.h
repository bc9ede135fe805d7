#pragma once

#include "awards/server/AwardRecords.h"
#include "engine/base/Date.h"
#include "engine/base/Result.h"
#include "engine/data/Keys.h"

#include <filesystem>
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace awards {

/// An SVG of assets/awards/pictures, or of an event's art, without its ending.
using PictureKey = engine::Key<struct Pictures>;

/// One award of an event.
struct BookAward {
    void Fields(engine::Visitor& visit);
    std::uint32_t Id = 0;  // never given to another award
    std::uint32_t SetId = 0;
    std::int16_t Weight = 0;
    PictureKey Picture;
    std::string LegacyId;                                    // what older games called it
    std::map<std::string, std::string, std::less<>> Titles;  // by language
};

/// A tournament that ends each week on the same day.
struct BookTournament {
    void Fields(engine::Visitor& visit);
    std::string Name;  // the ending of its texts, "weekend"
    int LastDay = 0;   // 0 is Sunday
    PictureKey Picture;
};

/// Which awards there are: assets/awards/catalog.xml, and one like it for each event. The servers make their
/// catalog from it, and the game its own until it has one of theirs. Cups and medals come by themselves, one
/// for each month and tournament, so both know those of any year.
struct AwardBook {
    void Fields(engine::Visitor& visit);
    int FirstYear = 0;         // of cups and medals; 0: it has none
    PictureKey Cups;           // by month, "cup-{0:00}"
    std::uint8_t Version = 1;  // of the pictures; a higher one replaces those that players have
    std::vector<BookTournament> Tournaments;
    std::vector<BookAward> Awards;

    /// Needs no running game.
    static engine::Result<AwardBook> Read(std::string_view xml, std::string_view file);

    /// All of them up to the end of next year, titles in that language or English. Without checksums and
    /// networks.
    AwardsCatalogResponseModel ToCatalog(engine::Date now, const std::string& language) const;
};

}  // namespace awards
