#include "engine/plugins/Plugin.h"

#include "engine/base/Format.h"

#include <array>

namespace engine {

namespace {
constexpr std::array KindNames = {"none", "bool", "int", "long", "float", "text", "handler", "object"};
static_assert(KindNames.size() == std::variant_size_v<BridgeValue>);
}  // namespace

std::string Describe(const BridgeValue& value) {
    return std::visit(
        [&]<class T>(const T& held) -> std::string {
            if constexpr (std::is_same_v<T, std::string>) {
                return held;
            } else if constexpr (std::is_same_v<T, bool>) {
                return held ? "true" : "false";
            } else if constexpr (std::is_arithmetic_v<T>) {
                return Json(held).Write();
            } else if constexpr (std::is_same_v<T, std::shared_ptr<const BridgeObject>>) {
                std::string text = held->Class + "(";
                for (const BridgeValue& part : held->Parts) {
                    text += (&part == held->Parts.data() ? "" : ", ") + Describe(part);
                }
                return text + ")";
            } else {
                return KindNames[value.index()];
            }
        },
        value);
}

std::string Signature(std::string_view method, const std::vector<BridgeValue>& arguments) {
    std::string text = std::string(method) + "(";
    for (std::size_t i = 0; i < arguments.size(); ++i) {
        text += (i ? ", " : "") + std::string(KindNames[arguments[i].index()]);
    }
    return text + ")";
}

void ThrowWrongKind(const BridgeValue& value) {
    throw BridgeError(
        "the plugin gave " + std::string(KindNames[value.index()]) + ", not what was asked for");
}

BridgeValue Plugin::Call(std::string_view method, const std::vector<BridgeValue>& arguments) {
    const std::string signature = Signature(method, arguments);
    const auto found = _methods.find(signature);
    if (found == _methods.end()) throw BridgeError(_name + " has no method " + signature);
    return found->second(arguments);
}

BridgeValue Plugin::Field(std::string_view name) const {
    const auto found = _constants.find(name);
    if (found == _constants.end()) throw BridgeError(_name + " has no constant " + std::string(name));
    return found->second;
}

void Plugin::SetAnswers(const Json& answers) {
    for (const auto& [name, value] : answers.Members()) _answers.Set(name, value);
    OnAnswers();
}

}  // namespace engine
