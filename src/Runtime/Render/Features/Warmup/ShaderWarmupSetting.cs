namespace SrpEngine.WebGL;

/// <summary>Lists the shaders to warm up and the groups of their prepared materials.</summary>
public sealed class ShaderWarmupSetting : DataAsset
{
    public List<MaterialGroupItem> materialGroups = [];
    public List<VariantItem> shaderVariants = [];

    /// <summary>Puts one prepared material into a group.</summary>
    [Saved]
    public sealed class MaterialGroupItem
    {
        public ShaderGroup group;

        /// <summary>The material's file name without ".mat".</summary>
        public string name = "";
    }

    /// <summary>One variant of a shader. Only the shader's name is read; the variant collection says what is compiled.</summary>
    [Saved]
    public sealed class VariantItem
    {
        public string shaderName = "";
        public int passType;
        public string keywords = "";
    }
}
