#include "gallery/ui/NewsGallery.h"

#include "core/container/ProjectContext.h"
#include "engine/assets/Assets.h"
#include "engine/base/Format.h"
#include "gallery/ui/NoteWindow.h"

#include <utility>

namespace gallery {

void NewsGallery::Fields(engine::Visitor& visit) {
    VISIT(_window, _list, _toast, _tooltip, _film, _windows, _button, _ownNote);
}

void NewsGallery::OnStart() {
    _package = std::make_shared<core::FeatureContent>();
    _package->Texts = engine::Assets().Get<core::TextTable>("gallery/popups/texts");
    for (const auto& [key, color] : {std::pair{"toast_background", "#332E6B"},
             {"toast_shadow", "#1D1947"},
             {"toast_offline_icon_background", "#FFD584"},
             {"toast_offline_icon", "#332E6B"},
             {"toast_title_text", "#FFFFFF"},
             {"toast_description_text", "#CFC7FF"},
             {"toast_cross_icon", "#FFD584"},
             {"toast_cross_icon_background", "#4A4391"}}) {
        for (const char* theme : {"day", "evening"})
            _package->Colors[key][theme] = *engine::Color::FromHex(color);
    }
    core::ProjectContext::AddCallback<core::LocalizationController>(
        *this, [this](core::LocalizationController& texts) {
            _window->Scale.X = texts.IsArabic() ? -1 : 1;
            _windows->Initialize(&texts);
        });

    Add("toast", [this](engine::Node&) { Greet(false); });
    Add("own_toast", [this](engine::Node&) { Greet(true); });
    Add("tooltip", [this](engine::Node& button) {
        _tooltip->ShowTooltip(Text("greeting_text"), button.WorldPosition());
    });
    Add("tooltip_at_edge", [this](engine::Node& button) {
        const engine::Rect& rect = engine::RectOf(button);
        _tooltip->ShowTooltip(Text("greeting_text"), button.ToWorld({rect.Box().Max().X, 0}));
    });
    Add("film", [this](engine::Node&) { _film->RenderForSeconds(3); });
    Add("note", [this](engine::Node&) {
        _windows->Open<NoteWindow>("game_screen_tip_zoom"_text, {.IsPopup = true});
    });
    Add("restyle", [this](engine::Node&) { Restyle(); });
}

void NewsGallery::Add(const std::string& name, std::function<void(engine::Node&)> action) {
    engine::Node& node = engine::Instantiate(*_button, _list.Get());
    node.Name = name;
    auto& button = *node.Get<ui::QuellAnimatedButton>();
    button.SetStyle(ui::ButtonStyle::Tonal);
    button.Text().SetText(name);
    button.OnClick.Add(*this, [&node, action = std::move(action)] { action(node); });
}

std::string NewsGallery::Text(std::string_view key) const {
    const auto& texts = *core::ProjectContext::GetInstance<core::LocalizationController>();
    const std::string* text = _package->FindText(key, texts.GetActual());
    return text ? engine::Format(*text, "Mara", 12) : std::string();
}

void NewsGallery::Greet(bool hasOwnColors) {
    _toast->PlayShow({.TitleText = Text("greeting_title"),
        .DescriptionText = Text("greeting_text"),
        .OnClickEvent = [this] { _toast->PlayHide(); },
        .Feature = hasOwnColors ? _package : nullptr});
}

void NewsGallery::Restyle() {
    _windows->ReplaceTemplate<NoteWindow>(_ownNote, false);
    // A note that was opened before would keep its look.
    if (auto* note = _windows->GetController<NoteWindow>()) _windows->UnloadController(*note);
}

}  // namespace gallery
