// The tests that all culling kernels share. GPUCullingUtility sets their inputs; a test that is switched off passes everything.
// Boxes are centre and extents in world space.
#include "hiz.glsl"

uniform int _IsUseFrustumCulling;
uniform vec4 _FrustumPlanes[6];
uniform vec4 _FrusutmBoundsMinPos;
uniform vec4 _FrusutmBoundsMaxPos;

uniform int _IsUseHizCulling;
uniform sampler2D _HizMipmap;
uniform vec4 _HizResParams;         // width, height, mip count
uniform mat4 _LastCameraVPMatrix;

uniform int _IsUseSizeCulling;
uniform vec4 _CullingSizeParams;    // smallest fraction of the viewport, distance within which nothing is culled

uniform int _IsUseBackfaceCulling;
uniform mat4 _CameraVPMatrix;
uniform vec4 _CameraParams;         // width and height in pixels
uniform vec4 _CameraPosition;
uniform vec4 _CameraDir;

// The bounds of a projected box: xy is 0 to 1 across the viewport, z is depth. False if it reaches in front of the near plane.
bool projectBox(mat4 viewProjection, vec3 center, vec3 extents, out vec3 low, out vec3 high)
{
    low = vec3(1e30);
    high = vec3(-1e30);
    bool isBeyondNearPlane = true;
    for (int corner = 0; corner < 8; corner++)
    {
        vec3 side = vec3(corner & 1, (corner >> 1) & 1, corner >> 2) * 2.0 - 1.0;
        vec4 clip = viewProjection * vec4(center + extents * side, 1.0);
        isBeyondNearPlane = isBeyondNearPlane && clip.z > -clip.w;
        vec3 projected = clip.xyz / max(clip.w, 1e-6) * 0.5 + 0.5;
        low = min(low, projected);
        high = max(high, projected);
    }
    return isBeyondNearPlane;
}

// The box's width and height as fractions of the viewport, unclipped; very large if it reaches the camera.
vec2 screenSize(vec3 center, vec3 extents)
{
    vec3 low, high;
    return projectBox(_CameraVPMatrix, center, extents, low, high) ? high.xy - low.xy : vec2(1e6);
}

// The longer side of the projected box in pixels.
float screenPixels(vec3 center, vec3 extents)
{
    vec2 size = screenSize(center, extents) * _CameraParams.xy;
    return max(size.x, size.y);
}

bool isInFrustum(vec3 center, vec3 extents)
{
    if (_IsUseFrustumCulling == 0)
        return true;
    // The planes alone let large boxes through that lie beyond a corner of the frustum.
    bool isInside = all(greaterThanEqual(center + extents, _FrusutmBoundsMinPos.xyz)) && all(lessThanEqual(center - extents, _FrusutmBoundsMaxPos.xyz));
    for (int i = 0; i < 6; i++)
    {
        vec4 plane = _FrustumPlanes[i];
        isInside = isInside && dot(plane.xyz, center) + plane.w + dot(abs(plane.xyz), extents) >= 0.0;
    }
    return isInside;
}

bool isLargeEnough(vec3 center, vec3 extents)
{
    if (_IsUseSizeCulling == 0 || distance(center, _CameraPosition.xyz) <= _CullingSizeParams.y)
        return true;
    vec2 size = screenSize(center, extents);
    return max(size.x, size.y) > _CullingSizeParams.x;
}

// Whether the box lay wholly behind the previous frame's depth. Nothing is known of what reached beyond that frame's edges.
bool isOccluded(vec3 center, vec3 extents)
{
    // A level is chosen at which the box spans few texels. The pyramid is shallow, so the top level may need more.
    const float WantedSpan = 4.0;
    const int MaxTexels = 256;

    vec3 low, high;
    if (_IsUseHizCulling == 0 || !projectBox(_LastCameraVPMatrix, center, extents, low, high))
        return false;
    if (any(lessThan(low.xy, vec2(0.0))) || any(greaterThan(high.xy, vec2(1.0))))
        return false;

    vec2 span = (high.xy - low.xy) * _HizResParams.xy;
    int level = min(int(ceil(log2(max(max(span.x, span.y) / WantedSpan, 1.0)))), int(_HizResParams.z) - 1);
    ivec2 size = ivec2(_HizResParams.xy) >> level;
    ivec2 first = min(ivec2(low.xy * size), size - 1);
    ivec2 last = min(ivec2(high.xy * size), size - 1);
    if ((last.x - first.x + 1) * (last.y - first.y + 1) > MaxTexels)
        return false;

    float nearness = hizNearness(low.z);
    for (int y = first.y; y <= last.y; y++)
        for (int x = first.x; x <= last.x; x++)
            if (texelFetch(_HizMipmap, ivec2(x, y), level).r <= max(nearness, 0.0))
                return false;
    return true;
}

// All three tests, the cheapest first.
bool isBoxVisible(vec3 center, vec3 extents)
{
    return isInFrustum(center, extents) && isLargeEnough(center, extents) && !isOccluded(center, extents);
}
