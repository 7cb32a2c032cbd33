// Indirect light for surfaces without a lightmap: light probes as spherical harmonics, and reflection probes.
#include "scene.glsl"
#include "daynight.glsl"
#pragma keywords _REFLECTIONS _EnabledDayNight INSTANCE_PROBES GRADIENT_AMBIENT

uniform vec4 _SampleSH;     // x = weight of the probe on top of a lightmap; 1 - y = its weight elsewhere

#ifdef INSTANCE_PROBES
#ifdef VERTEX
layout(std430) readonly buffer InstanceProbes { vec4 instanceProbes[]; };
flat out vec4 lightProbe[7];
#else
flat in vec4 lightProbe[7];
#endif
#else
uniform vec4 lightProbe[7];
#endif

#ifdef VERTEX

// Passes this instance's probe on to the fragment stage, in draws that have one for each instance.
void outputInstanceProbe()
{
#ifdef INSTANCE_PROBES
    for (int i = 0; i < 7; i++)
        lightProbe[i] = instanceProbes[gl_InstanceID * 7 + i];
#endif
}

#endif

// With _EnabledDayNight these replace the probe.
uniform float _AmbientIntensity;
uniform vec4 _AmbientSkyColor;
uniform vec4 _AmbientEquatorColor;
uniform vec4 _AmbientGroundColor;

vec3 ambientLight(vec3 n)
{
#ifdef _EnabledDayNight
    return mix(_AmbientEquatorColor.rgb, n.y > 0.0 ? _AmbientSkyColor.rgb : _AmbientGroundColor.rgb, abs(n.y)) * _AmbientIntensity;
#elif defined(GRADIENT_AMBIENT)
    // A probe that varies only with height is a quadratic in y, which needs a third of the coefficients.
    vec3 curvature = -2.0 * lightProbe[6].rgb;
    vec3 slope = vec3(lightProbe[0].y, lightProbe[1].y, lightProbe[2].y);
    vec3 equator = vec3(lightProbe[0].w, lightProbe[1].w, lightProbe[2].w) - 0.5 * curvature;
    return max(equator + (slope + curvature * n.y) * n.y, vec3(0.0)) * dayNightTint();
#else
    vec4 linear = vec4(n, 1.0);
    vec4 square = n.xyzz * n.yzzx;
    vec3 light = vec3(dot(lightProbe[0], linear), dot(lightProbe[1], linear), dot(lightProbe[2], linear));
    light += vec3(dot(lightProbe[3], square), dot(lightProbe[4], square), dot(lightProbe[5], square));
    return max(light + lightProbe[6].rgb * (n.x * n.x - n.y * n.y), vec3(0.0)) * dayNightTint();
#endif
}

#ifdef FRAGMENT

// Up to two blended reflection probes.
uniform samplerCube reflectionCube0;
uniform samplerCube reflectionCube1;
uniform vec4 reflectionDecode0;                 // HDR decode: multiplier and alpha exponent; 0 without a probe
uniform vec4 reflectionDecode1;
uniform vec4 reflectionBoxMin0;                 // w = blend weight of the first probe

vec3 sampleReflectionProbe(samplerCube cube, vec4 decode, vec3 direction, float roughness)
{
    // Rougher surfaces read higher mips; the last three are too coarse to use.
    float level = roughness * (1.7 - 0.7 * roughness) * float(max(textureQueryLevels(cube) - 3, 0));
    vec4 encoded = textureLod(cube, direction, level);
    return encoded.rgb * (decode.x * pow(encoded.a, decode.y));
}

vec3 environmentSpecular(vec3 direction, float roughness)
{
#ifdef _REFLECTIONS
    if (reflectionDecode0.x <= 0.0)
        return ambientLight(direction);
    vec3 light = sampleReflectionProbe(reflectionCube0, reflectionDecode0, direction, roughness);
#ifndef SHADER_QUALITY_MID
    if (reflectionBoxMin0.w < 1.0)
        light = mix(sampleReflectionProbe(reflectionCube1, reflectionDecode1, direction, roughness), light, reflectionBoxMin0.w);
#endif
    return light;
#else
    return ambientLight(direction);
#endif
}

#endif
