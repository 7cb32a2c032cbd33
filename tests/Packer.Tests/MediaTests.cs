using System.Numerics;

namespace Packer.Tests;

public sealed class MediaTests : PackerTest
{
    private const string Surface = """
        shader "Court/Surface"
        property texture _MainTex = white
        property color _Tint = #ffffff
        property float _Roughness = 1
        property vector _Wind = 0 0 0 0
        common
        #include "noise.glsl"
        end
        pass Forward
            keywords NORMALS
            vertex
                void main() { gl_Position = vec4(0.0); }
            end
            fragment
                layout(location = 0) out vec4 target;
                void main() { target = _Tint * noise(); }
            end
        """;

    [Fact]
    public void Textures_follow_the_settings_beside_them()
    {
        var image = new ImageData(4, 2, [.. Enumerable.Range(0, 32).Select(i => (byte)(i % 4 == 3 ? 255 : i * 8))]);
        Write("pack.json", """{ "bundles": { "": "all" } }""");
        Write("ui/arrow.png", ImageFile.EncodePng(image));
        Write("ui/stone-normal.jpg", ImageFile.EncodeJpeg(image));
        Write("ui/sky.png", ImageFile.EncodePng(new ImageData(32, 16, new byte[32 * 16 * 4])));
        Write("ui/noise.png", ImageFile.EncodePng(image));
        Write("ui/fence.jpg", ImageFile.EncodeJpeg(image));
        Write("ui/textures.json", """
            {
              "*": { "readable": true, "mipMaps": false, "filter": "Point" },
              "*-normal.*": { "linear": true, "mipMaps": true },
              "noise.png": { "slices": 2 },
              "sky.png": { "cube": true },
              "arrow.png": { "sprite": true, "border": [1, 0, 1, 0] },
              "fence.jpg": { "wrap": "Repeat", "sprite": true },
            }
            """);
        var bundle = OpenPackaged(Pack(), "all");
        var arrow = bundle.Load<Texture2D>("arrow.png")!;
        Assert.Equal(image.Rgba, arrow.Data.ToArray());
        Assert.Equal((FilterMode.Point, TextureWrapMode.Clamp, 1, false), (arrow.FilterMode, arrow.WrapMode, arrow.MipCount, arrow.IsLinear));
        var normal = bundle.Load<Texture2D>("stone-normal")!;
        Assert.Equal((FilterMode.Point, TextureWrapMode.Repeat, 3, true), (normal.FilterMode, normal.WrapMode, normal.MipCount, normal.IsLinear));
        Assert.Equal(TextureWrapMode.Repeat, bundle.Load<Texture2D>("fence")!.WrapMode);
        Assert.Equal(8, bundle.Load<Cubemap>("sky")!.Width);
        Assert.Equal(image.Rgba[16], Color32.From(bundle.Load<Texture3D>("noise")!.ReadPixels(slice: 1)[0]).R);
        var sprite = bundle.Load<Sprite>("arrow.png")!;
        Assert.Same(arrow, sprite.Texture);
        Assert.Equal(new Vector4(0.25f, 0f, 0.75f, 1f), sprite.InnerUv);
        Assert.Same(arrow, bundle.Load("arrow.png", typeof(EngineObject)));
        Assert.Null(bundle.Load<Sprite>("stone-normal"));
    }

    /// <summary>A row with a red texel, a blue one and transparent ones, as a texture of its own and in an atlas.</summary>
    [Theory]
    [InlineData(0, 0, """{ "*": { "sprite": true } }""", "RRRBB")]
    [InlineData(255, 255, """{ "*": { "sprite": true } }""", "RRRBB")]
    [InlineData(0, 255, """{ "*": { "sprite": true } }""", "0RFB0")] // painted
    [InlineData(0, 0, "{}", "0R0B0")]                              // may be an emission map
    public void Transparent_texels_of_sprites_get_the_colour_beside_them_which_filters_mix_in(byte hidden, byte middle, string settings, string expected)
    {
        Write("pack.json", """{ "bundles": { "": "all" } }""");
        Write("textures.json", settings);
        byte[] texels = [hidden, hidden, hidden, 0, 255, 0, 0, 255, middle, middle, middle, 0, 0, 0, 255, 255, hidden, hidden, hidden, 0];
        Write("leaf.png", ImageFile.EncodePng(new ImageData(5, 1, texels)));
        Write("ui/icon.png", ImageFile.EncodePng(new ImageData(5, 1, texels)));
        Write("ui/icons.atlas", """{ "padding": 0 }""");
        var bundle = OpenPackaged(Pack(), "all");
        Assert.Equal(expected, ColorsOf(bundle.Load<Texture2D>("leaf")!));
        if (settings != "{}")
            Assert.Equal(expected, ColorsOf(bundle.Load<Texture2D>("icons")!)[..5]);

        static string ColorsOf(Texture texture)
        {
            var copy = new RenderTexture(new RenderTextureDescriptor(texture.Width, texture.Height));
            DrawCalls.Blit(texture, copy, null);
            return string.Concat(copy.Read().Rgba.Chunk(4).Select(static texel => texel switch { [255, 0, 0, _] => 'R', [0, 0, 255, _] => 'B', [0, 0, 0, _] => '0', _ => 'F' }));
        }
    }

