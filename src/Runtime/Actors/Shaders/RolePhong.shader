// Characters with wrapped diffuse light and a Blinn-Phong highlight.
shader "QZSRP/Standard/QZRole_Phong"
queue opaque

include "role.directives"
property texture _DyeMaskTex = red
property float _Specular = 0.15
property float _Shininess = 24

common
#include "role.glsl"
#include "blinnphong.glsl"
end

surface
    include "actorsurface.directives"
    define UNLIT
    vertex
        void modifyVertex(inout Vertex v) { describeRoleVertex(v); }
    end
    fragment
        // Light reaches a little around the form, which keeps faces from falling into black.
        const float WRAP = 0.3;

        vec3 wrappedDiffuse(Surface s, Light light)
        {
            return light.color * (light.attenuation * max(dot(s.normal, light.direction) + WRAP, 0.0) / (1.0 + WRAP));
        }

        void describeSurface(inout Surface s)
        {
            describeRole(s);
            Light sun = mainLight(s);
            vec3 irradiance = ambientLight(s.normal) + wrappedDiffuse(s, sun);
        #ifndef NO_OBJECT_LIGHTS
            for (uint i = 0u; i < s.lights.count; i++)
                irradiance += wrappedDiffuse(s, additionalLight(s, i));
        #endif
            s.color *= irradiance;
        #ifndef DIFFUSE_ONLY
            s.emission = blinnPhongHighlight(s, sun);
        #endif
        }

        void modifyColor(Surface s, inout vec4 color) { color.rgb = applyPostEffects(s, color.rgb); }
    end
