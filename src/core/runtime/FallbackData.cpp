#include "core/runtime/FallbackData.h"

#include "engine/base/Format.h"
#include "engine/data/Json.h"

namespace core {

using engine::Format;
using engine::JsonQuote;

std::string StorageFallbackData::ToString() const {
    return Format(
        R"({"Code": {0},"Available":{1},"Required":{2}})", Code(), AvailableSpace, RequiredStorageSpace);
}

std::string NetworkFallbackData::ToString() const {
    return Format(R"({"Code": {0}})", Code());
}

std::string ExceptionFallbackData::ToString() const {
    return Format(R"({"Code": {0},"Message":{1}})", Code(), JsonQuote(Exception));
}

std::string MessageFallbackData::ToString() const {
    return Format(R"({"Code": {0},"Message":{1}})", Code(), JsonQuote(Message));
}

std::string ServerFallbackData::ToString() const {
    return Format(R"({"Code": {0},"Message":{1},"ServerCode":{2},"Url":{3}})",
        Code(),
        JsonQuote(Message),
        ServerCode,
        JsonQuote(Url));
}

}  // namespace core
