/*
 * Checks that a texture which was sampled and then drawn to again gives its newest contents to a
 * compute kernel, a texture copy and a read-back. Each round calls Draw before each of the three
 * reads, with a different colour channel every time.
 */
namespace Engine.Tests;

public sealed class DrawnTextureTests : GraphicsTest
{
    /// <summary>A texture that was sampled a moment ago and is drawn to again.</summary>
    [Fact]
    public void Kernels_copies_and_read_backs_get_what_was_drawn_last()
    {
        var drawn = new RenderTexture(new RenderTextureDescriptor(2048, 2048));
        var other = new RenderTexture(new RenderTextureDescriptor(2048, 2048));
        var copy = new RenderTexture(new RenderTextureDescriptor(2048, 2048));
        var kernel = new TexelKernel(drawn);
        for (var i = 0; i < 20; i++)
        {
            // In odd rounds the channel that is read was 0 in the draw before, so a stale image
            // gives 0 where 1 or 255 is expected.
            var shade = i % 2;
            Draw(new Color(shade, 0f, 0f, 1f));
            Assert.Equal(shade, kernel.ReadRed());

            Draw(new Color(0f, shade, 0f, 1f));
            new TextureCopy(drawn, 0, 0, copy, 0, 0).Run();
            Assert.Equal(shade * 255, At(copy, 1f, 1f).G);

            Draw(new Color(0f, 0f, shade, 1f));
            Assert.Equal(shade * 255, At(drawn, 1f, 1f).B);
        }

        void Draw(Color color)
        {
            // Samples the texture just before it becomes the target again.
            DrawCalls.Blit(drawn, other, null);
            Targets.Bind(drawn, default);
            Targets.Clear(false, true, color);
            Targets.Bind(other, default);
            Targets.Clear(false, true, Color.Black);
        }
    }
}
