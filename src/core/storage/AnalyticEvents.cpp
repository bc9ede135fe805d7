#include "core/storage/AnalyticEvents.h"

#include "core/data/FailureReports.h"
#include "core/storage/OldData.h"
#include "engine/base/Format.h"
#include "engine/data/Paths.h"
#include "engine/data/ValueText.h"
#include "engine/run/Posted.h"

namespace core {

namespace {

using engine::Format;
using engine::NameOf;
using engine::Path;

std::string RelativePath(const Path& file) {
    return file.empty() ? std::string() : file.lexically_relative(engine::Paths().Persistent).string();
}

std::string Kilobytes(double bytes) {
    return Format("{0:0.00} KB", bytes / 1024);
}

/// Cuts a text to `limit` UTF-16 units, in which the analytics server counts. Never splits a character.
void CutTo(std::string& text, int limit) {
    for (std::size_t i = 0; i < text.size(); ++i) {
        const auto byte = static_cast<unsigned char>(text[i]);
        if ((byte & 0xC0) == 0x80) continue;
        limit -= byte >= 0xF0 ? 2 : 1;
        if (limit < 0) return text.resize(i);
    }
}

std::string CleanMessage(std::string message) {
    message = WithoutLogin(std::move(message));
    if (TheOutside().RemoteNumber("lds_limit_logs", 1) == 1) CutTo(message, 128);
    std::erase_if(
        message, [](char c) { return std::string_view("\b\t\n\r\"\\").find(c) != std::string_view::npos; });
    return message;
}

void Send(const char* reason, std::string source, std::string message = {}) {
    // The event is sent on the main thread, because remote settings can be read only there.
    engine::Post([=] {
        constexpr FailureReports failures("local_data_storage", "1.1.0");
        failures.Report(source, reason, {}, CleanMessage(message));
    });
}

}  // namespace

void AnalyticEvents::SendReadFailure(const Path& file, const ReadFault& fault, std::size_t copies) {
    Send("read_failure",
        RelativePath(file),
        Format("failure: {0} | backups: {1} | {2}", NameOf(fault.Why), copies, fault.Text));
}

void AnalyticEvents::SendDeserializationFailure(const Path& file) {
    Send("deserialization_failure", RelativePath(file));
}

void AnalyticEvents::SendBackupRestoreFailure(const Path& file, const ReadFault& fault) {
    Send("restore_backup_failure",
        RelativePath(file),
        Format("failure: {0}  | {1}", NameOf(fault.Why), fault.Text));
}

void AnalyticEvents::SendBackupSuccessfullyRestored(const Path& file, const ReadFault& newest) {
    Send("restore_backup_success",
        RelativePath(file),
        Format("main failure: {0}  | {1}", NameOf(newest.Why), newest.Text));
}

void AnalyticEvents::SendAllBackupsRestoreFailure(const Path& file) {
    Send("all_backups_restore_failure", RelativePath(file));
}

void AnalyticEvents::SendWriteFailure(const Path& file, const WriteFault& fault, std::size_t size) {
    if (fault.Why == WriteFailureReason::OutOfDiskSpace && _outOfDiskSpaceEventSent.exchange(true)) return;
    Send("write_failure",
        RelativePath(file),
        Format("failure: {0} | available: {1} | file size: {2} | {3}",
            NameOf(fault.Why),
            Kilobytes(static_cast<double>(TheOutside().FreeDiskBytes())),
            size > 0 ? Kilobytes(static_cast<double>(size)) : "undefined",
            fault.Text));
}

void AnalyticEvents::SendDeleteFailure(const Path& file, const std::string& text) {
    Send("delete_failure", RelativePath(file), text);
}

void AnalyticEvents::SendIncorrectBackupNamingError(const std::vector<Path>& files) {
    if (_incorrectNamingSentCount++ < 20)
        Send("incorrect_backup_naming_failure", engine::Join(files, " | ", RelativePath));
}

void AnalyticEvents::SendMigrationFailure(
    const MigrationInfo& info, MigrationFailureReason reason, const std::string& text) {
    Send("migration_failure",
        info.FullPathsFromEarlyToLate.empty()
            ? "null"
            : engine::Join(info.FullPathsFromEarlyToLate, " | ", RelativePath),
        Format("failure: {0} | target file name: {1} | target directory: {2} | {3}",
            NameOf(reason),
            info.TargetFileName,
            RelativePath(info.TargetDirectory),
            text));
}

void AnalyticEvents::SendIncorrectPathOnDataWrapperCreation(const std::string& directory,
    const std::string& fileName,
    const std::string& wrapper,
    const std::string& text) {
    Send("incorrect_path_on_data_wrapper_creation",
        {},
        Format(
            "directory: {0} | file name: {1} | wrapper name: {2} | {3}", directory, fileName, wrapper, text));
}

void AnalyticEvents::SendUnexpectedTaskException(const std::string& text) {
    Send("unexpected_task_exception", {}, text + " | ");
}

}  // namespace core
