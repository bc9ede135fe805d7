#include "core/serializer/RecordNames.h"

#include "engine/base/Singletons.h"

namespace core {

RecordBook& KnownRecords() {
    return engine::Singleton<RecordBook>();
}

}  // namespace core
