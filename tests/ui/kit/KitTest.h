#pragma once

#include "core/RegisterTypes.h"
#include "core/localization/LocalizationController.h"
#include "core/localization/SdfFontsController.h"
#include "engine/assets/Assets.h"
#include "engine/debug/TestApp.h"
#include "engine/draw/Canvas.h"
#include "engine/layout/CanvasScaler.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Template.h"
#include "tests/core/TestServices.h"
#include "ui/RegisterTypes.h"

#include <gtest/gtest.h>

namespace ui {

/// A test of the game's own controls: an empty screen, with texts and fonts.
class KitTest : public testing::Test {
protected:
    explicit KitTest(const engine::TestApp::Options& options = {}) : _app(options) {
        core::RegisterTypes();
        RegisterTypes();
        _services->Bind(std::make_unique<core::LocalizationController>());
        _services->Bind(std::make_unique<core::SdfFontsController>());
        _screen.Add<engine::Rect>();
        _screen.Add<engine::CanvasScaler>();
        _screen.Add<engine::Canvas>();
    }
    /// Adds a copy of a template in the middle of the screen.
    template <class T>
    T& Make(const std::string& name) {
        T& made = *engine::Instantiate(*engine::FindTemplate(name), &_screen).Get<T>();
        _app.Step();
        return made;
    }
    template <class T>
    T& Part(const engine::Component& of, std::string_view path) {
        return *of.GetNode().Find(path)->template Get<T>();
    }

    engine::TestApp _app;
    core::TestServices _services;
    engine::Node& _screen = engine::Scenes().Top().Add("screen");
};

}  // namespace ui
