// Linear distance fog.
#include "scene.glsl"

uniform vec4 fogColor;
uniform vec4 fogRange;      // fog factor = distance * x + y

vec3 applyFog(vec3 color, vec3 worldPosition)
{
    float viewDistance = distance(worldPosition, viewPosition());
    return mix(color, fogColor.rgb, clamp(viewDistance * fogRange.x + fogRange.y, 0.0, 1.0));
}
