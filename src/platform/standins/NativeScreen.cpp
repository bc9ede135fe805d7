#include "platform/standins/NativeScreen.h"

#include "core/localization/LocalizedSdfTextField.h"
#include "engine/assets/Assets.h"
#include "engine/device/Device.h"
#include "engine/device/RawInput.h"
#include "engine/draw/Image.h"
#include "engine/input/Button.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Template.h"

#include <SDL_keycode.h>

#include <stdexcept>
#include <utility>

namespace platform {

void NativeScreen::Fields(engine::Visitor& visit) {
    VISIT(_title, _text, _buttons);
}

engine::Ref<NativeScreen> NativeScreen::Open(const engine::TextKey& titleKey, std::vector<Choice> choices) {
    const bool isDark = engine::Device().HasLightStatusBar;
    const auto card = engine::Assets().Get<engine::Template>(
        isDark ? "standins/native_screen_evening" : "standins/native_screen");
    NativeScreen& screen = *engine::Instantiate(*card, &engine::Scenes().Kept()).Get<NativeScreen>();
    screen._title->SetKey(titleKey);
    screen.SetText({});
    screen.SetChoices(std::move(choices));
    return screen;
}

void NativeScreen::SetText(const engine::TextKey& key, std::vector<std::string> values) {
    _text->GetNode().SetActive(!key.empty());
    _text->SetKey(key, std::move(values));
}

void NativeScreen::HideGame() {
    auto& ground = *Get<engine::Image>();
    ground.SetColor(ground.Color.WithAlpha(1));
}

bool NativeScreen::HidesGame() const {
    return Get<engine::Image>()->Color.A == 1;
}

void NativeScreen::SetChoices(std::vector<Choice> choices) {
    if (choices.size() > _buttons.size()) throw std::invalid_argument("a native screen has no room for more");
    _choices = std::move(choices);
    for (std::size_t i = 0; i < _buttons.size(); ++i) {
        _buttons[i]->GetNode().SetActive(i < _choices.size());
        if (i >= _choices.size()) continue;
        _buttons[i]->GetNode().Below<core::LocalizedSdfTextField>()->SetKey(_choices[i].TextKey);
    }
}

void NativeScreen::Close() {
    engine::Destroy(GetNode());
}

void NativeScreen::OnCreate() {
    for (std::size_t i = 0; i < _buttons.size(); ++i) {
        _buttons[i]->OnClick.Add(*this, [this, i] {
            const auto act = _choices[i].OnTap;  // the function may change the choices
            act();
        });
    }
    engine::RawEvents().Key.Add(*this, [this](const engine::RawKey& key) {
        if (!key.IsDown || key.IsRepeat || key.Code != SDLK_ESCAPE) return;
        for (const Choice& choice : std::vector(_choices)) {
            if (choice.TextKey == "native_close"_text.Name) choice.OnTap();
        }
    });
    engine::Device().SetCovered(true);
}

void NativeScreen::OnDestroy() {
    engine::Device().SetCovered(engine::Scenes().Kept().Below<NativeScreen>() != nullptr);
}

}  // namespace platform
