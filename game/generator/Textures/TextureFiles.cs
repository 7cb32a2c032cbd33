/*
 * Paints the textures one after another and writes them into one folder. Surfaces that need relief
 * go through the local Save, which writes a colour map and a normal map from one painting; the
 * rest write only the map they need. The pond's mirror image comes last because it is traced from
 * textures already in the folder.
 */
namespace Generator;

/// <summary>All textures of the game, each painted and written to its file.</summary>
public static class TextureFiles
{
    public static void Write(string folder)
    {
        Save("paving", Masonry.Paving());
        Save("roof-tiles", Masonry.RoofTiles());
        Save("pebbles", Masonry.Pebbles());
        Save("bark", Nature.Bark());
        Save("moss", Nature.Moss());
        Save("granite", Nature.Granite());
        Save("wood", Joinery.Wood());
        Save("plaster", Joinery.Plaster());
        GroundCover.Meadow().SaveColor(Path.Combine(folder, "meadow.jpg"));
        GroundCover.Path().SaveColor(Path.Combine(folder, "trail.jpg"));
        Nature.Water().SaveNormals(Path.Combine(folder, "water-normal.jpg"));
        Nature.Clouds().SaveColor(Path.Combine(folder, "clouds.jpg"));
        Joinery.LanternPaper().SaveColor(Path.Combine(folder, "lantern-paper.jpg"));
        ImageFiles.Save(Path.Combine(folder, "ornament.jpg"), Ornament.Bands());
        ImageFiles.Save(Path.Combine(folder, "plaque.jpg"), Ornament.Plaque("燈庭"));
        ImageFiles.Save(Path.Combine(folder, "foliage.png"), Foliage.Paint());
        ImageFiles.Save(Path.Combine(folder, "fir.png"), Foliage.PaintFir());
        ImageFiles.Save(Path.Combine(folder, "flare.png"), 2 * FlareSprites.Size, FlareSprites.Size, FlareSprites.Paint);

        // Has to stay last: it opens textures by the name of their finish, so renaming a file
        // above can break it.
        PondMirror.Save(folder);

        void Save(string name, Surface surface)
        {
            surface.SaveColor(Path.Combine(folder, name + ".jpg"));
            // Uses the same heights that Weather has read, so shading and relief agree.
            surface.SaveNormals(Path.Combine(folder, name + "-normal.jpg"));
        }
    }
}
