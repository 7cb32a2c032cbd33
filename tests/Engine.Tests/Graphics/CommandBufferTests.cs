/*
 * Checks what recorded graphics commands leave in a small render target by reading single pixels
 * back. A test records clears, draws and blits into commands, plays them with Execute and compares
 * pixels through At and Near. Execute keeps the recording, and only Clear without arguments drops
 * it. The view matrices are identity, so positions are clip coordinates: the quad moved by -0.5 or
 * 0.5 fills the left or right half, which is sampled at 0.25 or 0.75. Tests that provoke errors
 * have to take them, or Dispose fails.
 */
using System.Numerics;

namespace Engine.Tests;

public sealed class CommandBufferTests : GraphicsTest
{
    /// <summary>
    /// Tests make variants of this text with string.Replace, which returns it unchanged when the
    /// searched piece isn't found. Whoever edits a line here must keep those pieces in step, or a
    /// test will silently run the unbroken shader. With the default factors 1 and 0 a draw replaces
    /// what is in the target.
    /// </summary>
    private const string Flat = """
        shader "Test/Flat"
        property color _Color = #ff0000
        property float _Source = 1
        property float _Target = 0
        property texture _MainTex = white
        common
        #include "scene.glsl"
        end
        pass Forward
            cull off
            blend _Source _Target
            keywords GREEN
            vertex
                void main() { gl_Position = clipPosition(); }
            end
            fragment
                layout(location = 0) out vec4 target;
                void main()
                {
                    target = _Color * texture(_MainTex, vec2(0.5));
                #ifdef GREEN
                    target = vec4(0.0, 1.0, 0.0, 1.0);
                #endif
                }
            end
        """;

    private readonly CommandBuffer commands = CommandBuffer.Get("test");
    private readonly Mesh quad = Quad();
    private readonly RenderTexture target;

    public CommandBufferTests()
    {
        target = new RenderTexture(new RenderTextureDescriptor(32, 16, DepthBits: 24));
        ViewBlock.Set(Matrix4.Identity, Matrix4.Identity);
    }

    [Theory]
    [InlineData("_Color *", "_Colour *", 0, 0)]         // doesn't compile
    [InlineData("pass Forward", "pas Forward", 0, 3)]   // can't be read
    [InlineData("_Color *", "_Colour *", 1, 0)]         // would add to the target
    public void An_effect_with_a_broken_shader_leaves_the_image_as_it_is(string code, string slip, float blend, int pass)
    {
        // The source is white and the target blue, so the pixel tells which of the two images is
        // left.
        var source = new RenderTexture(new RenderTextureDescriptor(32, 16));
        commands.SetTarget(source);
        commands.Clear(true, true, Color.White);
        commands.SetTarget(target);
        commands.Clear(true, true, new Color(0, 0, 1));
        var material = new Material(Shader.Create(Flat.Replace(code, slip), "flat.shader"));
        // _Target is the factor for what the target already holds. At 0 the pass would replace the
        // image, so a plain copy of the source has to take its place and white arrives. At 1 it
        // would add to the image, so nothing may be drawn and blue stays.
        material.SetFloat("_Target", blend);
        commands.Blit(source, target, material, pass);
        commands.Execute();
        Near(blend > 0f ? new Color32(0, 0, 255, 255) : new Color32(255, 255, 255, 255), At(target, 0.5f, 0.5f));
        // The next Execute plays the first recording again before these commands, so the target
        // needs a fresh blue. Source and destination are now the same texture, whose image must
        // survive.
        commands.Clear(true, true, new Color(0, 0, 1));
        commands.Blit(target, target, material, pass);
        commands.Execute();
        Near(new Color32(0, 0, 255, 255), At(target, 0.5f, 0.5f));
        Assert.NotEmpty(TakeErrors());
    }

