#include "dailychallenge/state/DailyRecords.h"

#include <algorithm>

namespace dailychallenge {

const DailyFile* DailyCatalog::FindFile(std::uint32_t id) const {
    const auto found = std::ranges::find(Files, id, &DailyFile::FileId);
    return found == Files.end() ? nullptr : &*found;
}

}  // namespace dailychallenge
