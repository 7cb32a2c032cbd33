// Forward lighting: the main light with shadows, up to eight per-object lights, and baked or ambient light.
#pragma keywords SHADER_QUALITY_MID SHADER_QUALITY_LOW _MIXED_LIGHTING_SUBTRACTIVE MAIN_LIGHT_BAKED NO_OBJECT_LIGHTS ONLY_POINT_LIGHTS

// The cheaper passes and the lower shader qualities drop the same features.
#if defined(PASS_MID) || defined(PASS_LOW) || defined(PASS_BASE_ONLY) || defined(SHADER_QUALITY_LOW)
#define DIFFUSE_ONLY 1
#endif
#if defined(DIFFUSE_ONLY) || defined(SHADER_QUALITY_MID)
#undef _SHADOWS_SOFT
#endif
#if defined(PASS_LOW) || defined(PASS_BASE_ONLY)
#define NO_OBJECT_LIGHTS 1
#endif
#ifdef PASS_BASE_ONLY
#undef _MAIN_LIGHT_SHADOWS
#endif

#include "scene.glsl"
#include "shadows.glsl"
#include "ambient.glsl"
#include "lightmaps.glsl"
#include "fog.glsl"

uniform vec4 _MainLightDirection;       // towards the light
uniform vec4 _MainLightColor;
uniform vec4 _AdditionalLightsColor[32];
uniform vec4 _AdditionalLightsSource[32];       // a position and 1 / range², or a direction and 0
uniform vec4 _AdditionalLightsCone[32];         // spot cone; (0, 0, 0, 1) for other lights
uniform vec4 _AdditionalLightsPosition[32];     // for the shaders of a game, as is the next: w = 0 for a direction
uniform vec4 _AdditionalLightsAttenuation[32];  // x = range
uniform vec4 _SubtractiveShadowColor;

// The lights of one object; the fields are those of InstanceData.
struct ObjectLights
{
    uvec2 indices;
    uint count;
    uint mainLight;
};

// One light as it arrives at a point.
struct Light
{
    vec3 direction;     // towards the light
    vec3 color;         // without attenuation
    float attenuation;
};

// For the shaders of a game: inverse-square falloff, windowed to reach zero at the range.
float distanceAttenuation(float distanceSquared, float range)
{
    float ratio = distanceSquared / max(range * range, 0.0001);
    float window = max(1.0 - ratio * ratio, 0.0);
    return window * window / max(distanceSquared, 0.01);
}

// The i-th of an object's lights besides the main light, for i below their count.
Light objectLight(ObjectLights lights, uint i, vec3 point)
{
    uint index = ((i < 4u ? lights.indices.x : lights.indices.y) >> ((i & 3u) * 8u)) & 255u;
    vec4 source = _AdditionalLightsSource[index];
#ifdef ONLY_POINT_LIGHTS
    vec3 toLight = source.xyz - point;
#else
    vec3 toLight = source.xyz - (source.w > 0.0 ? point : vec3(0.0));
#endif
    float distanceSquared = dot(toLight, toLight);
    float closeness = inversesqrt(max(distanceSquared, 0.000001));
    vec3 direction = toLight * closeness;
    // Inverse-square falloff, windowed to reach zero at the range.
    float ratio = distanceSquared * source.w;
    float window = max(1.0 - ratio * ratio, 0.0);
    float attenuation = window * window * min(closeness * closeness, 100.0);
#ifndef ONLY_POINT_LIGHTS
    float cone = clamp(dot(vec4(direction, 1.0), _AdditionalLightsCone[index]), 0.0, 1.0);
    attenuation *= cone * cone;
#endif
    return Light(direction, _AdditionalLightsColor[index].rgb, attenuation);
}

#ifdef VERTEX

// The diffuse light of the object's lights besides the main light, for surfaces that are lit per vertex.
vec3 vertexLights(vec3 point, vec3 normal)
{
    vec3 sum = vec3(0.0);
#ifndef NO_OBJECT_LIGHTS
    ObjectLights lights = ObjectLights(objectLights.xy, objectLights.z, objectLights.w);
    for (uint i = 0u; i < lights.count; i++)
    {
        Light light = objectLight(lights, i, point);
        sum += light.color * (light.attenuation * max(dot(normal, light.direction), 0.0));
    }
#endif
    return sum;
}

#endif

#ifdef FRAGMENT

struct Surface
{
    // Interpolated inputs, in world space.
    vec3 position;
    vec3 view;          // towards the viewer
    vec4 tangent;
    vec4 vertexColor;
    vec2 uv;
    vec3 lightmapUv;
    vec3 shadowCoord;
    vec4 custom;
    ObjectLights lights;

