namespace Engine;

/// <summary>Draws the caret and the selection of an <see cref="InputField"/>, over its text.</summary>
internal sealed class InputCaret : MaskableGraphic
{
    private InputField? field;

    public static InputCaret On(Text text, InputField field)
    {
        // An instantiated prefab may already contain a caret.
        var caret = text.GetComponentInChildren<InputCaret>(includeInactive: true);
        if (caret == null)
        {
            var holder = new GameObject("Caret", typeof(RectTransform));
            holder.Transform.SetParent(text.Transform, keepWorldTransform: false);
            holder.Layer = text.GameObject.Layer;
            caret = holder.AddComponent<InputCaret>();
        }
        caret.RaycastTarget = false;
        caret.field = field;
        caret.RectTransform.StretchOverParent();
        caret.RectTransform.Pivot = text.RectTransform.Pivot;
        return caret;
    }

    protected override void PopulateMesh(UiMeshBuilder mesh) => field.OrNull()?.AddCaretAndSelection(mesh);
}
