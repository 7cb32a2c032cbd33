// Shared by UI shaders: position, texture coordinates, vertex colour and rectangle clipping.
#include "color.glsl"
#include "scene.glsl"
#include "uiclip.glsl"

uniform float _UiGlyphs;        // 1 if the texture is a glyph atlas, -1 if its colours are premultiplied by its alpha

#ifdef VERTEX

out vec2 uv;
out vec4 tint;
out float glyphBrightness;      // negative unless the texture is a glyph atlas; -2 for premultiplied colours

void uiVertex(vec4 materialColor)
{
    gl_Position = clipPosition();
    uv = uv0.xy;
    tint = vec4(srgbToLinear(color.rgb), color.a);
    glyphBrightness = _UiGlyphs < 0.5 ? _UiGlyphs - 1.0 : clamp(pow(luminance(tint.rgb), 1.0 / 2.2), 0.0, 1.0);
    tint *= materialColor;
    outputClipRect(position.xy);
}

void uiVertex() { uiVertex(vec4(1.0)); }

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

// 1 if the colours of the graphic's texture are premultiplied, else 0.
float uiPremultiplied() { return glyphBrightness < -1.5 ? 1.0 : 0.0; }

// A texel of the graphic's texture with straight alpha. What a camera has drawn is premultiplied. Light that it has added covers nothing, and
// is very bright and all but transparent here, until uiMasked() multiplies it by alpha again.
vec4 uiTexel(vec4 texel)
{
    texel.a = max(texel.a, 1e-4 * uiPremultiplied());
    texel.rgb /= mix(1.0, texel.a, uiPremultiplied());
    return texel;
}

// What a graphic's mask leaves of a colour, at a further opacity. Fully transparent fragments must not write to the stencil mask.
vec4 uiMasked(vec4 color, float opacity)
{
    color.a *= opacity * clipRectCoverage();
    color.rgb *= mix(1.0, color.a, uiPremultiplied());
    if (dot(color, vec4(vec3(uiPremultiplied()), 1.0)) < 0.002)
        discard;
    return color;
}

#endif
