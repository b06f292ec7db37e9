using Hubbub.Engine.Rendering;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>How far everybody has come on a jump course: faces that move along a bar, from one checkpoint to the next.</summary>
[Rectangle]
public sealed class PlayerProgress : Component
{
    /// <summary>The start, the checkpoints and the goal.</summary>
    public RectTransform[] points = [];

    /// <summary>Stays hidden; the markers are copies of it.</summary>
    public PlayerProgressRank rankOrigin = null!;

    private readonly List<PlayerProgressRank> rankPool = [];
    private bool _hasWarned;

    public void SetPlayers(IEnumerable<MovableUnit> players)
    {
        foreach (var rank in rankPool)
        {
            rank.ResetState();
            rank.SetActive(false);
        }
        foreach (var player in players)
            Add(player);
    }

    /// <summary>Nothing changes for who is already on the bar.</summary>
    public void Add(MovableUnit player)
    {
        if (rankPool.Exists(rank => rank.unit == player))
            return;
        PopRank().Set(player);
        rankPool.Find(static rank => rank is { unit: not null, isMyPlayer: true })?.Transform.SetAsLastSibling(); // above the others
    }

    /// <summary>A free marker, shown.</summary>
    public PlayerProgressRank PopRank()
    {
        var rank = rankPool.Find(static each => !each.GameObject.ActiveSelf);
        if (rank == null)
            rankPool.Add(rank = rankOrigin.Clone(rankOrigin.Transform.Parent));
        rank.SetActive(true);
        return rank;
    }

    public void UpdateUnitMove()
    {
        if (!GameObject.ActiveSelf)
            return;
        if (points.Length == 0)
            WarnOnce("check points null or zero !!");
        else if (Room.Get()?.modeManager is ModeManagerJump course)
            foreach (var rank in rankPool)
            {
                if (rank.unit == null)
                    rank.SetActive(false); // the player has left
                else
                    Place(rank, course);
            }
    }

    protected override void OnCreate() => rankOrigin.SetActive(false);

    private void Place(PlayerProgressRank rank, ModeManagerJump course)
    {
        var marker = rank.GameObject.Rectangle!;
        if (rank.unit is not { } unit || course.GetMapData(course.GetUnitLocationKey(unit.tunit.playerID)) is not { } segment)
            marker.AnchoredPosition = points[0].AnchoredPosition;
        else if (segment.districtIndex + 1 >= points.Length)
            WarnOnce("check point is null !!");
        else if (segment.totalLength > 0)
            marker.AnchoredPosition = Vector2.Lerp(
                points[segment.districtIndex].AnchoredPosition,
                points[segment.districtIndex + 1].AnchoredPosition,
                Math.Clamp(segment.GetCurrentDistance(unit.position.X, unit.position.Z) / segment.totalLength, 0, 1)
            );
    }

    /// <summary>The cause is there in every frame.</summary>
    private void WarnOnce(string text)
    {
        if (!_hasWarned)
            Log.Warning(text);
        _hasWarned = true;
    }
}

/// <summary>The marker of one player on the bar.</summary>
[Rectangle]
public sealed class PlayerProgressRank : Component
{
    // The frame of the player's own marker, and that of the others
    public GameObject my = null!;
    public GameObject other = null!;

    public Image profileImage = null!;

    /// <summary>For a player without a picture whose unit has no face either.</summary>
    public Sprite? defaultLogo;

    private MovableUnit? _unit;

    public MovableUnit? unit => _unit.OrNull();
    public bool isMyPlayer => my.ActiveSelf;

    public void Set(MovableUnit unit)
    {
        _unit = unit;
        var isMine = unit.tunit.playerID == MyPlayer.Get()?.id;
        my.SetActive(isMine);
        other.SetActive(!isMine);
        PlayerFace.Load(profileImage, unit.tunit.playerID, unit.resUnit.miniMapSprite.Get() ?? defaultLogo);
    }

    public void ResetState() => _unit = null;
}
