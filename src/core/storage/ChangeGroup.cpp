#include "core/storage/ChangeGroup.h"

#include <algorithm>
#include <iterator>
#include <utility>

namespace core {

void ChangeGroup::Add(FileChange change) {
    std::erase_if(Changes, [&](const FileChange& earlier) {
        return earlier.Writes() && earlier.File == change.File && earlier.IsOfRing() == change.IsOfRing();
    });
    Changes.push_back(std::move(change));
}

void ChangeGroup::Join(ChangeGroup later) {
    for (FileChange& change : later.Changes) Add(std::move(change));
    std::ranges::move(later.WhenSafe, std::back_inserter(WhenSafe));
    HasFoundNoRoom = false;
    HasToldOfNoRoom = HasToldOfNoRoom && later.HasToldOfNoRoom;
}

bool ChangeGroup::SharesFilesWith(const ChangeGroup& other) const {
    return std::ranges::any_of(Changes, [&](const FileChange& mine) {
        return std::ranges::any_of(other.Changes, [&](const FileChange& its) {
            return mine.Concerns(its.File, its.IsOfRing()) || its.Concerns(mine.File, mine.IsOfRing());
        });
    });
}

bool ChangeGroup::CanBeHadAgain() const {
    return std::ranges::any_of(Changes, &FileChange::CanBeHadAgain);
}

std::uint64_t ChangeGroup::Room() const {
    std::uint64_t files = 0, list = 0;
    for (const FileChange& change : Changes) {
        files += RoomFor(change.Bytes.size());
        list += change.File.native().size() + change.Bytes.size();
    }
    return files + (Changes.size() > 1 ? RoomFor(list) : 0);
}

void ChangeGroup::Refuse(WriteFailureReason why) {
    for (const FileChange& change : Changes) TellFailure(change, why);
}

void ChangeGroup::TellFailure(const FileChange& change, WriteFailureReason why) {
    WhenSafe.clear();
    if (change.Failed) change.Failed(why);
}

}  // namespace core
