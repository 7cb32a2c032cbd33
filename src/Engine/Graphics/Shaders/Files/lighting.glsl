// How light falls on surfaces: the sun and its shadows, up to eight lights near the object, the light from all around, and fog.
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
uniform vec4 _AdditionalLightsCone[32];         // of spot lights; (0, 0, 0, 1) for others

uniform vec4 lightProbe[7];

// What the object mirrors: a picture of all directions, and perhaps a share of a second one.
uniform samplerCube reflectionCube0;
uniform samplerCube reflectionCube1;
uniform vec4 reflectionDecode0;                 // factor and exponent of alpha; 0 without a picture
uniform vec4 reflectionDecode1;
uniform vec4 reflectionBoxMin0;                 // w = share of the first picture

struct Surface
{
    vec3 position;      // in the world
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
vec3 mirroredPicture(samplerCube cube, vec4 decode, vec3 direction, float roughness)
{
    // The smaller levels are blurred more and more; the last ones are too coarse to be seen.
    float level = roughness * (1.7 - 0.7 * roughness) * float(max(textureQueryLevels(cube) - 3, 0));
    vec4 seen = textureLod(cube, direction, level);
    return seen.rgb * (decode.x * pow(seen.a, decode.y));
}
#endif

vec3 mirroredLight(vec3 direction, float roughness)
{
#ifdef _REFLECTIONS
    if (reflectionDecode0.x <= 0.0)
        return ambientLight(direction);
    vec3 light = mirroredPicture(reflectionCube0, reflectionDecode0, direction, roughness);
    if (reflectionBoxMin0.w < 1.0)
        light = mix(mirroredPicture(reflectionCube1, reflectionDecode1, direction, roughness), light, reflectionBoxMin0.w);
    return light;
#else
    return ambientLight(direction);
#endif
}

// One light on a surface: a diffuse part, and a highlight whose size follows the roughness unless PLAIN_LIGHT leaves it out.
vec3 shade(Surface s, vec3 towardsLight, vec3 light)
{
    float nl = max(dot(s.normal, towardsLight), 0.0);
    if (nl <= 0.0)
        return vec3(0.0);
    vec3 diffuse = s.color * (1.0 - s.metallic) * 0.96;
#ifdef PLAIN_LIGHT
    return diffuse * light * nl;
#else
    vec3 halfway = normalize(towardsLight + s.view);
    float nh = max(dot(s.normal, halfway), 0.0);
    float lh = max(dot(towardsLight, halfway), 0.0);
    float roughness = max((1.0 - s.smoothness) * (1.0 - s.smoothness), 0.003);
    float spread = nh * nh * (roughness * roughness - 1.0) + 1.00001;
    float highlight = roughness * roughness / (max(0.1, lh * lh) * (roughness * 4.0 + 2.0) * spread * spread);
    vec3 mirrored = mix(vec3(0.04), s.color, s.metallic);
    return (diffuse + mirrored * highlight) * light * nl;
#endif
}

// Falls with the square of the distance and ends softly at the range.
float attenuation(float distanceSquared, float range)
{
    float share = distanceSquared / max(range * range, 0.0001);
    float window = max(1.0 - share * share, 0.0);
    return window * window / max(distanceSquared, 0.01);
}

// openness: how much of the main light gets through to the surface besides shadows, such as through leaves.
vec3 lit(Surface s, float openness)
{
    ObjectRecord o = objects[objectId];
    vec3 result = s.emission;

    result += ambientLight(s.normal) * s.color * (1.0 - s.metallic) * s.occlusion;
#ifndef PLAIN_LIGHT
    // Rough surfaces mirror the light from around as well, from where they face; smooth ones from where they look.
    vec3 mirrored = mix(vec3(0.04), s.color, s.metallic);
    float grazing = pow(1.0 - max(dot(s.normal, s.view), 0.0), 5.0);
    vec3 reflected = mirroredLight(reflect(-s.view, s.normal), 1.0 - s.smoothness);
    result += reflected * mix(mirrored, vec3(s.smoothness), grazing * s.smoothness) * s.occlusion;
#endif

    if (o.mainLight != 0u)
        result += shade(s, _MainLightDirection.xyz, _MainLightColor.rgb * (openness * (o.mainLight == 1u ? sunShare(s.position) : 1.0)));
    for (uint i = 0u; i < o.lightCount; i++)
    {
        uint light = (i < 4u ? o.lights.x >> (i * 8u) : o.lights.y >> ((i - 4u) * 8u)) & 255u;
        vec4 place = _AdditionalLightsPosition[light];
        vec3 away = place.xyz - s.position * place.w;
        float distanceSquared = dot(away, away);
        float reach = place.w > 0.0 ? attenuation(distanceSquared, _AdditionalLightsAttenuation[light].x) : 1.0;
        if (reach <= 0.0)
            continue;
        vec3 towardsLight = away * inversesqrt(max(distanceSquared, 0.000001));
        float share = clamp(dot(vec4(towardsLight, 1.0), _AdditionalLightsCone[light]), 0.0, 1.0);
        if (share > 0.0)
            result += shade(s, towardsLight, _AdditionalLightsColor[light].rgb * (reach * share * share));
    }
    return result;
}

#endif
