#pragma once

#include "engine/base/Event.h"
#include "engine/input/PointerEvents.h"
#include "engine/text/Label.h"

#include <functional>
#include <string>
#include <string_view>

namespace engine {

struct RawKey;
class ScrollView;
class TypedLook;

/// A field to type in. A tap on anything touchable in its node gives it the focus, and opens the soft
/// keyboard. In a scroll view the caret stays in sight.
class TextInput final : public Component, public PointerClick {
public:
    void Fields(Visitor& visit);

    bool Multiline = false;
    int MaxLength = 0;  // characters; 0: any number
    /// Typed characters that it refuses are left out.
    std::function<bool(char32_t)> Accepts;

    const std::string& Value() const { return _value; }
    void SetValue(std::string_view value);
    Event<const std::string&> Changed;
    Event<> Submitted;  // the enter key, unless there are several lines

    /// The character before which typed text goes.
    std::size_t Caret() const { return _caret; }
    void SetCaret(std::size_t character);

    void Focus();
    void ClearFocus();
    bool IsFocused() const { return _isFocused; }
    Event<bool> FocusChanged;

    void OnCreate() override;
    void OnDisable() override { ClearFocus(); }
    void OnLate(float) override;
    double RestsFor() const override;  // until the caret blinks
    void OnPointerClick(PointerEvent& event) override;

private:
    void FollowFocus();
    void FollowKeyboard();
    void TakeKey(const RawKey& key);
    void Type(std::string_view text);
    void Replace(std::size_t first, std::size_t count, std::u32string_view with);
    void MoveToLine(int lines);
    void Show();
    TypedLook* Look() const;  // none: the label shows what was typed
    void PlaceCaret();
    void ScrollToCaret(Box caret);

    Ref<Label> _label;
    Ref<Node> _placeholder;  // shown while nothing is typed
    Ref<Rect> _caretRect;
    Ref<ScrollView> _scroll;

    std::string _value;
    std::u32string _characters;  // the same
    std::size_t _caret = 0;
    bool _isFocused = false;
    bool _isCaretMoved = false;
    double _caretMoved = 0;  // when; it begins to blink a little later
};

/// Keeps the lower edge of its rectangle above the soft keyboard, and otherwise where it was. What is
/// stretched over its parent becomes lower, anything else moves up. It glides there as the keyboard does.
class AboveKeyboard final : public Component {
public:
    using Needs = With<Rect>;
    void Fields(Visitor&) {}

    void OnEnable() override;
    void OnDisable() override { SetBottom(_bottom); }
    void OnLate(float) override;

private:
    // Lower edges are offsets from the anchors.
    float BottomNow() const;
    void SetBottom(float bottom);

    float _bottom = 0;  // without a keyboard
    float _from = 0, _to = 0;
    float _since = 0;  // seconds
};

}  // namespace engine
