#include "engine/assets/Assets.h"
#include "engine/data/XmlReader.h"
#include "tools/content/ContentCheck.h"
#include "tools/content/KeyUse.h"
#include "ui/sound/PlaybackController.h"

#include <set>

namespace tools {

namespace {

/// The ids of the sounds that code can play. Such an id is quoted in code, or is a name in ui::SoundType.
std::set<std::string, std::less<>> PlayedSounds() {
    std::set<std::string, std::less<>> played;
    for (const auto& sound : engine::NamesOf<ui::SoundType>()) played.emplace(sound.Name);
    for (const Literal& literal : AllLiterals()) {
        if (!literal.File.ends_with(".xml")) played.insert(literal.Text);
    }
    return played;
}

}  // namespace

void CheckSounds(Findings& findings) {
    const auto played = PlayedSounds();
    for (const std::string& file : engine::Assets().List("", ".xml")) {
        const auto root = engine::ParseXml(engine::Assets().Read(file).ValueOr(""), file);
        if (!root || root->Name != "SoundEngineSettingsScriptable") continue;
        // Only sounds are checked here, because music is played by the name of its file.
        const engine::XmlElement* sounds = root->Child("soundsModels");
        for (const auto& sound : sounds ? sounds->Children : std::vector<engine::XmlElement>()) {
            const std::string* id = sound.Attribute("id");
            if (id && !played.contains(*id))
                findings.Add(file, sound.Line, "nobody plays the sound '" + *id + "'");
        }
    }
}

}  // namespace tools
