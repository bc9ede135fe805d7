#pragma once

#include "engine/assets/Assets.h"
#include "engine/data/Keys.h"
#include "engine/scene/Template.h"
#include "ui/windows/WindowContract.h"

#include <string>
#include <vector>

namespace ui {

/// A template of a window, or of another part that windows need. It is loaded at its first use. The component
/// class of its root is written here, so that a search loads no templates.
struct WindowTemplate {
    engine::ClassKey Type;
    engine::Lazy<engine::Template> Template;
    QuellScreenOrientation Orientation = QuellScreenOrientation::Everything;
    void Fields(engine::Visitor& visit);
};

/// The templates of a scene or a feature, for phones and for tablets. If one list doesn't have a window, the
/// other list is used, so one template can serve both.
class UiSceneSettings {
public:
    void Fields(engine::Visitor& visit);

    /// The entry for this component class. An entry for the present orientation is preferred.
    const WindowTemplate* Find(const engine::ComponentClass& type,
        bool isTablet,
        QuellScreenOrientation orientation = QuellScreenOrientation::Everything) const;
    /// All templates in the list for this kind of device: for checks and galleries.
    const std::vector<WindowTemplate>& Templates(bool isTablet) const { return isTablet ? _tablet : _phone; }

private:
    std::vector<WindowTemplate> _phone, _tablet;
    std::vector<std::shared_ptr<const UiSceneSettings>> _include;  // searched after the lists here
};

}  // namespace ui
