// The spotlight of the tutorial mask: a capsule around the segment between the two centres. _Radius is its length from end to end.

// 0 inside the spotlight and 1 outside, at a position from 0 to 1 across the mask.
float outsideSpotlight(vec2 at)
{
    vec2 from = vec2(_Center_X, _Center_Y);
    vec2 axis = vec2(_Center_XR, _Center_YR) - from;
    float radius = 0.5 * (_Radius - length(axis));

    // Distances are measured in units of the mask's longer side, so that equal centres give a circle.
    vec2 size = 1.0 / max(vec2(fwidth(at.x), fwidth(at.y)), 1e-7);
    size /= max(size.x, size.y);
    vec2 offset = (at - from) * size;
    axis *= size;
    float distanceToAxis = length(offset - axis * clamp(dot(offset, axis) / max(dot(axis, axis), 1e-9), 0.0, 1.0));
    // A length of 2 is fully open, wherever the centres are.
    return smoothstep(radius, radius + max(0.5 * _Softness, 1e-4), distanceToAxis) * (1.0 - smoothstep(1.8, 2.0, _Radius));
}
