/*
 * Checks how values from property blocks, materials and meshes arrive in shaders, and how programs
 * and recorded commands behave around them. Most tests build a material whose vertex stage writes
 * the value in question to tint, then call DrawBoth, which draws one instance into each pixel of a
 * two-pixel float target and returns both red values. The quad and the property block are shared
 * by all draws of a test, so values set for one draw remain for the next until they are replaced
 * or cleared.
 */
using System.Numerics;
using static Engine.Tests.TestShaders;

namespace Engine.Tests;

public sealed class ShaderInputTests : GraphicsTest
{
    private static readonly int DataId = Shader.Id("TestData");

    private readonly RenderTexture target;
    private readonly Mesh quad = FirstPixel(2);
    /// <summary>
    /// The quad spans x from -1 to 0 in clip space. Instance 0 stays there and instance 1 moves by
    /// 2 * 1 / 2 = 1, onto the second pixel.
    /// </summary>
    private readonly Matrix4[] bothPixels = [ToPixel(0, 2), ToPixel(1, 2)];
    private readonly PropertyBlock block = new();

    public ShaderInputTests() => target = Strip(2);

    [Theory]
    [InlineData("layout(std430) buffer TestData { vec4 data[]; };")]
    [InlineData("layout(std140) uniform TestData { vec4 data[2]; };")]
    public void A_block_of_either_kind_takes_a_buffer_range_or_an_array(string declaration)
    {
        var material = Tinted(declaration, "tint = data[gl_InstanceID];");
        // Each vector holds its own index, so the result tells which element the shader read.
        Vector4[] values = [.. Enumerable.Range(0, 5000).Select(static i => new Vector4(i))];

        // A vector takes 16 bytes, so offset 256 starts at element 16 and 32 bytes cover elements
        // 16 and 17.
        block.SetBuffer(DataId, GraphicsBuffer.From<Vector4>(values), byteOffset: 256, byteCount: 32);
        Assert.Equal([16, 17], DrawBoth(material));
        // Passes 4997 vectors, far more than the two that the uniform block declares; the first
        // two must still arrive.
        block.SetVectorArray(DataId, values.AsSpan(3));
        Assert.Equal([3, 4], DrawBoth(material));
    }

    /// <summary>Games have functions, variables and uniforms of any names, and write the product in any form.</summary>
    [Theory]
    [InlineData("", "gl_Position = viewProjection * vec4(world, 1.0);")]
    [InlineData("", "gl_Position = viewProjection*vec4(world, /* metres :) */ 1.0);")]
    [InlineData("", "gl_Position = (viewProjection * vec4(world, 1.0)).xyzw + viewProjection * vec4(0.0) * 2.0;")]
    [InlineData("", "vec4 clipPosition = viewProjection * vec4(0.0), sum = clipPosition + viewProjection * vec4(world, 1.0); gl_Position = sum;")]
    [InlineData("", "mat4 models[1]; int ids[1]; ids[0] = 0; models[0] = mat4(1.0); gl_Position = viewProjection * models[ids[0]] * vec4(world, 1.0);")]
    [InlineData("", "int line = __LINE__; gl_Position = viewProjection\n*\nvec4(world, 1.0); gl_Position *= float(__LINE__ == line + 2);")]
    [InlineData("vec4 clipPosition(vec3 p) { return viewProjection * vec4(p, 1.0); }", "gl_Position = clipPosition(world);")]
    [InlineData("vec4 clipPosition(vec4 p) { return viewProjection * p; }", "gl_Position = clipPosition(vec4(world, 1.0));")]
    [InlineData("vec4 toClip(mat4  viewProjection, vec3 p) { return viewProjection * vec4(p, 1.0); }", "gl_Position = toClip(mat4(1.0), world);")]
    [InlineData("#define TO_CLIP(p) (viewProjection * vec4(p, 1.0))", "gl_Position = TO_CLIP(world);")]
    [InlineData("uniform mat4 originToClip; uniform vec3 viewOrigin;", "gl_Position = viewProjection * vec4(world + viewOrigin, 1.0);")]
    public void A_world_position_is_taken_to_clip_space(string declaration, string code) =>
        Assert.Equal([1, 1], DrawBoth(Tinted(declaration, $"vec3 world = toWorld(position); gl_Position = vec4(0.0); {code} tint = vec4(1.0);")));

