using System.Numerics;

namespace Brennik;

/// <summary>Places an invisible UI rectangle under a developer window, so that clicks on the window don't reach the game's UI.</summary>
[ScriptOpen]
public sealed class RuntimeGUIBlock
{
    private RectTransform? block;
    private bool isCanActiveBlock;

    /// <summary>Finds the block in the first scene; without one, everything here does nothing.</summary>
    public void Init()
    {
        var layer = GameObject.Find("GameRoot/UILayer");
        var holder = layer != null ? layer.Transform.Find("RuntimeGUIBlock") : null;
        if (holder == null)
            return;
        isCanActiveBlock = RuntimeGUIMgr.Instance.IsGUIOpening();
        holder.GameObject.SetActive(isCanActiveBlock);
        block = holder.Find("Block") as RectTransform;
    }

    /// <param name="rect">The window, in pixels from the upper left before scaling.</param>
    /// <param name="scale">The scale that the window is drawn with.</param>
    public void ShowRect(Rect rect, float scale)
    {
        if (!isCanActiveBlock || block == null)
            return;
        SetBlockActive(true);

        // The UI layer may be scaled to a reference resolution, but the block is measured in screen pixels.
        var scaler = block.GetComponentInParent<CanvasScaler>();
        if (scaler != null)
            scale /= scaler.GetComponent<Canvas>()!.ScaleFactor;
        block.SizeDelta = rect.Size;
        block.AnchoredPosition = new Vector2(rect.X, -rect.Y) * scale;
        block.LocalScale = new Vector3(scale);
    }

    public void HideRect() => SetBlockActive(false);

    public void SetBlockActive(bool isActive)
    {
        if (block != null && block.GameObject.ActiveSelf != isActive)
            block.GameObject.SetActive(isActive);
    }
}
