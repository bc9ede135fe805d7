#pragma once

#include "core/container/ProjectContext.h"
#include "engine/text/Label.h"
#include "gallery/ui/RegisterUiTypes.h"
#include "tests/ui/kit/KitTest.h"
#include "ui/windows/WindowsManager.h"

#include <string>
#include <utility>

namespace ui {

/// A test of the windows that all parts of the game use. It opens them as the game does.
class WindowsTest : public KitTest {
protected:
    explicit WindowsTest(const engine::TestApp::Options& options = {}) : KitTest(options) {
        gallery::RegisterUiTypes();
        engine::Node& node = _screen.Add("windows");
        node.Add<engine::Rect>().Fill();
        _manager = &node.Add<WindowsManager>();
        _manager->AddUiSceneSettings(engine::Assets().Get<UiSceneSettings>("gallery/windows"));
        _manager->Initialize(core::ProjectContext::GetInstance<core::LocalizationController>());
        _app.Step();
    }
    /// Ends all windows before the test, because they may still call it when they end.
    void TearDown() override { _manager->Unload(); }

    /// A callback that writes down that it ran.
    Callback Tell(const std::string& what) {
        return [this, what] { _story += (_story.empty() ? "" : " ") + what; };
    }
    std::string TakeStory() { return std::exchange(_story, {}); }
    static std::string TextOf(std::string_view path) {
        const engine::Node* node = engine::FindShown(path);
        return node ? node->Get<engine::Label>()->Text : "not shown";
    }

    WindowsManager* _manager = nullptr;
    std::string _story;
};

}  // namespace ui
