namespace QZPostProcessing;

/// <summary>A layer's property sheets, one for each shader.</summary>
public sealed class QZPropertySheetFactory
{
    private readonly Dictionary<Shader, QZPropertySheet> m_Sheets = [];

    /// <exception cref="ArgumentException">The shader is missing or broken.</exception>
    public QZPropertySheet Get(Shader? shader)
    {
        shader = QZRuntimeUtilities.Require(shader);
        if (!m_Sheets.TryGetValue(shader, out var sheet))
            m_Sheets[shader] = sheet = new QZPropertySheet(QZRuntimeUtilities.CreateMaterial(shader, shader.Name[(shader.Name.LastIndexOf('/') + 1)..]));
        return sheet;
    }

    public void Release()
    {
        foreach (var sheet in m_Sheets.Values)
            sheet.Release();
        m_Sheets.Clear();
    }
}
