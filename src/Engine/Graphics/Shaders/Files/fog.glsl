// The scene's fog, which thickens with the distance from the viewer.
#include "scene.glsl"

uniform vec4 fogColor;
uniform vec4 fogRange;      // share of fog = distance * x + y

vec3 fogged(vec3 color, vec3 worldPosition)
{
    float away = distance(worldPosition, viewPosition());
    return mix(color, fogColor.rgb, clamp(away * fogRange.x + fogRange.y, 0.0, 1.0));
}
