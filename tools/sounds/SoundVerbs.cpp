#include "tools/Verbs.h"
#include "tools/sounds/Synth.h"

#include <sndfile.h>

#include <cstdio>
#include <memory>
#include <stdexcept>
#include <string>

namespace tools {

namespace {

// All in D major, and only its D E F# A B, so any two sound well together.
enum Key {
    A2 = 45,
    D3 = 50,
    D4 = 62,
    Fs4 = 66,
    A4 = 69,
    D5 = 74,
    E5 = 76,
    Fs5 = 78,
    A5 = 81,
    D6 = 86,
    Fs6 = 90
};
constexpr Body wood = Body::Wood, glass = Body::Glass;

const Recipe recipes[] = {
    // Windows wait for the end of a click before they open.
    {"button_click", 70, -12, {{wood, A4, 0, 0.25f}}},
    {"arrow_click", 240, -9, {{wood, D5, 0, 0.55f}, {wood, A5, 35, 0.45f}}, 0.05f},
    {"arrow_wrong", 280, -9, {{wood, D3, 0, 0.45f}, {wood, A2, 85, 0.55f}}},
    {"grid_toggle", 240, -14, {{glass, A5, 0, 0.2f}, {glass, D6, 60, 0.2f}}},
    {"hint", 950, -11, {{glass, A5, 0, 0.8f}, {glass, D6, 110, 0.8f}, {glass, Fs6, 220, 0.8f}}},
    {"second_chance",
        1300,
        -9,
        {{wood, D4, 0, 1.2f}, {wood, Fs4, 130, 1.2f}, {wood, A4, 260, 1.2f}, {glass, D5, 390, 1}}},
    {"win",
        1700,
        -8,
        {{wood, D5, 0, 1},
            {wood, E5, 90, 1},
            {wood, Fs5, 180, 1},
            {wood, A5, 270, 1},
            {glass, D6, 380, 1.3f},
            {wood, D5, 380, 1.3f},
            {wood, A4, 380, 1.3f}}},
};

void Write(const std::string& file, const std::vector<float>& samples) {
    SF_INFO info{};
    info.samplerate = SoundRate;
    info.channels = 1;
    info.format = SF_FORMAT_OGG | SF_FORMAT_VORBIS;
    const std::unique_ptr<SNDFILE, int (*)(SNDFILE*)> sound(
        sf_open(file.c_str(), SFM_WRITE, &info), sf_close);
    if (!sound) throw std::runtime_error(file + ": " + sf_strerror(nullptr));
    double quality = 0.7;
    sf_command(sound.get(), SFC_SET_VBR_ENCODING_QUALITY, &quality, sizeof quality);
    const auto count = static_cast<sf_count_t>(samples.size());
    if (sf_writef_float(sound.get(), samples.data(), count) != count) {
        throw std::runtime_error(file + " can't be written");
    }
}

}  // namespace

int Sounds(Arguments arguments) {
    if (arguments.empty() || arguments.size() > 2 || arguments[0] != "make") {
        std::fprintf(stderr, "fletch sounds make [FOLDER]\n");
        return 2;
    }
    const std::string folder = arguments.size() == 2 ? arguments[1] : "assets/sounds";
    for (const Recipe& recipe : recipes) {
        const std::string file = folder + "/" + recipe.Name + ".ogg";
        Write(file, Render(recipe));
        std::printf("%s\n", file.c_str());
    }
    return 0;
}

}  // namespace tools
