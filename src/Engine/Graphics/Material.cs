using System.Diagnostics.CodeAnalysis;
using System.Numerics;

namespace Engine;

/// <summary>A shader together with its property values and keywords.</summary>
[ScriptType("Engine.Material")]
public sealed class Material : EngineObject
{
    internal const int FirstCutoutQueue = 2450;

    private const int LastOpaqueQueue = 2500;

    private static readonly int MainTextureId = Shader.Id("_MainTex");

    private static readonly SortIds Ids = new();

    private MaterialState state;

    /// <summary>The material in whose place it shows.</summary>
    private Material? original;

    /// <summary>Raised when a property was set by its name, as scripts do.</summary>
    public event Action<Material, int>? Written;

    /// <summary>How many materials have not been garbage collected.</summary>
    internal static int Count => Ids.Count;

    ~Material() => Ids.Return(SortId);

    [ScriptMember]
    public Material(Shader? shader)
    {
        state = new MaterialState(shader != null ? shader : Shader.Error);
        Name = state.Shader.Name;
    }

    /// <summary>Copies another material: shader, values, keywords, queue.</summary>
    [ScriptMember]
    public Material(Material original)
    {
        state = original.state.Copy();
        Name = original.Name;
    }

    private Material(MaterialState state) => this.state = state;

    /// <summary>Creates a material variant, which follows its parent's shader, values and keywords wherever it doesn't override them.</summary>
    public static Material DerivedFrom(Material parent) =>
        new(new MaterialState(null) { Parent = parent }) { Name = parent.Name };

    /// <summary>
    /// Creates a variant that shows in the place of a material for a while. Who reads it from a renderer and puts it back later, or on another
    /// renderer, means that material.
    /// </summary>
    public static Material StandInFor(Material original)
    {
        var standIn = DerivedFrom(original);
        standIn.original = original;
        return standIn;
    }

    [ScriptMember, AllowNull]
    public Shader Shader
    {
        get => state.Shader;
        set => Writable().Shader = value != null ? value : Shader.Error;
    }

    /// <summary>The render queue; −1 resets it to the shader's.</summary>
    [ScriptMember]
    public int RenderQueue
    {
        get => Math.Max(LeastRenderQueue, state.Queue >= 0 ? state.Queue : ReferenceEquals(state.Parent, null) ? Shader.RenderQueue : state.Parent.RenderQueue);
        set => Writable().Queue = value;
    }

    /// <summary>A variant of a material in a lower queue is drawn in this one.</summary>
    public int LeastRenderQueue { private get; set; }

    [ScriptMember]
    public Texture? MainTexture
    {
        get => GetTexture(MainTextureId);
        set => SetTexture(MainTextureId, value);
    }

    public bool EnableInstancing
    {
        get => state.Instancing;
        set => Writable().Instancing = value;
    }

    /// <summary>Those of a variant include its parent's.</summary>
    public string[] EnabledKeywords
    {
        get => KeywordSet.NamesOf(state.HasKeyword);
        set
        {
            var keywords = Writable().Keywords;
            keywords.Clear();
            foreach (var keyword in value)
                keywords.Set(KeywordSet.Id(keyword), true);
        }
    }

    internal MaterialState State => state;

    internal bool IsStandIn => !ReferenceEquals(original, null);

    /// <summary>The material in whose place it shows; itself if it isn't a stand-in.</summary>
    public Material Below => IsStandIn ? original! : this;

    /// <summary>The renderer that has made it for itself alone.</summary>
    internal Renderer? Owner { get; init; }

    /// <summary>A small id for sort keys, unique among live materials.</summary>
    internal int SortId { get; } = Ids.Take();

    [ScriptMember] public void EnableKeyword(string keyword) => SetKeyword(keyword, true);

    [ScriptMember] public void DisableKeyword(string keyword) => SetKeyword(keyword, false);

    public void SetKeyword(string keyword, bool on) => Writable().Keywords.Set(KeywordSet.Id(keyword), on);

    public void ClearKeywords() => Writable().Keywords.Clear();

    [ScriptMember] public bool IsKeywordEnabled(string keyword) => state.HasKeyword(KeywordSet.Id(keyword));

    /// <summary>True if the shader declares the property.</summary>
    public bool HasProperty(int id) => Shader.HasProperty(id);

    [ScriptMember] public bool HasProperty(string name) => HasProperty(Shader.Id(name));

    /// <summary>The value of a tag in the shader, or null. Unless the shader sets it, "RenderType" follows the render queue.</summary>
    public string? GetTag(string tag) => Shader.GetTag(tag) ?? (tag, RenderQueue) switch
    {
        ("RenderType", < FirstCutoutQueue) => "Opaque",
        ("RenderType", <= LastOpaqueQueue) => "TransparentCutout",
        ("RenderType", _) => "Transparent",
        _ => null,
    };

    public int FindPass(string name) => Shader.FindPass(name);

    public void SetFloat(int id, float value) => Writable().Values.Set(id, PropertyValue.From(value));

    public void SetInt(int id, int value) => Writable().Values.Set(id, PropertyValue.From(value));

    public void SetVector(int id, Vector4 value) => Writable().Values.Set(id, PropertyValue.From(value));

