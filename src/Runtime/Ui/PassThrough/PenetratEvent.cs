using Brennik;

/// <summary>Passes clicks on to the object beneath; prefabs use this name as well as <see cref="PassPointerClickEvent"/>.</summary>
public sealed class PenetratEvent : PassEvent, IPointerClickHandler, IClickPasser
{
    public void OnPointerClick(PointerEventData data) => PassClick(data);
}
