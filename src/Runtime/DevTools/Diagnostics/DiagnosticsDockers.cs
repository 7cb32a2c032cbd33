/*
 * Joins the docker texts into one string per screen corner and draws the four as full-screen
 * labels. Draw first asks the dockers marked DockDirty for new text, then rebuilds the corner
 * strings if that could change them, and draws them in either case. Dockers that share a corner
 * appear in the order of their AddDocker calls.
 */
namespace Brennik;

/// <summary>Draws the texts of the diagnostics tools in the four screen corners.</summary>
public sealed class DiagnosticsDockers
{
    /// <summary>
    /// In the order of DiagnosticsDockAnchor without None, as cornerTexts is; one index serves
    /// both.
    /// </summary>
    private static readonly Alignment[] CornerAlignments = [Alignment.UpperLeft, Alignment.UpperRight, Alignment.LowerLeft, Alignment.LowerRight];

    private readonly List<DockerRecord> dockers = [];
    private readonly string[] cornerTexts = ["", "", "", ""];
    private GuiStyle? labelStyle;

    public void AddDocker(IDiagnosticsDocker docker) => dockers.Add(new DockerRecord(docker));

    public void Draw()
    {
        UpdateTexts();
        DrawTexts();
    }

    private void UpdateTexts()
    {
        var isChanged = false;
        foreach (var record in dockers)
        {
            if (!record.Docker.DockDirty)
                continue;

            // A hidden docker builds no text, so that the closed bench allocates nothing.
            var text = record.Docker.DockAnchor == DiagnosticsDockAnchor.None ? "" : record.Docker.GetDockText();
            // The old text counts too: a docker that was just hidden gives "" but must still
            // vanish from its corner.
            isChanged |= text.Length > 0 || record.Text.Length > 0;
            record.Text = text;
            record.Docker.DockDirty = false;
        }
        if (!isChanged)
            return;
        Array.Fill(cornerTexts, "");
        foreach (var record in dockers)
        {
            // TopLeft is 1 and lands at index 0, BottomRight is 4 and lands at 3; None would give
            // -1.
            if (record.Docker.DockAnchor != DiagnosticsDockAnchor.None)
                cornerTexts[record.Docker.DockAnchor - DiagnosticsDockAnchor.TopLeft] += record.Text;
        }
    }

    private void DrawTexts()
    {
        labelStyle ??= new GuiStyle(Gui.Skin.Label);
        for (var corner = 0; corner < cornerTexts.Length; corner++)
        {
            labelStyle.Alignment = CornerAlignments[corner];
            Gui.Label(new Rect(0f, 0f, Screen.Width, Screen.Height), cornerTexts[corner], labelStyle);
        }
    }

    private sealed class DockerRecord(IDiagnosticsDocker docker)
    {
        public IDiagnosticsDocker Docker { get; } = docker;

        public string Text { get; set; } = "";
    }
}
