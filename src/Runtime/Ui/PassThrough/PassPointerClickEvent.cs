namespace Brennik;

/// <summary>Passes clicks on to the object beneath.</summary>
public sealed class PassPointerClickEvent : PassEvent, IPointerClickHandler, IClickPasser
{
    public void OnPointerClick(PointerEventData data) => PassClick(data);
}
