#pragma once

#include "core/data/StoredPrefsDataProvider.h"

namespace core {
class LocalStorage;
}

namespace tournaments {

/// Takes over the data of older games: single values that they saved by key, and files in an older form. A
/// tournament that was begun there goes on, and its won levels still count. This must happen before any file
/// of the module is read.
class OldTournaments {
public:
    explicit OldTournaments(core::LocalStorage& storage);

private:
    // The small values of older games. Each one is removed after it is saved in its new place.
    core::StoredPrefsDataProvider _values;
};

}  // namespace tournaments
