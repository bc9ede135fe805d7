#pragma once

#include "engine/data/Keys.h"
#include "engine/scene/Component.h"

#include <functional>
#include <string>
#include <vector>

namespace core {
class LocalizedSdfTextField;
}
namespace engine {
class Button;
}

namespace platform {

/// A window that a native plugin shows over the game: a plain card with a title, a text and up to three
/// buttons. It uses the player's language and theme. All texts are keys. While it is open the game has lost
/// the focus, as on a device. The back key taps "Close", if there is such a button.
class NativeScreen final : public engine::Component {
public:
    struct Choice {
        engine::TextKey TextKey;
        std::function<void()> OnTap;  // a tap alone doesn't close the screen
    };
    void Fields(engine::Visitor& visit);
    static engine::Ref<NativeScreen> Open(const engine::TextKey& titleKey, std::vector<Choice> choices);

    void SetText(const engine::TextKey& key, std::vector<std::string> values = {});  // an empty key: no text
    void HideGame();  // covers the whole game, as ads do
    bool HidesGame() const;
    void SetChoices(std::vector<Choice> choices);
    void Close();

    void OnCreate() override;
    void OnDestroy() override;

private:
    engine::Ref<core::LocalizedSdfTextField> _title, _text;
    std::vector<engine::Ref<engine::Button>> _buttons;
    std::vector<Choice> _choices;
};

}  // namespace platform
