#pragma once

#include "awards/ui/AwardPicture.h"

#include <optional>
#include <set>
#include <string>
#include <vector>

namespace awards {

class AwardsCatalog;
class AwardsManager;

/// One award on a shelf.
struct ShelfAward {
    std::uint32_t Id = 0;
    AwardLook Look;
    std::string Title;
    std::string Line;  // below the title: how far a cup is filled, or a date
    bool IsCup = false;
    std::optional<float> Progress;  // from 0 to 1, only for a cup that isn't won yet
    int Year = 0, Month = 0;        // only for a cup
    bool IsNew = false;

    bool operator==(const ShelfAward&) const = default;
};

/// A row of a tab: a year, or a shelf with awards.
struct ShelfRow {
    std::string Year;  // none: this row is a shelf
    std::vector<ShelfAward> Awards;

    bool operator==(const ShelfRow&) const = default;
};

/// The content of the tabs, in the player's language, the latest awards first.
struct Shelves {
    const AwardsManager& Manager;
    const AwardsCatalog& Catalog;
    const std::set<std::uint32_t>& News;  // awards that stay marked as new during this visit
    bool ShowProgressOnZero = true;
    int Columns = 3;

    std::vector<ShelfRow> Challenges() const;
    std::vector<ShelfRow> Events() const;
};

}  // namespace awards
