#include "core/data/Outside.h"

#include "engine/base/Log.h"
#include "engine/base/Singletons.h"
#include "engine/data/Files.h"
#include "engine/data/Paths.h"

namespace core {

namespace {

void LogEvent(const std::string& event, const EventTexts& texts) {
    std::string line = event;
    for (const auto& [key, text] : texts) line += ' ' + key + "=\"" + text + '"';
    engine::Log().Warning(line);
}

}  // namespace

Outside::Outside()
    : SendEvent(&LogEvent),
      RemoteNumber([](const std::string&, std::int32_t otherwise) { return otherwise; }), FreeDiskBytes([] {
          return static_cast<std::int64_t>(engine::Files().FreeBytes(engine::Paths().Persistent));
      }) {}

Outside& TheOutside() {
    return engine::Singleton<Outside>();
}

}  // namespace core
