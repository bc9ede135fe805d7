#pragma once

#include "core/container/VInitializeBase.h"
#include "engine/data/Json.h"
#include "platform/config/IConfigController.h"

#include <string>

namespace platform {

/// Uses the first configuration at once if it was made for this version of the game. A configuration for
/// another version may be a leftover. So the game waits for 3 seconds, in case the right one still arrives.
/// After 10 seconds without any configuration the game starts without remote values.
class QuellConfig final : public core::VInitializeBase, public IConfigController {
public:
    QuellConfig();

    bool IsConfigLoaded() const override { return _isConfigLoaded && _isHoldOver; }
    const std::string& GetParamDictionaryJson() const override { return _configJson; }

private:
    void OnInitialize() override;
    bool Read(
        std::string_view key, const engine::ValueType& type, void* value, Missing members) const override;
    void OnConfigUpdated(std::string config);
    void InvokeConfigUpdate();

    bool _isConfigLoaded = false;
    bool _isHoldOver = false;
    std::string _configJson;
    engine::Json _config;
};

}  // namespace platform
