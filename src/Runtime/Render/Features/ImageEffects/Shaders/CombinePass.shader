// Bloom, colour curves, saturation and vignette in one pass. As a replacement shader it draws the objects that are to glow.
shader "Game/PostEffect/CombinePass"
property texture _BloomTex = black
property float _BloomIntensity = 0.5
property texture _CurveTex = white
property float _Saturation = 1
property float _VignetteIntensity = 0
property color _MainColor = #ffffff

pass Combine
    fullscreen
    keywords _BLOOM_SCREEN _BLOOM_ADD _COLOR_CURVE _SATURATION _VIGNETTE_INTENSITY
    fragment
        #include "grading.glsl"

        float curve(float value, float row) { return tap(_CurveTex, vec2(value + 0.5 / 256.0, (row + 0.5) / 4.0)).r; }

        void main()
        {
            target = tap(_MainTex, uv);
        #ifdef _BLOOM_SCREEN
            target.rgb = 1.0 - (1.0 - saturate(target.rgb)) * (1.0 - saturate(tap(_BloomTex, uv).rgb * _BloomIntensity));
        #endif
        #ifdef _BLOOM_ADD
            target.rgb += tap(_BloomTex, uv).rgb * _BloomIntensity;
        #endif
        #ifdef _COLOR_CURVE
            vec3 encoded = linearToSrgb(target.rgb);
            target.rgb = srgbToLinear(vec3(curve(encoded.r, 0.0), curve(encoded.g, 1.0), curve(encoded.b, 2.0)));
        #endif
        #ifdef _SATURATION
            target.rgb = adjustSaturation(target.rgb, _Saturation);
        #endif
        #ifdef _VIGNETTE_INTENSITY
            target.rgb *= vignette(uv, 4.0 * _VignetteIntensity);
        #endif
        }
    end

pass Forward
    vertex
        #include "scene.glsl"
        out vec2 uv;
        void main()
        {
            gl_Position = clipPosition();
            uv = uv0.xy;
        }
    end
    fragment
        in vec2 uv;
        uniform sampler2D _MainTex;
        layout(location = 0) out vec4 target;
        void main() { target = texture(_MainTex, uv) * _MainColor; }
    end
