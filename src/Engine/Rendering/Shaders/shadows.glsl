// Cascaded shadows of the main light: one atlas holds a tile for each cascade, the nearest first.
#pragma keywords _MAIN_LIGHT_SHADOWS _MAIN_LIGHT_SHADOWS_CASCADE _SHADOWS_SOFT

uniform sampler2DShadow _MainLightShadowmapTexture;
uniform mat4 _MainLightWorldToShadow[5];        // the last one leaves everything unshadowed
uniform vec4 _MainLightShadowParams;            // x = strength
uniform vec4 _MainLightShadowmapSize;           // size of a texel, then of the map
uniform vec4 _CascadeShadowSplitSpheres0;       // the bounding sphere of each cascade
uniform vec4 _CascadeShadowSplitSpheres1;
uniform vec4 _CascadeShadowSplitSpheres2;
uniform vec4 _CascadeShadowSplitSpheres3;
uniform vec4 _CascadeShadowSplitSphereRadii;    // squared

// The first cascade whose sphere contains the point; 4 if there is no such cascade.
int shadowCascade(vec3 point)
{
    vec3 a = point - _CascadeShadowSplitSpheres0.xyz;
    vec3 b = point - _CascadeShadowSplitSpheres1.xyz;
    vec3 c = point - _CascadeShadowSplitSpheres2.xyz;
    vec3 d = point - _CascadeShadowSplitSpheres3.xyz;
    bvec4 inside = lessThan(vec4(dot(a, a), dot(b, b), dot(c, c), dot(d, d)), _CascadeShadowSplitSphereRadii);
    return inside.x ? 0 : inside.y ? 1 : inside.z ? 2 : inside.w ? 3 : 4;
}

// Tent-filtered percentage-closer filtering (PCF) from four hardware-filtered taps.
float sampleShadowPcf(vec3 shadowCoord)
{
    vec2 texel = shadowCoord.xy * _MainLightShadowmapSize.zw;
    vec2 corner = floor(texel + 0.5);
    vec2 at = texel + 0.5 - corner;
    vec2 firstWeight = 3.0 - 2.0 * at;
    vec2 lastWeight = 1.0 + 2.0 * at;
    vec2 first = (corner - 0.5 + (2.0 - at) / firstWeight - 1.0) * _MainLightShadowmapSize.xy;
    vec2 last = (corner - 0.5 + at / lastWeight + 1.0) * _MainLightShadowmapSize.xy;
    return (firstWeight.x * firstWeight.y * texture(_MainLightShadowmapTexture, vec3(first, shadowCoord.z))
        + lastWeight.x * firstWeight.y * texture(_MainLightShadowmapTexture, vec3(last.x, first.y, shadowCoord.z))
        + firstWeight.x * lastWeight.y * texture(_MainLightShadowmapTexture, vec3(first.x, last.y, shadowCoord.z))
        + lastWeight.x * lastWeight.y * texture(_MainLightShadowmapTexture, vec3(last, shadowCoord.z))) / 16.0;
}

// The biased shadow-map coordinates of a world position. They are linear in it, so they can be computed per vertex.
vec3 shadowCoordinates(vec3 point, int tile)
{
    mat4 worldToShadow = _MainLightWorldToShadow[tile];
    vec3 shadowCoord = (worldToShadow * vec4(point, 1.0)).xyz;
#ifdef _SHADOWS_SOFT
    // The filter reaches two texels sideways, where a sloped surface is nearer to the light, so it needs more bias.
    float texel = _MainLightShadowmapSize.x / max(length(vec3(worldToShadow[0].x, worldToShadow[1].x, worldToShadow[2].x)), 0.000001);
    shadowCoord.z -= 2.0 * texel * length(vec3(worldToShadow[0].z, worldToShadow[1].z, worldToShadow[2].z));
#endif
    return shadowCoord;
}

// Shadow attenuation: 1 is fully lit.
float sampleShadowMap(vec3 shadowCoord)
{
#ifdef _SHADOWS_SOFT
    float light = sampleShadowPcf(shadowCoord);
#else
    float light = texture(_MainLightShadowmapTexture, shadowCoord);
#endif
    return mix(1.0, light, _MainLightShadowParams.x);
}

float sampleShadowMap(vec3 point, int tile) { return sampleShadowMap(shadowCoordinates(point, tile)); }

// Without cascades only the interpolated coordinates are used, with cascades only the position.
float mainLightShadow(vec3 point, vec3 shadowCoord)
{
#if !defined(_MAIN_LIGHT_SHADOWS)
    return 1.0;
#elif defined(_MAIN_LIGHT_SHADOWS_CASCADE)
    return sampleShadowMap(point, shadowCascade(point));
#else
    return sampleShadowMap(shadowCoord);
#endif
}
