// Baked light. A day/night atlas holds several lightmaps of the same layout; the scale-offset addresses the first.
#include "scene.glsl"
#include "daynight.glsl"
#pragma keywords LIGHTMAP_ON LIGHTMAP_DAY_NIGHT SHADOWS_SHADOWMASK INSTANCE_LIGHTMAPS

#ifdef VERTEX

#ifdef INSTANCE_LIGHTMAPS
layout(std430) readonly buffer InstancingPerDraw { vec4 instanceLightmapScaleOffsets[]; };
#endif

vec2 lightmapCoordinates(vec2 meshUv)
{
#ifdef INSTANCE_LIGHTMAPS
    vec4 scaleOffset = instanceLightmapScaleOffsets[gl_InstanceID];
#else
    vec4 scaleOffset = objectLightmapScaleOffset;
#endif
    return meshUv * scaleOffset.xy + scaleOffset.zw;
}

#else

#ifdef LIGHTMAP_ARRAY
#define LIGHTMAP_SAMPLER sampler2DArray
#define LIGHTMAP_COORDINATES(uv) (uv)
#else
#define LIGHTMAP_SAMPLER sampler2D
#define LIGHTMAP_COORDINATES(uv) (uv).xy
#endif

uniform LIGHTMAP_SAMPLER lightmapTexture;
uniform LIGHTMAP_SAMPLER shadowMaskTexture;
uniform vec4 lightmapDecode;        // HDR decode: multiplier and alpha exponent
uniform float _LightMapIntensity;

vec4 sampleBaked(LIGHTMAP_SAMPLER map, vec3 uv)
{
#if defined(LIGHTMAP_DAY_NIGHT) || defined(DAYNIGHT_ON)
    vec4 current = texture(map, LIGHTMAP_COORDINATES(uv + vec3(_DayNightLightmapUVs.xy, 0.0)));
    vec4 next = texture(map, LIGHTMAP_COORDINATES(uv + vec3(_DayNightLightmapUVs.zw, 0.0)));
    return mix(current, next, _DayNightTime);
#else
    return texture(map, LIGHTMAP_COORDINATES(uv));
#endif
}

vec3 sampleLightmap(vec3 uv)
{
    vec4 encoded = sampleBaked(lightmapTexture, uv);
    return encoded.rgb * (lightmapDecode.x * pow(max(encoded.a, 0.0001), lightmapDecode.y) * _LightMapIntensity);
}

// The baked visibility of the main light, from the red channel of the shadow mask.
float bakedShadow(vec3 uv)
{
#if defined(LIGHTMAP_ON) && defined(SHADOWS_SHADOWMASK)
    return sampleBaked(shadowMaskTexture, uv).r;
#else
    return 1.0;
#endif
}

#endif
