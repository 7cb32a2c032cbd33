namespace Brennik;

/// <summary>Loads an image's sprite from an asset variable and sets its fill amount from a float variable.</summary>
public sealed class UIVariableBindImage : UIVariableBind
{
    [Saved, VariableName(UIVariableType.Asset)] internal string? spriteBind;
    [Saved, VariableName(UIVariableType.Float)] internal string? fillAmountBind;
    [Saved] internal bool autoFitNativeSize;

    /// <summary>Disables the image while it has no sprite.</summary>
    [Saved] internal bool autoDisable = true;

    [Saved] internal Image? image;

    private AssetID spriteAsset = AssetID.Empty;
    private UIVariable? spriteVariable;
    private UIVariable? fillAmountVariable;

    public override void BindVariables()
    {
        if (Subscribe(ref spriteVariable, spriteBind, ApplySprite))
            ApplySprite();
        if (Subscribe(ref fillAmountVariable, fillAmountBind, ApplyFillAmount))
            ApplyFillAmount();
    }

    public override void UnbindVariables()
    {
        Unsubscribe(ref spriteVariable, ApplySprite);
        Unsubscribe(ref fillAmountVariable, ApplyFillAmount);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        UpdateEnabled();
    }

    private void ApplyFillAmount()
    {
        var target = Widget(ref image);
        if (target != null && fillAmountVariable is not null)
            target.FillAmount = fillAmountVariable.GetFloat();
    }

    private void ApplySprite()
    {
        var target = Widget(ref image);
        if (target == null || spriteVariable is null)
            return;
        var id = spriteVariable.GetAsset();
        if (id != spriteAsset)
        {
            spriteAsset = id;
            if (!id.IsEmpty)
            {
                SpritePool.Instance.Load(id, sprite => OnSpriteLoaded(id, sprite));
                return;
            }
            target.Sprite = null;
        }
        UpdateEnabled();
    }

    private void OnSpriteLoaded(AssetID id, Sprite? sprite)
    {
        // The pool keeps the sprite through the image's own reference, so the load's is released at once.
        if (sprite != null)
            SpritePool.Instance.Free(sprite);
        if (image == null)
            return;
        if (sprite == null)
            LogSystem.GetLogger(LoggerName).LogError(GameObject, "Load sprite {0} failed.", id);
        if (id != spriteAsset)
            return;
        SpritePool.Instance.SetImageSprite(image, sprite);
        if (autoFitNativeSize)
            image.SetNativeSize();
        UpdateEnabled();
    }

    private void UpdateEnabled()
    {
        var target = Widget(ref image);
        if (autoDisable && target != null)
            target.Enabled = target.Sprite != null;
    }
}