    [Fact]
    public void A_recorded_draw_keeps_the_material_values_it_was_recorded_with()
    {
        var material = new Material(Shader.Create(Flat, "flat.shader"));
        commands.SetTarget(target);
        commands.Clear(true, true, Color.Black);
        material.SetColor("_Color", new Color(0, 0, 1));
        commands.DrawMesh(quad, Matrix4.Translation(new Vector3(-0.5f, 0, 0)), material);
        material.SetColor("_Color", new Color(1, 1, 0));
        commands.DrawMesh(quad, Matrix4.Translation(new Vector3(0.5f, 0, 0)), material);
        // Set after both draws are recorded but before they run: if they read the material only in
        // Execute, both halves would be white.
        material.SetColor("_Color", Color.White);
        commands.Execute();
        Near(new Color32(0, 0, 255, 255), At(target, 0.25f, 0.5f));
        Near(new Color32(255, 255, 0, 255), At(target, 0.75f, 0.5f));
    }

    [Fact]
    public void A_shader_change_applies_at_once_to_derived_materials_too()
    {
        var material = new Material(Shader.Create(Flat, "flat.shader"));
        var derived = Material.DerivedFrom(material);
        commands.SetTarget(target);
        commands.Clear(true, true, Color.Black);
        commands.DrawMesh(quad, Matrix4.Translation(new Vector3(-0.5f, 0, 0)), material);
        commands.DrawMesh(quad, Matrix4.Translation(new Vector3(0.5f, 0, 0)), derived);
        commands.Execute();
        Near(new Color32(255, 0, 0, 255), At(target, 0.25f, 0.5f));
        // Drops the first recording. The second sets no target and clears nothing, so its draws
        // must land in the target still set and cover what the first left there.
        commands.Clear();
        // Neither material sets _Color, so both show the shader's default, which goes from red to
        // blue. The derived material isn't touched and has to get the new shader through its
        // parent.
        material.Shader = Shader.Create(Flat.Replace("Test/Flat", "Test/Blue").Replace("#ff0000", "#0000ff"), "blue.shader");
        commands.DrawMesh(quad, Matrix4.Translation(new Vector3(-0.5f, 0, 0)), material);
        commands.DrawMesh(quad, Matrix4.Translation(new Vector3(0.5f, 0, 0)), derived);
        commands.Execute();
        Near(new Color32(0, 0, 255, 255), At(target, 0.25f, 0.5f));
        Near(new Color32(0, 0, 255, 255), At(target, 0.75f, 0.5f));
    }

    [Fact]
    public void A_derived_material_can_switch_a_keyword_of_its_parent_off()
    {
        var material = new Material(Shader.Create(Flat, "flat.shader"));
        material.EnableKeyword("GREEN");
        var derived = Material.DerivedFrom(material);
        // The derived material's own "off" has to win over the parent's "on": the left half takes
        // the GREEN branch, the right half keeps the default red.
        derived.DisableKeyword("GREEN");
        commands.SetTarget(target);
        commands.Clear(true, true, Color.Black);
        commands.DrawMesh(quad, Matrix4.Translation(new Vector3(-0.5f, 0, 0)), material);
        commands.DrawMesh(quad, Matrix4.Translation(new Vector3(0.5f, 0, 0)), derived);
        commands.Execute();
        Near(new Color32(0, 255, 0, 255), At(target, 0.25f, 0.5f));
        Near(new Color32(255, 0, 0, 255), At(target, 0.75f, 0.5f));
        // Takes back the derived material's own choices, the "off" included, so the parent's GREEN
        // counts again.
        derived.ClearKeywords();
        Assert.True(derived.IsKeywordEnabled("GREEN"));
    }

