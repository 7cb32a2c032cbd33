// Everything that the scene lays over a shaded colour: the gradient ring, then vertical, height and distance fog.
#include "scene.glsl"
#include "daynight.glsl"
#include "fogopacity.glsl"
#pragma keywords ENABLE_SCENE_GRADIENT

uniform vec4 fogColor;
uniform vec4 _FogHightColor;
uniform vec4 _VerticalFogColor;

// The colour of the height fog, and its opacity in alpha.
vec4 heightFog(vec3 worldPosition, float viewDistance)
{
    vec4 tint = mix(_DayNightHeightFogNear, _DayNightHeightFogFar, heightFogDepth(viewDistance));
    return vec4(dayNightValue(tint, _FogHightColor.rgb), heightFogOpacity(worldPosition, viewDistance));
}

// The colour of the vertical fog, and its opacity in alpha.
vec4 verticalFog(vec3 worldPosition) { return vec4(_VerticalFogColor.rgb * dayNightTint(), verticalFogOpacity(worldPosition)); }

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
