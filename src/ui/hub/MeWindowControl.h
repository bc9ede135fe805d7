#pragma once

#include "core/localization/LocalizedSdfTextField.h"
#include "engine/draw/Image.h"
#include "engine/input/Button.h"

namespace ui {

struct MeWindowElementSettingsBase;

/// An entry of the Me hub as it is seen. Templates differ in size; those without a subtitle leave it out.
class MeWindowControl final : public engine::Component {
public:
    static void Fields(MeWindowControl& self, engine::Visitor& visit);

    engine::Event<>& OnClick() { return _button->OnClick; }

    void Fill(const MeWindowElementSettingsBase& settings);
    /// The line parts it from the entry above.
    void Show(bool isShown, bool hasLine);
    /// Its pane is open beside it.
    void Select(bool isSelected);

private:
    static void SetText(const engine::Ref<core::LocalizedSdfTextField>& field, const std::string& key);

    engine::Ref<engine::Button> _button;
    engine::Ref<engine::Image> _icon, _iconBack;
    engine::Ref<core::LocalizedSdfTextField> _title, _subtitle;
    engine::Ref<engine::Node> _chevron, _line;
};

}  // namespace ui
