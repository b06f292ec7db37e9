using Hubbub.Engine.Templates;

namespace Hubbub.Game.Matches;

/// <summary>How far everybody has come on a jump course: faces that move along a bar, from one checkpoint to the next.</summary>
[Rectangle]
public sealed class PlayerProgress : Component
{
    /// <summary>The start, the checkpoints and the goal.</summary>
    public RectTransform[] points = [];

    /// <summary>Stays hidden; the marks are copies of it.</summary>
    public PlayerProgressRank rankOrigin = null!;

    private readonly List<PlayerProgressRank> _ranks = [];

    public void SetPlayers(IEnumerable<MovableUnit> players)
    {
        var used = 0;
        foreach (var player in players)
        {
            if (used == _ranks.Count)
                _ranks.Add(rankOrigin.Clone(rankOrigin.Transform.Parent, active: true));
            _ranks[used++].Set(player);
        }
        for (var i = used; i < _ranks.Count; i++)
            _ranks[i].Set(null);
        _ranks.Find(rank => rank.isMyPlayer)?.Transform.SetAsLastSibling(); // above the others
    }

    public void UpdateUnitMove(ModeManagerJump course)
    {
        for (var i = 0; i < _ranks.Count; i++)
            if (_ranks[i].unit is { } unit)
                _ranks[i].GameObject.Rectangle!.AnchoredPosition = PlaceOf(course.GetMapData(unit.tunit.playerID), unit.position);
    }

    private Vector2 PlaceOf(ModeManagerJump.MapData? segment, Vector3 place)
    {
        if (segment is not { totalLength: > 0 } || segment.districtIndex + 1 >= points.Length)
            return points[0].AnchoredPosition;
        var share = Math.Clamp(segment.GetCurrentDistance(place.X, place.Z) / segment.totalLength, 0, 1);
        return Vector2.Lerp(points[segment.districtIndex].AnchoredPosition, points[segment.districtIndex + 1].AnchoredPosition, share);
    }
}

/// <summary>The mark of one player on the bar.</summary>
[Rectangle]
public sealed class PlayerProgressRank : Component
{
    /// <summary>Around the player's own.</summary>
    public GameObject my = null!;

    public PlayerFace face = null!;

    private MovableUnit? _unit;

    public MovableUnit? unit => _unit.OrNull();
    public bool isMyPlayer => unit is { isLocalPlayer: true };

    public void Set(MovableUnit? unit)
    {
        _unit = unit;
        GameObject.SetActive(unit != null);
        my.SetActive(isMyPlayer);
        if (unit != null && Room.Get()?.GetTPlayerByID(unit.tunit.playerID) is { } player)
            face.Show(player);
    }
}
