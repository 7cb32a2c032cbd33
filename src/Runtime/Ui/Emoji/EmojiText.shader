// Glyphs, flashing glyphs, emoji and solid lines in one draw call.
shader "UI/EmojiText"
queue transparent
property texture _EmojiTex = white
// Flashes a second.
property float _FlashSpeed = 1.5
property texture _MainTex = white
property color _Color = #ffffff
property float _GrayLerp = 1

common
#include "ui.glsl"
#include "uieffect.glsl"
end

pass DefaultUnlit
    include "ui.directives"
    keywords UIEFFECT_GRAYSCALE UIEFFECT_GRAYSCALE_LERP
    vertex
        out vec2 emojiUv;
        flat out float isSolid;

        void main()
        {
            uiVertex();
            emojiUv = uv1.xy;
            isSolid = uv0.xy == vec2(0.0) ? 1.0 : 0.0;
            if (uv1.x < 0.0)
                tint.a *= 0.625 + 0.375 * cos(time.w * _FlashSpeed * 6.2831853);
        }
    end
    fragment
        in vec2 emojiUv;
        flat in float isSolid;
        layout(location = 0) out vec4 target;

        void main()
        {
            vec4 glyph = mix(correctGlyphGamma(texture(_MainTex, uv)), vec4(1.0), isSolid) * tint;
            // Emoji keep their own colours and only fade with the text.
            vec4 emoji = texture(_EmojiTex, emojiUv) * vec4(1.0, 1.0, 1.0, tint.a);
            target = (emojiUv.x > 0.0 ? emoji : glyph) * _Color;
            target.rgb = addGrayscale(target.rgb);
            target = uiMasked(target, 1.0);
        }
    end
