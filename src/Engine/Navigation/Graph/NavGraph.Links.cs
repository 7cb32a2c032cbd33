using System.Numerics;

namespace Engine;

// Off-mesh links, which attach to the nearest polygons.
internal sealed partial class NavGraph
{
    /// <summary>Metres beyond half its width within which the end of a link finds the mesh.</summary>
    private const float LinkReach = 0.5f;

    private readonly List<AttachedLink> links = [];

    public void Attach(NavMeshLinkData data)
    {
        var link = new AttachedLink(data);
        links.Add(link);
        Attach(link);
    }

    public void Detach(NavMeshLinkData data)
    {
        var index = links.FindIndex(link => ReferenceEquals(link.Data, data));
        Detach(links[index]);
        links.RemoveAt(index);
    }

    /// <summary>Follows a change of the polygons in a box.</summary>
    private void AttachAgain(Vector2 min, Vector2 max)
    {
        foreach (var link in links)
        {
            var reach = new Vector2(ReachOf(link.Data));
            if (!IsInBox(link.Data.StartPosition) && !IsInBox(link.Data.EndPosition))
                continue;
            Detach(link);
            Attach(link);

            bool IsInBox(Vector3 end) => Planar.Flatten(end).Equals(Vector2.Clamp(Planar.Flatten(end), min - reach, max + reach));
        }
    }

    private static float ReachOf(NavMeshLinkData link) => MathF.Abs(link.Width) / 2f + LinkReach;

    private void Attach(AttachedLink link)
    {
        var reach = ReachOf(link.Data);
        link.From = FindNearest(link.Data.StartPosition, reach, NavAreas.All, out link.Start);
        link.To = FindNearest(link.Data.EndPosition, reach, NavAreas.All, out link.End);
        ForgetPortals(link);
    }

    private void Detach(AttachedLink link)
    {
        ForgetPortals(link);
        link.From = link.To = NoPolygon;
    }

    private void ForgetPortals(AttachedLink link)
    {
        if (link.From != NoPolygon)
            portals[link.From] = null;
        if (link.To != NoPolygon)
            portals[link.To] = null;
    }

    private void AddPortals(AttachedLink link, int polygon)
    {
        if (link.From == NoPolygon || link.To == NoPolygon)
            return;
        var (start, end, area) = (Planar.Flatten(link.Start), Planar.Flatten(link.End), 1 << link.Data.Area);
        if (link.From == polygon)
            foundPortals.Add(new Portal(link.From, link.To, start, end, area | 1 << polygons[link.To]!.Area, IsLink: true));
        if (link.To == polygon && link.Data.Bidirectional)
            foundPortals.Add(new Portal(link.To, link.From, end, start, area | 1 << polygons[link.From]!.Area, IsLink: true));
    }

    private sealed class AttachedLink(NavMeshLinkData data)
    {
        public readonly NavMeshLinkData Data = data;
        public int From = NoPolygon, To = NoPolygon;
        public Vector3 Start, End;
    }
}
