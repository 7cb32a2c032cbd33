namespace SrpEngine.PinchFace;

/// <summary>Knows the face customisation screen that is in use.</summary>
public sealed class PinchFaceManager : Brennik.Singleton<PinchFaceManager>
{
    private PinchFaceUIBase? activeObj;

    public void SetCurrentActiveObject(PinchFaceUIBase? screen) => activeObj = screen;

    public PinchFaceUIBase? GetCurrentActiveObject() => activeObj = activeObj.OrNull();
}
