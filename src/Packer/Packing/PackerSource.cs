namespace Packer;

/// <summary>The base of the asset sources with which the packer reads a game's files without any bundle.</summary>
internal abstract class PackerSource(SourceFile file) : AssetSource
{
    public override string AssetName => File.AssetName;

    public override string ObjectName => File.Title;

    public override IReadOnlyList<string> Links => [];

    protected SourceFile File { get; } = file;

    public override void Publish(EngineObject asset)
    {
    }

    public override Shader? FindShader(string name) => Shader.Find(name);

    public override AsyncOperation? LoadLinks() => null;
}