    [Fact]
    public void Instances_get_their_own_lightmap_regions_and_probes()
    {
        // The probe buffer holds seven vectors per instance, hence the stride of 7. The
        // coefficient [0, 0] is expected in w of the first one.
        var material = Tinted("buffer InstanceProbes { vec4 probes[]; };", """
            tint = objects[objectIndex].lightmapScaleOffset;
            #ifdef INSTANCE_PROBES
            tint += probes[gl_InstanceID * 7].w;
            #endif
            """);
        var probes = new SphericalHarmonics[2];
        probes[0][0, 0] = 10f;
        probes[1][0, 0] = 20f;

        block.SetVectorArray(PerObjectProperties.LightmapScaleOffset, [new Vector4(0.25f), new Vector4(0.5f)]);
        Assert.Equal([0.25f, 0.5f], DrawBoth(material));
        block.SetLightProbes(probes);
        // The region and the probe add up for each instance: 0.25 + 10 and 0.5 + 20.
        Assert.Equal([10.25f, 20.5f], DrawBoth(material));
    }

    [Fact]
    public void An_idle_program_is_freed_and_compiled_again_for_the_next_draw_but_a_warmed_one_waits_for_its_first()
    {
        var material = Tinted("uniform float TestData[2];", "tint = vec4(TestData[gl_InstanceID]);");
        block.SetFloatArray(DataId, [1, 2]);
        Frame.Run();
        new ShaderVariantCollection { Variants = [new ShaderVariant { Shader = material.Shader }] }.Warm(material.Shader!);
        var program = material.State.Program(material.Shader!.Passes[0]);
        // A count of 0 asks for every idle program to go, but this one was warmed and not drawn
        // with yet, so it has to stay.
        ProgramCache.Trim(count: 0, Time.UnscaledNow);
        Assert.False(program.IsReleased);
        Assert.Equal([1, 2], DrawBoth(material));
        ProgramCache.Trim(count: 0, Time.UnscaledNow);
        // The release is checked only after another frame has run.
        Frame.Run();
        Assert.True(program.IsReleased);
        // The variable still refers to the released program; this draw has to obtain a new one and
        // give it the block's values again.
        Assert.Equal([1, 2], DrawBoth(material));
        // The time given lies before the last draw, so the program counts as recently used and
        // stays even with a count of 0.
        ProgramCache.Trim(count: 0, Time.UnscaledNow - 0.01f);
        Assert.False(material.State.Program(material.Shader.Passes[0]).IsReleased);
    }

    [Fact]
    public void An_array_keeps_its_tail_until_the_block_is_cleared_and_does_not_leak_into_later_draws()
    {
        var material = Tinted("uniform float TestData[2];", "tint = vec4(TestData[gl_InstanceID]);");

        // The shader's array has two elements, so the third value is dropped without harm to the
        // draw.
        block.SetFloatArray(DataId, [1, 2, 3]);
        Assert.Equal([1, 2], DrawBoth(material));
        // Replaces only element 0; element 1 keeps the 2 from the call before.
        block.SetFloatArray(DataId, [5]);
        Assert.Equal([5, 2], DrawBoth(material));
        block.Clear();
        // Uniforms keep their values in a GL program between draws, so zeros appear only if values
        // that the block no longer has are reset.
        Assert.Equal([0, 0], DrawBoth(material));
    }

    [Fact]
    public void A_variant_that_goes_on_with_the_memory_of_another_is_drawn_with_its_own_values()
    {
        var parent = Tinted("uniform float TestData;", "tint = vec4(TestData);");
        var (first, second) = (Material.DerivedFrom(parent), Material.DerivedFrom(parent));
        first.SetFloat(DataId, 1);
        second.SetFloat(DataId, 2);
        // Set after both variants have their own value, which must win over the parent's 3.
        parent.SetFloat(DataId, 3);
        var (drawn, waiting) = (Begin(target), Begin(target));
        drawn.DrawInstanced(quad, 0, first, 0, bothPixels, block);
        waiting.DrawInstanced(quad, 0, second, 0, bothPixels, block);
        // Changing a keyword between recording and execution makes the variant differ from what
        // was recorded. The other buffer is never executed, so its recording of the second variant
        // is still outstanding when that one changes too. A mix-up of their memory would show 1 or
        // 3 instead of 2.
        first.EnableKeyword("UNUSED");
        drawn.Execute();
        drawn.Clear();
        second.EnableKeyword("UNUSED");
        Assert.Equal([2, 2], DrawBoth(second));
    }

