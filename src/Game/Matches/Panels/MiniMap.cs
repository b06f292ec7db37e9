using Hubbub.Engine.Rendering;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>
/// The map from above, with those who are on it. Up is where z falls: that is how the town is looked at. A map with one way to run can have
/// it the other way round. It stands still as long as the player is well inside, and goes along after that; with a builder it always does.
/// </summary>
[Rectangle]
public sealed class MiniMap : EventBehaviour
{
    /// <summary>What the frame's round corners would cut off a mark.</summary>
    private const float Rim = 6;

    /// <summary>So many blocks out of sight, a mark at the edge is at its smallest.</summary>
    private const float FarAway = 25,
        SmallestMark = 0.55f;

    /// <summary>Pixels for a block.</summary>
    public float scale = 10.7f;

    /// <summary>How near to its edge the player may come, in pixels.</summary>
    public float margin = 40;

    /// <summary>The place in the world that is shown in the middle, as long as the player allows it.</summary>
    public Vector2 middle;

    /// <summary>What moves below the frame: the map's picture, and on it the marks.</summary>
    public RectTransform content = null!;

    /// <summary>Maps of blocks from above.</summary>
    public Image imgBlocks = null!;

    /// <summary>Stays hidden; the marks are copies of it.</summary>
    public Panel prefabMark = null!;

    /// <summary>
    /// The same for things to go to, which are larger and stay at the edge while they are out of sight, smaller the farther they are.
    /// </summary>
    public Panel prefabGoal = null!;

    public RectTransform me = null!;

    private readonly List<Mark> _marks = [];
    private MapRoot? _map;
    private WorldTerrain? _blocks;
    private bool _isRebuilt;
    private Template? _floor;
    private GameObject? _picture;

    /// <summary>Whom it follows.</summary>
    [RuntimeState]
    public Transform? Target { get; set; }

    /// <summary>Whose way its arrow shows: that of the camera which the player turns, or else the target's.</summary>
    [RuntimeState]
    public Transform? View { get; set; }

    /// <summary>What it shows with a picture for the player to go to: things, or the humans that a zombie hunts.</summary>
    public IEnumerable<Goal> Goals => _marks.Select(static mark => mark.Goal).OfType<Goal>();

    private RectTransform Frame => GameObject.Rectangle!;

    private bool IsTurned => _map.OrNull()?.isMinimapTurned == true;

    /// <summary>Shows the pictures that a map brings, or how its blocks lie.</summary>
    public void Show(MapRoot? map, WorldTerrain terrain)
    {
        _map = map;
        var hasPictures = map?.minimapTextures.Count > 0;
        var hasBlocks = !hasPictures && terrain.Extent.X > 0;
        GameObject.SetActive(hasPictures || hasBlocks);
        imgBlocks.SetActive(hasBlocks);
        if (hasPictures)
            middle = new Vector2(map!.mapOffset.X, map.mapOffset.Z);
        ShowFloor(Target.OrNull()?.Position.Y ?? 0);
        _blocks = hasBlocks ? terrain : null;
        if (!hasBlocks)
            return;
        middle = terrain.Extent / 2;
        imgBlocks.GameObject.Rectangle!.SizeDelta = terrain.Extent * scale;
        DrawBlocks();
    }

    public override void HandleEvent(GameEvent e) => _isRebuilt |= e.type == GameEventType.TILE_MODIFIED;

    public IMapMarker Add(Transform unit, Sprite? sprite, bool isGoal = false)
    {
        var panel = (isGoal ? prefabGoal : prefabMark).Clone(content, active: false);
        me.SetAsLastSibling(); // no mark hides where the player is
        var face = panel.GetComponentInChildren<Image>(includeInactive: true)!;
        face.Sprite = sprite;
        face.SetActive(sprite != null);
        var mark = new Mark(this, unit, panel, sprite, isGoal);
        _marks.Add(mark);
        return mark;
    }

    protected override void OnLateUpdate()
    {
        if (_isRebuilt)
            DrawBlocks(); // once for a range of a hundred tiles
        me.SetActive(Target.IsAlive());
        if (Target.IsAlive())
        {
            me.LocalPosition = new Vector3(Place(Target.Position), 0);
            me.LocalRotation = Rotation.FromEuler(0, 0, (IsTurned ? 0 : 180) - (View.OrNull() ?? Target).Euler.Y);
            Follow(Place(Target.Position));
            ShowFloor(Target.Position.Y);
        }
        for (var i = 0; i < _marks.Count; i++)
            _marks[i].Follow();
    }

    private void DrawBlocks()
    {
        _isRebuilt = false;
        if (_blocks != null)
            imgBlocks.Sprite = _blocks.DrawFromAbove();
    }

    private void ShowFloor(float height)
    {
        var floor = _map.OrNull()?.MiniMapAt(height);
        if (floor == _floor)
            return;
        _floor = floor;
        _picture.OrNull()?.Destroy();
        _picture = floor?.Create(content, active: true);
        _picture?.Transform.SetAsFirstSibling();
        if (_map?.mapSize is { X: > 0, Z: > 0 } size)
            _picture?.Rectangle?.SizeDelta = new Vector2(size.X, size.Z) * scale;
    }

    private Vector2 Place(Vector3 world) => new Vector2(middle.X - world.X, middle.Y - world.Z) * (IsTurned ? -scale : scale);

    private void Follow(Vector2 place)
    {
        var room = Builder.instance != null ? Vector2.Zero : Frame.Size / 2 - new Vector2(margin); // what one builds lies ahead
        content.AnchoredPosition = Vector2.Clamp(place, -room, room) - place;
    }

    private Vector2 KeepInSight(Vector2 place, Vector2 size)
    {
        var room = Vector2.Max(Vector2.Zero, (Frame.Size - size) / 2 - new Vector2(Rim));
        return Vector2.Clamp(place + content.AnchoredPosition, -room, room) - content.AnchoredPosition;
    }

    public readonly record struct Goal(Vector3 Place, Sprite Sprite, Color Color, bool IsPrey);

    private sealed class Mark(MiniMap map, Transform unit, Panel panel, Sprite? picture, bool isGoal) : IMapMarker
    {
        private bool _isPrey;

        public Goal? Goal =>
            (isGoal || _isPrey) && picture != null && unit.IsAlive && panel.GameObject.ActiveSelf
                ? new Goal(unit.Position, picture, panel.Color ?? Color.White, _isPrey)
                : null;

        public void Show(bool visible, Color color, bool isPrey)
        {
            panel.SetActive(visible);
            panel.Color = color;
            _isPrey = isPrey && !isGoal;
        }

        public void Remove()
        {
            map._marks.Remove(this);
            if (panel.IsAlive)
                panel.GameObject.Destroy();
        }

        public void Follow()
        {
            if (!unit.IsAlive)
                return;
            var rectangle = panel.GameObject.Rectangle!;
            var place = map.Place(unit.Position);
            var shown = isGoal || _isPrey ? map.KeepInSight(place, rectangle.Size) : place;
            var beyond = Vector2.Distance(place, shown) / map.scale;
            rectangle.LocalPosition = new Vector3(shown, 0);
            rectangle.LocalScale = Vector3.One * float.Lerp(1, SmallestMark, Math.Min(beyond / FarAway, 1));
        }
    }
}
