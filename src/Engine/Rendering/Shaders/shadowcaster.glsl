// Shadow caster positions, with depth and normal bias against shadow acne.
#include "scene.glsl"

uniform vec4 _ShadowBias;       // along the light and along the normal, in metres, negative
uniform vec4 _LightDirection;   // towards the light

vec4 shadowCasterPosition(vec3 worldPosition, vec3 worldNormal)
{
    // Two-sided surfaces are also lit from behind, where their normal would bias them towards the light. It turns only well behind the
    // terminator, so that solid objects keep their outline.
    float facing = dot(_LightDirection.xyz, worldNormal);
    float slope = (1.0 - min(abs(facing), 1.0)) * clamp(facing * 8.0 + 2.0, -1.0, 1.0);
    return viewProjectionTimes(vec4(worldPosition + _LightDirection.xyz * _ShadowBias.x + worldNormal * slope * _ShadowBias.y, 1.0));
}

vec4 shadowCasterPosition()
{
    objectId = objectIndex;
    return shadowCasterPosition(toWorld(position), normalToWorld(normal));
}
