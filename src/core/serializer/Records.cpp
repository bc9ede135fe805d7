#include "core/serializer/Records.h"

#include "core/data/FailureReports.h"

namespace core {

void ReportRecordFault(const std::string& reason) {
    constexpr FailureReports failures("serializer", "1.4.0");
    failures.Report("[QuellSerializer] Exception:", "serialize_error", reason);
}

}  // namespace core
