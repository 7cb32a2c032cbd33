using System.Text;
using Brennik;

namespace Packer;

/// <summary>Bakes a ".groundgrid" file into a text asset in the <see cref="GroundGridFormat"/>. Each cell gets the ground type at its centre.</summary>
public sealed class GroundGridImporter : BakeImporter
{
    private const int MaxCellsPerSide = 4096;

    public override IReadOnlyList<string> Kinds { get; } = ["text"];

    public override IReadOnlyList<ImportedObject> Import(SourceFile file, BundleInputs inputs)
    {
        var grid = BakeSettings.Load<GridSettings>(file);
        if (grid is not { Width: > 0 and <= MaxCellsPerSide, Height: > 0 and <= MaxCellsPerSide, CellSize: > 0f })
            throw new PackException($"{file.FullPath}: a grid has 1 to {MaxCellsPerSide} cells along each side, and cells larger than 0");
        var plan = Plan(file, grid, inputs);
        var cells = new byte[grid.Width * grid.Height];
        for (var i = 0; i < cells.Length; i++)
            cells[i] = (byte)plan.GroundTypeAt(grid.OriginX + (i % grid.Width + 0.5) * grid.CellSize, grid.OriginZ + (i / grid.Width + 0.5) * grid.CellSize);
        return [new ImportedObject("text", file.Title, Encoding.ASCII.GetBytes(GroundGridFormat.Encode(cells)), [])];
    }

    private sealed class GridSettings : BakeSettings
    {
        public float OriginX { get; init; }

        public float OriginZ { get; init; }

        public float CellSize { get; init; } = 1f;

        public required int Width { get; init; }

        public required int Height { get; init; }
    }
}
