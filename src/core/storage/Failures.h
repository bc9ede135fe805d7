#pragma once

#include "engine/base/EnumNames.h"

#include <array>
#include <string>

namespace core {

// The reason why a saved file couldn't be read. Analytics events contain these names.
enum class ReadFailureReason {
    None,  // the file could be read, but has no valid record
    Undefined,
    FileNotFound,
    FileIsEmpty
};
engine::AsWritten Names(ReadFailureReason);

enum class WriteFailureReason { Undefined, OutOfDiskSpace, DataIsEmpty };
engine::AsWritten Names(WriteFailureReason);  // analytics events contain these names

enum class MigrationFailureReason { Undefined, InvalidMigrationInfo, DataAlreadyExistsOnDisk };
constexpr auto Names(MigrationFailureReason) {
    using enum MigrationFailureReason;
    return std::array{engine::Named{Undefined, "Undefined"},
        engine::Named{InvalidMigrationInfo, "InvalidMigrationInfo"},
        // The analytics server knows this name with a Cyrillic letter.
        engine::Named{DataAlreadyExistsOnDisk, "DataAlreadyExists\u041EnDisk"}};
}

/// The reason why a file couldn't be used, and the system's error text if there is one.
template <class Reason>
struct StorageFault {
    Reason Why;
    std::string Text;
};
using ReadFault = StorageFault<ReadFailureReason>;
using WriteFault = StorageFault<WriteFailureReason>;

}  // namespace core
