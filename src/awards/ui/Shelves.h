#pragma once

#include "awards/ui/AwardPicture.h"

#include <set>
#include <string>
#include <vector>

namespace awards {

class AwardsCatalog;
class AwardsManager;

/// One award as it stands on its shelf.
struct ShelfAward {
    std::uint32_t Id = 0;
    AwardLook Look;
    std::string Title;
    std::string Line;  // below it: days done, or a date
    bool IsCup = false;
    int Year = 0, Month = 0;  // of a cup
    bool IsNew = false;

    bool operator==(const ShelfAward&) const = default;
};

/// A row of a tab: the year above its shelves, or a shelf.
struct ShelfRow {
    std::string Year;  // none: a shelf
    std::vector<ShelfAward> Awards;

    bool operator==(const ShelfRow&) const = default;
};

/// What the tabs show, in the player's language. The latest stand first.
struct Shelves {
    const AwardsManager& Manager;
    const AwardsCatalog& Catalog;
    const std::set<std::uint32_t>& News;  // seen on this visit, and still marked
    bool ShowProgressOnZero = true;
    int Columns = 3;

    std::vector<ShelfRow> Challenges() const;
    std::vector<ShelfRow> Events() const;
};

}  // namespace awards
