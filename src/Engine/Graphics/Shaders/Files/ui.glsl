// Shared by UI shaders: position, texture coordinates, vertex colour and rectangle clipping.
#include "color.glsl"
#include "scene.glsl"
#include "uiclip.glsl"

uniform float _UiGlyphs;        // 1 if the texture is a glyph atlas

#ifdef VERTEX

out vec2 uv;
out vec4 tint;

void uiVertex()
{
    gl_Position = clipPosition();
    uv = uv0.xy;
    tint = vec4(srgbToLinear(color.rgb), color.a);
    canvasPosition = position.xy;
}

#else

in vec2 uv;
in vec4 tint;

// Blending in linear space makes dark text thinner and bright text bolder; this adjusts coverage to compensate.
vec4 correctGlyphGamma(vec4 texel)
{
    if (_UiGlyphs < 0.5)
        return texel;
    float brightness = pow(luminance(tint.rgb), 1.0 / 2.2);
    texel.a = mix(1.0 - pow(1.0 - texel.a, 2.2), pow(texel.a, 1.1), clamp(brightness, 0.0, 1.0));
    return texel;
}

#endif