    // What describeSurface sets.
    vec3 normal;
    vec3 color;
    float alpha;
    float metallic;
    float smoothness;
    float occlusion;
    vec3 emission;
    bool isAdditive;    // fades to black in fog
};

// The surface's i-th light besides the main light, for i below s.lights.count.
Light additionalLight(Surface s, uint i)
{
    return objectLight(s.lights, i, s.position);
}

// The main light, attenuated by the realtime shadow map and the baked shadow mask.
Light mainLight(Surface s)
{
    float realtime = s.lights.mainLight == 1u ? mainLightShadow(s.position, s.shadowCoord) : 1.0;
    return Light(_MainLightDirection.xyz, _MainLightColor.rgb, s.lights.mainLight == 0u ? 0.0 : min(realtime, bakedShadow(s.lightmapUv)));
}

// The BRDF for one light: Lambert diffuse plus approximated GGX specular, which DIFFUSE_ONLY omits.
vec3 shadeLight(Surface s, Light light)
{
    float facing = dot(s.normal, light.direction);
    vec3 irradiance = light.color * (light.attenuation * max(facing, 0.0));
#ifdef DIFFUSE_ONLY
    // Metal has no diffuse light. Half of what other surfaces scatter is about what its highlights would add up to.
    return s.color * (0.96 - 0.48 * s.metallic) * irradiance;
#else
    vec3 diffuse = s.color * ((1.0 - s.metallic) * 0.96);
    // The half vector h = l + v is as long as the root of 2 (1 + l·v), so n·h and l·h need neither root nor division.
    float opening = max(1.0 + dot(light.direction, s.view), 0.0001);
    float halfway = max(facing + dot(s.normal, s.view), 0.0);
    float roughness = max((1.0 - s.smoothness) * (1.0 - s.smoothness), 0.003);
    float denominator = halfway * halfway * (roughness * roughness - 1.0) + 2.00002 * opening;
    float specular = 4.0 * roughness * roughness * opening * opening
        / (max(0.1, 0.5 * opening) * (roughness * 4.0 + 2.0) * denominator * denominator);
    return (diffuse + mix(vec3(0.04), s.color, s.metallic) * specular) * irradiance;
#endif
}

// Subtractive mixed lighting: the main light is in the lightmap, so realtime shadows take their part of it out again.
vec3 subtractRealtimeShadow(vec3 baked, Surface s, Light sun)
{
    vec3 shadowed = baked - sun.color * (max(dot(s.normal, sun.direction), 0.0) * (1.0 - sun.attenuation));
    return min(baked, max(shadowed, _SubtractiveShadowColor.rgb));
}

vec3 shadeSurface(Surface s)
{
    Light sun = mainLight(s);
    vec3 result = s.emission;

#ifdef LIGHTMAP_ON
    vec3 indirect = sampleLightmap(s.lightmapUv) + ambientLight(s.normal) * _SampleSH.x;
#else
    vec3 indirect = ambientLight(s.normal) * (1.0 - _SampleSH.y);
#endif
#if defined(LIGHTMAP_ON) && defined(_MIXED_LIGHTING_SUBTRACTIVE)
    indirect = subtractRealtimeShadow(indirect, s, sun);
#elif !defined(LIGHTMAP_ON) || !defined(MAIN_LIGHT_BAKED)
    result += shadeLight(s, sun);
#endif
#ifdef DIFFUSE_ONLY
    result += indirect * s.color * s.occlusion;
#else
    result += indirect * s.color * ((1.0 - s.metallic) * s.occlusion);

    // Environment specular with Schlick's Fresnel term.
    float grazing = 1.0 - max(dot(s.normal, s.view), 0.0);
    grazing *= (grazing * grazing) * (grazing * grazing);
    vec3 reflected = environmentSpecular(reflect(-s.view, s.normal), 1.0 - s.smoothness);
    result += reflected * mix(mix(vec3(0.04), s.color, s.metallic), vec3(s.smoothness), grazing * s.smoothness) * s.occlusion;
#endif
#if (defined(PASS_MID) || defined(PASS_LOW)) && !defined(SHADER_QUALITY_LOW)
    // About what a rough surface reflects, so that ground and models keep their colour where they change to a cheaper pass.
    result += ambientLight(s.normal) * (0.04 * s.occlusion);
#endif

#ifndef NO_OBJECT_LIGHTS
    // The software rasteriser would run the body of a for loop once more than needed, with all lanes masked.
    uint i = 0u;
    do
    {
        vec3 light = shadeLight(s, additionalLight(s, i));
        result += i < s.lights.count ? light : vec3(0.0);
    }
    while (++i < s.lights.count);
#endif
    return result;
}

#endif
