namespace Hubbub.Game.PlayerGames;

/// <summary>The markers of a map's events, and that of the place where players start.</summary>
public sealed class WorldTerrainEditor : Component
{
    private readonly Dictionary<string, GameObject> _eventObjects = [];

    /// <summary>What every marker is a copy of.</summary>
    public GameObject eventTemplate = null!;

    public GameObject startMarker = null!;

    protected override void OnCreate() => eventTemplate.SetActive(false);

    /// <summary>Marks the events of another map; none has none.</summary>
    public void HandleLoadMap(TGameMap? map)
    {
        foreach (var marker in _eventObjects.Values)
            marker.Destroy();
        _eventObjects.Clear();
        if (map == null)
            return;
        foreach (var e in map.events)
            if (e.id != "")
                AddEvent(e.id, e.posX, e.posY, e.posZ);
    }

    public GameObject AddEvent(string id, float x, float y, float z)
    {
        RemoveEvent(id);
        var marker = eventTemplate.Clone(eventTemplate.Transform.Parent, active: true);
        marker.Transform.LocalPosition = new Vector3(x, y, z);
        return _eventObjects[id] = marker;
    }

    /// <summary>Gives the marker the place and the size of its event. Only the gizmo turns it.</summary>
    public void UpdateEvent(TGameMapEvent e)
    {
        if (GetEventObject(e.id)?.Transform is not { } marker)
            return;
        marker.LocalPosition = new Vector3(e.posX, e.posY, e.posZ);
        marker.LocalScale = new Vector3(e.scaleX, e.scaleY, e.scaleZ);
    }

    public void RemoveEvent(string id)
    {
        if (_eventObjects.Remove(id, out var marker))
            marker.Destroy();
    }

    public GameObject? GetEventObject(string? id) => id == null ? null : _eventObjects.GetValueOrDefault(id);

    /// <summary>The event that an object marks.</summary>
    public string? GetEventID(GameObject marker) => _eventObjects.FirstOrDefault(pair => pair.Value == marker).Key;

    /// <summary>The marker that a ray meets first, with its event.</summary>
    public (string ID, GameObject Marker)? PickEvent(in Ray ray)
    {
        (string, GameObject)? nearest = null;
        var best = float.MaxValue;
        foreach (var (id, marker) in _eventObjects)
        {
            var distance = DistanceTo(marker.Transform, ray);
            if (distance < best)
                (nearest, best) = ((id, marker), distance);
        }
        return nearest;
    }

    /// <summary>How far along the ray the box around a marker begins.</summary>
    private static float DistanceTo(Transform marker, in Ray ray)
    {
        // All is shrunk until the box is a cell; what the ray's direction counts in shrinks alike, so that the distance stays true.
        var scale = Vector3.Max(Vector3.Abs(marker.LocalScale), new Vector3(0.01f));
        return MapRayIntersection.BlockRayIntersection(
            Vector3.Zero,
            new Ray((ray.Origin - marker.LocalPosition) / scale, ray.Direction / scale)
        );
    }
}
