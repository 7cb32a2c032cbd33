// The values that a day/night clock publishes. Every tint is white until a clock has set it.
#pragma keywords DAYNIGHT_ON

uniform float _DayNightTime;            // blend from the current lightmap to the next
uniform vec4 _DayNightLightmapUVs;      // atlas offsets of the current (xy) and the next (zw) lightmap
uniform vec4 _DayNightColor;
uniform vec4 _DayNightGrassColor;
uniform vec4 _DayNightHeightFogNear;
uniform vec4 _DayNightHeightFogFar;

// An unset global has alpha 0, which selects the fallback.
vec3 dayNightValue(vec4 value, vec3 fallback)
{
#ifdef DAYNIGHT_ON
    return mix(fallback, value.rgb, value.a);
#else
    return fallback;
#endif
}

// The tint of skies, ambient light and other colours that the sun doesn't light.
vec3 dayNightTint() { return dayNightValue(_DayNightColor, vec3(1.0)); }

vec3 dayNightGrassTint() { return dayNightValue(_DayNightGrassColor, vec3(1.0)); }
