#include "ui/windows/UiSceneSettings.h"

#include "engine/data/Types.h"

#include <algorithm>

namespace ui {

namespace {

// Finds the template for this component class and the present orientation, or else any template for the
// class.
const WindowTemplate* FindIn(const std::vector<WindowTemplate>& templates,
    const std::string& type,
    QuellScreenOrientation orientation) {
    const WindowTemplate* other = nullptr;
    for (const WindowTemplate& entry : templates) {
        if (entry.Type != type) continue;
        if (Meets(entry.Orientation, orientation)) return &entry;
        if (!other) other = &entry;
    }
    return other;
}

}  // namespace

void WindowTemplate::Fields(engine::Visitor& visit) {
    VISIT(Type, Template, Orientation);
}

void UiSceneSettings::Fields(engine::Visitor& visit) {
    VISIT(_phone, _tablet, _include);
}

const WindowTemplate* UiSceneSettings::Find(
    const engine::ComponentClass& type, bool isTablet, QuellScreenOrientation orientation) const {
    const std::string name = engine::Types().NameOf(type.Type);
    if (const auto* found = FindIn(isTablet ? _tablet : _phone, name, orientation)) return found;
    if (const auto* found = FindIn(isTablet ? _phone : _tablet, name, orientation)) return found;
    for (const auto& settings : _include) {
        if (const auto* found = settings->Find(type, isTablet, orientation)) return found;
    }
    return nullptr;
}

bool UiSceneSettings::Replace(const engine::ComponentClass& type,
    const std::shared_ptr<const engine::Template>& by,
    bool isTablet) const {
    const std::vector<WindowTemplate>& own = Templates(isTablet);
    const auto found = std::ranges::find(own, engine::Types().NameOf(type.Type), &WindowTemplate::Type);
    if (found != own.end()) {
        found->_instead = by;
        return true;
    }
    return std::ranges::any_of(
        _include, [&](const auto& settings) { return settings->Replace(type, by, isTablet); });
}

}  // namespace ui
