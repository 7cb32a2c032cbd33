/*
 * Packs the splats' textures into up to three arrays, describes each splat in a vector table, and
 * binds both to a material. ApplyForRendering drives it: if isDirty is set, Rebuild drops the old
 * arrays and table and packs new arrays, after which GetSplatInfos fills the table from the same
 * list and caches it. The normal and mask arrays skip splats without such a map, so their slices
 * are found by counting. Rebuild and GetSplatInfos must therefore test and walk the list in the
 * same way.
 */
using System.Numerics;

namespace SrpEngine.Terrain;

/// <summary>A terrain's ground materials, packed into three texture arrays and a table for its shader.</summary>
[Saved]
public sealed class TerrainSplats
{
    /// <summary>
    /// Must equal the number of entries that GetSplatInfos writes for a splat; splat 2, for
    /// example, starts at vector 6.
    /// </summary>
    private const int VectorsPerSplat = 3;

    /// <summary>A splat's index is its slice in the albedo array.</summary>
    public List<TerrainSplatItem> splatItemList = [];

    /// <summary>
    /// Null until GetSplatInfos fills it; OnDestory clears it, so that a rebuild also renews the
    /// table.
    /// </summary>
    private Vector4[]? splatInfoArray;
    private Texture2DArray? splatTexture2DArray;
    private Texture2DArray? normalMap2DArray;
    private Texture2DArray? maskMap2DArray;
    private bool isDirty = true;

    /// <summary>
    /// Only sets the flag: the old arrays and table stay in use until the next ApplyForRendering,
    /// so many edits in a row cost one rebuild.
    /// </summary>
    public void SetDirty() => isDirty = true;

    /// <summary>Binds the arrays and the table, after rebuilding them if they are dirty.</summary>
    public void ApplyForRendering(Material material)
    {
        if (isDirty)
            Rebuild();
        material.SetTexture(TerrainShaderID.SplatTexture2DArray, splatTexture2DArray);
        material.SetTexture(TerrainShaderID.NormalMap2DArray, normalMap2DArray);
        material.SetTexture(TerrainShaderID.MaskMap2DArray, maskMap2DArray);
        material.SetVectorArray(TerrainShaderID.TerrainSplatInfoArray, GetSplatInfos());
        // Pack returns null if no splat has such a map, and the keyword then goes off together
        // with the array.
        material.SetKeyword(TerrainKeyword.SplatNormalMaps, normalMap2DArray != null);
        material.SetKeyword(TerrainKeyword.SplatMaskMaps, maskMap2DArray != null);
    }

    /// <summary>
    /// Also the first step of Rebuild. It leaves the object dirty, so a later ApplyForRendering
    /// packs everything again.
    /// </summary>
    public void OnDestory()
    {
        isDirty = true;
        splatInfoArray = null;
        TerrainUtility.Destroy(ref splatTexture2DArray);
        TerrainUtility.Destroy(ref normalMap2DArray);
        TerrainUtility.Destroy(ref maskMap2DArray);
    }

    /// <summary>For each splat: the slices of its maps and whether it has them, its four scalars, and its scale and offset.</summary>
    internal Vector4[] GetSplatInfos()
    {
        if (splatInfoArray is not null)
            return splatInfoArray;
        // The length doesn't depend on the number of splats; entries past the last splat stay
        // zero.
        splatInfoArray = new Vector4[TerrainCore.MaxSplatCount * VectorsPerSplat];
        var (normalMapIndex, maskMapIndex) = (0, 0);
        for (var i = 0; i < Math.Min(splatItemList.Count, TerrainCore.MaxSplatCount); i++)
        {
            var splat = splatItemList[i];
            var (hasNormalMap, hasMaskMap) = (splat.normalMap != null, splat.maskMap != null);
            var entries = splatInfoArray.AsSpan(i * VectorsPerSplat);
            // The index advances only for splats that have the map. If splats 0 and 2 have normal
            // maps and splat 1 has none, splat 2 gets slice 1, which is where Pack put its map. Z
            // and W stay 0 without a map, which tells a missing map from slice 0.
            if (hasNormalMap)
                (entries[0].X, entries[0].Z) = (normalMapIndex++, 1f);
            if (hasMaskMap)
                (entries[0].Y, entries[0].W) = (maskMapIndex++, 1f);
            entries[1] = new Vector4(hasNormalMap ? splat.normalScale : 0f, splat.height, splat.metallic, splat.roughness);
            entries[2] = splat.splatUV;
        }
        return splatInfoArray;
    }

    private static Texture2DArray? Pack(string name, List<Texture2D?> textures, int depth, bool linear)
    {
        // The first texture present sets the size, format and mip count of the whole array.
        var first = textures.Find(static texture => texture != null);
        if (first == null)
            return null;
        var array = TerrainUtility.CreateTexture2DArray(first.Width, first.Height, depth, first.Format, first.MipCount, linear);
        array.Name = name;
        array.WrapMode = TextureWrapMode.Repeat;
        array.FilterMode = FilterMode.Bilinear;
        for (var slice = 0; slice < textures.Count; slice++)
        {
            var texture = textures[slice];
            if (texture != null && !TerrainUtility.Fits(texture, array))
                Log.Error($"The terrain's texture '{texture.Name}' is resampled: it differs from '{first.Name}' in size, format or mip levels.");
            // A gap is filled with grey rather than skipped, because an albedo slice has to keep
            // its splat's index.
            TerrainUtility.CopyTexture2DArray(texture.OrNull() ?? Texture2D.Gray, array, slice);
        }
        return array;
    }

    private void Rebuild()
    {
        // This has to come before the flag is cleared, since OnDestory sets it again.
        OnDestory();
        isDirty = false;
        var count = splatItemList.Count;
        if (count > TerrainCore.MaxSplatCount)
            Log.Error($"The terrain has {count} splats; only the first {TerrainCore.MaxSplatCount} can be drawn.");
        if (splatItemList.FindIndex(static splat => splat.splatTexture == null) is >= 0 and var bare)
            Log.Error($"The terrain's splat {bare} has no texture and is drawn grey.");

        // Normals and masks are data: decoding them as sRGB would skew them.
        var normalMaps = splatItemList.Select(static splat => splat.normalMap).Where(static map => map != null).ToList();
        var maskMaps = splatItemList.Select(static splat => splat.maskMap).Where(static map => map != null).ToList();
        splatTexture2DArray = Pack("SplatTexture2DArray", splatItemList.ConvertAll(static splat => splat.splatTexture), count, linear: false);
        normalMap2DArray = Pack("NormalMap2DArray", normalMaps, normalMaps.Count, linear: true);
        maskMap2DArray = Pack("MaskMap2DArray", maskMaps, count, linear: true);
    }
}
