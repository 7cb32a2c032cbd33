using System.Numerics;

// Post effects. A material shows one at a time, so of the looks that are switched on the newest is drawn.
public sealed partial class ActorRender
{
    private const int HdTextureType = (int)QZPostEffectHelper.PostEffectType.HDTexture;

    /// <summary>Grey, multiplied by the parameter unless that is zero; this is also how the multi-colour look is drawn.</summary>
    private const int GrayType = (int)QZPostEffectHelper.PostEffectType.NormalGray;

    /// <summary>The looks that are on, oldest first.</summary>
    private readonly List<Look> looks = [];
    private Color multiColor = Color.White;

    // The last write, which spares the materials from scripts that repeat it every frame.
    private bool postEffectIsEnable;
    private int postEffectType;
    private Vector4 postEffectParam;

    private readonly ActorPostEffect shown = new();

    private enum Look
    {
        HdTexture,
        Gray,
        MultiColor,
    }

    /// <summary>Makes a type the model's only post effect, or switches it off if it is the one that shows.</summary>
    [ScriptMember]
    public void SetPostEffect(bool isEnable, int postEffectType, Vector4 postEffectParam)
    {
        if (postEffectIsEnable == isEnable && this.postEffectType == postEffectType && this.postEffectParam.IsNear(postEffectParam))
            return;
        postEffectIsEnable = isEnable;
        this.postEffectType = postEffectType;
        this.postEffectParam = postEffectParam;
        if (isEnable)
        {
            (shown.Type, shown.Parameter) = (postEffectType, postEffectParam);
            MaterialEffects.Show(shown);
        }
        else if ((shown.Type & ~postEffectType) == 0)
        {
            shown.Type = 0;
            materialEffects?.Hide(shown);
        }
    }

    [ScriptMember]
    public void SetIsHdTexture(bool isHdTexture)
    {
        if (looks.Contains(Look.HdTexture) != isHdTexture)
            SwitchLook(Look.HdTexture, isHdTexture);
    }

    [ScriptMember]
    public void SetIsGray(bool isGray)
    {
        if (looks.Contains(Look.Gray) != isGray)
            SwitchLook(Look.Gray, isGray);
    }

    [ScriptMember]
    public void SetIsMultiColor(bool isMultiColor, Color color)
    {
        if (looks.Contains(Look.MultiColor) == isMultiColor && color.ToVector().IsNear(multiColor.ToVector()))
            return;
        multiColor = color;
        SwitchLook(Look.MultiColor, isMultiColor);
    }

    private void SwitchLook(Look look, bool isOn)
    {
        looks.Remove(look);
        if (isOn)
            looks.Add(look);
        WriteLook(look, isOn);
        if (shown.Type == 0)
            ShowNewestLook();
    }

    private void ShowNewestLook()
    {
        if (looks.Count > 0)
            WriteLook(looks[^1], isOn: true);
    }

    private void WriteLook(Look look, bool isOn) =>
        SetPostEffect(isOn, look == Look.HdTexture ? HdTextureType : GrayType, look == Look.MultiColor ? multiColor.ToVector() : Vector4.Zero);

    /// <summary>A change of materials ends the post effect; only the looks come back.</summary>
    private void ForgetPostEffect()
    {
        postEffectIsEnable = false;
        postEffectType = 0;
        shown.Type = 0;
        materialEffects?.Hide(shown);
    }
}
