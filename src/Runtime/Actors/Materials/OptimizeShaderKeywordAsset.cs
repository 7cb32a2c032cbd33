/// <summary>Names the bits of the post-effect mask of role and effect materials, and switches them on one material.</summary>
[ScriptType(HasNew = true)]
public sealed class OptimizeShaderKeywordAsset : DataAsset
{
    /// <summary>The shader keyword that gates all post effects.</summary>
    public const string PostEffectKeyword = "ENABLE_POST_EFFECT";

    public Keyword[] keywords = [];

    private static readonly PerGame<OptimizeShaderKeywordAsset?> loaded = new();

    private readonly Dictionary<string, int> key2IndexMap = [];
    private readonly Dictionary<int, string> index2Keymap = [];

    /// <summary>The loaded asset. Without one, switching by name does nothing.</summary>
    [ScriptMember]
    public static OptimizeShaderKeywordAsset? Instance
    {
        get => loaded.Value;
        set => loaded.Value = value;
    }

    /// <summary>Raised when a post effect of a material was switched on or off, with its mask.</summary>
    internal static event Action<Material, int, bool>? Switched;

    /// <param name="isSingle">Replaces the material's mask instead of adding to it.</param>
    [ScriptMember]
    public static void EnableKeyword(Material? material, int mask, bool isSingle)
    {
        if (material == null)
            return;
        SwitchOn(material, mask, isSingle);
        Events.CallEach(Switched, (material, mask), static (listener, effect) => listener(effect.material, effect.mask, true));
    }

    [ScriptMember]
    public static void EnableKeyword(Material? material, string key, bool isSingle)
    {
        if (Instance == null)
            return;
        if (Instance.key2IndexMap.TryGetValue(key, out var mask))
            EnableKeyword(material, mask, isSingle);
        else
            Log.Error($"EnableKeyword Fail! Not Exist Key:{key}");
    }

    /// <summary>Switches the post-effect stage off unless the material has bits outside the mask. Its mask stays as it is.</summary>
    [ScriptMember]
    public static void DisableKeyword(Material? material, int mask)
    {
        if (material == null || !material.HasProperty(ShaderProperty.PostEffectType))
            return;
        if ((material.GetInt(ShaderProperty.PostEffectType) & ~mask) <= 0)
            material.DisableKeyword(PostEffectKeyword);
        Events.CallEach(Switched, (material, mask), static (listener, effect) => listener(effect.material, effect.mask, false));
    }

    /// <summary>Switches a post effect on for a feature, and so without telling anybody.</summary>
    internal static void SwitchOn(Material material, int mask, bool isSingle)
    {
        material.EnableKeyword(PostEffectKeyword);
        if (material.HasProperty(ShaderProperty.PostEffectType))
            material.SetInt(ShaderProperty.PostEffectType, isSingle ? mask : mask | material.GetInt(ShaderProperty.PostEffectType));
    }

    [ScriptMember]
    public static void DisableKeyword(Material? material, string key)
    {
        if (Instance == null)
            return;
        if (Instance.key2IndexMap.TryGetValue(key, out var mask))
            DisableKeyword(material, mask);
        else
            Log.Error($"DisableKeyword Fail! Not Exist Key:{key}");
    }

    [ScriptMember]
    public string GetKeyword(int mask) => index2Keymap.GetValueOrDefault(mask, "");

    [ScriptMember]
    public int GetKeywordMask(string key) => key2IndexMap.GetValueOrDefault(key);

    protected override void OnEnable()
    {
        Instance = this;
        key2IndexMap.Clear();
        index2Keymap.Clear();
        foreach (var keyword in keywords)
        {
            if (keyword.key is null || !key2IndexMap.TryAdd(keyword.key, keyword.mask) || !index2Keymap.TryAdd(keyword.mask, keyword.key))
                Log.Error($"The post effect '{keyword.key}' with the mask {keyword.mask} needs a name and a mask of its own.", this);
        }
    }

    protected override void OnDisable()
    {
        if (ReferenceEquals(Instance, this))
            Instance = null;
    }

    /// <summary>One bit of the mask and its name.</summary>
    [Saved]
    public struct Keyword
    {
        public int mask;
        public string key;
    }
}