    [Fact]
    public void Float_vertex_colours_reach_the_shader_unclamped()
    {
        var material = Tinted("", "tint = color;");
        // Byte colours arrive normalised, 255 as 1, while the float colours set afterwards must
        // keep values above 1.
        quad.Colors = [.. Enumerable.Repeat(Color32.White, 4)];
        Assert.Equal([1, 1], DrawBoth(material));

        quad.SetColors(Enumerable.Repeat(new Color(17.5f, 0, 0), 4).ToArray());
        Assert.Equal([17.5f, 17.5f], DrawBoth(material));
    }

    [Fact]
    public void Recording_and_executing_allocates_nothing_once_it_is_warm()
    {
        var material = Tinted("uniform vec4 TestData[2];", "tint = TestData[0];");
        var named = Shader.Id("_TestTarget");
        // Arrays, names and the command buffer are made outside the delegate, so the measurement
        // covers only the work that recurs each frame.
        Vector3[] vertices = quad.Vertices;
        int[] triangles = [0, 1, 2];
        var colors = new Color[4];
        var commands = new CommandBuffer { Name = "steady" };

        Assert.Equal(0, Allocated(() =>
        {
            quad.Clear();
            quad.SetVertices(vertices);
            quad.SetColors(colors);
            quad.SetTriangles(triangles, 0);
            block.Clear();
            block.SetMatrix(named, Matrix4.Identity);
            block.SetVectorArray(DataId, [Vector4.One, Vector4.One]);
            commands.AcquireTarget(named, new RenderTextureDescriptor(2, 1));
            commands.Blit(TargetId.Named(named), target, material, material.FindPass("Forward"), block);
            material.SetTextureOffset("_MainTex", Vector2.One);
            material.SetMatrix(DataId, Matrix4.Identity);
            commands.DrawMesh(quad, Matrix4.Identity, material, values: block);
            // Changes the material after it was recorded and before execution, so that this path
            // is measured as well.
            material.EnableKeyword("UNUSED");
            commands.Execute();
            commands.Clear();
            // Hands back the target acquired above, so that each run starts from the same state.
            NamedTargets.ReleaseAll();
        }));
    }

    [Fact]
    public void Combined_meshes_keep_vertex_order_and_face_outwards_when_mirrored()
    {
        quad.RecalculateNormals();
        var coloured = FirstPixel(2);
        coloured.Colors = new Color32[4];

        // The first mesh moves by 1 in x, from -1 and 0 to 0 and 1. The second is doubled in x and
        // mirrored in z, which turns its normals from -Z to +Z.
        var combined = Mesh.Combine([(coloured, ToPixel(1, 2)), (quad, Matrix4.Scaling(new Vector3(2, 1, -1)))]);

        Assert.Equal([0, 0, 1, 1, -2, -2, 0, 0], combined.Vertices.Select(static vertex => vertex.X));
        // Vertex 3 is the last of the coloured mesh; vertex 4 comes from the mesh without colours
        // and is filled with white.
        Assert.Equal([default, Color32.White], combined.Colors[3..5]);
        Assert.Equal(Vector3.UnitZ, combined.Normals[4]);
        // Recalculating takes the normals from the triangles. They stay at +Z only if the mirrored
        // mesh had its winding order reversed.
        combined.RecalculateNormals();
        Assert.Equal(Vector3.UnitZ, combined.Normals[4]);
    }

    /// <summary>
    /// Returns the red value of each pixel, with the index equal to gl_InstanceID. The target is
    /// cleared to zero first, so an instance that is not drawn reads as 0.
    /// </summary>
    private float[] DrawBoth(Material material)
    {
        var commands = Begin(target);
        commands.DrawInstanced(quad, 0, material, 0, bothPixels, block);
        commands.Execute();
        return Reds(target);
    }
}
