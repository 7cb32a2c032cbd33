// Twinkling stars, added to the sky. They turn with their object.
shader "Brennik/Stars"
queue transparent -30

property texture _MainTex = black
property color _Color = #ffffff
property float _Tiling = 2.5

common
#include "skydome.glsl"
VARYING vec3 onDome;
end

pass DefaultUnlit
    cull off
    depthwrite off
    blend one one
    vertex
        void main()
        {
            skyVertex(vectorToWorld(position));
            onDome = position;
        }
    end
    fragment
        void main()
        {
            vec3 d = normalize(direction);
            float twinkle = 0.8 + 0.2 * sin(time.x * 3.0 + dot(d, vec3(91.0, 57.0, 73.0)));
            target = vec4(textureLod(_MainTex, starCoordinates(normalize(onDome)) * _Tiling, 0.0).rgb * _Color.rgb * twinkle * smoothstep(0.0, 0.3, d.y), 0.0);
        }
    end
