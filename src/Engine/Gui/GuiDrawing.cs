/*
 * Collects quads in one vertex sheet while they share a texture and closes it into a mesh when the
 * texture changes, so the order of drawing is kept: textures A, A, B, A give three pieces. AddRect
 * and AddText apply Gui.Matrix at once, so later changes to it don't move what was added. Draw
 * closes the last piece, issues one call for each and resets the counts. Meshes and text
 * generators stay in their lists and are reused by position.
 */
using System.Numerics;

namespace Engine;

/// <summary>Gathers what a GUI pass draws and draws it in as few pieces as its order allows.</summary>
internal static class GuiDrawing
{
    private static readonly int TextureId = Shader.Id("_MainTex");
    private static readonly int GlyphsId = Shader.Id("_UiGlyphs");

    private static readonly VertexStreams Sheet = new();
    private static readonly List<Piece> Pieces = [];

    // One for each text of a pass: most texts are the same in the next frame and needn't be laid out again.
    private static readonly List<TextGenerator> Generators = [];

    /// <summary>
    /// How many entries of the lists are in use since the last Draw; the lists themselves don't
    /// shrink.
    /// </summary>
    private static int pieceCount;
    private static int textCount;
    /// <summary>
    /// The texture of the quads now in the sheet; null when no piece is open.
    /// </summary>
    private static Texture? texture;

    private static Material Material =>
        field != null ? field : field = new Material(Shader.Find("Brennik/Gui")) { Name = "GUI", HideFlags = HideFlags.DontUnload };

    private sealed class Piece
    {
        public readonly Mesh Mesh = new() { Name = "GUI", HideFlags = HideFlags.DontUnload };
        public readonly PropertyBlock Values = new();
    }

    public static void AddRect(Rect place, Texture picture, Color color)
    {
        Use(picture);
        // The texture coordinates run from (0, 1) at the upper left to (1, 0) at the lower right,
        // since y grows downwards here but upwards in the texture.
        AddQuad(Gui.Matrix, place.Min, place.Max, Vector2.UnitY, Vector2.UnitX, Color32.From(color));
    }

    public static void AddText(Rect place, string text, GuiStyle style, Color color)
    {
        // Returns before taking a generator or a texture, so a skipped text neither uses up a
        // generator nor splits a piece.
        if (string.IsNullOrEmpty(text) || color.A <= 0f)
            return;
        if (textCount == Generators.Count)
            Generators.Add(new TextGenerator());
        // Taken in order of calls, so in an unchanged GUI each text meets the generator that laid
        // it out before.
        var generator = Generators[textCount++];
        var matrix = Gui.Matrix;
        // The length of the matrix's x axis, which stays right under rotation; the lower limit
        // prevents a division by zero below.
        var scale = MathF.Max(MathF.Sqrt(matrix.M00 * matrix.M00 + matrix.M10 * matrix.M10), 0.01f);
        var font = style.Font != null ? style.Font : Font.BuiltIn;
        generator.Populate(text, new TextSettings
        {
            Font = font,
            FontSize = style.FontSize,
            Style = style.FontStyle,
            ScaleFactor = scale,
            Color = color,
            Alignment = style.Alignment,
            Pivot = Vector2.UnitY,
            Extents = Vector2.Max(place.Size, Vector2.Zero),
            HorizontalOverflow = style.WordWrap ? HorizontalOverflow.Wrap : HorizontalOverflow.Overflow,
            VerticalOverflow = VerticalOverflow.Overflow,
            RichText = style.RichText,
            QuadPerCharacter = false,
        });
        Use(font.Texture);

        // The glyphs were drawn for this scale: they are placed in pixels, from a corner that lies between pixels.
        var corner = matrix.TransformPoint(new Vector3(place.Min, 0f));
        // Unless the text is turned, whole pixels keep its glyphs sharp.
        if (matrix.M10 == 0f)
            corner = new Vector3(MathF.Round(corner.X), MathF.Round(corner.Y), 0f);
        // The quads already include the scale, so it is taken out here: at scale 2, M00 goes from
        // 2 to 1. The corner needed the full matrix and is computed before.
        matrix.M00 /= scale; matrix.M10 /= scale;
        matrix.M01 /= scale; matrix.M11 /= scale;
        (matrix.M03, matrix.M13) = (corner.X, corner.Y);
        foreach (ref readonly var quad in generator.Quads)
        {
            if (quad.Width <= 0f)
                continue;
            // Quads have y upwards from the upper left corner: Top = -4 and Height = 10 span 4 to
            // 14 downwards.
            AddQuad(matrix,
                new Vector2(quad.Left, -quad.Top), new Vector2(quad.Left + quad.Width, quad.Height - quad.Top),
                new Vector2(quad.UvMin.X, quad.UvMax.Y), new Vector2(quad.UvMax.X, quad.UvMin.Y), quad.Color);
        }
    }

