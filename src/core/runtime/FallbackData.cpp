#include "core/runtime/FallbackData.h"

#include "engine/base/Format.h"
#include "engine/data/Json.h"

namespace core {

std::string MessageFallbackData::ToString() const {
    return engine::Format(R"({"Code": {0},"Message":{1}})", Code(), engine::JsonQuote(Message));
}

}  // namespace core
