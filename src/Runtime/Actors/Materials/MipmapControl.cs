/// <summary>Biases the mip selection of textures while it is enabled. The textures are shared, so this affects all their users.</summary>
[ScriptType]
public sealed class MipmapControl : Behaviour
{
    public float mipMapBias = -1f;
    public Texture?[] textures = [];

    protected override void OnEnable() => SetBias(mipMapBias);

    protected override void OnDisable() => SetBias(0f);

    private void SetBias(float bias)
    {
        foreach (var texture in textures)
        {
            if (texture != null)
                Texture.MipMapBiasState.Drive(texture, bias);
        }
    }
}
