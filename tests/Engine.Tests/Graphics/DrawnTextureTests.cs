namespace Engine.Tests;

public sealed class DrawnTextureTests : GraphicsTest
{
    /// <summary>A texture that was sampled a moment ago and is drawn to again.</summary>
    [Fact]
    public void Kernels_copies_and_read_backs_get_what_was_drawn_last()
    {
        var kernel = ComputeShader.Create("""
            compute "Test/LastTexel"
            kernel Read
                code
                    layout(local_size_x = 1) in;
                    uniform sampler2D _Drawn;
                    layout(std430) buffer LastTexel { float red; };
                    void main() { red = texelFetch(_Drawn, textureSize(_Drawn, 0) - 1, 0).r; }
                end
            """, "lasttexel.compute");
        var drawn = new RenderTexture(new RenderTextureDescriptor(2048, 2048));
        var other = new RenderTexture(new RenderTextureDescriptor(2048, 2048));
        var copy = new RenderTexture(new RenderTextureDescriptor(2048, 2048));
        var texel = new GraphicsBuffer(1, sizeof(float));
        kernel.SetBuffer(0, Shader.Id("LastTexel"), texel);
        kernel.SetTexture(0, Shader.Id("_Drawn"), drawn);
        Span<float> red = [0f];
        for (var i = 0; i < 20; i++)
        {
            var shade = i % 2;
            Draw(new Color(shade, 0f, 0f, 1f));
            kernel.Dispatch(0, 1, 1, 1);
            texel.GetData(red);
            Assert.Equal(shade, red[0]);

            Draw(new Color(0f, shade, 0f, 1f));
            new TextureCopy(drawn, 0, 0, copy, 0, 0).Run();
            Assert.Equal(shade * 255, At(copy, 1f, 1f).G);

            Draw(new Color(0f, 0f, shade, 1f));
            Assert.Equal(shade * 255, At(drawn, 1f, 1f).B);
        }

        void Draw(Color color)
        {
            DrawCalls.Blit(drawn, other, null);
            Targets.Bind(drawn, default);
            Targets.Clear(false, true, color);
            Targets.Bind(other, default);
            Targets.Clear(false, true, Color.Black);
        }
    }
}
