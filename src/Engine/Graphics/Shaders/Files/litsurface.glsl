// The surface that Lit.shader draws, in every pass that shows its colours.
#ifdef VERTEX

out vec3 worldPosition;
out vec3 worldNormal;
out vec4 worldTangent;
out vec3 tint;

void placeSurface()
{
    place(clipPosition());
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
    cutOut(base.a);

    Surface s;
    s.position = worldPosition;
    s.view = normalize(viewPosition() - worldPosition);
    s.normal = normalize(worldNormal);
#ifdef ENABLE_NORMAL_MAP
    vec3 bump = texture(_BumpMap, uv).xyz * 2.0 - 1.0;
    vec3 across = cross(s.normal, worldTangent.xyz) * worldTangent.w;
    s.normal = normalize(worldTangent.xyz * bump.x * _BumpScale + across * bump.y * _BumpScale + s.normal * bump.z);
#endif
    // Leaves and paper are seen from both sides.
    if (!gl_FrontFacing)
        s.normal = -s.normal;
    s.color = base.rgb * tint;
    s.metallic = _Metallic;
    s.smoothness = _Smoothness;
    s.occlusion = texture(_OcclusionMap, uv).r;
    s.emission = _EmissionColor.rgb * _EmissionStrength;
    if (s.emission != vec3(0.0))
        s.emission *= texture(_EmissionMap, uv).rgb;
    return vec4(fogged(lit(s, 1.0), worldPosition), base.a);
}

#endif
