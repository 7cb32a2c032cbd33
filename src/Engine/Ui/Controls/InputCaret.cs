namespace Engine;

/// <summary>Draws the caret and the selection of an <see cref="InputField"/>, over its text.</summary>
internal sealed class InputCaret : MaskableGraphic
{
    private InputField? field;

    public static InputCaret On(Text text, InputField field)
    {
        // A copied layout may have brought one along.
        var mark = text.GetComponentInChildren<InputCaret>(includeInactive: true);
        if (mark == null)
        {
            var place = new GameObject("Caret", typeof(RectTransform));
            place.Transform.SetParent(text.Transform, keepWorldTransform: false);
            place.Layer = text.GameObject.Layer;
            mark = place.AddComponent<InputCaret>();
        }
        mark.RaycastTarget = false;
        mark.field = field;
        mark.RectTransform.StretchOverParent();
        mark.RectTransform.Pivot = text.RectTransform.Pivot;
        return mark;
    }

    protected override void PopulateMesh(UiMeshBuilder mesh)
    {
        if (field != null)
            field.AddMarks(mesh);
    }
}
