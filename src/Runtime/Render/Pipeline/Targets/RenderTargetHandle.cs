namespace SrpEngine;

/// <summary>A target that shaders know by its name, or the camera's own.</summary>
public struct RenderTargetHandle : IEquatable<RenderTargetHandle>
{
    private const int CameraId = -1;

    /// <summary>The name's property id; −1 for the camera target.</summary>
    public int id;

    public static readonly RenderTargetHandle CameraTarget = new() { id = CameraId };

    public RenderTargetHandle(string name) => Init(name);

    public void Init(string name) => id = Shader.Id(name);

    public readonly TargetId Identifier() => id == CameraId ? TargetId.Camera : TargetId.Named(id);

    public readonly bool Equals(RenderTargetHandle other) => id == other.id;

    public override readonly bool Equals(object? obj) => obj is RenderTargetHandle other && Equals(other);

    public override readonly int GetHashCode() => id;

    public static bool operator ==(RenderTargetHandle a, RenderTargetHandle b) => a.id == b.id;

    public static bool operator !=(RenderTargetHandle a, RenderTargetHandle b) => a.id != b.id;
}
