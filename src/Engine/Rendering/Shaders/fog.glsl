// Everything that the scene lays over a shaded colour: the gradient ring, then vertical, height and distance fog.
#include "scene.glsl"
#include "daynight.glsl"
#pragma keywords FOG_EXP FOG_EXP2 ENABLE_HEIGHT_FOG ENABLE_VERTICAL_FOG ENABLE_SCENE_GRADIENT SCENE_FOG_OFF

uniform vec4 fogColor;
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

uniform vec4 _FogHightColor;
uniform float _FogDensity;
uniform float _FogRate;         // the weight of height: 0 fogs by distance alone, 1 leaves the peaks clear
uniform float _FogHightStart;   // the fog is densest below this height
uniform float _FogHightEnd;
uniform float _FogHightRate;    // exponent
uniform float _FogDepthStart;
uniform float _FogDepthEnd;
uniform float _FogDepthRate;    // exponent

// The colour of the height fog, and its opacity in alpha.
vec4 heightFog(vec3 worldPosition, float viewDistance)
{
    float depth = fogRamp(_FogDepthStart, _FogDepthEnd, viewDistance);
    float lowness = fogCurve(1.0 - fogRamp(_FogHightStart, _FogHightEnd, worldPosition.y), _FogHightRate);
    float opacity = _FogDensity * fogCurve(depth, _FogDepthRate) * mix(1.0, lowness, _FogRate);
    vec3 tint = dayNightValue(mix(_DayNightHeightFogNear, _DayNightHeightFogFar, depth), _FogHightColor.rgb);
    return vec4(tint, clamp(opacity, 0.0, 1.0));
}

uniform vec4 _VerticalFogColor;
uniform vec4 _VerticalFogParam;     // density, start height, end height

// The colour of the vertical fog, which thickens from the start height down to the end height, and its opacity in alpha.
vec4 verticalFog(vec3 worldPosition)
{
    float depth = fogRamp(-_VerticalFogParam.y, -_VerticalFogParam.z, -worldPosition.y);
    return vec4(_VerticalFogColor.rgb * dayNightTint(), clamp(_VerticalFogParam.x * depth, 0.0, 1.0));
}

uniform vec4 _SceneGradRangeData;   // radius, edge width, edge exponent, desaturation
uniform vec4 _SceneGradEdgeColor;
uniform vec4 _SceneGradColor;
uniform vec4 _SceneGradCenter;

// Desaturates and tints the world inside a growing ring, and brightens the ring's edge.
vec3 applyGradientRing(vec3 color, vec3 worldPosition)
{
    float inside = _SceneGradRangeData.x - distance(worldPosition, _SceneGradCenter.xyz);
    float luminance = dot(color, vec3(0.2126, 0.7152, 0.0722));
    vec3 graded = mix(color, vec3(luminance), _SceneGradRangeData.w) * _SceneGradColor.rgb;
    float edge = fogCurve(1.0 - fogRamp(0.0, _SceneGradRangeData.y, inside), _SceneGradRangeData.z);
    return inside > 0.0 ? graded + _SceneGradEdgeColor.rgb * edge : color;
}

vec3 applyFog(vec3 color, vec3 worldPosition)
{
#ifdef SCENE_FOG_OFF
    return color;
#endif
    float viewDistance = distance(worldPosition, viewPosition());
#ifdef ENABLE_SCENE_GRADIENT
    color = applyGradientRing(color, worldPosition);
#endif
#ifdef ENABLE_VERTICAL_FOG
    vec4 vertical = verticalFog(worldPosition);
    color = mix(color, vertical.rgb, vertical.a);
#endif
#ifdef ENABLE_HEIGHT_FOG
    vec4 height = heightFog(worldPosition, viewDistance);
    color = mix(color, height.rgb, height.a);
#endif
    return mix(color, fogColor.rgb, distanceFogFactor(viewDistance));
}

// Additive surfaces fade out in fog; the fog's own colour is already in what lies behind them.
vec3 applyAdditiveFog(vec3 color, vec3 worldPosition)
{
    return applyFog(color, worldPosition) - applyFog(vec3(0.0), worldPosition);
}
