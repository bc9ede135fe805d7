#include "platform/native/WrapperSaveHelper.h"

#include "core/data/ApplicationUtils.h"
#include "engine/base/Clock.h"
#include "platform/native/QuellDispatcher.h"

#include <algorithm>
#include <cstdint>
#include <cstring>
#include <vector>

namespace platform {

namespace {

using core::HandledExceptionReason;
using engine::Date;
using engine::DateKind;
using engine::Path;

void ReportSave(HandledExceptionReason reason, std::string_view object, std::string_view message = {}) {
    WrapperFailures.Report("WrapperSaveHelper", reason, object, message);
}

Path FolderOf(std::string_view key) {
    return core::ApplicationUtils::SaveDirectory() / "com.quellmoor.wrappers" / key;
}

Date Modified(const Path& file) {
    return engine::Files().Modified(file).ValueOr(Date());
}

// A date is stored as a number of steps of 100 ns. The two highest bits say whether it was local or UTC.
// Local dates are converted to UTC.
constexpr int KindShift = 62;

std::int64_t ToBinary(Date date) {
    const Date stored = date.Kind() == DateKind::Local ? engine::Clock().ToUtc(date) : date;
    return static_cast<std::int64_t>(
        static_cast<std::uint64_t>(stored.Ticks()) | static_cast<std::uint64_t>(date.Kind()) << KindShift);
}

std::optional<Date> FromBinary(std::int64_t bits) {
    constexpr auto ticksMask = (std::uint64_t{1} << KindShift) - 1;
    const auto ticks = static_cast<std::int64_t>(static_cast<std::uint64_t>(bits) & ticksMask);
    if (ticks > Date::MaxTicks) return std::nullopt;  // the file is damaged
    switch (static_cast<std::uint64_t>(bits) >> KindShift) {
    case 0:
        return Date(ticks);
    case 1:
        return Date(ticks, DateKind::Utc);
    default:
        return engine::Clock().ToLocal(Date(ticks, DateKind::Utc));
    }
}

}  // namespace

Path WrapperSaveHelper::NextFile(const Path& folder) const {
    Path oldest;
    for (int slot = 0; slot <= std::max(_backupCount, 0); ++slot) {
        const Path file = folder / (std::to_string(slot) + ".bytes");
        if (!engine::Files().Exists(file)) return file;
        if (oldest.empty() || Modified(file) < Modified(oldest)) oldest = file;
    }
    return oldest;
}

void WrapperSaveHelper::Save(std::string_view key, std::string_view bytes) const {
    if (bytes.empty()) return Delete(key);
    const Path folder = FolderOf(key);
    // The newest copy gets a later time than all others, even if the device's clock was set back. It is found
    // by its time.
    Date time = engine::Clock().UtcNow();
    for (const std::string& name : engine::Files().List(folder, "*.bytes")) {
        time = std::max(time, Modified(folder / name) + engine::Duration{1});
    }
    const auto written = engine::Files().Write(NextFile(folder), bytes, time);
    if (!written) ReportSave(HandledExceptionReason::write_exception, key, written.Fault());
}

void WrapperSaveHelper::Save(std::string_view key, Date date) const {
    const std::int64_t bits = ToBinary(date);
    std::string bytes(sizeof(bits), '\0');
    std::memcpy(bytes.data(), &bits, sizeof(bits));
    Save(key, bytes);
}

void WrapperSaveHelper::Delete(std::string_view key) const {
    const Path folder = FolderOf(key);
    if (!engine::Files().Exists(folder)) {
        return ReportSave(HandledExceptionReason::write_exception, key, "Delete. No such folder");
    }
    for (const std::string& name : engine::Files().List(folder)) {
        if (const auto removed = engine::Files().Remove(folder / name); !removed) {
            ReportSave(HandledExceptionReason::write_exception, key, "Delete. " + removed.Fault());
        }
    }
}

std::optional<std::string> WrapperSaveHelper::TryToRead(std::string_view key) const {
    const Path folder = FolderOf(key);
    std::vector<std::string> names = engine::Files().List(folder, "*.bytes");
    std::ranges::stable_sort(names, [&](const std::string& a, const std::string& b) {
        return Modified(folder / a) > Modified(folder / b);
    });
    for (const std::string& name : names) {
        auto bytes = engine::Files().Read(folder / name);
        if (!bytes) {
            ReportSave(HandledExceptionReason::read_exception, name, bytes.Fault());
        } else if (bytes->empty()) {
            ReportSave(HandledExceptionReason::no_data, name);
        } else {
            return std::move(*bytes);
        }
    }
    return std::nullopt;
}

std::optional<Date> WrapperSaveHelper::TryToReadDate(std::string_view key) const {
    const auto bytes = TryToRead(key);
    std::int64_t bits = 0;
    if (!bytes || bytes->size() != sizeof(bits)) return std::nullopt;
    std::memcpy(&bits, bytes->data(), sizeof(bits));
    return FromBinary(bits);
}

}  // namespace platform
