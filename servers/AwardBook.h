#pragma once

#include "awards/server/AwardRecords.h"
#include "engine/base/Date.h"
#include "engine/base/Result.h"
#include "engine/data/Fields.h"

#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace servers {

/// An award that an event gives.
struct BookAward {
    void Fields(engine::Visitor& visit);
    std::uint32_t Id = 0;  // the award's number, never given to another award
    std::uint32_t SetId = 0;
    std::int16_t Weight = 0;
    std::string Picture;
    std::string LegacyId;                                    // the award's name in older games
    std::map<std::string, std::string, std::less<>> Titles;  // the award's title in each language
};

/// A tournament that ends on the same day of each week.
struct BookTournament {
    void Fields(engine::Visitor& visit);
    int LastDay = 0;                  // the day of the week on which the tournament ends; 0 is Sunday
    std::vector<std::string> Medals;  // the picture of each medal, the best first
};

/// A list of awards, from which the server makes its catalog: content/awards/catalog.xml, and a file like it
/// for each event. Pictures are SVG files beside the list or in the event's art, named without their ending.
/// Cups and medals aren't listed one by one: there is a cup for each month, and each tournament has its
/// medals.
struct AwardBook {
    void Fields(engine::Visitor& visit);
    int FirstYear = 0;  // the year of the first cups and medals; 0: there are none
    std::string Cups;   // the picture for each month, "cup-{0:00}"
    std::vector<BookTournament> Tournaments;
    std::vector<BookAward> Awards;

    /// Reads a list of awards from XML. This works without a running game, too.
    static engine::Result<AwardBook> Read(std::string_view xml, std::string_view file);

    /// Makes a catalog of all awards until the end of next year. Titles are in this language, or in English.
    /// The catalog has no checksums and no networks.
    awards::AwardsCatalogResponseModel ToCatalog(engine::Date now, const std::string& language) const;
};

}  // namespace servers
