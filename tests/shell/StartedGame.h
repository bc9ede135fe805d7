#pragma once

#include "core/container/ProjectContext.h"
#include "engine/Engine.h"
#include "engine/data/Json.h"
#include "engine/debug/Script.h"
#include "engine/debug/TestApp.h"
#include "engine/plugins/Bridge.h"
#include "engine/plugins/Plugin.h"
#include "platform/native/AndroidInvoker.h"
#include "shell/startup/Start.h"

#include <functional>
#include <string>

namespace shell {

/// The whole game as a player starts it, on a clock that the test moves.
class StartedGame {
public:
    /// `prepare` is called when the engine is ready, before the game begins.
    explicit StartedGame(const engine::TestApp::Options& device = {},
        const StartOptions& options = {},
        const std::function<void(engine::TestApp&)>& prepare = {})
        : App(device) {
        if (prepare) prepare(App);
        StartGame(options);
    }

    /// Plays the lines of a script. Returns what went wrong, or an empty text.
    std::string Play(std::string_view script) {
        const auto played = engine::Scripts().Play(script, "test");
        return played ? std::string() : played.Fault();
    }
    template <class T>
    T& Get() {
        return *core::ProjectContext::GetInstance<T>();
    }
    static void Answer(platform::AndroidModule plugin, std::string_view json) {
        engine::Bridge().Find(std::string(engine::NameOf(plugin)))->SetAnswers(*engine::Json::Parse(json));
    }

    engine::TestApp App;
};

}  // namespace shell
