// Clipping by a rectangular mask, for shaders that draw in a canvas. The vertex stage sets canvasPosition to position.xy.
uniform vec4 _UiClip;           // the clip rectangle in canvas space: left, bottom, right, top; all 0 without a mask
uniform vec2 _UiClipSoftness;   // width of the soft edge

#ifdef VERTEX

out vec2 canvasPosition;

#else

in vec2 canvasPosition;

// The fraction of the pixel that the clip rectangle leaves visible.
float clipRectCoverage()
{
    if (_UiClip == vec4(0.0))
        return 1.0;
    vec2 inside = min(canvasPosition - _UiClip.xy, _UiClip.zw - canvasPosition);
    vec2 coverage = clamp(inside / max(_UiClipSoftness, vec2(1e-4)), 0.0, 1.0);
    return coverage.x * coverage.y;
}

#endif
