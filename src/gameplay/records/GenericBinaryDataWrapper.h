#pragma once

#include "core/storage/DataWrapper.h"
#include "gameplay/ErrorAnalytics.h"

namespace gameplay {

/// Keeps one record in a file, and tells the makers when it could not be turned into bytes or back.
template <core::StoredRecord T>
class GenericBinaryDataWrapper : public core::LazyDataWrapper<T> {
protected:
    void OnRecordFault(core::RecordStep step, const std::string& text) override {
        const auto reason = step == core::RecordStep::Reading
                                ? platform::HandledExceptionReason::read_exception
                                : platform::HandledExceptionReason::write_exception;
        ErrorAnalytics::SendHandledException(
            "GenericBinaryDataWrapper`1", reason, this->_path.stem().string(), text);
    }
};

}  // namespace gameplay
