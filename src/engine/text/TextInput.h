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

/// A field for typing. A tap on any touchable graphic of its node gives it the focus and opens the soft
/// keyboard. Inside a scroll view, the caret is kept visible.
class TextInput final : public Component, public PointerClick {
public:
    void Fields(Visitor& visit);

    bool Multiline = false;
    int MaxLength = 0;  // in characters; 0 for no limit
    /// Says whether a character can be typed into this field. Without it, all characters can.
    std::function<bool(char32_t)> Accepts;

    const std::string& Value() const { return _value; }
    void SetValue(std::string_view value);
    Event<const std::string&> Changed;

    /// The index of the character before which typed text is inserted.
    std::size_t Caret() const { return _caret; }
    void SetCaret(std::size_t character);

    void Focus();
    void ClearFocus();
    bool IsFocused() const { return _isFocused; }
    Event<bool> FocusChanged;

    void OnCreate() override;
    void OnDisable() override { ClearFocus(); }
    void OnLate(float) override;
    double RestsFor() const override;  // the time until the caret blinks
    void OnPointerClick(PointerEvent& event) override;

private:
    void FollowFocus();
    void FollowKeyboard();
    void TakeKey(const RawKey& key);
    void Type(std::string_view text);
    void Replace(std::size_t first, std::size_t count, std::u32string_view with);
    void MoveToLine(int lines);
    void Show();
    TypedLook* Look() const;  // none if the label itself shows the text
    void PlaceCaret();
    void ScrollToCaret(Box caret);

    Ref<Label> _label;
    Ref<Node> _placeholder;  // shown while the value is empty
    Ref<Rect> _caretRect;
    Ref<ScrollView> _scroll;

    std::string _value;
    std::u32string _characters;  // the same text as `_value`
    std::size_t _caret = 0;
    bool _isFocused = false;
    bool _isCaretMoved = false;
    /// The time when the caret was last moved. It stays visible for half a second after that.
    double _caretMoved = 0;
};

/// Keeps the lower edge of its rectangle above the soft keyboard. A rectangle that is stretched over its
/// parent gets lower, and any other one moves up. The change is animated.
class AboveKeyboard final : public Component {
public:
    using Needs = With<Rect>;
    void Fields(Visitor&) {}

    void OnEnable() override;
    void OnDisable() override { SetBottom(_bottom); }
    void OnLate(float) override;

private:
    // The lower edge of the rectangle, measured from its anchors.
    float BottomNow() const;
    void SetBottom(float bottom);

    float _bottom = 0;  // the lower edge of the rectangle while there is no keyboard
    float _from = 0, _to = 0;
    float _since = 0;  // seconds since the lower edge began to move
};

}  // namespace engine
