// How dense vertical, height and distance fog are.
#include "scene.glsl"
#pragma keywords FOG_EXP FOG_EXP2 ENABLE_HEIGHT_FOG ENABLE_VERTICAL_FOG SCENE_FOG_OFF

uniform vec4 fogRange;      // linear fog factor = distance * x + y; z = density of exponential fog

float distanceFogFactor(float viewDistance)
{
#if defined(FOG_EXP)
    return 1.0 - exp(-fogRange.z * viewDistance);
#elif defined(FOG_EXP2)
    return 1.0 - exp(-fogRange.z * fogRange.z * viewDistance * viewDistance);
#else
    return clamp(viewDistance * fogRange.x + fogRange.y, 0.0, 1.0);
#endif
}

// The position of a value between start and end, from 0 to 1; a step if they are equal.
float fogRamp(float start, float end, float value)
{
    float span = end - start;
    return clamp((value - start) / (abs(span) < 0.0001 ? 0.0001 : span), 0.0, 1.0);
}

// pow() is undefined for a base of 0.
float fogCurve(float base, float exponent) { return pow(max(base, 0.000001), exponent); }

uniform float _FogDensity;
uniform float _FogRate;         // the weight of height: 0 fogs by distance alone, 1 leaves the peaks clear
uniform float _FogHightStart;   // the fog is densest below this height
uniform float _FogHightEnd;
uniform float _FogHightRate;    // exponent
uniform float _FogDepthStart;
uniform float _FogDepthEnd;
uniform float _FogDepthRate;    // exponent

float heightFogDepth(float viewDistance) { return fogRamp(_FogDepthStart, _FogDepthEnd, viewDistance); }

float heightFogOpacity(vec3 worldPosition, float viewDistance)
{
    float lowness = fogCurve(1.0 - fogRamp(_FogHightStart, _FogHightEnd, worldPosition.y), _FogHightRate);
    return clamp(_FogDensity * fogCurve(heightFogDepth(viewDistance), _FogDepthRate) * mix(1.0, lowness, _FogRate), 0.0, 1.0);
}

uniform vec4 _VerticalFogParam;     // density, start height, end height

// It thickens from the start height down to the end height.
float verticalFogOpacity(vec3 worldPosition)
{
    return clamp(_VerticalFogParam.x * fogRamp(-_VerticalFogParam.y, -_VerticalFogParam.z, -worldPosition.y), 0.0, 1.0);
}

// The fraction of a surface's colour that is left in the finished image, for passes that darken or brighten surfaces there.
float fogTransmittance(vec3 worldPosition)
{
#ifdef SCENE_FOG_OFF
    return 1.0;
#endif
    float viewDistance = distance(worldPosition, viewPosition());
    float transmittance = 1.0 - distanceFogFactor(viewDistance);
#ifdef ENABLE_VERTICAL_FOG
    transmittance *= 1.0 - verticalFogOpacity(worldPosition);
#endif
#ifdef ENABLE_HEIGHT_FOG
    transmittance *= 1.0 - heightFogOpacity(worldPosition, viewDistance);
#endif
    return transmittance;
}
