// Clipping by a rectangular mask, for shaders that draw in a canvas. The vertex stage calls outputClipRect(position.xy).
uniform vec4 _UiClip;           // the clip rectangle in canvas space: left, bottom, right, top; all 0 without a mask
uniform vec2 _UiClipSoftness;   // width of the soft edge

#ifdef VERTEX

out vec2 canvasPosition;
// The distances from the four edges in widths of the soft edge. They are linear, so no pixel has to read the uniforms.
out vec4 insideClipRect;

void outputClipRect(vec2 point)
{
    canvasPosition = point;
    insideClipRect = _UiClip == vec4(0.0) ? vec4(2.0) : vec4(point - _UiClip.xy, _UiClip.zw - point) / max(_UiClipSoftness, vec2(1e-4)).xyxy;
}

#else

in vec2 canvasPosition;
in vec4 insideClipRect;

// The fraction of the pixel that the clip rectangle leaves visible.
float clipRectCoverage()
{
    vec2 coverage = clamp(min(insideClipRect.xy, insideClipRect.zw), 0.0, 1.0);
    return coverage.x * coverage.y;
}

#endif
