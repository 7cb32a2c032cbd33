namespace Engine;

/// <summary>One row of an open <see cref="Dropdown"/>. Its references are saved, so that instantiating the template remaps them.</summary>
internal sealed class DropdownItem : UiBehaviour, ICancelHandler, IPointerEnterHandler
{
    public Text? Label;
    public Image? Icon;

    public Dropdown? Owner { get; set; }

    public void OnCancel(BaseEventData data) => Owner.OrNull()?.Hide();

    // The focus follows the pointer, so that only one row is highlighted.
    public void OnPointerEnter(PointerEventData data) => EventSystem.Current.OrNull()?.Select(GameObject, keyboardFocus: true);
}
