#pragma once

#include "engine/draw/CanvasGroup.h"
#include "engine/tween/Tween.h"

#include <functional>
#include <vector>

namespace services {

enum class FadeState { Hidden, Hiding, Shown, Showing };

/// Covers the whole screen, above all windows, while a level is opened. The project context has one. If a
/// fade begins while the opposite one is in progress, that one is finished at once, with its callbacks.
class GlobalFade final : public engine::Component {
public:
    using Callback = std::function<void()>;
    static constexpr float ShowDuration = 0.3f;
    static constexpr float HideDuration = 0.1f;

    void Fields(engine::Visitor& visit);
    /// The game's only fade. Null until the project context exists.
    static GlobalFade* Instance();
    /// Whether the game is leaving the screen below. That screen gets no touches and no back key any more.
    static bool IsCovering();

    FadeState State() const { return _state; }
    /// The callback runs when the screen is covered, which may be at once. If the screen is just being
    /// covered, the callbacks of both calls run then.
    void PlayShow(Callback onComplete = {});
    void PlayHide(Callback onComplete = {});
    void Show();
    void Hide();

private:
    void Play(bool isShown, Callback onComplete);
    void Set(bool isShown);

    engine::Ref<engine::CanvasGroup> _cover;  // inactive while hidden
    engine::Tween _fade;
    FadeState _state = FadeState::Hidden;
    std::vector<Callback> _onComplete;
};

/// Whether the player has already chosen to leave the present screen. Then nothing new should begin there,
/// even if the screen is still visible.
bool IsScreenBeingLeft();

}  // namespace services
