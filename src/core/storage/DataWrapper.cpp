#include "core/storage/DataWrapper.h"

#include "engine/base/Log.h"
#include "engine/run/Posted.h"

#include <utility>

namespace core {

void DataWrapperBase::Initialize(IO& io, engine::Path path) {
    _io = &io;
    _path = std::move(path);
}

std::string DataWrapperBase::BytesOrNone(engine::Result<std::string> bytes) {
    if (!bytes) {
        engine::Log().Error(_path.string() + ": " + bytes.Fault());
        OnRecordFault(RecordStep::Writing, bytes.Fault());
    }
    return std::move(bytes).ValueOr({});
}

bool DataWrapperBase::WriteBytes(engine::Result<std::string> bytes) {
    const auto written = _io->Write(_path, BytesOrNone(std::move(bytes)));
    if (!written) OnWriteFailed(written.Fault());
    return written.Ok();
}

void DataWrapperBase::WriteBytesAsync(engine::Result<std::string> bytes) {
    auto failed = engine::Guard(*this, [this](WriteFailureReason reason) { OnWriteFailed(reason); });
    _io->WriteAsync(_path, BytesOrNone(std::move(bytes)), [failed](WriteFailureReason reason) {
        engine::Post([failed, reason]() mutable { failed(reason); });
    });
}

}  // namespace core
