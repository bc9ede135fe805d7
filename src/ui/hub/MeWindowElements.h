#pragma once

#include "ui/kit/DeviceSpecific.h"
#include "ui/kit/EntryCards.h"

#include <any>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace ui {

/// An entry of the Me hub. How it looks is a record in the assets; what it does, the game adds in code.
struct MeWindowElementSettingsBase : EntrySettings {
    engine::TextKey LocalizationKeyContentTitle;  // above its pane
    bool ShowContentHeaderSeparator = true;       // a line below that
    /// Free on both sides of its pane; none: as much as the hub leaves to each.
    std::optional<DeviceSpecificValue<float>> CustomContentPadding;
    void Fields(engine::Visitor& visit);

    std::function<void()> PressActionDefault;
    std::function<void()> PressActionContentBack;  // phones: its pane is left
    /// The pane, whose root has an AbstractWindowContent. None: a tap does nothing else. On tablets it may
    /// come and go in its own way: with IShowAnimation and IHideAnimation on its root.
    std::function<std::shared_ptr<const engine::Template>()> GetContentTemplateFunc;
    std::any ContentSettings;  // for the pane
};

/// Given again, the same entries keep their panes as they are.
struct MeWindowElementsSettings {
    using Element = std::shared_ptr<const MeWindowElementSettingsBase>;
    std::vector<Element> ElementsList;
    Element DefaultElement;  // whose pane tablets show at first
};

}  // namespace ui
