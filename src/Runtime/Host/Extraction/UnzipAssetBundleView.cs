using System.Numerics;

namespace Brennik;

/// <summary>Covers the screen while the package is unpacked and shows the progress.</summary>
public sealed class UnzipAssetBundleView
{
    private const string AssetFolder = "/AgentAssets/";

    private GameObject? view;
    private Text? progress;

    public void Open()
    {
        if (view != null || GameObject.Find("UILayer") is not { } layer)
            return;
        view = Stretched("UnzaipAssetView", layer.Transform);
        AddBackground(Stretched("background", view.Transform).AddComponent<RawImage>());
        AddProgress();
    }

    public void SetProgress(int curNum, int maxNum)
    {
        if (progress != null)
            progress.Content = $"首次解压资源，请稍等【{Maths.RoundToInt((float)curNum / maxNum * 100f)}%】（不消耗流量）";
    }

    public void Close()
    {
        EngineObject.Destroy(view);
        view = null;
    }

    private static void AddBackground(RawImage image)
    {
        var path = Application.StreamingAssetsFolder + AssetFolder + "loading_bg.png";
        try
        {
            image.GameObject.AddComponent<LoadRawImageURL>().URL = path;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"unzip bg not found:{path}");
        }
    }

    private void AddProgress()
    {
        var rect = (RectTransform)new GameObject("ProgressTxt", typeof(RectTransform)).Transform;
        rect.SetParent(view!.Transform, keepWorldTransform: false);
        rect.AnchorMin = rect.AnchorMax = new Vector2(0.5f, 0.05f);
        rect.SizeDelta = new Vector2(700f, 100f);
        progress = rect.GameObject.AddComponent<Text>();
        progress.FontSize = 24;
        progress.Alignment = Alignment.MiddleCenter;
        var path = Application.StreamingAssetsFolder + AssetFolder + "zipttf";
        var bundle = Bundle.Open(path);
        if (bundle.OrNull()?.Load<Font>("SIMHEI") is { } font)
            progress.Font = font;
        else
            Log.Error($"unzip font not found :{path}");
        bundle.OrNull()?.Close(destroyObjects: false);
    }

    private static GameObject Stretched(string name, Transform parent)
    {
        var rect = (RectTransform)new GameObject(name, typeof(RectTransform)).Transform;
        rect.SetParent(parent, keepWorldTransform: false);
        rect.AnchorMin = Vector2.Zero;
        rect.AnchorMax = Vector2.One;
        rect.OffsetMin = rect.OffsetMax = Vector2.Zero;
        return rect.GameObject;
    }
}
