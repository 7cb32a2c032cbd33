using System.Numerics;

namespace Runtime.Tests.Ui;

public sealed class EffectMaterialTests : UiRuntimeTest
{
    private Image RedBox(float x, Component? parent = null)
    {
        var box = Ui.Add<Image>(x, 0, 40, 40, parent);
        box.Color = new Color(1, 0, 0);
        return box;
    }

    /// <summary>A mid-grey square of 20 texels, in the middle of a transparent texture of 40, shown at one texel per pixel.</summary>
    private RawImage Square()
    {
        var texture = new Texture2D(40, 40);
        texture.SetPixels(new Color[40 * 40]);
        texture.SetPixels(10, 10, 20, 20, [.. Enumerable.Repeat(new Color(0.5f, 0.5f, 0.5f), 400)]);
        texture.Apply();
        var image = Ui.Add<RawImage>(0, 0, 40, 40);
        image.Texture = texture;
        return image;
    }

    /// <summary>What a camera without anything to draw shows.</summary>
    private RawImage Portrait(Color background)
    {
        var texture = new RenderTexture(new RenderTextureDescriptor(40, 40));
        var image = Ui.Add<RawImage>(10, 10, 40, 40);
        image.Texture = texture;
        var camera = new GameObject("portrait").AddComponent<Camera>();
        (camera.TargetTexture, camera.ClearMode, camera.BackgroundColor) = (texture, CameraClear.Color, background);
        Frame.Run();
        return image;
    }

    [Theory]
    [InlineData(0, 255, 0)]
    [InlineData(256, 255, 0)]
    [InlineData(128, 204, 92)]
    [InlineData(255, 127, 127)]
    [InlineData(-1, 127, 127)]
    public void Grey_levels_run_from_full_colour_to_full_grey_also_inside_a_mask(int level, int red, int green)
    {
        var mask = Attach<Mask>(Ui.Add<Image>(0, 0, 20, 40));
        Attach<UIGrayscale>(RedBox(0, mask)).GrayScale = level;
        Ui.Draw(Color.Black);
        Assert.InRange(Ui.Pixel(10, 10).R, red - 2, red + 2);
        Assert.InRange(Ui.Pixel(10, 10).G, green - 2, green + 2);
        Assert.Equal(0, Ui.Pixel(30, 10).R);
    }

    /// <summary>A camera has left a red light on a clear background, which is added to the green behind the graphic.</summary>
    [Theory]
    [InlineData(1f, 0, 0, 255, 255, 0)]
    [InlineData(0.5f, 0, 0, 188, 255, 0)]
    [InlineData(0.5f, 3, 0, 188, 255, 0)]
    [InlineData(1f, 0, 255, 127, 255, 127)]
    public void What_glows_in_a_portrait_is_added_to_what_is_behind_it(float opacity, float blur, int grey, float red, float green, float blue)
    {
        var texture = new RenderTexture(new RenderTextureDescriptor(40, 40));
        var image = Ui.Add<RawImage>(0, 0, 40, 40);
        (image.Texture, image.Color) = (texture, Color.White with { A = opacity });
        Attach<UIBlur>(image).Blur = blur;
        Attach<UIGrayscale>(image).GrayScale = grey;
        Ui.Draw(new Color(0, 1, 0));
        var camera = new GameObject("portrait").AddComponent<Camera>();
        (camera.TargetTexture, camera.BackgroundColor) = (texture, Color.Clear);
        Frame.Run();
        Targets.Bind(texture, default);
        Targets.Clear(false, true, new Color(1f, 0f, 0f, 0f));
        Ui.Draw(new Color(0, 1, 0));
        var seen = Ui.Pixel(20, 20);
        Assert.Equal(red, seen.R, 3f);
        Assert.Equal(green, seen.G, 3f);
        Assert.Equal(blue, seen.B, 3f);
    }

    [Theory]
    [InlineData(0f, 255, 0)]
    [InlineData(0.5f, 188, 188)]
    public void A_translucent_background_of_a_portrait_covers_by_its_alpha(float alpha, float green, float blue)
    {
        var texture = new RenderTexture(new RenderTextureDescriptor(40, 40));
        Ui.Add<RawImage>(0, 0, 40, 40).Texture = texture;
        var camera = new GameObject("portrait").AddComponent<Camera>();
        (camera.TargetTexture, camera.ClearMode, camera.BackgroundColor) = (texture, CameraClear.Color, new Color(0f, 0f, 1f, alpha));
        Frame.Run();
        Ui.Draw(new Color(0, 1, 0));
        var seen = Ui.Pixel(20, 20);
        Assert.Equal(green, seen.G, 3f);
        Assert.Equal(blue, seen.B, 3f);
    }

