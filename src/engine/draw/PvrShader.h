#pragma once

#include <string_view>

namespace engine {

/// The shader that unpacks a PVR picture, pixel by pixel. Its value `kind` has three parts:
///   x  the width of a word in pixels: 4 and 8 for PVRTC, 2 for YUY2, 0 if the card has unpacked it already
///   y  1 if the colors aren't premultiplied yet
///   z  1 if there is no alpha
constexpr std::string_view PvrSource = R"(
precision highp int;
uniform vec4 kind;

// In the format YUY2, two neighboring pixels share one tint, and each has its own lightness.
vec4 yuy2(ivec2 at) {
    vec4 pair = texelFetch(picture, ivec2(at.x / 2, at.y), 0) * 255.0;
    float light = 298.0 * ((at.x % 2 == 0 ? pair.r : pair.b) - 16.0);
    float blue = pair.g - 128.0, red = pair.a - 128.0;
    return vec4(vec3(light + 409.0 * red, light - 100.0 * blue - 208.0 * red, light + 516.0 * blue) / 65280.0, 1.0);
}

// PVRTC stores two small pictures, which are enlarged, and for each pixel the share of the second picture.
// A word of 64 bits has the shares of a block with 4 rows, and one pixel of each small picture.
// This function reads half a word.
uint number(int texel) {
    int width = textureSize(picture, 0).x;
    vec4 pixel = texelFetch(picture, ivec2(texel % width, texel / width), 0);
    uvec4 bytes = uvec4(pixel * 255.0 + 0.5);
    return bytes.r | bytes.g << 8 | bytes.b << 16 | bytes.a << 24;
}

// The word of a block. Words are stored along a curve that keeps neighbors together: the bits of their row and
// column take turns. Beyond an edge, the picture goes on at the opposite edge.
uvec2 word(ivec2 at) {
    ivec2 size = textureSize(picture, 0) / ivec2(2, 1);
    at = (at + size) % size;
    int shorter = min(size.x, size.y);
    int place = (size.x > size.y ? at.x : at.y) / shorter * shorter * shorter;
    for (int bit = 0; 1 << bit < shorter; ++bit) {
        place |= (at.y & 1 << bit) << bit | (at.x & 1 << bit) << (bit + 1);
    }
    return uvec2(number(place * 2), number(place * 2 + 1));
}

vec4 color(uint bits, bool isFirst) {
    uvec4 parts;
    if ((bits & 0x8000u) != 0u) {
        parts = uvec4(bits >> 10 & 31u, bits >> 5 & 31u, bits & 31u, 15u);
        if (isFirst) parts.b = bits & 30u | bits >> 4 & 1u;  // its last bit is a switch, see `choice`
    } else {
        parts = uvec4(bits >> 8 & 15u, bits >> 4 & 15u, bits & 15u, bits >> 12 & 7u);
        parts = parts << 1 | parts >> 3 & uvec4(1u, 1u, 1u, 0u);
        if (isFirst) parts.b = (bits & 14u) << 1 | bits >> 2 & 3u;
    }
    return vec4(parts) / vec4(31.0, 31.0, 31.0, 15.0);
}

// How much a pixel takes of the second small picture, as one of four steps from 0 to 3.
uint choice(uvec2 word, ivec2 at) {
    int row = at.y % 4 * 8;
    uint bits = word.x;
    if (kind.x == 4.0) return bits >> (row + at.x % 4 * 2) & 3u;
    if ((word.y & 1u) == 0u) return (bits >> (row + at.x % 8) & 1u) * 3u;
    // Only every second pixel has its own share. The last bit of the first share is a switch: it tells how the
    // pixels between are mixed. If it is on, the last bit of the middle share is a switch, too. The value of a
    // share with a switch comes from its first bit alone.
    if ((bits & 1u) != 0u) bits = bits & ~(1u << 20) | bits >> 1 & 1u << 20;
    bits = bits & ~1u | bits >> 1 & 1u;
    return bits >> (row + at.x % 8 / 2 * 2) & 3u;
}

int eighths(ivec2 at) {
    ivec2 block = ivec2(kind.x, 4);
    at += block;
    return int[](0, 3, 5, 8)[choice(word(at / block - 1), at)];
}

vec4 pvrtc(ivec2 at) {
    ivec2 block = ivec2(kind.x, 4);
    uvec2 own = word(at / block);
    bool isOther = (own.y & 1u) != 0u;
    int share = eighths(at);
    bool isHole = false;
    if (isOther && block.x == 4) {
        isHole = choice(own, at) == 2u;
        share = int[](0, 4, 4, 8)[choice(own, at)];
    } else if (isOther && (at.x + at.y) % 2 == 1) {
        int sides = eighths(at + ivec2(1, 0)) + eighths(at - ivec2(1, 0));
        int ends = eighths(at + ivec2(0, 1)) + eighths(at - ivec2(0, 1));
        bool isAround = (own.x & 1u) == 0u, isEnds = (own.x >> 20 & 1u) != 0u;
        share = isAround ? (sides + ends + 2) / 4 : ((isEnds ? ends : sides) + 1) / 2;
    }

    // The colors of a word belong to the middle of its block.
    ivec2 from = at + block / 2;
    vec2 way = vec2(from % block) / vec2(block);
    vec4 first = vec4(0.0), second = vec4(0.0);
    for (int i = 0; i < 4; ++i) {
        ivec2 corner = ivec2(i % 2, i / 2);
        uint colors = word(from / block - 1 + corner).y;
        vec2 near = mix(1.0 - way, way, vec2(corner));
        first += color(colors & 0xFFFFu, true) * near.x * near.y;
        second += color(colors >> 16, false) * near.x * near.y;
    }
    vec4 mixed = mix(first, second, float(share) / 8.0);
    return vec4(mixed.rgb, isHole ? 0.0 : mixed.a);
}

void paint() {
    ivec2 at = ivec2(gl_FragCoord.xy);
    vec4 pixel = kind.x == 0.0 ? texelFetch(picture, at, 0) : kind.x == 2.0 ? yuy2(at) : pvrtc(at);
    if (kind.z == 1.0) pixel.a = 1.0;
    result = vec4(kind.y == 1.0 ? pixel.rgb * pixel.a : pixel.rgb, pixel.a);
}
)";

}  // namespace engine