    [Fact]
    public void Keywords_blocks_and_state_from_properties_reach_the_draw()
    {
        var material = new Material(Shader.Create(Flat, "flat.shader"));
        var values = new PropertyBlock();
        // The block goes with one draw only and overrides the material's values there, the blend
        // factors of the pass included.
        values.SetColor("_Color", new Color(1, 0, 1, 0.5f));
        values.SetFloat("_Source", 5);
        values.SetFloat("_Target", 10);
        commands.SetTarget(target);
        commands.Clear(true, true, Color.Black);
        commands.DrawMesh(quad, Matrix4.Translation(new Vector3(-0.5f, 0, 0)), material, values: values);
        // Counts from this point of the recording on: the left half, recorded before it with the
        // same material, stays free of green. It is switched off again after the draw so that
        // later ones don't inherit it.
        commands.EnableKeyword("GREEN");
        commands.DrawMesh(quad, Matrix4.Translation(new Vector3(0.5f, 0, 0)), material);
        commands.DisableKeyword("GREEN");
        commands.Execute();
        // Magenta with alpha 0.5 over black leaves 0.5 in linear light. As an sRGB byte that is
        // (1.055 * 0.5^(1/2.4) - 0.055) * 255, about 188.
        Near(new Color32(188, 0, 188, 255), At(target, 0.25f, 0.5f), 3);
        Near(new Color32(0, 255, 0, 255), At(target, 0.75f, 0.5f));
    }

    [Fact]
    public void A_named_target_is_seen_by_shaders_until_it_is_released()
    {
        // The target is named with the id of the shader's texture property. The material sets no
        // _MainTex of its own, so the first draw samples the acquired target; after ReleaseTarget
        // the second falls back to the property's default, white.
        var id = Shader.Id("_MainTex");
        var material = new Material(Shader.Create(Flat, "flat.shader"));
        material.SetColor("_Color", Color.White);
        commands.AcquireTarget(id, new RenderTextureDescriptor(4, 4));
        commands.SetTarget(TargetId.Named(id));
        commands.Clear(false, true, new Color(0, 0.5f, 0));
        commands.SetTarget(target);
        commands.Clear(true, true, Color.Black);
        commands.DrawMesh(quad, Matrix4.Translation(new Vector3(-0.5f, 0, 0)), material);
        commands.ReleaseTarget(id);
        commands.DrawMesh(quad, Matrix4.Translation(new Vector3(0.5f, 0, 0)), material);
        commands.Execute();
        Near(new Color32(0, 128, 0, 255), At(target, 0.25f, 0.5f));
        Near(new Color32(255, 255, 255, 255), At(target, 0.75f, 0.5f));
    }

    [Fact]
    public void A_blit_copies_a_texture_the_right_way_up()
    {
        // Point filtering keeps the four texels as flat quarters, so samples near the corners give
        // unmixed colours. SetPixels takes the row at low y first: black and red are found at y
        // 0.1, green at 0.9.
        var image = new Texture2D(2, 2) { FilterMode = FilterMode.Point };
        image.SetPixels([Color.Black, new Color(1, 0, 0), new Color(0, 1, 0), new Color(0, 0, 1)]);
        image.Apply();
        commands.Blit(image, target);
        commands.Execute();
        Near(new Color32(0, 0, 0, 255), At(target, 0.1f, 0.1f));
        Near(new Color32(255, 0, 0, 255), At(target, 0.9f, 0.1f));
        Near(new Color32(0, 255, 0, 255), At(target, 0.1f, 0.9f));
        // PNG is lossless, so the bytes must come back identical. If only the encoder or only the
        // decoder flipped the rows, this would show, as the two rows differ.
        var file = ImageFile.Decode(ImageFile.EncodePng(target.Read()))!;
        Assert.Equal(target.Read().Rgba, file.Rgba);
    }

    [Theory]
    [InlineData("nonsense")]
    [InlineData("vec4(1.0);\n#error nonsense 灯笼灯笼灯笼")]
    [InlineData("/* 灯笼灯笼灯笼灯笼灯笼灯笼灯笼灯笼灯笼灯笼 */ nonsense")]
    public void A_shader_that_does_not_compile_draws_magenta_and_logs_its_line(string mistake)
    {
        // The Chinese characters in two of the cases are one char each but three bytes in UTF-8,
        // so a source length counted in chars would come out too short.
        var broken = Shader.Create(Flat.Replace("texture(_MainTex, vec2(0.5))", mistake), "broken.shader");
        commands.SetTarget(target);
        commands.Clear(true, true, Color.Black);
        commands.DrawMesh(quad, Matrix4.Scaling(new Vector3(4)), new Material(broken));
        commands.Execute();
        var line = Array.FindIndex(Flat.Split('\n'), text => text.Contains("texture(_MainTex")) + 1 + mistake.Count('\n');
        Assert.Contains(TakeErrors(), error => error.StartsWith($"broken.shader:{line}:") && error.Contains("nonsense"));
        Near(new Color32(255, 0, 237, 255), At(target, 0.5f, 0.5f), 3);
    }

