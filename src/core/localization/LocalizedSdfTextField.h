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

/// Sets text, font and size of the label on its node for the player's language. It also keeps the text
/// readable in windows that are mirrored, as in Arabic, so every label needs one:
///   <LocalizedSdfTextField textKey="win_screen_next_level" fontStyle="headlineBold"/>
/// Below a `FeatureScope`, the feature's own texts are used first.
class LocalizedSdfTextField final : public engine::MeshEffect,
                                    public IFollowsFeatureScope,
                                    public engine::TypedLook {
public:
    using Needs = engine::With<engine::Label>;
    void Fields(engine::Visitor& visit);

    /// Shows the text for a key, with values for {0}, {1} and {2}.
    void SetKey(engine::TextKey key, std::vector<std::string> values = {});
    /// Shows any other text, such as a player's name. Its letters decide its direction, not the game's
    /// language.
    void SetText(std::string text);
    void SetFontStyle(ProjectFontStyle style);
    /// Sets text and font now, so that the label can be measured before its node is active.
    void Start();
    /// Raised when a text or font was set.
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
    std::string WithValues(const std::string& text) const;
    float Mirrored(float x) const;
    void Mirror();

    engine::TextKey _textKey;  // if empty, the label keeps its own text until `SetText` is called
    ProjectFontStyle _fontStyle = ProjectFontStyle::BodyDefault;
    bool _updatesFont = true;
    bool _updatesSize = true;
    bool _usesHindu = true;  // false for numbers that keep their digits, such as a version

    std::vector<std::string> _values;
    std::string _text;
    LocalizationController* _texts = nullptr;
    SdfFontsController* _fonts = nullptr;
    bool _isStarted = false;
    bool _isMirrored = false;
};

}  // namespace core
