namespace Brennik;

/// <summary>Passes clicks on a toggle on, whether they switch it or not.</summary>
public class ToggleClickHandler : Behaviour, IPointerClickHandler
{
    [ScriptType("Brennik.ToggleClickHandler.PointerEventDelegate")]
    public delegate void PointerEventDelegate(PointerEventData eventData);

    public event PointerEventDelegate? PointerClickEvent;

    public virtual void OnPointerClick(PointerEventData data) => Events.CallEach(PointerClickEvent, data, static (listener, value) => listener(value));

    public void AddClickListener(PointerEventDelegate call) => PointerClickEvent += call;

    public void RemoveAllListeners() => PointerClickEvent = null;
}
