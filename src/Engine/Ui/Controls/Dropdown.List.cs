using System.Numerics;

namespace Engine;

// Opening and closing the option list.
public partial class Dropdown
{
    /// <summary>The list draws above ordinary UI, and its click blocker directly below it.</summary>
    private const int ListSortingOrder = 30000;

    private GameObject? list;
    private GameObject? blocker;

    [ScriptMember]
    public bool IsExpanded => list != null;

    /// <summary>Opens the option list.</summary>
    [ScriptMember]
    public void Show()
    {
        var canvas = Canvas.FindAbove(Transform);
        if (IsExpanded || !IsActiveAndEnabled || !IsInteractable || canvas == null)
            return;
        var row = Template != null ? Template.GetComponentInChildren<Toggle>(includeInactive: true) : null;
        if (row == null || row.Transform == Template)
        {
            Log.Error("A dropdown needs a template with a toggle on a child, which serves as the row of each option.", this);
            return;
        }
        var item = row.GameObject.GetOrAddComponent<DropdownItem>();
        item.Label = ItemText;
        item.Icon = ItemImage;

        blocker = CreateBlocker(canvas.RootCanvas);
        list = CreateDropdownList(Template!.GameObject);
        list.Name = "Dropdown List";
        list.SetActive(true);
        BringToFront(list, canvas.RootCanvas, ListSortingOrder);
        var listRect = (RectTransform)list.Transform;
        var rows = CreateRows(list.GetComponentInChildren<DropdownItem>(includeInactive: true)!, listRect);
        FlipIfOffscreen(listRect, canvas.RootCanvas.RectTransform);
        if (rows.Length > 0)
            rows[Value].Focus();
    }

    /// <summary>Closes the option list.</summary>
    [ScriptMember]
    public void Hide()
    {
        Destroy(blocker);
        blocker.OrNull()?.SetActive(false);
        var closed = list;
        list = blocker = null;
        if (closed == null)
            return;
        closed.SetActive(false);
        DestroyDropdownList(closed);
        if (IsActiveAndEnabled)
            Select();
    }

    /// <summary>Creates the object of the open list, as a sibling of the template.</summary>
    protected virtual GameObject CreateDropdownList(GameObject template) => Instantiate(template, template.Transform.Parent);

    protected virtual void DestroyDropdownList(GameObject dropdownList) => Destroy(dropdownList);

    private static void BringToFront(GameObject target, Canvas root, int sortingOrder)
    {
        var canvas = target.GetOrAddComponent<Canvas>();
        canvas.OverrideSorting = true;
        canvas.SortingLayer = root.SortingLayer;
        canvas.SortingOrder = sortingOrder;
        target.GetOrAddComponent<GraphicRaycaster>();
    }

    /// <summary>Mirrors the list to the other side of the dropdown if less of it is off the canvas there.</summary>
    private static void FlipIfOffscreen(RectTransform list, RectTransform canvas)
    {
        var before = Overhang();
        if (before <= 0f)
            return;
        Flip();
        if (Overhang() >= before)
            Flip();

        float Overhang()
        {
            var bounds = CanvasSpace.RectIn(canvas, list);
            return MathF.Max(canvas.Rect.Y - bounds.Y, bounds.Max.Y - canvas.Rect.Max.Y);
        }

        void Flip()
        {
            var (min, max) = (list.AnchorMin, list.AnchorMax);
            list.AnchorMin = min with { Y = 1f - max.Y };
            list.AnchorMax = max with { Y = 1f - min.Y };
            list.Pivot = list.Pivot with { Y = 1f - list.Pivot.Y };
            list.AnchoredPosition *= new Vector2(1f, -1f);
        }
    }

    /// <summary>An invisible button over the whole canvas, which closes the list when the user clicks beside it.</summary>
    private GameObject CreateBlocker(Canvas root)
    {
        var created = new GameObject("Dropdown Blocker", typeof(RectTransform)) { Layer = GameObject.Layer };
        created.Transform.SetParent(root.Transform, keepWorldTransform: false);
        ((RectTransform)created.Transform).StretchOverParent();
        BringToFront(created, root, ListSortingOrder - 1);
        created.AddComponent<RaycastArea>();
        var button = created.AddComponent<Button>();
        button.Navigation = new Navigation { Mode = NavigationMode.None };
        button.Click.Add(Hide);
        return created;
    }

    private Toggle[] CreateRows(DropdownItem template, RectTransform listRect)
    {
        var content = (RectTransform)template.Transform.Parent!;
        var rowHeight = template.RectTransform.Rect.Height;
        // The space that the template leaves above and below its one row is kept as the list's padding.
        var templateBounds = CanvasSpace.RectIn(content, template.RectTransform);
        var topPadding = content.Rect.Max.Y - templateBounds.Max.Y;
        var contentHeight = content.Rect.Height + rowHeight * (Options.Count - 1);
        if (content != listRect)
            listRect.SetSize(1, MathF.Min(listRect.Rect.Height, contentHeight));
        content.SetSize(1, contentHeight);

        var rows = new Toggle[Options.Count];
        for (var i = 0; i < rows.Length; i++)
        {
            var item = Instantiate(template, content);
            item.Name = $"Item {i}";
            item.Owner = this;
            item.GameObject.SetActive(true);
            DropdownOption.Show(Options[i], item.Label, item.Icon);
            var rect = item.RectTransform;
            rect.AnchorMin = rect.AnchorMin with { Y = 1f };
            rect.AnchorMax = rect.AnchorMax with { Y = 1f };
            rect.SetSize(1, rowHeight);
            rect.AnchoredPosition = rect.AnchoredPosition with { Y = -topPadding - rowHeight * (i + 1f - rect.Pivot.Y) };

            var index = i;
            rows[i] = item.GetComponent<Toggle>()!;
            rows[i].SetIsOnWithoutNotify(i == Value);
            rows[i].ValueChanged.Add(_ => Choose(index));
        }
        for (var i = 0; i < rows.Length; i++)
        {
            var (above, below) = (rows.ElementAtOrDefault(i - 1), rows.ElementAtOrDefault(i + 1));
            rows[i].Navigation = new Navigation { Mode = NavigationMode.Explicit, Up = above, Down = below };
        }
        template.GameObject.SetActive(false);
        return rows;
    }

    // The list closes first, because a listener may destroy or refill the dropdown.
    private void Choose(int index)
    {
        Hide();
        Value = index;
    }
}
