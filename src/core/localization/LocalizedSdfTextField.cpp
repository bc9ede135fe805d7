#include "core/localization/LocalizedSdfTextField.h"

#include "core/container/GlobalContext.h"
#include "core/localization/ArabicFixer.h"
#include "core/localization/ArabicVowels.h"
#include "core/localization/Mirroring.h"
#include "core/localization/SdfFontsController.h"
#include "core/localization/TextIn.h"
#include "engine/base/Format.h"

#include <utility>

namespace core {

namespace {

Tags TagsOf(const engine::Label& label) {
    return label.Markup ? Tags::Markup : Tags::Text;
}

}  // namespace

void LocalizedSdfTextField::Fields(engine::Visitor& visit) {
    VISIT(_textKey, _fontStyle, _updatesFont, _updatesSize, _usesHindu);
    visit("isMirrored", _isMirrored);  // a copy of a mirrored label must know that it is mirrored
}

void LocalizedSdfTextField::SetKey(engine::TextKey key, std::vector<std::string> values) {
    _textKey = std::move(key);
    _values = std::move(values);
    _text.clear();
    Refresh();
}

void LocalizedSdfTextField::SetText(std::string text) {
    _textKey.clear();
    _text = std::move(text);
    Get<engine::Label>()->Text.clear();
    Refresh();
}

void LocalizedSdfTextField::SetFontStyle(ProjectFontStyle style) {
    if (style == _fontStyle) return;
    _fontStyle = style;
    Refresh();
}

void LocalizedSdfTextField::OnFields() {
    MeshEffect::OnFields();
    if (_isStarted) Refresh();
}

void LocalizedSdfTextField::Start() {
    if (std::exchange(_isStarted, true)) return;
    // A label on the first screen may start before the services for texts and fonts.
    AllContexts().AddCallback<LocalizationController>(*this, [this](LocalizationController& texts) {
        _texts = &texts;
        texts.TextComponentsUpdate.Add(*this, &LocalizedSdfTextField::Refresh);
        Refresh();
    });
    AllContexts().AddCallback<SdfFontsController>(*this, [this](SdfFontsController& fonts) {
        _fonts = &fonts;
        fonts.FontsUpdated.Add(*this, &LocalizedSdfTextField::Refresh);
        Refresh();
    });
    Mirror();
}

void LocalizedSdfTextField::Refresh() {
    Start();
    engine::Label& label = *Get<engine::Label>();
    if (_updatesFont) ApplyFont(label);
    ApplyText(label);
    Changed.Raise();
}

void LocalizedSdfTextField::ApplyFont(engine::Label& label) const {
    const FeatureScope* scope = FeatureScope::Of(GetNode());
    const SdfFont* font = scope ? scope->FindFont(_fontStyle) : nullptr;
    if (!font && _fonts) font = _fonts->GetFont(_fontStyle);
    if (!font) return;
    label.Font = font->Asset;
    if (!_updatesSize) return;
    label.CharSpacing = font->CharSpace;
    label.Size = font->FontSize;
    label.LineHeight = font->LineHeight;
    if (label.AutoSize) label.AutoSize.Max = font->FontSize;
}

void LocalizedSdfTextField::ApplyText(engine::Label& label) const {
    const bool isKey = !_textKey.empty();
    if (isKey ? !_texts : _text.empty()) return;
    const bool isArabic = _texts && _texts->IsArabic();
    const std::string text = isKey ? TextIn(FeatureScope::Of(GetNode()), *_texts, _textKey) : _text;
    // A package may lack the game's language, so the letters decide here, too. The values have no say: a
    // sentence may begin with a name in other letters.
    label.RightToLeft = IsFromRight(text, TagsOf(label), isArabic);
    const bool isHindu = _usesHindu && (isKey || label.RightToLeft) && isArabic && _texts->UseHindu();
    label.Text = FixArabic(isKey ? WithValues(text) : text,
        isHindu ? Digits::Hindu : Digits::Western,
        TagsOf(label),
        Get<ArabicVowels>() ? Vowels::Shown : Vowels::Dropped);
}

std::string LocalizedSdfTextField::WithValues(const std::string& text) const {
    const auto value = [this](std::size_t index) {
        return index < _values.size() ? _values[index] : "{" + std::to_string(index) + "}";
    };
    return engine::Format(text, value(0), value(1), value(2));
}

void LocalizedSdfTextField::Mirror() {
    if (IsMirrored(GetNode()) == _isMirrored) return;
    _isMirrored = !_isMirrored;
    engine::Label& label = *Get<engine::Label>();
    label.Align = SwapSides(label.Align);
    std::swap(label.Margins.Left, label.Margins.Right);
    MarkGraphic();
}

void LocalizedSdfTextField::Modify(engine::MeshBuilder& mesh) {
    if (!_isMirrored) return;
    for (engine::Vertex& corner : mesh.Vertices) corner.Position.X = Mirrored(corner.Position.X);
}

float LocalizedSdfTextField::Mirrored(float x) const {
    return _isMirrored ? 2 * Get<engine::Rect>()->Box().Center().X - x : x;
}

// ---- The caret, for fields in which the player types

bool LocalizedSdfTextField::RunsFromRight() const {
    return Get<engine::Label>()->RightToLeft;
}

engine::Box LocalizedSdfTextField::CaretAt(std::size_t character) {
    engine::Box caret = Get<engine::Label>()->Placed().CaretAt(character);
    caret.X = Mirrored(caret.X);
    return caret;
}

std::size_t LocalizedSdfTextField::CharacterAt(engine::Vec2 point) {
    return Get<engine::Label>()->Placed().CharacterAt({Mirrored(point.X), point.Y});
}

}  // namespace core