    /// <summary>A red image of a camera, drawn on green. Most shaders of games know only straight alpha.</summary>
    [Theory]
    [InlineData("uiVertex()", "target = texture(_MainTex, uv) * tint; target.a *= 0.5;")]
    [InlineData("uiVertex(vec4(1.0))", "target = uiMasked(texture(_MainTex, uv) * tint, 0.5);")]
    [InlineData("uiVertex()", "target = texture(_MainTex, uv) * tint * 0.5; target.rgb /= mix(0.5, 1.0, uiPremultiplied());")]
    public void A_shader_of_a_game_fades_a_portrait(string vertex, string fragment)
    {
        Portrait(new Color(1, 0, 0)).Material = new Material(Shader.Create($$"""
            shader "Test/Fade"
            property texture _MainTex = white
            common
            #include "ui.glsl"
            end
            pass DefaultUnlit
                include "ui.directives"
                vertex
                    void main() { {{vertex}}; }
                end
                fragment
                    layout(location = 0) out vec4 target;
                    void main() { {{fragment}} }
                end
            """, "fade.shader"));
        Ui.Draw(new Color(0, 1, 0));
        Assert.Equal(188, Ui.Pixel(30, 30).R, 2f);
        Assert.Equal(188, Ui.Pixel(30, 30).G, 2f);
    }

    [Fact]
    public void A_black_outline_around_a_portrait_is_black()
    {
        var outline = Attach<OutlineEX>(Portrait(new Color(1, 0, 0)));
        (outline.OutlineColor, outline.OutlineWidth) = (Color.Black, 4);
        outline.RefreshOutLine();
        Ui.Draw(new Color(0, 1, 0));
        Assert.Equal((new Color32(0, 0, 0, 255), new Color32(255, 0, 0, 255)), (Ui.Pixel(8, 30), Ui.Pixel(30, 30)));
    }

    [Theory]
    [InlineData(ColorModeEnum.Blend)]
    [InlineData(ColorModeEnum.Additive)]
    [InlineData(ColorModeEnum.Screen)]
    public void An_overlay_covers_only_as_much_as_the_portrait_below_it(ColorModeEnum mode)
    {
        var image = Portrait(Color.Clear);
        Targets.Bind(image.Texture as RenderTexture, default);
        Targets.Clear(false, true, new Color(0.5f, 0.5f, 0.5f, 0.5f));
        var overlay = Attach<UIOverlayTexture>(image);
        (overlay.OverlayTexture, overlay.ColorMode) = (Texture2D.White, mode);
        Ui.Draw(Color.Black);
        Assert.Equal(188, Ui.Pixel(30, 30).R, 2f);
    }

    /// <summary>Blending clamps a colour before it multiplies it by alpha.</summary>
    [Fact]
    public void A_sprite_whose_material_is_brighter_than_white_fades_with_its_alpha()
    {
        var box = RedBox(0);
        box.Material = new Material(Graphic.DefaultMaterial.Shader);
        box.Material.SetColor("_Color", new Color(4, 4, 4));
        box.Color = new Color(1, 0, 0, 0.5f);
        Ui.Draw(Color.Black);
        Assert.Equal(188, Ui.Pixel(20, 20).R, 2f);
    }

    [Fact]
    public void Equal_looks_share_a_material_that_goes_with_its_last_user()
    {
        var (first, second) = (RedBox(0), RedBox(50));
        Attach<UIGrayscale>(first).GrayScale = Attach<UIGrayscale>(second).GrayScale = 255;
        Frame.Run();
        var gray = first.CurrentMaterial!;
        Assert.Same(gray, second.CurrentMaterial);

        Attach<UIBlur>(first).Blur = 3.9f;
        Frame.Run();
        var both = first.CurrentMaterial!;
        Assert.Equal((true, 3f, true), (both.IsKeywordEnabled("UIEFFECT_GRAYSCALE"), both.GetFloat("_BlurDistance"), gray != null));

        EngineObject.DestroyNow(second.GetComponent<UIGrayscale>());
        EngineObject.DestroyNow(first.GameObject);
        Frame.Run();
        Assert.Same(Graphic.DefaultMaterial, second.CurrentMaterial);
        Assert.True(gray == null && both == null);
    }

    [Fact]
    public void Blur_spreads_an_edge()
    {
        Attach<UIBlur>(Square()).Blur = 6;
        Ui.Draw(Color.Black);
        Assert.InRange(Ui.Pixel(8, 20).R, 20, 100);
        Assert.InRange(Ui.Pixel(20, 20).R, 126, 130);
    }

