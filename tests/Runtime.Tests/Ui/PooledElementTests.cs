using System.Numerics;

namespace Runtime.Tests.Ui;

/// <summary>UI elements in their second use.</summary>
public sealed class PooledElementTests : UiRuntimeTest
{
    private readonly GameObjectPool pool = GameObjectPool.Instance;

    private static GameObject NewPrefab(Vector2 anchorMin, Vector2 anchorMax)
    {
        var prefab = GameObject.CreateInert("element");
        var rect = prefab.AddComponent<RectTransform>();
        (rect.AnchorMin, rect.AnchorMax, rect.Pivot) = (anchorMin, anchorMax, Vector2.UnitX);
        (rect.AnchoredPosition, rect.SizeDelta) = (new Vector2(-20f, 10f), new Vector2(50f, 30f));
        return prefab;
    }

    [Theory]
    [InlineData(1f, 1f)]
    [InlineData(0f, 1f)]
    [InlineData(0f, 0.5f)]
    public void An_element_stands_where_a_new_one_would_whatever_place_it_had_before(float anchorMin, float anchorMax)
    {
        var prefab = NewPrefab(new Vector2(anchorMin, 0f), new Vector2(anchorMax, 0f));
        var window = Ui.Add<RectTransform>(10, 10, 180, 120);
        var row = Ui.Add<HorizontalLayoutGroup>(0, 0, 200, 100);
        row.ControlChildWidth = row.ControlChildHeight = true;
        var scroll = Attach<ScrollRect>(Ui.Add<Image>(0, 0, 200, 200));
        scroll.Content = Ui.Add<RectTransform>(0, 0, 1, 1, scroll);
        var list = Attach<GridView>(scroll);
        (list.cellSize, list.CellCountDel, list.RecycleCellDel) = (new Vector2(40f), static () => 1, static (_, _) => { });
        foreach (var place in (Component[])[Ui.Add<RectTransform>(0, 0, 100, 50), row, Ui.Add<VerticalLayoutGroup>(0, 0, 70, 100), Ui.Add<RadialLayoutGroup>(0, 0, 100, 100), list])
        {
            var used = pool.Spawn(prefab, place.Transform)!;
            if (place == list)
            {
                list.GetCellDel = _ => used;
                list.Reload();
            }
            Frame.Run();
            used.Transform.LocalPosition += Vector3.One;
            used.Transform.LocalScale = new Vector3(2f);
            pool.Free(used);
            foreach (var isMovedLater in (bool[])[false, true])
            {
                var again = pool.Spawn(prefab, isMovedLater ? null : window)!;
                again.Transform.SetParent(window, keepWorldTransform: false);
                var fresh = EngineObject.Instantiate(prefab, window);
                Assert.Same(used, again);
                Assert.Equal((place, Corners(fresh)), (place, Corners(again)));
                EngineObject.DestroyNow(fresh);
                pool.Free(again);
            }
        }
    }

    [Theory]
    [InlineData(false, 77f)]
    [InlineData(true, 50f)]
    public void What_a_script_has_set_on_an_element_lasts_apart_from_its_place(bool isWidthPlaced, float width)
    {
        var prefab = NewPrefab(Vector2.Zero, Vector2.Zero);
        var row = Ui.Add<HorizontalLayoutGroup>(0, 0, 200, 100);
        row.ControlChildWidth = isWidthPlaced;
        var rect = (RectTransform)pool.Spawn(prefab, row.Transform)!.Transform;
        rect.SizeDelta = new Vector2(77f, 33f);
        Frame.Run();
        pool.Free(rect.GameObject);
        Assert.Same(rect, pool.Spawn(prefab, Ui.Root.Transform)!.Transform);
        Assert.Equal((new Vector2(width, 33f), new Vector2(-20f, 10f)), (rect.SizeDelta, rect.AnchoredPosition));
    }

    private static (Vector3 Min, Vector3 Max) Corners(GameObject element)
    {
        var corners = new Vector3[4];
        ((RectTransform)element.Transform).GetWorldCorners(corners);
        return (corners[0], corners[2]);
    }
}
