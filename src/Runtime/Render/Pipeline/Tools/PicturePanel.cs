namespace SrpEngine;

/// <summary>For games that are still being made: a panel that changes how the picture is drawn. F4 opens it, number keys pick in it.</summary>
[ScriptOpen]
public sealed class PicturePanel : Behaviour
{
    private const float Width = 400f;
    private const float RowHeight = 34f;
    private const float Margin = 16f;

    private static readonly GuiStyle RowStyle = new()
    {
        FontSize = 17,
        Alignment = Alignment.MiddleCenter,
        Normal = new GuiLook { BackgroundColor = new Color(0.1f, 0.1f, 0.14f, 0.8f), TextColor = Color.White },
        Hover = new GuiLook { BackgroundColor = new Color(0.25f, 0.25f, 0.35f, 0.9f), TextColor = Color.White },
        Active = new GuiLook { BackgroundColor = new Color(0.4f, 0.4f, 0.55f, 0.9f), TextColor = Color.White },
    };

    private static bool isOpen;

    /// <summary>Lets F4 open the panel from now on.</summary>
    public static void Offer() => new GameObject("Picture panel", typeof(PicturePanel)).KeepAcrossScenes();

    /// <summary>Opens or closes the panel.</summary>
    public static void Toggle() => isOpen = !isOpen;

    protected override void OnFrame()
    {
        if (Input.WentDown(Key.F4))
            Toggle();
        if (!isOpen || SRPEngine.GetPipelineAsset() is not { } pipeline)
            return;
        for (var i = 0; i < PictureChoice.All.Length; i++)
        {
            if (Input.WentDown(Key.Number1 + i))
                PictureChoice.All[i].Next(pipeline);
        }
    }

    protected override void OnGui()
    {
        if (!isOpen || SRPEngine.GetPipelineAsset() is not { } pipeline)
            return;
        for (var i = 0; i < PictureChoice.All.Length; i++)
        {
            var choice = PictureChoice.All[i];
            var place = new Rect(Margin, Margin + i * RowHeight, Width, RowHeight - 2f);
            if (Gui.Button(place, $"{i + 1}   {choice.Name}: {choice.Text(pipeline)}", RowStyle))
                choice.Next(pipeline);
        }
    }
}
