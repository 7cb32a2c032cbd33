/// <summary>Draws its object above its siblings while it is pressed.</summary>
public sealed class PressActivator : Behaviour, IPointerDownHandler, IPointerUpHandler, IPointerEnterHandler, IPointerExitHandler
{
    /// <summary>The number of siblings to rise above, including this object; 0 counts the parent's children at the start.</summary>
    public int count;

    private bool is_click;
    private int real_index;

    public void OnPointerDown(PointerEventData data)
    {
        is_click = true;
        MoveWhilePressed(count - 1);
    }

    public void OnPointerUp(PointerEventData data) => EndPress();

    public void OnPointerEnter(PointerEventData data) => MoveWhilePressed(count - 1);

    public void OnPointerExit(PointerEventData data) => MoveWhilePressed(real_index);

    protected override void OnStart()
    {
        if (count == 0 && Transform.Parent != null)
            count = Transform.Parent.ChildCount;
        real_index = Transform.SiblingIndex;
    }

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
