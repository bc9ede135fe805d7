#pragma once

#include "engine/draw/CanvasGroup.h"
#include "engine/tween/Tween.h"

#include <functional>
#include <vector>

namespace services {

enum class FadeState { Hidden, Hiding, Shown, Showing };

/// Covers the whole screen, above all windows, while scenes change. The project context has one.
/// Every operation first takes a fade that is under way to its end, callbacks included.
class GlobalFade final : public engine::Component {
public:
    using Callback = std::function<void()>;
    static constexpr float ShowDuration = 0.3f;
    static constexpr float HideDuration = 0.1f;

    void Fields(engine::Visitor& visit);
    /// None before the project context has made it.
    static GlobalFade* Instance();
    /// Whether the screen below is being left. No touch reaches it any more, but the back key does.
    static bool IsCovering();

    FadeState State() const { return _state; }
    /// The callback runs when the cover is there: at once, if it is. Asked again on the way, both run then.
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

/// The player has chosen a way out of the present screen, though it may still be seen: nothing new begins
/// there.
bool IsScreenBeingLeft();

}  // namespace services
