#pragma once

#include "ui/kit/DeviceSpecific.h"
#include "ui/kit/EntryCards.h"

#include <any>
#include <functional>
#include <memory>
#include <optional>
#include <vector>

namespace ui {

/// An entry of the Me hub. A record in the assets says how it looks, code says what it does.
struct MeWindowElementSettingsBase : EntrySettings {
    engine::TextKey LocalizationKeyContentTitle;  // the title above the pane
    bool ShowContentHeaderSeparator = true;       // shows a line below the title
    /// The margins on both sides of the pane; none: the usual ones.
    std::optional<DeviceSpecificValue<float>> CustomContentPadding;
    void Fields(engine::Visitor& visit);

    std::function<void()> PressActionDefault;
    std::function<void()> PressActionContentBack;  // called on phones when the player leaves the pane
    /// The pane, with an AbstractWindowContent on its root. Null: the entry has none. On tablets the pane can
    /// have its own animation, by IShowAnimation and IHideAnimation on its root.
    std::function<std::shared_ptr<const engine::Template>()> GetContentTemplateFunc;
    std::any ContentSettings;  // data for the pane
};

/// The entries of the Me hub. If the same entries are set again, their panes aren't made again.
struct MeWindowElementsSettings {
    using Element = std::shared_ptr<const MeWindowElementSettingsBase>;
    std::vector<Element> ElementsList;
    Element DefaultElement;  // the entry whose pane is open at first on tablets
};

}  // namespace ui
