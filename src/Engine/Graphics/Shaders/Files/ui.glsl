// What the shaders of UI canvases share: place, texture coordinates, colour, and the edges of rectangular masks.
#include "scene.glsl"

uniform vec4 _UiClip;           // left, bottom, right and top of what is visible on the canvas; all 0 without a mask
uniform vec2 _UiClipSoftness;   // over which the edges fade
uniform float _UiGlyphs;        // 1 if the texture holds the shapes of glyphs

vec3 toLight(vec3 written)
{
    return mix(written / 12.92, pow((written + 0.055) / 1.055, vec3(2.4)), step(0.04045, written));
}

#ifdef VERTEX

out vec2 uv;
out vec4 tint;
out vec2 canvasPlace;

void placeOnCanvas()
{
    gl_Position = clipPosition();
    uv = uv0.xy;
    tint = vec4(toLight(color.rgb), color.a);
    canvasPlace = position.xy;
}

#else

in vec2 uv;
in vec4 tint;
in vec2 canvasPlace;

// How much of the pixel the masks leave.
float uncovered()
{
    if (_UiClip == vec4(0.0))
        return 1.0;
    vec2 inside = min(canvasPlace - _UiClip.xy, _UiClip.zw - canvasPlace);
    vec2 share = clamp(inside / max(_UiClipSoftness, vec2(1e-4)), 0.0, 1.0);
    return share.x * share.y;
}

// Light is added up linearly, which makes thin dark strokes look thinner and bright ones bolder than they were drawn.
vec4 evenStrokes(vec4 ink)
{
    if (_UiGlyphs < 0.5)
        return ink;
    float brightness = pow(dot(tint.rgb, vec3(0.2126, 0.7152, 0.0722)), 1.0 / 2.2);
    ink.a = mix(1.0 - pow(1.0 - ink.a, 2.2), pow(ink.a, 1.1), clamp(brightness, 0.0, 1.0));
    return ink;
}

#endif
