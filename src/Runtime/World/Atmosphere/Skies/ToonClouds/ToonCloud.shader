// A cartoon cloud on a quad with texture coordinates, turned to the camera. It swells and dissolves once, from the time _PlayOffset.
// The texture holds its shading in red and the distance from its outline in green.
shader "Brennik/ToonCloud"
queue transparent -10

property texture _MainTex = black
property color _LitColor = #ffffff
property color _ShadeColor = #b4c4e4
property float _PlayOffset = 0
property float _Duration = 30

common
#include "scene.glsl"
#include "daynight.glsl"
#include "sky.glsl"
VARYING vec2 uv;
CONSTANT vec3 lit, shade;
CONSTANT float erosion;
end

pass DefaultUnlit
    cull off
    depthwrite off
    blend sourcealpha oneminussourcealpha
    vertex
        void main()
        {
            objectId = objectIndex;
            uv = uv0.xy;
            vec2 size = vec2(length(vectorToWorld(vec3(1.0, 0.0, 0.0))), length(vectorToWorld(vec3(0.0, 1.0, 0.0))));
            vec2 corner = uv * 2.0 - 1.0;
            corner.y *= determinant(mat3(view)) > 0.0 ? -1.0 : 1.0;     // upside down in a lake
            gl_Position = projection * (view * vec4(toWorld(vec3(0.0)), 1.0) + vec4(corner * size, 0.0, 0.0));
            float age = clamp((time.y - _PlayOffset) / _Duration, 0.0, 1.0);
            erosion = mix(1.0, 0.05, smoothstep(0.0, 0.2, min(age, 1.0 - age)));
            lit = _LitColor.rgb * dayNightTint();
            shade = _ShadeColor.rgb * dayNightTint();
        }
    end
    fragment
        layout(location = 0) out vec4 target;
        void main()
        {
            vec2 texel = texture(_MainTex, uv).rg;
            target = vec4(mix(shade, lit, smoothstep(0.42, 0.5, texel.r)), smoothstep(erosion, erosion + 0.05, texel.g));
        }
    end
