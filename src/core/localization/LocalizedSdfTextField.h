#pragma once

#include "core/localization/ProjectFontStyle.h"
#include "core/runtime/FeatureScope.h"
#include "engine/base/Event.h"
#include "engine/data/Keys.h"
#include "engine/draw/Graphic.h"
#include "engine/text/Label.h"
#include "engine/text/TypedLook.h"

#include <string>
#include <vector>

namespace core {

class LocalizationController;
class SdfFontsController;

/// Makes the label beside it speak the player's language: text, font and size, from right to left where the
/// language wants that, and readable where a whole window is mirrored. It follows every change of language.
/// Every label has one, or it would stand mirrored in Arabic windows:
///   <LocalizedSdfTextField textKey="win_screen_next_level" fontStyle="headlineBold"/>
/// Below a FeatureScope the feature's own words come first.
class LocalizedSdfTextField final : public engine::MeshEffect,
                                    public IFollowsFeatureScope,
                                    public engine::TypedLook {
public:
    using Needs = engine::With<engine::Label>;
    void Fields(engine::Visitor& visit);

    /// Shows the text of the key with the values in place of {0}, {1} and {2}.
    void SetKey(engine::TextKey key, std::vector<std::string> values = {});
    /// Shows a text that was put together elsewhere, or the name of a player, in reading order. It is joined
    /// and turned as its own letters want it, whatever the game's language.
    void SetText(std::string text);
    void SetFontStyle(ProjectFontStyle style);
    /// Brings the label up to date before its node was ever active: to measure it.
    void Start();
    /// A text or font was applied.
    engine::Event<> Changed;

    void OnCreate() override { Start(); }
    void OnStart() override { Mirror(); }
    void OnLate(float) override { Mirror(); }
    void OnFields() override;
    void OnFeatureScope() override { Refresh(); }
    void Modify(engine::MeshBuilder& mesh) override;

    void ShowTyped(const std::string& text) override { SetText(text); }
    bool RunsFromRight() const override;
    engine::Box CaretAt(std::size_t character) override;
    std::size_t CharacterAt(engine::Vec2 point) override;

private:
    void Refresh();
    void ApplyFont(engine::Label& label) const;
    void ApplyText(engine::Label& label) const;
    std::string TextOfKey() const;
    float Mirrored(float x) const;
    void Mirror();

    engine::TextKey _textKey;  // none: the label's own text stays until somebody sets one
    ProjectFontStyle _fontStyle = ProjectFontStyle::BodyDefault;
    bool _updatesFont = true;
    bool _updatesSize = true;
    bool _usesHindu = true;  // for numbers that must stay as they are, such as a version

    std::vector<std::string> _values;
    std::string _text;
    LocalizationController* _texts = nullptr;
    SdfFontsController* _fonts = nullptr;
    bool _isStarted = false;
    bool _isMirrored = false;
};

}  // namespace core
