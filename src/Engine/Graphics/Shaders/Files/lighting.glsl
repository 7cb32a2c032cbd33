// Forward lighting: the main light with shadows, up to eight per-object lights, ambient light, reflections and fog.
#include "scene.glsl"
#include "shadows.glsl"
#include "fog.glsl"
#pragma keywords _REFLECTIONS

uniform vec4 _MainLightDirection;       // towards the light
uniform vec4 _MainLightColor;
uniform vec4 _AdditionalLightsCount;
uniform vec4 _AdditionalLightsColor[32];
uniform vec4 _AdditionalLightsPosition[32];     // w = 0 for a direction
uniform vec4 _AdditionalLightsAttenuation[32];  // x = range
uniform vec4 _AdditionalLightsCone[32];         // spot cone; (0, 0, 0, 1) for other lights

uniform vec4 lightProbe[7];

// Up to two blended reflection probes.
uniform samplerCube reflectionCube0;
uniform samplerCube reflectionCube1;
uniform vec4 reflectionDecode0;                 // HDR decode: multiplier and alpha exponent; 0 without a probe
uniform vec4 reflectionDecode1;
uniform vec4 reflectionBoxMin0;                 // w = blend weight of the first probe

struct Surface
{
    vec3 position;      // world space
    vec3 normal;
    vec3 view;          // towards the viewer
    vec3 color;
    float metallic;
    float smoothness;
    float occlusion;
    vec3 emission;
};

vec3 ambientLight(vec3 n)
{
    vec4 linear = vec4(n, 1.0);
    vec4 square = n.xyzz * n.yzzx;
    vec3 light = vec3(dot(lightProbe[0], linear), dot(lightProbe[1], linear), dot(lightProbe[2], linear));
    light += vec3(dot(lightProbe[3], square), dot(lightProbe[4], square), dot(lightProbe[5], square));
    return max(light + lightProbe[6].rgb * (n.x * n.x - n.y * n.y), vec3(0.0));
}

#ifdef FRAGMENT

#ifdef _REFLECTIONS
vec3 sampleReflectionProbe(samplerCube cube, vec4 decode, vec3 direction, float roughness)
{
    // Rougher surfaces read higher mips; the last three are too coarse to use.
    float level = roughness * (1.7 - 0.7 * roughness) * float(max(textureQueryLevels(cube) - 3, 0));
    vec4 encoded = textureLod(cube, direction, level);
    return encoded.rgb * (decode.x * pow(encoded.a, decode.y));
}
#endif

vec3 environmentSpecular(vec3 direction, float roughness)
{
#ifdef _REFLECTIONS
    if (reflectionDecode0.x <= 0.0)
        return ambientLight(direction);
    vec3 light = sampleReflectionProbe(reflectionCube0, reflectionDecode0, direction, roughness);
    if (reflectionBoxMin0.w < 1.0)
        light = mix(sampleReflectionProbe(reflectionCube1, reflectionDecode1, direction, roughness), light, reflectionBoxMin0.w);
    return light;
#else
    return ambientLight(direction);
#endif
}

// The BRDF for one light: Lambert diffuse plus approximated GGX specular, which DIFFUSE_ONLY omits.
vec3 shadeLight(Surface s, vec3 towardsLight, vec3 light)
{
    float nl = max(dot(s.normal, towardsLight), 0.0);
    if (nl <= 0.0)
        return vec3(0.0);
    vec3 diffuse = s.color * (1.0 - s.metallic) * 0.96;
#ifdef DIFFUSE_ONLY
    return diffuse * light * nl;
#else
    vec3 halfway = normalize(towardsLight + s.view);
    float nh = max(dot(s.normal, halfway), 0.0);
    float lh = max(dot(towardsLight, halfway), 0.0);
    float roughness = max((1.0 - s.smoothness) * (1.0 - s.smoothness), 0.003);
    float denominator = nh * nh * (roughness * roughness - 1.0) + 1.00001;
    float specular = roughness * roughness / (max(0.1, lh * lh) * (roughness * 4.0 + 2.0) * denominator * denominator);
    vec3 specularColor = mix(vec3(0.04), s.color, s.metallic);
    return (diffuse + specularColor * specular) * light * nl;
#endif
}

// Inverse-square falloff, windowed to falloff zero at the range.
float attenuation(float distanceSquared, float range)
{
    float ratio = distanceSquared / max(range * range, 0.0001);
    float window = max(1.0 - ratio * ratio, 0.0);
    return window * window / max(distanceSquared, 0.01);
}

// mainLightVisibility scales the main light on top of its shadows, such as under leaves.
vec3 shadeSurface(Surface s, float mainLightVisibility)
{
    InstanceData o = objects[objectId];
    vec3 result = s.emission;

    result += ambientLight(s.normal) * s.color * (1.0 - s.metallic) * s.occlusion;
#ifndef DIFFUSE_ONLY
    // Environment specular with a Fresnel term.
    vec3 specularColor = mix(vec3(0.04), s.color, s.metallic);
    float grazing = pow(1.0 - max(dot(s.normal, s.view), 0.0), 5.0);
    vec3 reflected = environmentSpecular(reflect(-s.view, s.normal), 1.0 - s.smoothness);
    result += reflected * mix(specularColor, vec3(s.smoothness), grazing * s.smoothness) * s.occlusion;
#endif

    if (o.mainLight != 0u)
        result += shadeLight(s, _MainLightDirection.xyz, _MainLightColor.rgb * (mainLightVisibility * (o.mainLight == 1u ? mainLightShadow(s.position) : 1.0)));
    for (uint i = 0u; i < o.lightCount; i++)
    {
        uint light = (i < 4u ? o.lights.x >> (i * 8u) : o.lights.y >> ((i - 4u) * 8u)) & 255u;
        vec4 lightPosition = _AdditionalLightsPosition[light];
        vec3 toLight = lightPosition.xyz - s.position * lightPosition.w;
        float distanceSquared = dot(toLight, toLight);
        float falloff = lightPosition.w > 0.0 ? attenuation(distanceSquared, _AdditionalLightsAttenuation[light].x) : 1.0;
        if (falloff <= 0.0)
            continue;
        vec3 towardsLight = toLight * inversesqrt(max(distanceSquared, 0.000001));
        float cone = clamp(dot(vec4(towardsLight, 1.0), _AdditionalLightsCone[light]), 0.0, 1.0);
        if (cone > 0.0)
            result += shadeLight(s, towardsLight, _AdditionalLightsColor[light].rgb * (falloff * cone * cone));
    }
    return result;
}

#endif
