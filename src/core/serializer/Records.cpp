#include "core/serializer/Records.h"

#include "core/data/FailureReports.h"
#include "engine/base/Singletons.h"

namespace core {

void ReportRecordFault(const std::string& reason) {
    if (!engine::Singletons::Exist()) return;  // tools and servers use this code, too, but report nothing
    constexpr FailureReports failures("serializer", "1.4.0");
    failures.Report("[QuellSerializer] Exception:", "serialize_error", reason);
}

}  // namespace core
