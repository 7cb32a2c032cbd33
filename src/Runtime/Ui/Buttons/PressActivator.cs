/// <summary>Draws its object above its siblings while it is pressed.</summary>
public sealed class PressActivator : Behaviour, IPointerDownHandler, IPointerUpHandler, IPointerEnterHandler, IPointerExitHandler
{
    /// <summary>The number of siblings to rise above, including this object; 0 rises above all.</summary>
    public int count;

    private bool is_click;
    private int real_index;

    private int TopIndex => (count != 0 || Transform.Parent == null ? count : Transform.Parent.ChildCount) - 1;

    public void OnPointerDown(PointerEventData data)
    {
        is_click = true;
        real_index = Transform.SiblingIndex;
        MoveWhilePressed(TopIndex);
    }

    public void OnPointerUp(PointerEventData data) => EndPress();

    public void OnPointerEnter(PointerEventData data) => MoveWhilePressed(TopIndex);

    public void OnPointerExit(PointerEventData data) => MoveWhilePressed(real_index);

    protected override void OnDisable() => EndPress();

    private void EndPress()
    {
        MoveWhilePressed(real_index);
        is_click = false;
    }

    private void MoveWhilePressed(int siblingIndex)
    {
        if (is_click)
            Transform.SiblingIndex = siblingIndex;
    }
}
