#pragma once

#include "engine/assets/Assets.h"
#include "engine/data/Keys.h"
#include "engine/scene/Template.h"
#include "ui/windows/WindowContract.h"

#include <string>
#include <vector>

namespace ui {

/// One template of a window, or of something that windows make themselves. It is loaded at its first use;
/// the component class on its root is named here, so that looking one up loads no other.
struct WindowTemplate {
    engine::ClassKey Type;
    engine::Lazy<engine::Template> Template;
    QuellScreenOrientation Orientation = QuellScreenOrientation::Everything;
    void Fields(engine::Visitor& visit);
};

/// Which templates a scene or a feature has, for phones and for tablets. What a device's own list lacks
/// is taken from the other one, so a window made once serves both.
class UiSceneSettings {
public:
    void Fields(engine::Visitor& visit);

    /// The entry for that component class. One made for the orientation is preferred.
    const WindowTemplate* Find(const engine::ComponentClass& type,
        bool isTablet,
        QuellScreenOrientation orientation = QuellScreenOrientation::Everything) const;
    /// All templates of the device's own list with such a component: for checks and galleries.
    const std::vector<WindowTemplate>& Templates(bool isTablet) const { return isTablet ? _tablet : _phone; }

private:
    std::vector<WindowTemplate> _phone, _tablet;
    std::vector<std::shared_ptr<const UiSceneSettings>> _include;  // searched after the own lists
};

}  // namespace ui
