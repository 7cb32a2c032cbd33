namespace Player.Device;

/// <summary>The photos of a folder, newest first, one of which is selected. Thumbnails are made once they come into view.</summary>
internal sealed class PhotoGrid(string[] photos)
{
    private const int Columns = 4;
    private const int ThumbnailSize = 220; // pixels
    private const float Gap = 8f;

    private static readonly Color Loading = new(0.85f, 0.87f, 0.91f);
    private static readonly Color Selection = new(0.2f, 0.45f, 0.9f);

    private readonly Dictionary<string, Texture2D?> thumbnails = [];
    private bool isClosed;

    public string Selected { get; private set; } = photos[0];

    public float HeightIn(float width) => (photos.Length + Columns - 1) / Columns * (CellSize(width) + Gap) - Gap;

    /// <param name="view">Where the grid begins, and the size of what is seen of it.</param>
    /// <param name="scroll">How far its upper edge is scrolled out of view.</param>
    public void Draw(Rect view, float scroll)
    {
        var cell = CellSize(view.Width);
        var first = Math.Max((int)(scroll / (cell + Gap)), 0) * Columns;
        var end = Math.Min(((int)((scroll + view.Height) / (cell + Gap)) + 1) * Columns, photos.Length);
        for (var i = first; i < end; i++)
        {
            var rect = new Rect(view.X + i % Columns * (cell + Gap), view.Y + i / Columns * (cell + Gap), cell, cell);
            if (photos[i] == Selected)
                Gui.Fill(new Rect(rect.X - 4f, rect.Y - 4f, cell + 8f, cell + 8f), Selection);
            Gui.Fill(rect, Loading);
            if (Gui.Button(rect, Thumbnail(photos[i])))
                Selected = photos[i];
        }
    }

    public void Close()
    {
        isClosed = true;
        foreach (var thumbnail in thumbnails.Values)
            EngineObject.Destroy(thumbnail);
    }

    private static float CellSize(float width) => (width + Gap) / Columns - Gap;

    private Texture2D? Thumbnail(string path)
    {
        if (thumbnails.TryGetValue(path, out var thumbnail))
            return thumbnail;
        thumbnails.Add(path, null);
        Task.Run(() =>
        {
            if (Photo.Thumbnail(path, ThumbnailSize) is { } image)
                MainThread.Post(() => Show(path, image));
        });
        return null;
    }

    private void Show(string path, ImageData image)
    {
        if (!isClosed)
            thumbnails[path] = new Texture2D(image) { HideFlags = HideFlags.DontUnload };
    }
}
