#include "gallery/ui/NewsGallery.h"

#include "core/container/ProjectContext.h"
#include "engine/assets/Assets.h"
#include "engine/base/Format.h"
#include "gallery/ui/NoteWindow.h"

#include <utility>

namespace gallery {

void NewsGallery::Fields(engine::Visitor& visit) {
    VISIT(_list, _toast, _tooltip, _film, _windows, _ownNote);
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
        *this, [this](core::LocalizationController& texts) { _windows->Initialize(&texts); });

    _list->Add("toast", [this] { Greet(false); });
    _list->Add("own_toast", [this] { Greet(true); });
    _list->Add("tooltip", [this] {
        _tooltip->ShowTooltip(Text("greeting_text"), _list->GetNode().Find("tooltip")->WorldPosition());
    });
    _list->Add("tooltip_at_edge", [this] {
        const engine::Node& button = *_list->GetNode().Find("tooltip_at_edge");
        const float edge = engine::RectOf(button).Box().Max().X;
        _tooltip->ShowTooltip(Text("greeting_text"), button.ToWorld({edge, 0}));
    });
    _list->Add("film", [this] { _film->RenderForSeconds(3); });
    _list->Add(
        "note", [this] { _windows->Open<NoteWindow>("game_screen_tip_zoom"_text, {.IsPopup = true}); });
    _list->Add("restyle", [this] { Restyle(); });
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
