// What the hooks of a surface shader work with. The passes that call them are in surfacepass.glsl; see docs/shaders.md.
#include "scene.glsl"
#include "lighting.glsl"
#include "sway.glsl"
#pragma keywords ENABLE_ALPHA_TEST _OFF_ALPHA_TEST

#ifdef VERTEX

// A vertex in world space, as modifyVertex receives it.
struct Vertex
{
    vec3 position;
    vec3 normal;
    vec4 tangent;
    vec4 color;
    vec2 uv;
    vec3 lightmapUv;    // z is the slice, used only with LIGHTMAP_ARRAY
    vec4 custom;        // interpolated for describeSurface
};

// Sets the vertex from object-space data and a transform of the shader's own, as skinned and indirect draws need.
void transformVertex(inout Vertex v, mat4 localToWorld, vec3 localPosition, vec3 localNormal, vec4 localTangent)
{
    mat3 axes = mat3(localToWorld);
    mat3 cofactors = mat3(cross(axes[1], axes[2]), cross(axes[2], axes[0]), cross(axes[0], axes[1]));
    v.position = axes * localPosition + localToWorld[3].xyz;
    float mirroring = determinant(axes) < 0.0 ? -1.0 : 1.0;
    v.normal = normalize(cofactors * localNormal) * mirroring;
    v.tangent = vec4(axes * localTangent.xyz, localTangent.w * mirroring);
}

#else

// Perturbs the normal with a sample of a tangent-space normal map. The cheaper passes skip normal mapping.
void applyNormalMap(inout Surface s, vec3 encoded, float scale)
{
#ifndef DIFFUSE_ONLY
    vec3 tangentNormal = encoded * 2.0 - 1.0;
    vec3 bitangent = cross(s.normal, s.tangent.xyz) * s.tangent.w;
    s.normal = normalize((s.tangent.xyz * tangentNormal.x + bitangent * tangentNormal.y) * scale + s.normal * tangentNormal.z);
#endif
}

// Discards the fragment if its alpha is below the cutoff, unless a depth pre-pass has already done so.
void alphaTest(float alpha, float cutoff)
{
#if defined(ENABLE_ALPHA_TEST) && !defined(_OFF_ALPHA_TEST)
    if (alpha < cutoff)
        discard;
#endif
}

uniform float _ShadowDither;    // 1 if shadows are soft, which blurs the noise away

// Thins out the shadow of a blended surface, dithered by interleaved gradient noise. Hard ones are whole, from half an opaque surface on.
void ditherShadow(float alpha)
{
#if defined(PASS_SHADOW) && defined(ENABLE_ALPHA_BLEND)
    float noise = fract(52.9829189 * fract(dot(gl_FragCoord.xy, vec2(0.06711056, 0.00583715))));
    if (alpha <= mix(0.49, noise, _ShadowDither))
        discard;
#endif
}

// Flips the normal on back faces, for two-sided geometry.
void faceViewer(inout Surface s)
{
    s.normal = gl_FrontFacing ? s.normal : -s.normal;
}

#endif
