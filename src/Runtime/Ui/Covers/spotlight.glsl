// The spotlight of the tutorial mask: an ellipse whose foci are the two centres. _Radius is the sum of a rim point's distances from them.

// 0 inside the spotlight and 1 outside, at a position from 0 to 1 across the mask.
float outsideSpotlight(vec2 at)
{
    // Distances are measured in units of the mask's longer side, so that equal centres give a circle.
    vec2 size = 1.0 / max(vec2(fwidth(at.x), fwidth(at.y)), 1e-7);
    size /= max(size.x, size.y);
    float sum = length((at - vec2(_Center_X, _Center_Y)) * size) + length((at - vec2(_Center_XR, _Center_YR)) * size);
    // A radius of 2 is fully open, wherever the centres are.
    return smoothstep(_Radius, _Radius + max(_Softness, 1e-4), sum) * (1.0 - smoothstep(1.8, 2.0, _Radius));
}
