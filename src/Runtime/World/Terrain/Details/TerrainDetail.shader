// Grass and small objects on a terrain. They cover many pixels several times, so all lighting but the sun's shadow is per vertex.
shader "SrpEngine/TerrainDetail"
queue cutout

property texture _MainTex = white
property color _MainColor = #ffffff
property color _PatchyColor = #ffffff   // multiplies the colour in irregular patches across the ground
property float _Cutoff = 0.5
property float _Sway = 0.1              // metres of sway per metre of height
property float _Bend = 1                // metres that a touch bends it per metre of height
property float _BendRadius = 1.2
property float _FadeStart = 10000       // from this distance on, instances shrink so that they don't pop when they are culled
property float _FadeEnd = 10001
property float _FadeByAlpha = 0         // 1 = parts of the mesh whose vertex colours have less alpha shrink sooner, at that fraction of the distance
property float _CullMode = 0
property float _ZWrite = 1
property float _ZTest = 4

surface
    define UNLIT DIFFUSE_ONLY       // without soft shadows, which nobody sees in grass
    cull _CullMode
    depthwrite _ZWrite
    depthtest _ZTest
    vertex
        #include "terraindetail.glsl"

        void modifyVertex(inout Vertex v)
        {
            vec3 pivot = placeDetail(v);

            // The view of a shadow pass is the light's.
            #ifndef PASS_SHADOW
            float reach = mix(1.0, v.color.a, _FadeByAlpha);
            v.position = mix(v.position, pivot, smoothstep(_FadeStart * reach, _FadeEnd * reach, distance(pivot, viewPosition())));
            #endif
            float height = max(v.position.y - pivot.y, 0.0);
            v.position += windSway(v.position, _Sway * height) + touchBend(vec3(v.position.x, pivot.y, v.position.z), _BendRadius, _Bend * height);

            vec2 waves = sin(pivot.xz * 0.21 + 2.0 * sin(pivot.zx * 0.13));
            float patchiness = clamp(0.4 + 0.5 * waves.x * waves.y + 0.25 * sin(dot(pivot.xz, vec2(37.1, 51.7))), 0.0, 1.0);
            v.color.rgb *= _MainColor.rgb * mix(vec3(1.0), _PatchyColor.rgb, patchiness) * dayNightGrassTint();
            v.uv = v.uv * _MainTex_ST.xy + _MainTex_ST.zw;
            v.custom = vec4(ambientLight(v.normal) + vertexLights(v.position, v.normal), max(dot(v.normal, _MainLightDirection.xyz), 0.0));
        }
    end
    fragment
        void describeSurface(inout Surface s)
        {
            vec4 texel = texture(_MainTex, s.uv);
            alphaTest(texel.a, _Cutoff);
            Light sun = mainLight(s);
            s.color = texel.rgb * s.vertexColor.rgb * (s.custom.rgb + sun.color * (sun.attenuation * s.custom.w));
        }
    end
