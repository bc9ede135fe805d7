#pragma once

#include "engine/base/EnumNames.h"
#include "engine/data/Json.h"

#include <optional>
#include <string>

namespace platform {

/// A plugin's message as JSON. An unreadable message has no members.
inline engine::Json ReadMessage(const std::string& data) {
    return engine::Json::Parse(data).ValueOr({});
}

/// The state in a message such as {"state":"closed"}. None if its name is unknown.
template <engine::HasNames E>
std::optional<E> ReadState(const std::string& data) {
    return engine::FromName<E>(ReadMessage(data)["state"].Text());
}

}  // namespace platform
