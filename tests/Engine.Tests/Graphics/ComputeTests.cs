/*
 * Tests compute shaders and the buffers around them: append counters, indirect dispatches and
 * draws, readbacks and argument checks. The kernels of Culling work as a chain in which KeepOdd
 * appends the odd ids to Visible and Scale reads them from there, so the counter has to be copied
 * into the group count between the two. Results are read from the pixels of a strip, from the
 * buffer itself or through readback callbacks.
 */
using System.Numerics;
using static Engine.Tests.TestShaders;

namespace Engine.Tests;

public sealed class ComputeTests : GraphicsTest
{
    private const string Culling = """
        compute "Test/Culling"
        kernel KeepOdd
            code
                #include "append.glsl"
                layout(local_size_x = 1) in;
                APPEND_BUFFER(uint, Visible)
                void main()
                {
                    if (gl_GlobalInvocationID.x % 2u == 1u)
                        APPEND(Visible, gl_GlobalInvocationID.x)
                }
            end
        kernel Scale
            code
                layout(local_size_x = 1) in;
                uniform int _Factor;
                layout(std430) buffer Visible { uint visible[]; };
                layout(std430) buffer Scaled { float scaled[]; };
                void main() { scaled[visible[gl_GlobalInvocationID.x]] = float(visible[gl_GlobalInvocationID.x] * _Factor); }
            end
        """;

    /// <summary>
    /// The names have to match the buffer blocks in the shader texts, as binding goes by these ids.
    /// </summary>
    private static readonly int VisibleId = Shader.Id("Visible");
    private static readonly int ScaledId = Shader.Id("Scaled");

    private readonly ComputeShader culling = ComputeShader.Create(Culling, "culling.compute");

    [Fact]
    public void An_append_counter_drives_an_indirect_dispatch_and_an_indirect_draw()
    {
        var quad = FirstPixel(8);
        var visible = new GraphicsBuffer(8, sizeof(uint));
        var scaled = new GraphicsBuffer(8, sizeof(float));
        var groups = GraphicsBuffer.From<uint>([0, 1, 1]);
        // The base instance points far beyond the instance buffer, which must not matter.
        var arguments = GraphicsBuffer.From<IndirectDrawArguments>([default, IndirectDrawArguments.For(quad) with { StartInstance = 1 << 24 }]);
        var material = Tinted(
            "buffer Visible { uint visible[]; }; buffer Scaled { float scaled[]; };",
            "uint id = visible[gl_InstanceID]; gl_Position.x += id * 0.25; tint = vec4(scaled[id] + objects[objectIndex].lightCount);");
        material.SetBuffer(VisibleId, visible);
        var block = new PropertyBlock();
        block.SetVector(PerObjectProperties.LightData, new Vector4(0, 2, 1, 0));
        var target = Strip(8);

        // Six groups append 1, 3 and 5, so the count of 3 becomes both the group count of Scale
        // and the instance count of the second argument set. Scale writes 10, 30 and 50 at those
        // indexes, and the draw adds the light count of 2. An id moves its quad by id * 0.25, one
        // of eight pixels in a clip space 2 wide, so 12, 32 and 52 land in pixels 1, 3 and 5 in
        // whatever order the ids were appended.
        var commands = Begin(target);
        commands.SetGlobalInt(Shader.Id("_Factor"), 10);
        commands.SetGlobalBuffer(ScaledId, scaled);
        // Needed because the recording is executed twice: without it the second run would append
        // behind the three ids of the first.
        commands.SetCounter(visible, 0);
        commands.SetComputeBuffer(culling, 0, VisibleId, visible);
        commands.Dispatch(culling, 0, 6, 1, 1);
        commands.CopyCounter(visible, groups, 0);
        commands.CopyCounter(visible, arguments, IndirectDrawArguments.ByteCount + sizeof(uint));
        commands.SetComputeBuffer(culling, 1, VisibleId, visible);
        commands.DispatchIndirect(culling, 1, groups);
        commands.DrawIndirect(quad, 0, material, 0, arguments, IndirectDrawArguments.ByteCount, block);
        // An ordinary instanced draw after the indirect one must still find its own matrices and
        // fill pixels 6 and 7 with 1.
        commands.DrawInstanced(quad, 0, Tinted("", "tint = vec4(1.0);"), 0, [ToPixel(6, 8), ToPixel(7, 8)]);
        commands.Execute();
        commands.Execute();

        Assert.Equal([0, 12, 0, 32, 0, 52, 1, 1], Reds(target));
    }

    [Fact]
    public void A_full_append_buffer_stops_counting()
    {
        var visible = new GraphicsBuffer(3, sizeof(uint));
        var count = new GraphicsBuffer(1, sizeof(uint));
        culling.SetBuffer(0, VisibleId, visible);
        // Of the ids 0 to 99, 50 are odd, but the buffer holds 3, and the counter must stop there
        // too.
        culling.Dispatch(0, 100, 1, 1);
        visible.CopyCounterTo(count, 0);

        Span<uint> result = [0];
        count.GetData(result);
        Assert.Equal(3u, result[0]);
    }

    [Fact]
    public void Readbacks_arrive_later_in_order_with_the_content_of_their_moment()
    {
        var buffer = GraphicsBuffer.From<int>([1, 2]);
        var results = new List<string>();
        void Note(ReadbackResult result) => results.Add(result.HasError ? "error" : string.Join(' ', result.GetData<int>().ToArray()));
        var commands = new CommandBuffer();
        // Recorded once and executed three times, so each run asks for the content of its moment:
        // 1 2, then 1 7 after SetData, then an error as the buffer is gone.
        commands.RequestReadback(buffer, Note);

        commands.Execute();
        // Queued between the first and second readback: its exception must end up in the log and
        // not hold back the ones behind it.
        AsyncReadback.Request(buffer, static _ => throw new InvalidOperationException("faulty callback"));
        buffer.SetData<int>([7], first: 1);
        commands.Execute();
        EngineObject.DestroyNow(buffer);
        commands.Execute();
        Assert.Empty(results);
        // The limit of 100 frames turns a readback that never arrives into a failed comparison
        // instead of an endless loop.
        for (var frame = 0; frame < 100 && results.Count < 3; frame++)
            Frame.Run();

        Assert.Equal(["1 2", "1 7", "error"], results);
        Assert.Contains("faulty callback", Assert.Single(TakeErrors()));
    }

    [Fact]
    public void Ranges_and_kernels_that_do_not_exist_are_refused()
    {
        // 32 elements of 16 bytes make 512 bytes. Two elements from 31 on end at 33, bytes 256 to
        // 768 run past the end, and an offset of 500 leaves 12 bytes, too few for a set of draw
        // arguments. The range from 16 to 32 lies inside and is refused all the same.
        // Assert.Throws wants the exact type, so a derived exception would fail.
        var buffer = new GraphicsBuffer(32, 16);
        var material = Tinted("", "");

        Assert.Throws<ArgumentException>(() => buffer.SetData<Vector4>(new Vector4[2], first: 31));
        Assert.Throws<ArgumentException>(() => material.SetBuffer(VisibleId, buffer, 16, 16));
        Assert.Throws<ArgumentException>(() => material.SetBuffer(VisibleId, buffer, 256, 512));
        Assert.Throws<ArgumentException>(() => new CommandBuffer().DrawIndirect(FirstPixel(1), 0, material, 0, buffer, 500));
        Assert.Throws<ArgumentOutOfRangeException>(() => culling.Dispatch(culling.FindKernel("Missing"), 1, 1, 1));
    }
}
