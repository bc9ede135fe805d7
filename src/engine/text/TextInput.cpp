#include "engine/text/TextInput.h"

#include "engine/base/Clock.h"
#include "engine/base/Utf8.h"
#include "engine/device/Device.h"
#include "engine/device/RawInput.h"
#include "engine/draw/Camera.h"
#include "engine/input/Input.h"
#include "engine/input/ScrollView.h"
#include "engine/layout/LayoutPass.h"
#include "engine/run/Frame.h"
#include "engine/text/TypedLook.h"

#include <SDL_keycode.h>

#include <algorithm>
#include <cmath>

namespace engine {

namespace {
constexpr double Blink = 1;  // seconds for one blink; the caret is hidden for half of it
}  // namespace

void TextInput::Fields(Visitor& visit) {
    VISIT(Multiline, MaxLength, _label, _placeholder);
    visit("caret", _caretRect);
    VISIT(_scroll);
}

void TextInput::OnCreate() {
    _label->Markup = false;
    Input().FocusChanged.Add(*this, &TextInput::FollowFocus);
    Device().Resized.Add(*this, &TextInput::FollowKeyboard);
    RawEvents().Key.Add(*this, &TextInput::TakeKey);
    RawEvents().Text.Add(*this, [this](const std::string& text) {
        if (_isFocused) Type(text);
    });
    Show();
}

// ---- Focus -------------------------------------------------------------------------------------------

void TextInput::Focus() {
    Input().Focus(&GetNode());
}

void TextInput::ClearFocus() {
    if (_isFocused) Input().Focus(nullptr);
}

void TextInput::FollowFocus() {
    const Node* focused = Input().Focused();
    const bool isFocused = focused == &GetNode();
    // The keyboard is shown while any text input has the focus. So it stays open when the focus moves from
    // one input to another.
    Device().ShowKeyboard(focused && focused->Get<TextInput>());
    if (isFocused == _isFocused) return;
    _isFocused = isFocused;
    SetCaret(_caret);
    FocusChanged.Raise(isFocused);
}

void TextInput::FollowKeyboard() {
    // If the keyboard is gone, the player has closed it, and the input loses the focus.
    if (_isFocused && Device().KeyboardArea().Height == 0) ClearFocus();
}

void TextInput::OnPointerClick(PointerEvent& event) {
    Focus();
    const Vec2 point = _label->GetNode().ToLocal(ScreenToWorld(event.Position));
    TypedLook* look = Look();
    SetCaret(look ? look->CharacterAt(point) : _label->Placed().CharacterAt(point));
}

// ---- Typing ------------------------------------------------------------------------------------------

void TextInput::SetValue(std::string_view value) {
    if (value != _value) Replace(0, _characters.size(), FromUtf8(value));
}

void TextInput::SetCaret(std::size_t character) {
    _caret = std::min(character, _characters.size());
    _isCaretMoved = true;
    _caretMoved = Clock().UnscaledTime;
}

void TextInput::TakeKey(const RawKey& key) {
    if (!_isFocused || !key.IsDown) return;
    const bool isFromRight = Look() && Look()->RunsFromRight();
    switch (key.Code) {
    case SDLK_BACKSPACE:
        if (_caret > 0) Replace(_caret - 1, 1, {});
        break;
    case SDLK_DELETE:
        if (_caret < _characters.size()) Replace(_caret, 1, {});
        break;
    case SDLK_LEFT:
    case SDLK_RIGHT:
        if ((key.Code == SDLK_RIGHT) != isFromRight) {
            SetCaret(_caret + 1);
        } else if (_caret > 0) {
            SetCaret(_caret - 1);
        }
        break;
    case SDLK_UP:
        MoveToLine(-1);
        break;
    case SDLK_DOWN:
        MoveToLine(1);
        break;
    case SDLK_HOME:
        SetCaret(0);
        break;
    case SDLK_END:
        SetCaret(_characters.size());
        break;
    case SDLK_RETURN:
    case SDLK_KP_ENTER:
        if (Multiline) {
            Type("\n");
        } else {
            ClearFocus();
        }
        break;
    default:
        break;
    }
}

void TextInput::Type(std::string_view text) {
    std::u32string typed = FromUtf8(text);
    std::erase_if(typed, [this](char32_t character) {
        const bool isControl = character < ' ' || character == 0x7F;
        if (isControl && !(character == '\n' && Multiline)) return true;
        return Accepts && !Accepts(character);
    });
    if (MaxLength > 0) {
        const std::size_t most = static_cast<std::size_t>(MaxLength);
        typed.resize(std::min(typed.size(), most - std::min(most, _characters.size())));
    }
    if (!typed.empty()) Replace(_caret, 0, typed);
}

void TextInput::Replace(std::size_t first, std::size_t count, std::u32string_view with) {
    _characters.replace(first, count, with);
    _value = ToUtf8(_characters);
    SetCaret(first + with.size());
    Show();
    Changed.Raise(std::string(_value));  // a copy, because a subscriber may set another value
}

void TextInput::MoveToLine(int lines) {
    const Box caret = _label->Placed().CaretAt(_caret);
    const float y = caret.Center().Y - static_cast<float>(lines) * caret.Height;
    SetCaret(_label->Placed().CharacterAt({caret.X, y}));
}

// ---- Showing text and caret ----------------------------------------------------------------------------

TypedLook* TextInput::Look() const {
    return Multiline ? nullptr : _label->Get<TypedLook>();
}

void TextInput::Show() {
    if (!_label) return;
    // An invisible character gives an empty line its height, which the caret needs. The first file of the
    // game's fonts has this one. For another one, all files would be read in vain.
    const std::string shown = _value.empty() ? "\u2060" : _value;
    if (TypedLook* look = Look()) {
        look->ShowTyped(shown);
    } else {
        _label->Text = shown;
    }
    if (_placeholder) _placeholder->SetActive(_value.empty());
}

void TextInput::OnLate(float) {
    if (_isCaretMoved) LayOutNow(_label->RectNow());
    PlaceCaret();
}

double TextInput::RestsFor() const {
    if (!_isFocused) return Forever;
    const double dark = Blink / 2;
    return dark - std::fmod(Clock().UnscaledTime - _caretMoved, dark);
}

void TextInput::PlaceCaret() {
    if (!_isFocused && !_caretRect) return;
    const Box place = Look() ? Look()->CaretAt(_caret) : _label->Placed().CaretAt(_caret);
    if (std::exchange(_isCaretMoved, false) && _isFocused) ScrollToCaret(place);
    if (!_caretRect) return;
    const bool isLit = std::fmod(Clock().UnscaledTime - _caretMoved, Blink) < Blink / 2;
    _caretRect->GetNode().SetActive(_isFocused && isLit);
    _caretRect->SetHeight(place.Height);
    const Vec2 pivot = Vec2{place.X, place.Y} + Vec2{0, place.Height * _caretRect->Pivot.Y};
    _caretRect->GetNode().SetWorldPosition(_label->GetNode().ToWorld(pivot));
}

void TextInput::ScrollToCaret(Box caret) {
    if (!_scroll || !_scroll->Content) return;
    const Rect& view = _scroll->Viewport ? *_scroll->Viewport : *_scroll->Get<Rect>();
    const auto toView = [&](Vec2 point) { return view.GetNode().ToLocal(_label->GetNode().ToWorld(point)); };
    const Vec2 min = toView(caret.Min()), max = toView(caret.Max());
    const Box seen = view.Box();
    const auto shift = [](float from, float to, float first, float last) {
        return to > last ? last - to : from < first ? first - from : 0;
    };
    if (_scroll->Horizontal) _scroll->Content->Pos.X += shift(min.X, max.X, seen.Min().X, seen.Max().X);
    if (_scroll->Vertical) _scroll->Content->Pos.Y += shift(min.Y, max.Y, seen.Min().Y, seen.Max().Y);
}

// ---- `AboveKeyboard` ------------------------------------------------------------------------------

void AboveKeyboard::OnEnable() {
    _bottom = _from = _to = Get<Rect>()->OffsetMin().Y;
}

void AboveKeyboard::OnLate(float) {
    constexpr float duration = 0.2f;
    constexpr Curve glide(0.25f, 0.1f, 0.25f, 1);
    if (const float bottom = BottomNow(); bottom != _to) {
        _from = Get<Rect>()->OffsetMin().Y;
        _to = bottom;
        _since = 0;
    }
    _since = std::min(_since + static_cast<float>(Clock().UnscaledDt), duration);
    SetBottom(_from + (_to - _from) * glide(_since / duration));
}

float AboveKeyboard::BottomNow() const {
    const Box keyboard = Device().KeyboardArea();
    const Rect* parent = GetNode().Parent() ? GetNode().Parent()->Get<Rect>() : nullptr;
    if (!parent || keyboard.Height == 0) return _bottom;
    const float top = parent->GetNode().ToLocal(ScreenToWorld(keyboard.Max())).Y;
    const Box around = parent->Box();
    const float anchored = around.Min().Y + around.Height * Get<Rect>()->Anchors.Min.Y;
    return std::max(_bottom, top - anchored);
}

void AboveKeyboard::SetBottom(float bottom) {
    Rect& rect = *Get<Rect>();
    const Vec2 min = rect.OffsetMin();
    Vec2 max = rect.OffsetMax();
    const bool isStretched = rect.Anchors.Min.Y != rect.Anchors.Max.Y;
    if (!isStretched) max.Y += bottom - min.Y;
    rect.SetOffsets({min.X, bottom}, max);
}

}  // namespace engine
