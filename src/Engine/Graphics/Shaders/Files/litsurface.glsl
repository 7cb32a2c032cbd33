// The vertex and fragment code that the colour passes of Lit.shader share.
#ifdef VERTEX

out vec3 worldPosition;
out vec3 worldNormal;
out vec4 worldTangent;
out vec3 tint;

void surfaceVertex()
{
    outputVertex(clipPosition());
    worldPosition = toWorld(position);
    worldNormal = normalToWorld(normal);
    worldTangent = vec4(vectorToWorld(tangent.xyz), tangent.w);
    tint = color.rgb;
}

#else

#include "lighting.glsl"

in vec3 worldPosition;
in vec3 worldNormal;
in vec4 worldTangent;
in vec3 tint;

vec4 litSurface()
{
    vec4 base = texture(_MainTex, uv) * _MainColor;
    alphaTest(base.a);

    Surface s;
    s.position = worldPosition;
    s.view = normalize(viewPosition() - worldPosition);
    s.normal = normalize(worldNormal);
#ifdef ENABLE_NORMAL_MAP
    vec3 tangentNormal = texture(_BumpMap, uv).xyz * 2.0 - 1.0;
    vec3 bitangent = cross(s.normal, worldTangent.xyz) * worldTangent.w;
    s.normal = normalize(worldTangent.xyz * tangentNormal.x * _BumpScale + bitangent * tangentNormal.y * _BumpScale + s.normal * tangentNormal.z);
#endif
    // Two-sided surfaces flip the normal on back faces.
    if (!gl_FrontFacing)
        s.normal = -s.normal;
    s.color = base.rgb * tint;
    s.metallic = _Metallic;
    s.smoothness = _Smoothness;
    s.occlusion = texture(_OcclusionMap, uv).r;
    s.emission = _EmissionColor.rgb * _EmissionStrength;
    if (s.emission != vec3(0.0))
        s.emission *= texture(_EmissionMap, uv).rgb;
    return vec4(applyFog(shadeSurface(s, 1.0), worldPosition), base.a);
}

#endif
