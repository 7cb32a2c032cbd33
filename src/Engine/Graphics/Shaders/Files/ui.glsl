// Shared by UI shaders: position, texture coordinates, vertex colour and rectangle clipping.
#include "color.glsl"
#include "scene.glsl"
#include "uiclip.glsl"

uniform float _UiGlyphs;        // 1 if the texture is a glyph atlas

#ifdef VERTEX

out vec2 uv;
out vec4 tint;
out float glyphBrightness;      // negative unless the texture is a glyph atlas

void uiVertex()
{
    gl_Position = clipPosition();
    uv = uv0.xy;
    tint = vec4(srgbToLinear(color.rgb), color.a);
    glyphBrightness = _UiGlyphs < 0.5 ? -1.0 : clamp(pow(luminance(tint.rgb), 1.0 / 2.2), 0.0, 1.0);
    outputClipRect(position.xy);
}

#else

in vec2 uv;
in vec4 tint;
in float glyphBrightness;

// Blending in linear space makes dark text thinner and bright text bolder; this adjusts coverage to compensate.
vec4 correctGlyphGamma(vec4 texel)
{
    // Polynomials stand in for 1 - (1 - a)^2.2 and a^1.1, since the software rasteriser also runs this for images.
    float gap = 1.0 - texel.a;
    float dark = 1.0 - gap * gap * (0.76 + 0.24 * gap);
    float bright = texel.a * (1.0 - 0.15 * gap);
    return vec4(texel.rgb, glyphBrightness < -0.5 ? texel.a : mix(dark, bright, glyphBrightness));
}

#endif
