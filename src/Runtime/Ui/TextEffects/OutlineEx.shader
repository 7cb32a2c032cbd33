// Outlines a glyph or sprite by dilating its alpha. The quads are enlarged, so samples outside the original UV bounds are discarded.
shader "UI/OutlineEx"
queue transparent
property color _OutlineColor = #ffffff
property float _OutlineWidth = 0
property texture _MainTex = white
property color _Color = #ffffff
property color _HighlightColor = #ffffff
property int _HighlightColorMode = 0
property color _ShadowColor = #000000
property int _ShadowColorMode = 0
property vector _HighlightOffset = 0 0 0 0
property float _GrayLerp = 1

common
#include "ui.glsl"
#include "uieffect.glsl"
end

pass DefaultUnlit
    include "ui.directives"
    include "uiblend.directives"
    keywords UIEFFECT_INNER_BEVEL UIEFFECT_GRAYSCALE UIEFFECT_GRAYSCALE_LERP
    vertex
        flat out vec4 uvBounds;
        flat out vec2 uvRadius;
    #ifdef UIEFFECT_INNER_BEVEL
        flat out vec2 bevelOffset;
    #endif

        void main()
        {
            uiVertex();
            uvBounds = vec4(uv1.xy, uv2.xy);
            uvRadius = uv3.xy * _OutlineWidth;
        #ifdef UIEFFECT_INNER_BEVEL
            // The tangent holds the quad's two edge directions in UV space.
            bevelOffset = tangent.xy * _HighlightOffset.x + tangent.zw * _HighlightOffset.y;
        #endif
        }
    end
    fragment
        flat in vec4 uvBounds;
        flat in vec2 uvRadius;
    #ifdef UIEFFECT_INNER_BEVEL
        flat in vec2 bevelOffset;
    #endif
        layout(location = 0) out vec4 target;

        vec4 sampleInside(vec2 at)
        {
            vec2 inside = step(uvBounds.xy, at) * step(at, uvBounds.zw);
            return textureLod(_MainTex, at, 0.0) * (inside.x * inside.y);
        }

        void main()
        {
            // Every third tap lies on an inner ring, which fills the gap that a wide outline leaves around thin strokes.
            const int taps = 18;
            float outline = 0.0;
            for (int i = 0; i < taps; i++)
            {
                float angle = float(i) * 6.2831853 / float(taps);
                outline += sampleInside(uv + vec2(cos(angle), sin(angle)) * uvRadius).a;
                if (i % 3 == 0)
                    outline += sampleInside(uv + vec2(cos(angle), sin(angle)) * uvRadius * 0.5).a;
            }
            outline = min(outline * 0.6, 1.0) * _OutlineColor.a * step(0.001, _OutlineWidth);

            vec4 face = correctGlyphGamma(uiTexel(sampleInside(uv)));
            float alpha = face.a + outline * (1.0 - face.a);
            vec3 lit = face.rgb * tint.rgb;
        #ifdef UIEFFECT_INNER_BEVEL
            lit = addInnerBevel(lit, sampleInside(uv - bevelOffset).a - sampleInside(uv + bevelOffset).a);
        #endif
            vec3 rgb = mix(_OutlineColor.rgb, lit, face.a / max(alpha, 1e-5));
            target = vec4(addGrayscale(rgb), alpha * tint.a) * _Color;
            target = uiMasked(target, 1.0);
        }
    end
