// The entry points that all passes of a surface shader share. They call the shader's modifyVertex and describeSurface.
#ifdef VERTEX
#define VARYING out
#else
#define VARYING in
#endif

VARYING vec3 surfacePosition;
VARYING vec3 surfaceNormal;
VARYING vec4 surfaceTangent;
VARYING vec4 surfaceColor;
VARYING vec2 surfaceUv;
VARYING vec3 surfaceLightmapUv;
VARYING vec3 surfaceShadowCoord;
VARYING vec4 surfaceCustom;
// Read once per vertex, which is far cheaper than reading the instance buffer for every fragment.
flat VARYING uvec4 surfaceLights;

#ifdef VERTEX

#ifdef PASS_SHADOW
#include "shadowcaster.glsl"
#endif

void main()
{
    objectId = objectIndex;
    Vertex v;
    v.position = toWorld(position);
    v.normal = normalToWorld(normal);
    v.tangent = vec4(vectorToWorld(tangent.xyz), tangent.w * handedness());
    v.color = color;
    v.uv = uv0.xy;
    v.lightmapUv = vec3(lightmapCoordinates(uv1.xy), 0.0);
    v.custom = vec4(0.0);
    modifyVertex(v);

#ifdef PASS_SHADOW
    gl_Position = shadowCasterPosition(v.position, v.normal);
#else
    gl_Position = viewProjectionTimes(vec4(v.position, 1.0));
#endif
    surfacePosition = v.position;
    surfaceNormal = v.normal;
    // It is as long as the object is large, and zero where a triangle has no area in the texture.
    surfaceTangent = vec4(v.tangent.xyz * inversesqrt(max(dot(v.tangent.xyz, v.tangent.xyz), 1e-20)), v.tangent.w);
    surfaceColor = v.color;
    surfaceUv = v.uv;
    surfaceLightmapUv = v.lightmapUv;
    surfaceShadowCoord = shadowCoordinates(v.position, 0);
    surfaceCustom = v.custom;
    surfaceLights = objectLights;
    outputInstanceProbe();
}

#else

#ifdef PASS_COLOR
layout(location = 0) out vec4 target;
#endif

void main()
{
    Surface s;
    s.position = surfacePosition;
    s.view = normalize(viewPosition() - surfacePosition);
    s.tangent = surfaceTangent;
    s.vertexColor = surfaceColor;
    s.uv = surfaceUv;
    s.lightmapUv = surfaceLightmapUv;
    s.shadowCoord = surfaceShadowCoord;
    s.custom = surfaceCustom;
    s.lights = ObjectLights(surfaceLights.xy, surfaceLights.z, surfaceLights.w);
    s.normal = normalize(surfaceNormal);
    s.color = vec3(1.0);
    s.alpha = 1.0;
    s.metallic = 0.0;
    s.smoothness = 0.0;
    s.occlusion = 1.0;
    s.emission = vec3(0.0);
    s.isAdditive = false;

    // Depth and shadow passes need only its discards; the compiler removes the rest.
    describeSurface(s);

#ifdef PASS_COLOR
#ifdef UNLIT
    vec4 result = vec4(s.color + s.emission, s.alpha);
#else
    vec4 result = vec4(shadeSurface(s), s.alpha);
#endif
#ifdef MODIFY_COLOR
    modifyColor(s, result);
#endif
#ifndef NO_FOG
    result.rgb = s.isAdditive ? applyAdditiveFog(result.rgb, s.position) : applyFog(result.rgb, s.position);
#endif
    // The alpha of an opaque material's texture may mean anything.
    target = vec4(result.rgb, SURFACE_IS_OPAQUE ? 1.0 : result.a);
#endif
}

#endif
