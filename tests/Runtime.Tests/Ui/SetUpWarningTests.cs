using System.Numerics;

namespace Runtime.Tests.Ui;

/// <summary>What would show or play nothing without any error says once what it lacks.</summary>
public sealed class SetUpWarningTests() : UiRuntimeTest(withScripts: true)
{
    [Fact]
    public void A_list_whose_cells_have_no_size_names_the_field()
    {
        WarnsUntilSized<GridView>(static list => list.cellSize = new Vector2(20));
        WarnsUntilSized<PageView>(static list => list.pageSize = new Vector2(20));
        WarnsUntilSized<LinearView>(static list => list.GetCellSizeDel = static _ => new Vector2(20, 0));
    }

    [Theory]
    [InlineData("UI3D", 1000f, "'eye' doesn't draw its layer, 'Default'")]
    [InlineData("Default", 50f, "'eye' sees from 0.3 to 50, and its planeDistance is 100")]
    public void A_canvas_that_its_camera_leaves_out_names_the_reason(string layer, float far, string reason)
    {
        var camera = new GameObject("eye").AddComponent<Camera>();
        (camera.CullingMask, camera.Far) = (1u << Layers.IndexOf(layer), far);
        var canvas = new GameObject("window").AddComponent<Canvas>();
        (canvas.Mode, canvas.WorldCamera) = (CanvasMode.Camera, camera);
        RunFrames(2);
        Assert.Contains(reason, Assert.Single(TakeWarnings()));
    }

    [Fact]
    public void A_model_on_a_canvas_whose_camera_doesnt_draw_models_names_the_layer()
    {
        Ui.Add<UI3DModel>(0, 0, 10, 10);
        RunFrames(2);
        Assert.Contains("'UI3D'", Assert.Single(TakeWarnings()));

        var camera = new GameObject("eye").AddComponent<Camera>();
        (Ui.Root.Mode, Ui.Root.WorldCamera) = (CanvasMode.Camera, camera);
        Ui.Add<UIEffect>(0, 0, 10, 10);
        RunFrames(2);
        Assert.Empty(TakeWarnings());
        camera.CullingMask = ~(1u << GameLayers.UIEffect1);
        Ui.Add<UIEffect>(0, 0, 10, 10);
        RunFrames(2);
        Assert.Contains("'UIEffect1'", Assert.Single(TakeWarnings()));
    }

    [Fact]
    public void A_click_sound_without_a_script_that_plays_it_names_the_function()
    {
        Ui.Add<Image>(0, 0, 50, 50).GameObject.AddComponent<ClickSound>().audioAsset = new AssetID("sounds", "click");
        Frame.Run();
        UiScreen.Click(10, 10);
        UiScreen.Click(10, 10);
        Assert.Contains("PlayAudio", Assert.Single(TakeWarnings()));
    }

    private void WarnsUntilSized<T>(Action<T> setSize) where T : ListView
    {
        var scroll = Attach<ScrollRect>(Ui.Add<Image>(0, 0, 100, 100));
        scroll.Content = Ui.Add<RectTransform>(0, 0, 1, 1, scroll);
        var list = Attach<T>(scroll);
        list.GetCellSizeDel = static _ => new Vector2(0, 20);
        var count = 0;
        (list.CellCountDel, list.GetCellDel) = (() => count, static _ => new GameObject("cell"));
        list.Reload();
        RunFrames(2);
        Assert.Empty(TakeWarnings());

        count = 3;
        list.Reload();
        RunFrames(2);
        Assert.Contains("cellSize", Assert.Single(TakeWarnings()));
        setSize(list);
        list.Reload();
        RunFrames(2);
        Assert.Empty(TakeWarnings());
    }
}
