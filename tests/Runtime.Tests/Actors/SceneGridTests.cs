using System.Numerics;

namespace Runtime.Tests;

public sealed class SceneGridTests : ActorWorldTest
{
    private readonly TestGrid grid;

    public SceneGridTests() => grid = new GameObject("grid").AddComponent<TestGrid>();

    [Fact]
    public void Segments_hold_at_most_64_cells_a_side_and_face_up()
    {
        grid.Initialize();
        grid.Resize(100, 70);
        grid.FillGridColor(_ => Color.White);
        grid.SetCellColor(65, 66, new Color32(9, 0, 0, 255));
        grid.GetCell(65, 66)!.HeightRB = 2f;
        grid.UpdateCellHeight(65, 66);

        var root = grid.GetGridRoot()!.Transform;
        var mesh = root.Find("GridCell: 1-1")!.GetComponent<MeshFilter>()!.SharedMesh!;
        const int first = (1 * 6 + 2) * 4;
        Assert.Equal((8, 36 * 6 * 4), (root.ChildCount, mesh.VertexCount));
        Assert.Equal((255, 9, 9, 255), (mesh.Colors[first - 1].R, mesh.Colors[first].R, mesh.Colors[first + 3].R, mesh.Colors[first + 4].R));
        Assert.Equal(new Vector3(33f, 2f, 33.5f), mesh.Vertices[first + 2]);
        Assert.True(Physics.Raycast(new Vector3(1.2f, 5f, 1.1f), -Vector3.UnitY, out _));
    }

    [Fact]
    public void Growing_keeps_cells_and_children_in_place_and_corners_fit_the_ground()
    {
        grid.baseHeight = -3f;
        grid.Transform.Position = new Vector3(0f, 1f, 0f);
        grid.Resize(4, 4);
        var cell = grid.GetCell(1, 3);
        var child = Block(GameLayers.Walkable, -9f, 9f, 8f).Transform;
        child.SetParent(grid.Transform);
        Block(GameLayers.Walkable, -9f, 0.7f, 5f);

        grid.Resize(2, -1, 0, 0);
        grid.FitToGround();
        Assert.Equal((6, 3), (grid.Row, grid.Column));
        Assert.Same(cell, grid.GetCell(3, 2));
        AssertAt(new Vector3(0f, 7.75f, 0f), child);
        Assert.Equal(new Vector3(0.5f, 5f, 1.5f), grid.Transform.PointToWorld(grid.GetCellPositionLT(3, 2)));
        Assert.Equal(-4f, cell!.HeightRT);
    }

    [Fact]
    public void The_server_knows_each_ground_type_by_one_character() => Assert.Equal(
        "0123456789A1",
        string.Concat(Enumerable.Range(0, 12).Select(static type => new SceneCell { Ground = (GroundType)type }.ServerGround)));

    [Fact]
    public void Cells_are_drawn_in_their_colours()
    {
        var camera = new GameObject("camera").AddComponent<Camera>();
        camera.Transform.SetPositionAndRotation(new Vector3(8.25f, 3f, 8.25f), Rotations.Euler(90f, 0f, 0f));
        grid.Initialize();
        grid.FillGridColor(_ => new Color(1f, 0f, 0f, 1f));
        Frame.Run();
        var image = Display.Screen.Read();
        var middle = (image.Height / 2 * image.Width + image.Width / 2) * 4;
        Assert.True(image.Rgba[middle] > image.Rgba[middle + 1] + 60);
    }

    private sealed class TestGrid : AbstractSceneGrid
    {
        protected override AbstractSceneCell[]? Cells { get; set; }

        protected override AbstractSceneCell CreateCell() => new SceneCell();
    }
}
