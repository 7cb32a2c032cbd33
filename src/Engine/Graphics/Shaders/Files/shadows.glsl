// The shadows of the main light: one map holds a tile for each part of the view's depth, the nearest first.
#pragma keywords _MAIN_LIGHT_SHADOWS _MAIN_LIGHT_SHADOWS_CASCADE _SHADOWS_SOFT

uniform sampler2DShadow _MainLightShadowmapTexture;
uniform mat4 _MainLightWorldToShadow[5];        // the last one lights everything
uniform vec4 _MainLightShadowParams;            // x = strength
uniform vec4 _MainLightShadowmapSize;           // size of a texel, then of the map
uniform vec4 _CascadeShadowSplitSpheres0;       // centre and radius of the part that a tile covers
uniform vec4 _CascadeShadowSplitSpheres1;
uniform vec4 _CascadeShadowSplitSpheres2;
uniform vec4 _CascadeShadowSplitSpheres3;
uniform vec4 _CascadeShadowSplitSphereRadii;    // squared

// The first tile whose sphere holds the point; 4 if none does.
int shadowTile(vec3 point)
{
    vec3 a = point - _CascadeShadowSplitSpheres0.xyz;
    vec3 b = point - _CascadeShadowSplitSpheres1.xyz;
    vec3 c = point - _CascadeShadowSplitSpheres2.xyz;
    vec3 d = point - _CascadeShadowSplitSpheres3.xyz;
    bvec4 inside = lessThan(vec4(dot(a, a), dot(b, b), dot(c, c), dot(d, d)), _CascadeShadowSplitSphereRadii);
    return inside.x ? 0 : inside.y ? 1 : inside.z ? 2 : inside.w ? 3 : 4;
}

// Light through a tent three texels wide, from four samples that the device blends itself.
float softLight(vec3 place)
{
    vec2 texel = place.xy * _MainLightShadowmapSize.zw;
    vec2 corner = floor(texel + 0.5);
    vec2 at = texel + 0.5 - corner;
    vec2 firstWeight = 3.0 - 2.0 * at;
    vec2 lastWeight = 1.0 + 2.0 * at;
    vec2 first = (corner - 0.5 + (2.0 - at) / firstWeight - 1.0) * _MainLightShadowmapSize.xy;
    vec2 last = (corner - 0.5 + at / lastWeight + 1.0) * _MainLightShadowmapSize.xy;
    return (firstWeight.x * firstWeight.y * texture(_MainLightShadowmapTexture, vec3(first, place.z))
        + lastWeight.x * firstWeight.y * texture(_MainLightShadowmapTexture, vec3(last.x, first.y, place.z))
        + firstWeight.x * lastWeight.y * texture(_MainLightShadowmapTexture, vec3(first.x, last.y, place.z))
        + lastWeight.x * lastWeight.y * texture(_MainLightShadowmapTexture, vec3(last, place.z))) / 16.0;
}

// How much of the main light's light reaches a point in the world.
float shadowMapLight(vec3 point, int tile)
{
    mat4 toTile = _MainLightWorldToShadow[tile];
    vec3 place = (toTile * vec4(point, 1.0)).xyz;
#ifdef _SHADOWS_SOFT
    // The tent reaches two texels aside, where a slanting surface lies nearer to the light.
    float texel = _MainLightShadowmapSize.x / max(length(vec3(toTile[0].x, toTile[1].x, toTile[2].x)), 0.000001);
    place.z -= 2.0 * texel * length(vec3(toTile[0].z, toTile[1].z, toTile[2].z));
    float light = softLight(place);
#else
    float light = texture(_MainLightShadowmapTexture, place);
#endif
    return mix(1.0, light, _MainLightShadowParams.x);
}

float sunShare(vec3 point)
{
#if !defined(_MAIN_LIGHT_SHADOWS)
    return 1.0;
#elif defined(_MAIN_LIGHT_SHADOWS_CASCADE)
    return shadowMapLight(point, shadowTile(point));
#else
    return shadowMapLight(point, 0);
#endif
}
