using System.Collections.Concurrent;
using System.Numerics;

namespace Engine;

/// <summary>A program for the graphics device with several passes, made from a shader file.</summary>
[ScriptType("Engine.Shader")]
public sealed class Shader : EngineObject
{
    private static readonly ConcurrentDictionary<string, int> Ids = new();
    private static readonly Dictionary<string, Shader> ByName = [];
    private static int lastId = -1;

    private static int maximumLod = 300;
    private static int lodVersion;

    private readonly ShaderFile file;

    internal Shader(ShaderFile file)
    {
        this.file = file;
        Name = file.Name;
        foreach (var property in file.Properties)
        {
            Defaults.Set(property.Id, property.Default);
            // A texture that nobody scales or moves.
            if (property.IsTexture)
                Defaults.Set(Id(property.Name + "_ST"), PropertyValue.From(new Vector4(1f, 1f, 0f, 0f)));
        }
    }

    /// <summary>The highest technique number that may be used.</summary>
    public static int MaximumLod
    {
        get => maximumLod;
        set
        {
            if (maximumLod == value)
                return;
            maximumLod = value;
            lodVersion++;
        }
    }

    /// <summary>Stands in where a shader is missing or broken: a colour that nobody overlooks.</summary>
    internal static Shader Error { get => field ??= ShaderLibrary.Find("Brennik/Error")!; }

    /// <summary>True if its passes can be drawn.</summary>
    [ScriptMember] public bool IsSupported => file.Errors.Count == 0;

    /// <summary>The queue of materials that don't set one themselves.</summary>
    public int RenderQueue => file.Queue;

    public int PassCount => Passes.Length;

    /// <summary>The passes for the present quality; none once the shader is destroyed, so that nothing is drawn with it.</summary>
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

    /// <summary>The values of properties that nobody has set.</summary>
    internal PropertySheet Defaults { get; } = new();

    internal string CommonCode => file.CommonCode;

    internal string FileName => file.FileName;

    /// <summary>A number that stands for a property's name, the same during the whole run and never negative.</summary>
    public static int Id(string property) => Ids.GetOrAdd(property, static _ => Interlocked.Increment(ref lastId));

    /// <summary>The shader with exactly this name, or none.</summary>
    [ScriptMember]
    public static Shader? Find(string name) =>
        ByName.TryGetValue(name, out var shader) && shader != null ? shader : ShaderLibrary.Find(name);

    /// <summary>Makes a shader from the text of a shader file and lets it be found by name. What is wrong with it is logged.</summary>
    public static Shader Create(string text, string fileName)
    {
        var file = ShaderParser.Parse(text, fileName);
        foreach (var error in file.Errors)
            Log.Error(error);
        var shader = new Shader(file);
        ByName[shader.Name] = shader;
        return shader;
    }

    public bool HasProperty(int id) => file.Properties.Exists(property => property.Id == id);

    /// <summary>The place of the pass with this name among the shader's passes, or −1.</summary>
    public int FindPass(string name) => Array.FindIndex(Passes, pass => pass.Name == name);

    public static void SetGlobalFloat(int id, float value) => ShaderValues.Global.Set(id, PropertyValue.From(value));

    public static void SetGlobalInt(int id, int value) => ShaderValues.Global.Set(id, PropertyValue.From(value));

    public static void SetGlobalVector(int id, Vector4 value) => ShaderValues.Global.Set(id, PropertyValue.From(value));

    /// <summary>Sets a written colour, which shaders get as light.</summary>
    public static void SetGlobalColor(int id, Color value) => SetGlobalVector(id, value.ToLinear().ToVector());

    public static void SetGlobalTexture(int id, Texture? value) => ShaderValues.Global.Set(id, PropertyValue.From(value));

    public static void SetGlobalMatrix(int id, in Matrix4 value) => SetGlobalMatrixArray(id, new ReadOnlySpan<Matrix4>(in value));

    public static void SetGlobalFloatArray(int id, ReadOnlySpan<float> value) => ShaderValues.Global.SetArray(id, PropertyKind.Floats, value);

    public static void SetGlobalVectorArray(int id, ReadOnlySpan<Vector4> value) => ShaderValues.Global.SetArray(id, PropertyKind.Vectors, value);

    public static void SetGlobalMatrixArray(int id, ReadOnlySpan<Matrix4> value) => ShaderValues.Global.SetArray(id, PropertyKind.Matrices, value);

    [ScriptMember] public static void SetGlobalFloat(string name, float value) => SetGlobalFloat(Id(name), value);

    [ScriptMember] public static void SetGlobalVector(string name, Vector4 value) => SetGlobalVector(Id(name), value);

    [ScriptMember] public static void SetGlobalColor(string name, Color value) => SetGlobalColor(Id(name), value);

    [ScriptMember] public static void SetGlobalTexture(string name, Texture? value) => SetGlobalTexture(Id(name), value);

    [ScriptMember] public static void EnableKeyword(string keyword) => ShaderValues.GlobalKeywords.Set(KeywordSet.Id(keyword), true);

    [ScriptMember] public static void DisableKeyword(string keyword) => ShaderValues.GlobalKeywords.Set(KeywordSet.Id(keyword), false);

    [ScriptMember] public static bool IsKeywordEnabled(string keyword) => ShaderValues.GlobalKeywords.Has(KeywordSet.Id(keyword));

    private ShaderPass[] ChoosePasses()
    {
        if (file.Techniques.Count == 0)
            return Error.Passes;
        var technique = file.Techniques.Find(static candidate => candidate.Lod <= maximumLod) ?? file.Techniques[^1];
        return [.. technique.Passes.Select(pass => pass.Compiled ??= new ShaderPass(this, pass))];
    }

    protected override void OnRelease()
    {
        passes = [];
        if (ByName.TryGetValue(Name, out var known) && ReferenceEquals(known, this))
            ByName.Remove(Name);
        foreach (var pass in file.Techniques.SelectMany(technique => technique.Passes))
            pass.Compiled?.Release();
    }
}
