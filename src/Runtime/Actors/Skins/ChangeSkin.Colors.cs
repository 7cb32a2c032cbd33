using System.Globalization;
using Brennik;

// Recolouring of parts.
public sealed partial class ChangeSkin
{
    private const int HexColorLength = 8;

    [ScriptMember] public void ChangeBodyColorByTex(Texture? image) => ChangeTexture(SkinType.Body, image);

    [ScriptMember] public void ChangeHairColorByTex(Texture? image) => ChangeTexture(SkinType.Hair, image);

    [ScriptMember] public void ChangeFaceColorByTex(Texture? image) => ChangeTexture(SkinType.Face, image);

    [ScriptMember] public void ChangeBodyMat(Material? mat) => ChangeMaterial(SkinType.Body, mat);

    [ScriptMember] public void ChangeHairMat(Material? mat) => ChangeMaterial(SkinType.Hair, mat);

    [ScriptMember] public void ChangeFaceMat(Material? mat) => ChangeMaterial(SkinType.Face, mat);

    /// <summary>Sets the two dye colours, written as for <see cref="HexToColor"/>, on those materials of a part that can be dyed.</summary>
    [ScriptMember]
    public void ChangePartColor(SkinType part_type, string? byeStr, string? secondaryStr)
    {
        foreach (var material in MaterialMgr.Instance.GetInstances(SkinOf(part_type)))
        {
            if (material == null || !material.IsKeywordEnabled("ENABLE_DYE"))
                continue;
            var (primary, secondary) = (HexToColor(byeStr), HexToColor(secondaryStr));
            material.SetColor("_DyeMaskColor", primary);
            material.SetColor("_SecondaryDyeMaskColor", secondary);
        }
    }

    /// <summary>Parses RRGGBBAA. Missing digits count as F; an empty string is black.</summary>
    /// <exception cref="FormatException">A pair of digits isn't hexadecimal.</exception>
    [ScriptMember]
    public Color HexToColor(string? hex)
    {
        if (string.IsNullOrEmpty(hex))
            return Color.Black;
        var digits = hex.PadRight(HexColorLength, 'F');
        return new Color(Channel(0), Channel(1), Channel(2), Channel(3));

        float Channel(int index) => byte.Parse(digits.AsSpan(index * 2, 2), NumberStyles.HexNumber, CultureInfo.InvariantCulture) / 255f;
    }

    private void ChangeTexture(SkinType type, Texture? image)
    {
        if (image == null)
            return;
        foreach (var material in MaterialMgr.Instance.GetInstances(SkinOf(type)))
            material.OrNull()?.MainTexture = image;
    }

    private void ChangeMaterial(SkinType type, Material? material)
    {
        var skin = SkinOf(type);
        if (skin != null && material != null)
            skin.Material = material;
    }
}
