using System.Collections.Concurrent;
using System.Numerics;

namespace Engine;

/// <summary>A shader file with its properties and passes.</summary>
[ScriptType("Engine.Shader")]
public sealed class Shader : EngineObject
{
    public const int DefaultLod = 300;

    private const int MidLod = 200;
    private const int LowLod = 100;

    /// <summary>Overrides of the global keywords.</summary>
    public static readonly Overridable<string, bool> KeywordState = new(IsKeywordEnabled, static (keyword, on) => ShaderValues.GlobalKeywords.Set(KeywordSet.Id(keyword), on));

    /// <summary>Overrides of the global numbers, vectors and textures; see <see cref="OverrideSet"/>.</summary>
    internal static readonly Overridable<int, PropertyValue> GlobalState = new(ShaderValues.Global.Get, static (id, value) => ShaderValues.Global.Set(id, value));

    private static readonly ConcurrentDictionary<string, int> Ids = new();
    private static readonly ConcurrentDictionary<string, int> ScaleOffsetIds = new();
    private static readonly Dictionary<string, Shader> ByName = [];
    private static int lastId = -1;

    private static int maximumLod = DefaultLod;
    private static int lodVersion;

    private readonly ShaderFile file;

    internal Shader(ShaderFile file)
    {
        this.file = file;
        Name = file.Name;
        foreach (var property in file.Properties)
        {
            Defaults.Set(property.Id, property.Default);
            // The identity scale and offset.
            if (property.IsTexture)
                Defaults.Set(ScaleOffsetId(property.Name), PropertyValue.From(new Vector4(1f, 1f, 0f, 0f)));
        }
        ShaderPrecompiler.Add(file);
    }

    /// <summary>The highest technique LOD that may be used. It also switches the keywords SHADER_QUALITY_MID and SHADER_QUALITY_LOW.</summary>
    public static int MaximumLod
    {
        get => maximumLod;
        set
        {
            if (maximumLod == value)
                return;
            maximumLod = value;
            lodVersion++;
            SetQualityKeyword("SHADER_QUALITY_MID", value <= MidLod);
            SetQualityKeyword("SHADER_QUALITY_LOW", value <= LowLod);
        }
    }

    /// <summary>Whether the game's listed variants for the current quality are still being compiled in the background, for which a loading screen may wait.</summary>
    [ScriptMember] public static bool IsCompiling => ShaderPrecompiler.IsBusy;

    /// <summary>The magenta shader that replaces missing or broken ones.</summary>
    internal static Shader Error => field = field.OrNull() ?? ShaderLibrary.Find("Brennik/Error")!;

    /// <summary>True if its passes can be drawn.</summary>
    [ScriptMember] public bool IsSupported => file.Errors.Count == 0;

    /// <summary>The queue of materials that don't set one themselves.</summary>
    public int RenderQueue => file.Queue;

    public int PassCount => Passes.Length;

    /// <summary>The passes for the current LOD; empty once the shader is destroyed, so that nothing is drawn with it.</summary>
    internal ShaderPass[] Passes
    {
        get
        {
            if (passLod != lodVersion && !IsDestroyed)
            {
                passLod = lodVersion;
                passes = ChoosePasses();
            }
            return passes;
        }
    }

    private ShaderPass[] passes = [];
    private int passLod = -1;

    internal IReadOnlyList<ShaderProperty> Properties => file.Properties;

    /// <summary>The default values of the properties.</summary>
    internal PropertySheet Defaults { get; } = new();

    internal ShaderFile File => file;

    internal string FileName => file.FileName;

    /// <summary>Interns a property name as a non-negative id that is stable for the whole run.</summary>
    public static int Id(string property) => Ids.GetOrAdd(property, static _ => Interlocked.Increment(ref lastId));

    /// <summary>The property name that has this id.</summary>
    internal static string NameOf(int id) => Ids.First(entry => entry.Value == id).Key;

    /// <summary>The shader with exactly this name, or null.</summary>
    [ScriptMember]
    public static Shader? Find(string name) =>
        ByName.TryGetValue(name, out var shader) && shader != null ? shader : ShaderLibrary.Find(name);

    /// <summary>Creates a shader from source and registers it under its name. Errors are logged.</summary>
    public static Shader Create(string text, string fileName)
    {
        var file = ShaderParser.Parse(text, fileName);
        foreach (var error in file.Errors)
            Log.Error(error);
        var shader = new Shader(file);
        ByName[shader.Name] = shader;
        return shader;
    }

    /// <summary>The id of a texture's scale and offset, the vector named like it with "_ST" appended.</summary>
    public static int ScaleOffsetId(string texture) => ScaleOffsetIds.GetOrAdd(texture, static name => Id(name + "_ST"));

    /// <summary>Whether the vertex code of a pass, its includes among it, uses a name.</summary>
    public bool Mentions(string identifier) => Array.Exists(Passes, pass => pass.Mentions(identifier));

    public bool HasProperty(int id)
    {
        foreach (var property in file.Properties)
        {
            if (property.Id == id)
                return true;
        }

        return false;
    }

