#include "services/content/OwnWindows.h"

#include "engine/assets/Assets.h"
#include "engine/assets/Likeness.h"
#include "engine/data/Types.h"
#include "ui/windows/UiSceneSettings.h"

#include <stdexcept>

namespace services {

namespace {

/// The game's template for this window; null if a package can't replace it.
std::shared_ptr<const engine::Template> ModelOf(
    const engine::ComponentClass& type, std::initializer_list<std::string_view> replaceable, bool isTablet) {
    for (const std::string_view settings : replaceable) {
        const auto game = settings.empty() ? nullptr : engine::Assets().Get<ui::UiSceneSettings>(settings);
        const auto* found = game ? game->Find(type, isTablet) : nullptr;
        if (found) return found->Template.Get();
    }
    return nullptr;
}

}  // namespace

std::string FaultOfOwnWindows(
    const ui::UiSceneSettings& own, std::initializer_list<std::string_view> replaceable) {
    if (own.IncludesOthers()) return "windows.xml: a package lists its windows here, without 'include'";
    for (const bool isTablet : {false, true}) {
        for (const ui::WindowTemplate& window : own.Templates(isTablet)) {
            const engine::TypeInfo* type = engine::Types().Find(window.Type);
            const auto model = type && type->Class ? ModelOf(*type->Class, replaceable, isTablet) : nullptr;
            if (!model) return "windows.xml: " + window.Type + " is no window that a package may bring";
            if (!window.Template) return "windows.xml: " + window.Type + " has no template";
            try {
                const std::string lacks = engine::LacksOf(*window.Template.Get(), *model);
                if (!lacks.empty()) return window.Template.Name() + ".xml: " + lacks;
            } catch (const std::runtime_error& error) {  // the template can't be read
                return error.what();
            }
        }
    }
    return {};
}

}  // namespace services
