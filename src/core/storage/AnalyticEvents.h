#pragma once

#include "core/storage/Failures.h"
#include "engine/data/Files.h"

#include <atomic>
#include <string>
#include <vector>

namespace core {

struct MigrationInfo;

/// Reports faults with saved files, and which of them could be repaired, as analytics events. For any thread.
class AnalyticEvents {
public:
    void SendReadFailure(const engine::Path& file, const ReadFault& fault, std::size_t copies);
    void SendDeserializationFailure(const engine::Path& file);
    void SendBackupRestoreFailure(const engine::Path& file, const ReadFault& fault);
    /// Reports that an older copy was used, because the newest one had this fault.
    void SendBackupSuccessfullyRestored(const engine::Path& file, const ReadFault& newest);
    void SendAllBackupsRestoreFailure(const engine::Path& file);
    /// Reports a file that couldn't be written. A full disk is reported only once.
    void SendWriteFailure(const engine::Path& file, const WriteFault& fault, std::size_t size);
    void SendDeleteFailure(const engine::Path& file, const std::string& text);
    void SendIncorrectBackupNamingError(const std::vector<engine::Path>& files);  // reports at most 20 times
    void SendMigrationFailure(
        const MigrationInfo& info, MigrationFailureReason reason, const std::string& text = {});
    void SendIncorrectPathOnDataWrapperCreation(const std::string& directory,
        const std::string& fileName,
        const std::string& wrapper,
        const std::string& text);
    void SendUnexpectedTaskException(const std::string& text);

private:
    std::atomic<bool> _outOfDiskSpaceEventSent = false;
    std::atomic<int> _incorrectNamingSentCount = 0;
};

}  // namespace core
