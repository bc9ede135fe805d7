#include "core/storage/DataWrapper.h"

#include "engine/base/Log.h"
#include "engine/run/Posted.h"

#include <utility>

namespace core {

namespace {

/// A record that can't be stored leaves no bytes, which the storage refuses and reports.
std::string BytesOrNone(engine::Result<std::string> bytes, const engine::Path& path) {
    if (!bytes) engine::Log().Error(path.string() + ": " + bytes.Fault());
    return std::move(bytes).ValueOr({});
}

}  // namespace

void DataWrapperBase::Initialize(IO& io, engine::Path path) {
    _io = &io;
    _path = std::move(path);
}

bool DataWrapperBase::WriteBytes(engine::Result<std::string> bytes) {
    const auto written = _io->Write(_path, BytesOrNone(std::move(bytes), _path));
    if (!written) OnWriteFailed(written.Fault());
    return written.Ok();
}

void DataWrapperBase::WriteBytesAsync(engine::Result<std::string> bytes) {
    auto failed = engine::Guard(*this, [this](WriteFailureReason reason) { OnWriteFailed(reason); });
    _io->WriteAsync(_path, BytesOrNone(std::move(bytes), _path), [failed](WriteFailureReason reason) {
        engine::Post([failed, reason]() mutable { failed(reason); });
    });
}

}  // namespace core
