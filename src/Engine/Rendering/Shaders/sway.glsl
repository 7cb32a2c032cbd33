// Vertex animation of vegetation. Both functions return a world-space offset.
#include "scene.glsl"
#pragma keywords ENABLE_VERT_ANIM_GRASS_WAVE ENABLE_TERRAIN_EFFECT_TOUCH

// Wind gusts that travel through the world. The amplitude is in metres; it should be zero at the roots.
vec3 windSway(vec3 worldPosition, float amplitude)
{
    vec2 gust = sin(time.x * vec2(0.9, 1.3) + worldPosition.xz * 0.7) + 0.5 * sin(time.x * vec2(2.9, 2.3) + worldPosition.zy * 2.1);
    return vec3(gust.x, 0.0, gust.y) * amplitude;
}

uniform float terrainEffect_TouchCount;
uniform vec4 terrainEffect_TouchPositions[1];

// Bends a vertex away from a character within the radius, and down. The amplitude should be zero at the roots.
vec3 touchBend(vec3 worldPosition, float radius, float amplitude)
{
#ifdef ENABLE_TERRAIN_EFFECT_TOUCH
    vec3 away = worldPosition - terrainEffect_TouchPositions[0].xyz;
    float weight = (1.0 - smoothstep(0.0, radius, length(away))) * min(terrainEffect_TouchCount, 1.0);
    vec2 direction = away.xz / max(length(away.xz), 0.001);
    return vec3(direction.x, -0.5, direction.y) * (weight * amplitude);
#else
    return vec3(0.0);
#endif
}
