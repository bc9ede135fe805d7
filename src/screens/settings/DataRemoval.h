#pragma once

#include "core/container/VInitializeBase.h"

namespace core {
class LocalStorage;
}
namespace platform {
class IQuellAppController;
class ResourcesProvider;
}  // namespace platform

namespace screens {

/// The player wants all their data gone: what was downloaded goes as well, and the screen is covered until
/// everybody who keeps something has erased it.
class DataRemoval final : public core::VInitializeBase {
public:
    using Dependencies =
        core::DependsOn<platform::IQuellAppController, platform::ResourcesProvider, core::LocalStorage>;

private:
    void OnInitialize() override;
};

}  // namespace screens