    [Fact]
    public void Scripts_that_paint_on_an_image_leave_others_like_it_alone()
    {
        var image = ImageFile.EncodePng(new ImageData(2, 2, new byte[16]));
        Write("pack.json", """{ "bundles": { "ui": "ui" } }""");
        Write("ui/textures.json", """{ "*": { "readable": true } }""");
        Write("ui/slate.png", image);
        Write("ui/board.png", image);
        var ui = OpenPackaged(Pack(), "ui");
        var loads = Array.ConvertAll(["slate", "board"], name => ui.LoadAsync(name, typeof(Texture2D)));
        var (slate, board) = ((Texture2D)loads[0].Asset!, (Texture2D)loads[1].Asset!);
        slate.SetPixel(0, 0, Color.White);
        slate.Apply();
        Assert.Equal((Color.White, default, default), (slate.ReadPixels()[0], board.ReadPixels()[0], board.GetPixel(0, 0)));
    }

    [Fact]
    public void An_image_that_is_too_large_for_a_texture_is_refused()
    {
        Write("pack.json", """{ "bundles": { "": "all" } }""");
        Write("wide.png", ImageFile.EncodePng(new ImageData(16385, 1, new byte[16385 * 4])));
        Assert.Contains("wide.png: its 16385 × 1 texels", Assert.Throws<PackException>(() => Pack()).Message);
    }

    [Fact]
    public void A_material_brings_its_shader_and_textures_from_other_bundles()
    {
        Write("pack.json", """{ "bundles": { "materials": "materials", "shaders": "shaders", "textures": "textures" } }""");
        Write("shaders/Surface.shader", Surface);
        Write("shaders/noise.glsl", "float noise() { return 0.5; }");
        Write("textures/stone.png", ImageFile.EncodePng(new ImageData(1, 1, [1, 2, 3, 255])));
        Write("materials/stone.mat", """
            {
              "shader": "Court/Surface",
              "values": { "_MainTex": "stone.png", "_MainTex_ST": [4, 4, 0, 0], "_Tint": "#ff0000", "_Roughness": 0.25, "_Wind": [1, 2, 3] },
              "keywords": ["NORMALS"],
              "queue": 2450,
            }
            """);
        Write("materials/wet.mat", """{ "parent": "stone.mat", "values": { "_Roughness": 0 } }""");
        var result = Pack();
        Assert.Empty(result.Warnings);
        Assert.Equal(["shaders", "textures"], result.Bundles[0].Uses);
        foreach (var bundle in result.Bundles)
            OpenPackaged(result, bundle.Name);

        var stone = Bundle.All[0].Load<Material>("stone")!;
        Assert.Equal(("stone", "Court/Surface"), (stone.Name, stone.Shader.Name));
        Assert.Equal(("stone", 2450, "NORMALS"), (stone.MainTexture!.Name, stone.RenderQueue, Assert.Single(stone.EnabledKeywords)));
        Assert.Equal((new Vector4(4, 4, 0, 0), new Vector4(1, 2, 3, 0), 0.25f), (stone.GetVector("_MainTex_ST"), stone.GetVector("_Wind"), stone.GetFloat("_Roughness")));
        Assert.True(stone.GetColor("_Tint").ToVector().IsNear(new Vector4(1, 0, 0, 1)));
        var wet = Bundle.All[0].Load<Material>("wet")!;
        Assert.Equal((0f, "stone"), (wet.GetFloat("_Roughness"), wet.MainTexture!.Name));
    }
}
