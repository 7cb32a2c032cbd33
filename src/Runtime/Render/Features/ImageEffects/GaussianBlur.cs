using System.Numerics;
using SrpEngine;

/// <summary>An image effect for the built-in camera path: an iterated separable blur at reduced resolution.</summary>
[ScriptType]
public sealed class GaussianBlur : Behaviour, IImageEffect
{
    private const string ShaderName = "Game/PostEffect/GaussianBlur";
    private const int MaxDownSample = 16;

    private static readonly int OffsetsId = Shader.Id("_offsets");

    /// <summary>Lets a scene bring a shader of the blur's name along; the material finds it by that name.</summary>
    [ScriptMember] public Shader? shader;

    /// <summary>In texels of the reduced image.</summary>
    [ScriptMember] public float BlurRadius = 1f;

    /// <summary>How often the size is halved.</summary>
    [ScriptMember] public int downSample = 1;
    [ScriptMember] public int iteration = 1;

    private readonly ShaderCheck shaderCheck = new("Gaussian blur");
    private Material? _material;

    /// <summary>Created on first use; null without the shader.</summary>
    [ScriptMember]
    public Material? _Material
    {
        get
        {
            if (_material == null && Shader.Find(ShaderName) is var found && shaderCheck.Passes(found))
                _material = new Material(found) { HideFlags = HideFlags.DontSave };
            return _material;
        }
    }

    public void RenderImage(RenderTexture source, RenderTexture destination)
    {
        var material = _Material;
        if (material == null)
            return;
        var shift = Math.Clamp(downSample, 0, MaxDownSample);
        var descriptor = new RenderTextureDescriptor(source.Width >> shift, source.Height >> shift, source.Format);
        var (ping, pong) = (RenderTexture.GetTemporary(descriptor), RenderTexture.GetTemporary(descriptor));
        Graphics.Blit(source, ping);
        for (var i = 0; i < iteration; i++)
        {
            material.SetVector(OffsetsId, new Vector4(0f, BlurRadius, 0f, 0f));
            Graphics.Blit(ping, pong, material);
            material.SetVector(OffsetsId, new Vector4(BlurRadius, 0f, 0f, 0f));
            Graphics.Blit(pong, ping, material);
        }
        Graphics.Blit(ping, destination);
        RenderTexture.ReleaseTemporary(ping);
        RenderTexture.ReleaseTemporary(pong);
    }

    protected override void OnDestroy() => DestroyNow(_material);
}
