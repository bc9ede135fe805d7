#include "engine/base/Guarded.h"

#include "engine/base/Log.h"
#include "engine/base/Services.h"

#include <cstdio>
#include <cstdlib>
#include <exception>
#include <new>
#include <utility>

namespace engine {

namespace {

struct FailureService {
    FailureHandler Handler;
    bool IsTelling = false;
};

}  // namespace

FailureHandler SetFailureHandler(FailureHandler handler) {
    return std::exchange(Service<FailureService>().Handler, std::move(handler));
}

void ReportCurrentException(std::string_view where) {
    std::string text = "unknown exception";
    try {
        throw;
    } catch (const std::bad_alloc&) {
        std::fputs("out of memory\n", stderr);
        std::abort();
    } catch (const std::exception& error) {
        text = error.what();
    } catch (...) {
    }
    if (!Services::Exist()) {
        std::fprintf(stderr, "error: %.*s: %s\n", static_cast<int>(where.size()), where.data(), text.c_str());
        return;
    }
    Log().Once(LogKind::Error, std::string(where) + ": " + text);  // it may come again in every frame
    FailureService& service = Service<FailureService>();
    if (!service.Handler || service.IsTelling) return;
    service.IsTelling = true;
    service.Handler(std::string(where), text);
    service.IsTelling = false;
}

}  // namespace engine