    [Fact]
    public void A_bevel_lights_one_edge_and_shades_the_opposite_one_until_it_is_disabled()
    {
        var bevel = Attach<UIInnerBevel>(Square());
        bevel.BevelDirectionAndDepth = new Vector2(25, 0);
        Ui.Draw(Color.Black);
        Assert.Equal((255, 128, 0), (Ui.Pixel(20, 29).R, Ui.Pixel(20, 20).R, Ui.Pixel(20, 10).R));
        bevel.Enabled = false;
        Ui.Draw(Color.Black);
        Assert.Equal(128, Ui.Pixel(20, 29).R);
    }

    [Fact]
    public void An_overlay_is_stretched_over_the_rectangle_and_scrolls()
    {
        var texture = new Texture2D(2, 1) { FilterMode = FilterMode.Point };
        texture.SetPixels([new Color(0, 1, 0), Color.Clear]);
        texture.Apply();
        var overlay = Attach<UIOverlayTexture>(RedBox(0));
        (overlay.OverlayTexture, overlay.TextureMode, overlay.ColorMode) = (texture, UIOverlayTexture.TextureModeEnum.GlobalFullRect, ColorModeEnum.Additive);
        Ui.Draw(Color.Black);
        var (yellow, red) = (new Color32(255, 255, 0, 255), new Color32(255, 0, 0, 255));
        Assert.Equal((yellow, red), (Ui.Pixel(10, 20), Ui.Pixel(30, 20)));
        overlay.Speed = 1f;
        RunSeconds(0.5f);
        Ui.Draw(Color.Black);
        Assert.Equal((red, yellow), (Ui.Pixel(10, 20), Ui.Pixel(30, 20)));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void An_overlay_covers_the_whole_face_but_not_the_layers_behind_it(bool hasInnerBevel)
    {
        var texture = new Texture2D(2, 1) { FilterMode = FilterMode.Point };
        texture.SetPixels([new Color(0, 1, 0), new Color(0, 0, 1)]);
        texture.Apply();
        var box = RedBox(0);
        var overlay = Attach<UIOverlayTexture>(box);
        (overlay.OverlayTexture, overlay.TextureMode) = (texture, UIOverlayTexture.TextureModeEnum.GlobalFullRect);
        if (hasInnerBevel)
            Attach<UIInnerBevel>(box);
        var depth = Attach<UIDepthEffect>(box);
        (depth.EffectColor, depth.DirectionAndDepth) = (new Color(1, 0, 0), new Vector2(20, 0));
        Ui.Draw(Color.Black);
        Assert.Equal((255, 255, 255), (Ui.Pixel(4, 4).G, Ui.Pixel(30, 20).B, Ui.Pixel(50, 20).R));
    }

    [Theory]
    [InlineData("grey")]
    [InlineData("bevel")]
    [InlineData("clip")]
    public void A_mask_keeps_its_stencil_whatever_else_draws_its_graphic(string look)
    {
        var mask = Attach<Mask>(Ui.Add<Image>(0, 0, 20, 40));
        if (look == "grey")
            Attach<UIGrayscale>(mask).GrayScale = 255;
        else if (look == "bevel")
            Attach<UIInnerBevel>(mask);
        else
            Attach<UIClipModifier>(mask);
        RedBox(0, mask);
        Ui.Draw(Color.Black);
        Assert.Equal((255, 0), (Ui.Pixel(10, 10).R, Ui.Pixel(30, 10).R));
    }

    /// <summary>The square has an outline of 4 pixels, which reaches to 6 on the left, and stands in a mask that ends at 20 on the right.</summary>
    [Theory]
    [InlineData(0, false, 255, 0, 128)]
    [InlineData(255, false, 127, 127, 128)]
    [InlineData(0, true, 255, 0, 0)]
    [InlineData(255, true, 127, 127, 0)]
    public void An_outlined_graphic_can_be_grey_embossed_and_masked_too(int grayScale, bool hasBevel, int red, int green, int edge)
    {
        var mask = Attach<Mask>(Ui.Add<Image>(0, 0, 20, 40));
        var square = Square();
        square.RectTransform.SetParent(mask.Transform);
        var outline = Attach<OutlineEX>(square);
        (outline.OutlineColor, outline.OutlineWidth) = (new Color(1, 0, 0), 4);
        outline.RefreshOutLine();
        Attach<UIGrayscale>(square).GrayScale = grayScale;
        if (hasBevel)
            Attach<UIInnerBevel>(square).BevelDirectionAndDepth = new Vector2(25, 0);
        Ui.Draw(Color.Black);
        Assert.InRange(Ui.Pixel(8, 20).R, red - 2, red);
        Assert.InRange(Ui.Pixel(8, 20).G, green, green + 2);
        Assert.InRange(Ui.Pixel(15, 10).R, edge - 2, edge + 2);
        Assert.Equal(0, Ui.Pixel(32, 20).R);
    }
}
