#pragma once

#include "engine/base/EnumNames.h"

#include <array>
#include <string>

namespace core {

// Reports carry these by name.
enum class ReadFailureReason {
    None,  // the copy was read but holds no record
    Undefined,
    FileNotFound,
    FileIsEmpty
};
engine::AsWritten Names(ReadFailureReason);  // the log's words

enum class WriteFailureReason { Undefined, OutOfDiskSpace, DataIsEmpty };
engine::AsWritten Names(WriteFailureReason);  // the log's words

enum class MigrationFailureReason { Undefined, InvalidMigrationInfo, DataAlreadyExistsOnDisk };
constexpr auto Names(MigrationFailureReason) {
    using enum MigrationFailureReason;
    return std::array{engine::Named{Undefined, "Undefined"},
        engine::Named{InvalidMigrationInfo, "InvalidMigrationInfo"},
        // The event log has always known this one with a Cyrillic letter.
        engine::Named{DataAlreadyExistsOnDisk, "DataAlreadyExists\u041EnDisk"}};
}

/// Why a file could not be used, and the system's own words if it had any.
template <class Reason>
struct StorageFault {
    Reason Why;
    std::string Text;
};
using ReadFault = StorageFault<ReadFailureReason>;
using WriteFault = StorageFault<WriteFailureReason>;

}  // namespace core