    [Fact]
    public void Destroying_a_broken_shader_leaves_the_next_one_its_magenta()
    {
        for (var round = 0; round < 2; round++)
        {
            var broken = Shader.Create(Flat.Replace("texture(_MainTex, vec2(0.5))", "nonsense"), "broken.shader");
            // The recording of the round before still draws with the destroyed shader, so it has
            // to go first.
            commands.Clear();
            commands.SetTarget(target);
            commands.Clear(true, true, Color.Black);
            commands.DrawMesh(quad, Matrix4.Scaling(new Vector3(4)), new Material(broken));
            // Scaled to nothing, this quad changes no pixel, but it makes a working shader follow
            // the broken one in the same recording.
            commands.DrawMesh(quad, Matrix4.Scaling(Vector3.Zero), new Material(Shader.Find("Brennik/Unlit")!));
            commands.Execute();
            // Assert.All also passes on an empty list. What it rules out is an error from anything
            // but the broken shader, such as the magenta one.
            Assert.All(TakeErrors(), error => Assert.StartsWith("broken.shader:", error));
            Near(new Color32(255, 0, 237, 255), At(target, 0.5f, 0.5f), 3);
            EngineObject.DestroyNow(broken);
            Frame.Run();
        }
    }

    [Theory]
    [InlineData("")]
    [InlineData("shader \"Test/Empty\"\ntechnique 200")]
    public void A_shader_file_without_a_pass_draws_magenta_too(string text)
    {
        var broken = Shader.Create(text, "broken.shader");
        // Taken before the draw, so an error logged by drawing itself would still fail the test in
        // Dispose.
        Assert.All(TakeErrors(), error => Assert.StartsWith("broken.shader:", error));
        commands.SetTarget(target);
        commands.Clear(true, true, Color.Black);
        commands.DrawMesh(quad, Matrix4.Scaling(new Vector3(4)), new Material(broken));
        commands.Execute();
        Near(new Color32(255, 0, 237, 255), At(target, 0.5f, 0.5f), 3);
    }

    [Fact]
    public void Warming_compiles_at_once_what_a_collection_names()
    {
        // The mistake sits inside #ifdef GREEN, so the variant without keywords compiles and only
        // the one with GREEN fails. An error in the log thus shows that this variant was compiled,
        // without any draw.
        var shader = Shader.Create(Flat.Replace("target = vec4(0.0, 1.0, 0.0, 1.0);", "nonsense;"), "green.shader");
        var variants = new ShaderVariantCollection { Variants = [new ShaderVariant { Shader = shader }] };
        variants.Warm(shader);
        Assert.Empty(TakeErrors());
        variants.Variants = [new ShaderVariant { Shader = shader, Keywords = ["GREEN"] }];
        variants.Warm(shader);
        Assert.NotEmpty(TakeErrors());
    }

    /// <summary>
    /// Spans x from -0.5 to 0.5 and y from -1 to 1, half the width of clip space and its full
    /// height. Scaled by 4 it covers the whole target.
    /// </summary>
    private static Mesh Quad()
    {
        var mesh = new Mesh();
        mesh.SetVertices([new(-0.5f, -1, 0), new(-0.5f, 1, 0), new(0.5f, 1, 0), new(0.5f, -1, 0)]);
        mesh.SetTriangles([0, 1, 2, 0, 2, 3], 0);
        return mesh;
    }
}
