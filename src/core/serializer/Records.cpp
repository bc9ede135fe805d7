#include "core/serializer/Records.h"

#include "core/data/Outside.h"

namespace core {

void ReportRecordFault(const std::string& reason) {
    ReportHandledException({{"module", "serializer"},
        {"version", "1.4.0"},
        {"source", "[QuellSerializer] Exception:"},
        {"reason", "serialize_error"},
        {"object", reason}});
}

}  // namespace core
