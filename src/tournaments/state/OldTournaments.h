#pragma once

#include "core/data/StoredPrefsDataProvider.h"

namespace core {
class LocalStorage;
}

namespace tournaments {

/// Takes over what older games left: small values by key from before there were files, and
/// what has changed in the files since. A tournament that was begun there goes on, and its won levels still
/// count. Made before any file of the module is read.
class OldTournaments {
public:
    explicit OldTournaments(core::LocalStorage& storage);

private:
    core::StoredPrefsDataProvider _values;  // what was taken is removed from here once it is safe
};

}  // namespace tournaments
