#include "tools/records/KnownRecords.h"

#include <utility>

namespace tools {

namespace {

/// How many of the container's fields the record has too, less those that it doesn't have.
int Likeness(const core::RecordReader& container, const core::RecordNames& names) {
    const core::RecordReader known(names.Head);
    if (known.ContainerId() != container.ContainerId() || known.RootClass() != container.RootClass())
        return 0;
    int likeness = 0;
    for (const auto& [classId, unused] : names.Classes) {
        for (auto stored = container.FieldsOf(classId); !stored.IsEmpty(); stored.Advance()) {
            auto own = known.FieldsOf(classId);
            while (!own.IsEmpty() && (own.Index() != stored.Index() || own.Type() != stored.Type()))
                own.Advance();
            likeness += own.IsEmpty() ? -1 : 1;
        }
    }
    return likeness;
}

}  // namespace

std::optional<core::RecordNames> FindNames(const core::RecordReader& container) {
    std::optional<core::RecordNames> best;
    int bestLikeness = 0;
    for (core::RecordNames& names : core::KnownRecords().All()) {
        const int likeness = Likeness(container, names);
        if (likeness <= bestLikeness) continue;
        best = std::move(names);
        bestLikeness = likeness;
    }
    return best;
}

}  // namespace tools
