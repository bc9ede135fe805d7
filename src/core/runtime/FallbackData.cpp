#include "core/runtime/FallbackData.h"

#include "engine/base/Format.h"
#include "engine/data/Json.h"

namespace core {

namespace {

std::string WithMessage(int code, const std::string& message) {
    return engine::Format(R"({"Code": {0},"Message":{1}})", code, engine::JsonQuote(message));
}

}  // namespace

std::string StorageFallbackData::ToString() const {
    return engine::Format(
        R"({"Code": {0},"Available":{1},"Required":{2}})", Code(), AvailableSpace, RequiredStorageSpace);
}

std::string NetworkFallbackData::ToString() const {
    return engine::Format(R"({"Code": {0}})", Code());
}

std::string ExceptionFallbackData::ToString() const {
    return WithMessage(Code(), Message);
}

std::string MessageFallbackData::ToString() const {
    return WithMessage(Code(), Message);
}

std::string ServerFallbackData::ToString() const {
    return engine::Format(R"({"Code": {0},"Message":{1},"ServerCode":{2},"Url":{3}})",
        Code(),
        engine::JsonQuote(Message),
        ServerCode,
        engine::JsonQuote(Url));
}

}  // namespace core
