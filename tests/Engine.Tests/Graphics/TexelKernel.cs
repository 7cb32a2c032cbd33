/*
 * Runs a one-invocation compute shader that writes the red value of the last texel to a buffer,
 * which ReadRed copies back to the CPU. The source is bound once in the constructor, so each call
 * reads the texture's contents at that time.
 */
namespace Engine.Tests;

/// <summary>Reads a texture's last texel on the GPU.</summary>
internal sealed class TexelKernel
{
    private readonly GraphicsBuffer texel = new(1, sizeof(float));
    private readonly ComputeShader kernel = ComputeShader.Create("""
        compute "Test/LastTexel"
        kernel Read
            code
                layout(local_size_x = 1) in;
                uniform sampler2D _Source;
                layout(std430) buffer LastTexel { float red; };
                void main() { red = texelFetch(_Source, textureSize(_Source, 0) - 1, 0).r; }
            end
        """, "lasttexel.compute");

    public TexelKernel(RenderTexture source)
    {
        kernel.SetBuffer(0, Shader.Id("LastTexel"), texel);
        kernel.SetTexture(0, Shader.Id("_Source"), source);
    }

    public float ReadRed()
    {
        // For a 2048 by 2048 source this fetches texel (2047, 2047) of mip 0.
        kernel.Dispatch(0, 1, 1, 1);
        Span<float> red = [0f];
        texel.GetData(red);
        return red[0];
    }
}
