#pragma once

#include "engine/assets/Assets.h"
#include "engine/data/Keys.h"
#include "engine/scene/Template.h"
#include "ui/windows/WindowContract.h"

#include <vector>

namespace ui {

/// A template of a window, or of another part that windows need. The template is loaded at its first use.
/// `Type` is the component class of its root, so that a search loads no templates.
struct WindowTemplate {
    engine::ClassKey Type;
    engine::Lazy<engine::Template> Template;
    QuellScreenOrientation Orientation = QuellScreenOrientation::Everything;
    void Fields(engine::Visitor& visit);

    /// The template to copy: `Template`, or the one that code has put in its place.
    const engine::Template& Shown() const { return _instead ? *_instead : *Template.Get(); }

private:
    friend class UiSceneSettings;
    mutable std::shared_ptr<const engine::Template> _instead;  // see `UiSceneSettings::Replace`
};

/// The templates of a scene or a feature, for phones and for tablets. If one list doesn't have a window, the
/// other list is used, so one template can serve both.
class UiSceneSettings {
public:
    void Fields(engine::Visitor& visit);

    /// Finds the template whose root has this component class. One for the present orientation is preferred.
    const WindowTemplate* Find(const engine::ComponentClass& type,
        bool isTablet,
        QuellScreenOrientation orientation = QuellScreenOrientation::Everything) const;
    /// Shows another template in place of the first one for this class in the list for this kind of device.
    /// All scenes share these settings, so it is valid in all of them until the game ends. Returns false if
    /// the list has no such template.
    bool Replace(const engine::ComponentClass& type,
        const std::shared_ptr<const engine::Template>& by,
        bool isTablet) const;
    /// All templates for this kind of device, for checks and galleries.
    const std::vector<WindowTemplate>& Templates(bool isTablet) const { return isTablet ? _tablet : _phone; }
    bool IncludesOthers() const { return !_include.empty(); }

private:
    std::vector<WindowTemplate> _phone, _tablet;
    // Further settings, in which a template is searched if the two lists above don't have it.
    std::vector<std::shared_ptr<const UiSceneSettings>> _include;
};

}  // namespace ui
