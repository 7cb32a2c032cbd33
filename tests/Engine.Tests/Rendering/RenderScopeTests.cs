/*
 * Checks how long things live that belong to a rendering in progress: targets acquired under a
 * global name, and the render pipeline itself. Hooks and a pipeline that notes its calls record
 * what happens in order, and each test compares the whole list after the frames have run.
 */
namespace Engine.Tests;

public sealed class RenderScopeTests : RenderingTest
{
    private static readonly int GrabId = Shader.Id("_TestGrab");

    [Fact]
    public void A_named_target_survives_a_nested_camera_and_ends_with_its_own()
    {
        var inner = AddCamera();
        inner.Enabled = false;
        var later = AddCamera();
        later.Depth = 1;
        // Without textures both cameras draw to the screen, and the greater Depth puts the later
        // one second.
        Camera.TargetTexture = later.TargetTexture = null;
        var widths = new List<int>();
        void NoteWidth() => widths.Add(Shader.GetGlobalTexture(GrabId).OrNull()?.Width ?? 0);
        inner.GameObject.AddComponent<Hooks>().Before = () =>
        {
            Acquire(width: 2);
            NoteWidth();
        };
        Camera.GameObject.AddComponent<Hooks>().Before = () =>
        {
            Acquire(width: 4);
            inner.Render();
            NoteWidth();
        };
        later.GameObject.AddComponent<Hooks>().Before = NoteWidth;

        Frame.Run();

        // The nested camera sees its own 2, the outer one has its 4 back afterwards, and the later
        // one finds no target, noted as 0.
        Assert.Equal([2, 4, 0], widths);
    }

    [Fact]
    public void A_pipeline_replaced_while_it_renders_finishes_the_frame()
    {
        var events = new List<string>();
        var (high, low) = (new NotingAsset("high", events), new NotingAsset("low", events));
        high.OnRender = () =>
        {
            QualitySettings.RenderPipeline = low;
            Assert.Same(low, GraphicsSettings.PipelineAsset);
        };
        // The setting changes at once during the first call, but the second call of that frame
        // must still go to the high pipeline. It ends before the low one first renders, and
        // setting null ends the low one without another frame.
        QualitySettings.RenderPipeline = high;

        Frame.Run();
        Frame.Run();
        QualitySettings.RenderPipeline = null;

        // Each frame has one render call for the camera with a texture, and one for the screen.
        Assert.Equal(["high renders", "high renders", "high ends", "low renders", "low renders", "low ends"], events);
    }

    /// <summary>
    /// Nothing here releases the target, since the test relies on the end of the camera's rendering
    /// to do so.
    /// </summary>
    private static void Acquire(int width)
    {
        var commands = new CommandBuffer();
        commands.AcquireTarget(GrabId, new RenderTextureDescriptor(width, 1));
        commands.Execute();
    }

    private sealed class NotingAsset(string label, List<string> events) : RenderPipelineAsset
    {
        public Action? OnRender { get; set; }

        public override RenderPipeline CreatePipeline() => new NotingPipeline(this);

        private void Note(string what) => events.Add($"{label} {what}");

        private sealed class NotingPipeline(NotingAsset asset) : RenderPipeline
        {
            public override void Render(RenderContext context, Camera[] cameras)
            {
                asset.OnRender?.Invoke();
                asset.Note("renders");
            }

            protected override void Dispose(bool disposing) => asset.Note("ends");
        }
    }
}
