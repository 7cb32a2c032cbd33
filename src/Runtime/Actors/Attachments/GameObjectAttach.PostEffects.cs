using System.Numerics;

namespace Game;

// Post effects on whatever is loaded at the point. They may be set before it has arrived.
public partial class GameObjectAttach
{
    private QZPostEffectHelper? _postEffectHelper;

    [ScriptMember]
    public QZPostEffectHelper postEffectHelper =>
        _postEffectHelper = _postEffectHelper.OrNull() ?? QZPostEffectHelper.Get(GameObject, isApplyChildren: true);

    [ScriptMember]
    public void SetIsHdTexture(bool isHdTexture) => HelperFor(isHdTexture).OrNull()?.SetIsHdTexture(isHdTexture);

    [ScriptMember]
    public void SetIsGrey(bool isGrey) => HelperFor(isGrey).OrNull()?.SetIsGray(isGrey);

    /// <summary>Switches the frozen look, a coloured rim light.</summary>
    [ScriptMember]
    public void SetIsBingDong(bool isBinDongColor, Color color, float rimIntensity, float rimFresnel) =>
        HelperFor(isBinDongColor).OrNull()?.SetIsBingDong(isBinDongColor, color, rimIntensity, rimFresnel);

    [ScriptMember]
    public void SetIsMultiColor(bool isMultiColor, Color color) => HelperFor(isMultiColor).OrNull()?.SetIsMultiColor(isMultiColor, color);

    [ScriptMember]
    public void SetIsSpecialGray(bool isEnable, Vector4 postEffectParam) => HelperFor(isEnable).OrNull()?.SetIsSpecialGray(isEnable, postEffectParam);

    [ScriptMember]
    public void ClearAllPostEffect() => _postEffectHelper.OrNull()?.ClearAllPostEffect();

    /// <summary>Switching an effect off is no reason to add the helper.</summary>
    private QZPostEffectHelper? HelperFor(bool isOn) => isOn ? postEffectHelper : _postEffectHelper;
}
