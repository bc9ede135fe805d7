#include "platform/config/QuellConfig.h"

#include "core/runtime/Delays.h"
#include "engine/device/Device.h"
#include "platform/native/AndroidInvoker.h"
#include "platform/native/QuellDispatcher.h"
#include "platform/native/StateMessage.h"

#include <algorithm>
#include <utility>

namespace platform {

namespace {

using core::HandledExceptionReason;
using engine::Json;
using engine::ValueKind;

void ReportConfig(core::HandledExceptionReason reason, std::string_view object, std::string_view message) {
    WrapperFailures.Report("[config]", reason, object, message);
}

/// Remote members replace local ones of the same name. Records are merged member by member. Null counts as no
/// value.
Json Merged(Json own, const Json& remote) {
    if (own.IsObject() && remote.IsObject()) {
        for (const auto& [name, value] : remote.Members()) {
            if (!value.IsNull()) own.Set(name, Merged(own[name], value));
        }
        return own;
    }
    if (own.IsList() && remote.IsList()) {
        for (const Json& item : remote.Items()) {
            const auto& items = own.Items();
            if (std::ranges::find(items, item) == items.end()) own.Append(item);
        }
        return own;
    }
    return remote;
}

std::string PlainText(const Json& json) {
    return json.IsText() ? json.Text() : json.IsNull() ? "" : json.Write();
}

bool Convert(const engine::ValueType& type, void* value, const Json& json);

class MemberReader final : public engine::Visitor {
public:
    explicit MemberReader(const Json& record) : _record(record) {}
    void OnField(std::string_view name, const engine::ValueType& type, void* field) override {
        const Json* member = _record.Find(name);
        HasFailed |= member && !Convert(type, field, *member);
    }
    bool HasFailed = false;

private:
    const Json& _record;
};

/// Converts a remote value to the type for which the game asks. This is stricter than reading a file: a value
/// of the wrong type is a mistake, and the makers should be told.
bool Convert(const engine::ValueType& type, void* value, const Json& json) {
    switch (type.Kind) {
    case ValueKind::Bool:
        if (!json.IsBool()) return false;
        break;
    case ValueKind::Whole:
        return json.IsNumber() && json.Whole(0) == json.Whole(1) &&
               type.As<engine::WholeValue>().Set(value, json.Whole());
    case ValueKind::Number:
        if (!json.IsNumber()) return false;
        break;
    case ValueKind::Text:
        if (json.IsObject() || json.IsList()) return false;
        engine::TextValue::Get(value) = PlainText(json);
        return true;
    case ValueKind::List: {
        const auto& items = type.As<engine::ListValue>();
        items.Clear(value);
        return json.IsList() && std::ranges::all_of(json.Items(), [&](const Json& item) {
            return Convert(items.Item(), items.Append(value), item);
        });
    }
    case ValueKind::Record: {
        MemberReader members(json);
        type.As<engine::RecordValue>().Visit(value, members);
        return !members.HasFailed && (json.IsObject() || json.IsNull());
    }
    case ValueKind::Map:
        if (!json.IsObject()) return json.IsNull();
        break;
    default:
        break;
    }
    engine::ValueFromJson(type, value, json);
    return true;
}

}  // namespace

QuellConfig::QuellConfig() {
    engine::Run(*this, [this]() -> engine::Routine {
        constexpr float longestHold = 3;
        co_await engine::RealSeconds(longestHold);
        co_await engine::NextFrame();  // a configuration that came while the player was away is read first
        if (!std::exchange(_isHoldOver, true)) InvokeConfigUpdate();
    });
    // If no configuration arrives, the game starts without remote values. Time in the background doesn't
    // count, because plugins may rest there, too.
    constexpr float longestSilence = 10;
    core::InvokeAction(
        *this,
        [this] {
            if (!_isConfigLoaded) OnConfigUpdated({});
        },
        longestSilence);
}

void QuellConfig::OnInitialize() {
    NativeMessages().Follow(*this, "VConfigReceived", [this](const std::string& data) {
        OnConfigUpdated(ReadMessage(data)["config"].Text());
    });
    AndroidInvoker::CallStatic(AndroidModule::Config, "ConfigInit");
}

void QuellConfig::OnConfigUpdated(std::string config) {
    _isConfigLoaded = true;
    // After an unreadable configuration all values are those of the game itself.
    _config = {};
    _configJson.clear();
    if (config.empty()) {
        ReportConfig(HandledExceptionReason::no_data, {}, "empty config json from module");
    } else if (auto json = Json::Parse(config); json && json->IsObject()) {
        _config = std::move(*json);
        _configJson = std::move(config);
    } else {
        ReportConfig(
            HandledExceptionReason::parse_error, "_configJson", json ? "it holds no object" : json.Fault());
    }
    if (_config["config_app_version"].Text() == engine::Device().Version()) _isHoldOver = true;
    InvokeConfigUpdate();
}

void QuellConfig::InvokeConfigUpdate() {
    if (!IsConfigLoaded()) return;
    if (!IsInitialized()) SetInitialized();
    ConfigUpdated.Raise();
}

bool QuellConfig::Read(
    std::string_view key, const engine::ValueType& type, void* value, Missing members) const {
    if (!IsInitialized()) throw QuellInitializationException("Wait for ConfigUpdated event");
    const Json* found = _config.Find(key);
    if (!found) return false;
    const bool isMerged = members == Missing::Kept;
    if (isMerged && !found->IsObject()) return false;
    if (Convert(type, value, isMerged ? Merged(engine::ValueToJson(type, value), *found) : *found))
        return true;
    ReportConfig(HandledExceptionReason::parse_error, std::string(key), "can't read " + found->Write());
    return false;
}

}  // namespace platform