    /// <summary>The index of the pass with this name, or −1.</summary>
    public int FindPass(string name)
    {
        var all = Passes;
        for (var i = 0; i < all.Length; i++)
        {
            if (all[i].Name == name)
                return i;
        }

        return -1;
    }

    /// <summary>Drops all global values and keywords, as for a restart.</summary>
    public static void ClearGlobals()
    {
        ShaderValues.Global.Clear();
        ShaderValues.GlobalKeywords.Clear();
    }

    public static void SetGlobalFloat(int id, float value) => GlobalState.Write(id, PropertyValue.From(value));

    public static void SetGlobalVector(int id, Vector4 value) => GlobalState.Write(id, PropertyValue.From(value));

    /// <summary>Sets an sRGB colour, which shaders receive in linear space.</summary>
    public static void SetGlobalColor(int id, Color value) => SetGlobalVector(id, value.ToLinear().ToVector());

    public static void SetGlobalTexture(int id, Texture? value) => GlobalState.Write(id, PropertyValue.From(value));

    public static void SetGlobalMatrix(int id, in Matrix4 value) => SetGlobalMatrixArray(id, new ReadOnlySpan<Matrix4>(in value));

    public static void SetGlobalVectorArray(int id, ReadOnlySpan<Vector4> value) => ShaderValues.Global.SetArray(id, PropertyKind.Vectors, value);

    public static void SetGlobalMatrixArray(int id, ReadOnlySpan<Matrix4> value) => ShaderValues.Global.SetArray(id, PropertyKind.Matrices, value);

    /// <summary>Binds a buffer, or a range of its bytes, to the storage or uniform block of this name in all shaders.</summary>
    public static void SetGlobalBuffer(int id, GraphicsBuffer? buffer, int byteOffset = 0, int byteCount = 0) =>
        ShaderValues.Global.Set(id, PropertyValue.From(buffer, byteOffset, byteCount));

    public static float GetGlobalFloat(int id) => (float)ShaderValues.Global.Get(id).AsNumber;

    public static Vector4 GetGlobalVector(int id) => ShaderValues.Global.Get(id).AsVector;

    public static Texture? GetGlobalTexture(int id) => ShaderValues.Global.Get(id).Reference as Texture;

    public static void SetKeyword(string keyword, bool on) => KeywordState.Write(keyword, on);

    [ScriptMember] public static void SetGlobalFloat(string name, float value) => SetGlobalFloat(Id(name), value);

    [ScriptMember] public static void SetGlobalVector(string name, Vector4 value) => SetGlobalVector(Id(name), value);

    [ScriptMember] public static void SetGlobalColor(string name, Color value) => SetGlobalColor(Id(name), value);

    [ScriptMember] public static void SetGlobalTexture(string name, Texture? value) => SetGlobalTexture(Id(name), value);

    [ScriptMember] public static void EnableKeyword(string keyword) => KeywordState.Write(keyword, true);

    [ScriptMember] public static void DisableKeyword(string keyword) => KeywordState.Write(keyword, false);

    [ScriptMember] public static bool IsKeywordEnabled(string keyword) => ShaderValues.GlobalKeywords.Has(KeywordSet.Id(keyword));

    /// <summary>The value that the shader file gives a tag, or null.</summary>
    public string? GetTag(string tag) => file.Techniques.Count > 0 ? TagOf(ActiveTechnique, tag) : null;

    /// <summary>The passes of the first allowed technique that has this value for a tag; empty if there is no such technique.</summary>
    internal ShaderPass[] PassesWithTag(string tag, string value)
    {
        foreach (var technique in file.Techniques)
        {
            if (!IsDestroyed && technique.Lod <= maximumLod && TagOf(technique, tag) == value)
                return PassesOf(technique);
        }
        return [];
    }

    private ShaderTechnique ActiveTechnique => file.Techniques.Find(static candidate => candidate.Lod <= maximumLod) ?? file.Techniques[^1];

    private ShaderPass[] ChoosePasses()
    {
        if (file.Techniques.Count == 0)
            return Error.Passes;
        return PassesOf(ActiveTechnique);
    }

    private ShaderPass[] PassesOf(ShaderTechnique technique) =>
        technique.Compiled ??= [.. technique.Passes.Select(pass => pass.Compiled ??= new ShaderPass(this, pass))];

    private string? TagOf(ShaderTechnique technique, string tag) => technique.Tags.GetValueOrDefault(tag) ?? file.Tags.GetValueOrDefault(tag);

    protected override void OnRelease()
    {
        passes = [];
        if (ByName.TryGetValue(Name, out var known) && ReferenceEquals(known, this))
            ByName.Remove(Name);
        foreach (var pass in file.Passes)
            pass.Compiled?.Release();
    }

    private static void SetQualityKeyword(string keyword, bool on)
    {
        SetKeyword(keyword, on);
        ShaderPrecompiler.SetQualityKeyword(keyword, on);
    }
}
