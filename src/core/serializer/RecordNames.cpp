#include "core/serializer/RecordNames.h"

#include "engine/base/Services.h"

namespace core {

RecordBook& KnownRecords() {
    return engine::Service<RecordBook>();
}

}  // namespace core
