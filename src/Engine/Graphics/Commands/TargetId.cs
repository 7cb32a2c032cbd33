namespace Engine;

/// <summary>Identifies a render target: nothing, the camera's target, the bound target, a named temporary target or a texture.</summary>
public readonly struct TargetId : IEquatable<TargetId>
{
    private enum Kind : byte { None, Camera, Current, Named, Texture }

    private readonly Kind kind;

    private TargetId(Kind kind, int name = -1, RenderTexture? texture = null)
    {
        this.kind = kind;
        Name = name;
        Texture = texture;
    }

    public static TargetId None => default;

    /// <summary>The target texture of the camera being rendered, or the screen.</summary>
    public static TargetId Camera => new(Kind.Camera);

    /// <summary>Whatever is bound when the command runs.</summary>
    public static TargetId Current => new(Kind.Current);

    public bool IsNone => kind == Kind.None;

    internal bool IsCamera => kind == Kind.Camera;

    internal bool IsCurrent => kind == Kind.Current;

    internal bool IsNamed => kind == Kind.Named;

    internal int Name { get; }

    internal RenderTexture? Texture { get; }

    /// <summary>The temporary target acquired under this property id.</summary>
    public static TargetId Named(int id) => new(Kind.Named, id);

    public static implicit operator TargetId(RenderTexture? texture) =>
        ReferenceEquals(texture, null) ? default : new TargetId(Kind.Texture, -1, texture);

    public bool Equals(TargetId other) => kind == other.kind && Name == other.Name && ReferenceEquals(Texture, other.Texture);

    public override bool Equals(object? obj) => obj is TargetId other && Equals(other);

    public override int GetHashCode() => HashCode.Combine(kind, Name, Texture);

    public static bool operator ==(TargetId a, TargetId b) => a.Equals(b);

    public static bool operator !=(TargetId a, TargetId b) => !a.Equals(b);
}
