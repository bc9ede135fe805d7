#pragma once

#include "core/RegisterTypes.h"
#include "core/localization/LocalizationController.h"
#include "core/localization/SdfFontsController.h"
#include "engine/debug/TestApp.h"
#include "engine/draw/Canvas.h"
#include "engine/layout/CanvasScaler.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Template.h"
#include "gameplay/RegisterTypes.h"
#include "screens/RegisterTypes.h"
#include "tests/core/TestServices.h"
#include "ui/RegisterTypes.h"
#include "ui/themes/ThemeManager.h"
#include "ui/windows/WindowsManager.h"


namespace screens {

/// The game's windows on a device, with texts and fonts. Each test adds the other services that it needs.
class ScreenApp {
public:
    explicit ScreenApp(const engine::TestApp::Options& options = {}) : App(options) {
        core::RegisterTypes();
        ui::RegisterTypes();
        gameplay::RegisterTypes();
        RegisterTypes();
        auto& texts = Services->Bind(std::make_unique<core::LocalizationController>());
        Services->Bind(std::make_unique<core::SdfFontsController>());
        texts.SetLanguage(options.Language);
        const auto root =
            engine::ReadTemplate("<Node name='ui'><Rect/><CanvasScaler/><Canvas/><WindowsManager "
                                 "settings='screens/windows'/></Node>",
                "test");
        if (!root) throw std::runtime_error(root.Fault());
        Windows = engine::Instantiate(**root).Get<ui::WindowsManager>();
        App.Step();
        Windows->Initialize(&texts);
    }

    engine::TestApp App;
    core::TestServices Services;
    ui::WindowsManager* Windows = nullptr;
};

}  // namespace screens