    /// <summary>Draws what was added since the last time over a target.</summary>
    public static void Draw(RenderTexture target)
    {
        EndPiece();
        // Reset even when there is nothing to draw, so that the next texts start at the first
        // generator again.
        textCount = 0;
        if (pieceCount == 0)
            return;
        Targets.SetCamera(target, new Rect(0, 0, target.Width, target.Height));
        Targets.Bind(TargetId.Camera, default);
        // Puts y = 0 at the top and spans the screen's size, so a target of another size shows the
        // same picture scaled.
        ViewBlock.Set(Matrix4.Identity, Matrix4.Orthographic(0f, Screen.Width, Screen.Height, 0f, -1f, 1f));
        // The vertices are already transformed, so one identity record serves all pieces.
        var record = InstanceBuffer.Append(Matrix4.Identity);
        var material = Material.State;
        for (var i = 0; i < pieceCount; i++)
            DrawCalls.Draw(Pieces[i].Mesh, 0, material, material.Shader.Passes[0], Pieces[i].Values.Values, record, 1);
        pieceCount = 0;
    }

    private static void Use(Texture next)
    {
        if (ReferenceEquals(texture, next))
            return;
        // Must precede the assignment, because the piece records the texture of the quads before
        // it.
        EndPiece();
        texture = next;
    }

    private static void EndPiece()
    {
        if (Sheet.VertexCount > 0)
        {
            if (pieceCount == Pieces.Count)
                Pieces.Add(new Piece());
            var piece = Pieces[pieceCount++];
            Sheet.WriteTo(piece.Mesh);
            piece.Values.SetTexture(TextureId, texture);
            // Set for each piece, as all share one material: 1 marks a texture that has only
            // alpha.
            piece.Values.SetFloat(GlyphsId, texture is Texture2D { Format: TextureFormat.Alpha8 } ? 1f : 0f);
            Sheet.Clear();
        }
        texture = null;
    }

    private static void AddQuad(in Matrix4 matrix, Vector2 min, Vector2 max, Vector2 uvMin, Vector2 uvMax, Color32 color)
    {
        Sheet.Reserve(4, 6);
        var first = Sheet.VertexCount;
        Add(matrix, min, uvMin, color);
        Add(matrix, new Vector2(max.X, min.Y), new Vector2(uvMax.X, uvMin.Y), color);
        Add(matrix, max, uvMax, color);
        Add(matrix, new Vector2(min.X, max.Y), new Vector2(uvMin.X, uvMax.Y), color);
        // The two triangles share the diagonal from min to max and run the same way round.
        Sheet.AddTriangle(first, first + 1, first + 2);
        Sheet.AddTriangle(first + 2, first + 3, first);
    }

    private static void Add(in Matrix4 matrix, Vector2 place, Vector2 uv, Color32 color) =>
        Sheet.Add(UiVertex.Simple with { Uv0 = new Vector4(uv, 0f, 0f) }, matrix.TransformPoint(new Vector3(place, 0f)), -Vector3.UnitZ, color);
}
