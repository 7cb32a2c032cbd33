using System.Numerics;

namespace Brennik;

/// <summary>A small button that works without the game's scripts: it deletes the download cache and restarts.</summary>
[ScriptType]
public sealed class FixButtonComponent : Behaviour
{
    private readonly Stack<Matrix4> stack = new();

    private float guiScaleFactor = 1f;
    private Vector3 offset = Vector3.One;
    private bool showButton = true;
    private GameObject? messageBox;

    /// <summary>The button's texture; null hides it.</summary>
    [ScriptMember] public Texture? image;

    /// <summary>The dialog that asks for confirmation.</summary>
    [ScriptMember] public GameObject? prefab;

    /// <summary>The button's rectangle in the reference resolution.</summary>
    [ScriptMember] public Rect rect;

    [ScriptMember] public Vector2 defaultResolution = new(1664f, 768f);

    [ScriptMember] public static FixButtonComponent? Instance { get; set; }

    [ScriptMember] public void Hide() => showButton = false;

    [ScriptMember] public void Show() => showButton = true;

    [ScriptMember] public void Destory() => Destroy(this);

    [ScriptMember] public void SetOffset(float x, float y) => rect = new Rect(x, y, rect.Width, rect.Height);

    /// <summary>Lets the immediate GUI draw in the reference resolution, letterboxed where the aspect ratio differs.</summary>
    [ScriptMember]
    public void BeginUIResizing()
    {
        stack.Push(Gui.Matrix);
        var (width, height) = (Screen.Width, Screen.Height);
        offset = Vector3.Zero;
        if ((float)width / height < defaultResolution.X / defaultResolution.Y)
        {
            guiScaleFactor = width / defaultResolution.X;
            offset.Y = (height - guiScaleFactor * defaultResolution.Y) * 0.5f;
        }
        else
        {
            guiScaleFactor = height / defaultResolution.Y;
            offset.X = (width - guiScaleFactor * defaultResolution.X) * 0.5f;
        }
        Gui.Matrix *= Matrix4.FromTrs(offset, Quaternion.Identity, new Vector3(guiScaleFactor));
    }

    [ScriptMember]
    public void EndUIResizing()
    {
        if (stack.TryPop(out var matrix))
            Gui.Matrix = matrix;
    }

    protected override void OnCreate() => Instance = this;

    protected override void OnGui()
    {
        if (image == null || !showButton)
            return;
        BeginUIResizing();
        var bounds = new Rect(rect.X + offset.X / guiScaleFactor, rect.Y - offset.Y / guiScaleFactor, rect.Width, rect.Height);
        var isPressed = Gui.Button(bounds, image);
        EndUIResizing();
        if (isPressed)
            OpenMessageBox();
    }

    protected override void OnDestroy()
    {
        if (ReferenceEquals(Instance, this))
            Instance = null;
        Destroy(messageBox);
    }

    private void OpenMessageBox()
    {
        if (messageBox == null)
        {
            if (prefab == null)
                return;
            messageBox = Instantiate(prefab);
            messageBox.KeepAcrossScenes();
            SetText("Title", "提示");
            SetText("Content", "本操作將刪除緩存數據重新下載缺失資源，是否確認修復？");
            SetText("ButtonOK/Text", "確認修復");
            SetText("BtnCancel/Text", "無需修復");
            messageBox.Transform.Find("ButtonOK").OrNull()?.GetComponent<Button>().OrNull()?.Click.Add(TryFix);
            messageBox.Transform.Find("BtnCancel").OrNull()?.GetComponent<Button>().OrNull()?.Click.Add(() => messageBox.SetActive(false));
        }
        if (messageBox.GetComponent<CanvasScaler>() is { } scaler)
            scaler.ScaleFactor = guiScaleFactor;
        messageBox.SetActive(true);
    }

    private void SetText(string child, string content)
    {
        if (messageBox!.Transform.Find(child).OrNull()?.GetComponent<Text>() is { } text)
            text.Content = content;
    }

    private static void TryFix()
    {
        try
        {
            DoFix();
        }
        catch (Exception e)
        {
            Log.Error($"[FixButton] DoFix Fail! {e.Message}");
        }
    }

    private static void DoFix()
    {
        LuaBundleFiles.DeleteCachedManifest();
        var root = GameRoot.Instance;
        if (root != null && root.LuaClearCache())
            return;
        Bundle.CloseAll(destroyObjects: true);
        if (Directory.Exists(LuaBundleFiles.CacheFolder))
            Directory.Delete(LuaBundleFiles.CacheFolder, recursive: true);
        if (root != null)
            root.Restart();
    }
}