    /// <summary>Sets an sRGB colour, which shaders receive in linear space.</summary>
    public void SetColor(int id, Color value) => SetVector(id, value.ToLinear().ToVector());

    public void SetTexture(int id, Texture? value) => Writable().Values.Set(id, PropertyValue.From(value));

    public void SetMatrix(int id, in Matrix4 value) => SetMatrixArray(id, new ReadOnlySpan<Matrix4>(in value));

    public void SetFloatArray(int id, ReadOnlySpan<float> value) => Writable().Values.SetArray(id, PropertyKind.Floats, value);

    public void SetVectorArray(int id, ReadOnlySpan<Vector4> value) => Writable().Values.SetArray(id, PropertyKind.Vectors, value);

    public void SetMatrixArray(int id, ReadOnlySpan<Matrix4> value) => Writable().Values.SetArray(id, PropertyKind.Matrices, value);

    /// <summary>Binds a buffer, or a range of its bytes, to the storage or uniform block of this name.</summary>
    public void SetBuffer(int id, GraphicsBuffer? buffer, int byteOffset = 0, int byteCount = 0) =>
        Writable().Values.Set(id, PropertyValue.From(buffer, byteOffset, byteCount));

    public float GetFloat(int id) => (float)Find(id).AsNumber;

    public int GetInt(int id) => Maths.ToInt(Find(id).AsNumber);

    public Vector4 GetVector(int id) => Find(id).AsVector;

    public Color GetColor(int id) => Color.From(GetVector(id)).ToSrgb();

    public Texture? GetTexture(int id) => Find(id).Reference as Texture;

    /// <summary>Takes over one value of another material.</summary>
    public void CopyValue(Material other, int id) => Writable().Values.Set(id, other.Find(id));

    [ScriptMember] public void SetFloat(string name, float value) => Set(name, value, static (target, id, value) => target.SetFloat(id, value));

    [ScriptMember] public void SetInt(string name, int value) => Set(name, value, static (target, id, value) => target.SetInt(id, value));

    [ScriptMember] public void SetVector(string name, Vector4 value) => Set(name, value, static (target, id, value) => target.SetVector(id, value));

    [ScriptMember] public void SetColor(string name, Color value) => Set(name, value, static (target, id, value) => target.SetColor(id, value));

    [ScriptMember] public void SetTexture(string name, Texture? value) => Set(name, value, static (target, id, value) => target.SetTexture(id, value));

    public void SetMatrix(string name, in Matrix4 value) => SetMatrix(Shader.Id(name), value);

    public void SetVectorArray(string name, ReadOnlySpan<Vector4> value) => SetVectorArray(Shader.Id(name), value);

    public void SetMatrixArray(string name, ReadOnlySpan<Matrix4> value) => SetMatrixArray(Shader.Id(name), value);

    [ScriptMember] public float GetFloat(string name) => GetFloat(Shader.Id(name));

    [ScriptMember] public int GetInt(string name) => GetInt(Shader.Id(name));

    [ScriptMember] public Vector4 GetVector(string name) => GetVector(Shader.Id(name));

    [ScriptMember] public Color GetColor(string name) => GetColor(Shader.Id(name));

    [ScriptMember] public Texture? GetTexture(string name) => GetTexture(Shader.Id(name));

    [ScriptMember]
    public void SetTextureScale(string name, Vector2 scale)
    {
        var id = Shader.ScaleOffsetId(name);
        var old = GetVector(id);
        SetVector(id, new Vector4(scale.X, scale.Y, old.Z, old.W));
    }

    [ScriptMember]
    public void SetTextureOffset(string name, Vector2 offset)
    {
        var id = Shader.ScaleOffsetId(name);
        var old = GetVector(id);
        SetVector(id, new Vector4(old.X, old.Y, offset.X, offset.Y));
    }

    /// <summary>Copies the values and keywords of another material, but not its shader and queue.</summary>
    [ScriptMember]
    public void CopyValuesFrom(Material other)
    {
        var own = Writable();
        own.Values.CopyFrom(other.state.Values);
        own.Keywords.CopyFrom(other.state.Keywords);
    }

    /// <summary>Takes over all that another material has, also its shader and queue.</summary>
    internal void Become(Material other) => state = other.state.Copy();

    /// <summary>Pins the current state for a recorded draw.</summary>
    internal MaterialState Capture() => state.Capture();

    private protected override EngineObject Duplicate(Transform? parent, bool keepWorldTransform) => new Material(this);

    private void Set<T>(string name, T value, Action<Material, int, T> set)
    {
        var id = Shader.Id(name);
        set(this, id, value);
        Written.Raise(this, id);
    }

    private MaterialState Writable()
    {
        if (state.Captures > 0)
            state = state.Retire();
        return state;
    }

    private PropertyValue Find(int id)
    {
        for (var current = state; current is not null; current = current.ParentState)
        {
            var index = current.Values.IndexOf(id);
            if (index >= 0)
                return current.Values.At(index);
        }
        var defaultIndex = Shader.Defaults.IndexOf(id);
        return defaultIndex >= 0 ? Shader.Defaults.At(defaultIndex) : default;
    }
}
