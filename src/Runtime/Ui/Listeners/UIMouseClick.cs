using Brennik;

/// <summary>Tells the scripts of every new press over the UI, so that they can show a click effect. It belongs on a canvas.</summary>
public sealed class UIMouseClick : Behaviour
{
    /// <summary>The effect prefabs that the script chooses from.</summary>
    public GameObject[] effects = [];

    /// <summary>An effect object that the script may reuse.</summary>
    public GameObject? effectInstance;

    private Canvas? canvas;

    protected override void OnStart() => canvas = GetComponent<Canvas>();

    protected override void OnFrame()
    {
        var touches = Input.Touches;
        if (!Input.WentDown(PointerButton.Left) && touches is not [{ Phase: TouchPhase.Began }, ..])
            return;
        var system = EventSystem.Current;
        if (system != null && system.IsPointerOverUi(touches.IsEmpty ? PointerEventData.MousePointerId : touches[0].Finger))
            ShowClickEffect();
    }

    private void ShowClickEffect() => EventDispatcher.Instance.OrNull()?.OnUIMouseClickEffect(effectInstance!, effects, canvas!, Transform);
}
